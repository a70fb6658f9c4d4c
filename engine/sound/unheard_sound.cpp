/*
 * Moves a source on to the present whenever it is asked for, as no thread does so.
 */
#include "engine/sound/unheard_sound.h"

#include <cmath>

namespace engine {

UnheardSound::Source& UnheardSound::Now(SourceId id) const {
    Source& source = sources_.at(static_cast<std::size_t>(id) - 1);
    const int64_t ticks = clock_.Ticks();
    const double passed = static_cast<double>(ticks - source.as_of) * 1e-9;
    // Set even when nothing plays, so that idle time is never added later.
    source.as_of = ticks;
    if (!source.playing || suspended_) return source;
    source.position += passed * static_cast<double>(source.pitch);
    const double length = source.clip->Seconds();
    if (source.position < length) return source;
    source.playing = source.loop;
    // A looping clip of 3 seconds at 7.5 goes on at 1.5.
    source.position = std::fmod(source.position, length);
    return source;
}

}  // namespace engine
