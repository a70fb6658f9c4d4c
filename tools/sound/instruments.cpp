#include "tools/sound/instruments.h"

#include <map>
#include <mutex>
#include <stdexcept>

namespace soundkit {

const Instrument& FindInstrument(const std::string& name) {
    static std::mutex mutex;
    static std::map<std::string, Instrument> known;
    const std::scoped_lock lock(mutex);
    Instrument& found = known[name];
    for (const auto family :
         {PluckedInstrument, StruckInstrument, SustainedInstrument, VoiceInstrument, NoiseInstrument})
        if (!found) found = family(name);
    if (!found) throw std::runtime_error("unknown instrument " + name);
    return found;
}

}  // namespace soundkit
