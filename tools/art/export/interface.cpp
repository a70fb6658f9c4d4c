#include "tools/art/export/interface.h"

#include <filesystem>
#include <fstream>

#include "tools/art/base/png.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/logo.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/people/portraits.h"

namespace art {
namespace {

void WriteFrames(const std::string& folder) {
    constexpr std::string_view tones[] = {"red", "green", "indigo", "wood", "gold", "paper"},
                               states[] = {"up", "down", "off"};
    std::ofstream table(folder + "/frames.csv");
    table << "frame,edge\n";
    for (int i = 0; i < int(Frame::Count); ++i) {
        SavePng(SliceOf(Frame(i)).art, folder + "/frames/" + std::string(FRAME_NAMES[i]) + ".png");
        table << FRAME_NAMES[i] << ',' << SliceOf(Frame(i)).edge << '\n';
    }
    for (int tone = 0; tone < int(std::size(tones)); ++tone)
        for (int state = 0; state < int(std::size(states)); ++state) {
            const std::string name = "button_" + std::string(tones[tone]) + "_" + std::string(states[state]);
            Picture p(48, 30);
            Button(p, p.Area(), "", Tone(tone), Press(state));
            SavePng(p, folder + "/frames/" + name + ".png");
            table << name << ",14\n";
        }
}

void WriteDigits(const std::string& folder) {
    constexpr std::string_view letters = "0123456789,.+-x/%:", sizes[] = {"small", "medium", "large"};
    constexpr std::pair<std::string_view, DigitTone> tones[] = {{"gold", GOLD_DIGITS}, {"white", WHITE_DIGITS},
                                                                {"ink", INK_DIGITS},   {"gain", GAIN_DIGITS},
                                                                {"loss", LOSS_DIGITS}, {"points", POINT_DIGITS}};
    constexpr int cell = 14, height = 18;
    for (int size = 0; size < 3; ++size)
        for (const auto& [name, tone] : tones) {
            Picture p(cell * int(letters.size()), height);
            for (int i = 0; i < int(letters.size()); ++i)
                Digits(p, i * cell + 2, 2, letters.substr(std::size_t(i), 1), DigitSize(size), tone);
            SavePng(p, folder + "/digits/" + std::string(sizes[size]) + "_" + std::string(name) + ".png");
        }
}

void WriteSigns(const std::string& folder) {
    for (int i = 0; i < 4; ++i) SavePng(SeasonBadge(Season(i)), folder + "/" + std::string(SEASON_NAMES[i]) + ".png");
    Picture turning(8 * 24, 24);
    for (int i = 0; i < 8; ++i) turning.Draw(Spinner(i), {i * 24, 0});
    SavePng(turning, folder + "/spinner.png");
    SavePng(FingerCursor(), folder + "/cursor.png");
    SavePng(Logo(), folder + "/logo.png");
}

}  // namespace

void ExportInterface(const std::string& folder) {
    for (const char* kind : {"icons", "frames", "portraits", "signs", "digits"})
        std::filesystem::create_directories(folder + "/" + kind);
    for (const IconArt& art : AllIcons()) {
        std::string name(art.name);
        std::replace(name.begin(), name.end(), ' ', '_');
        SavePng(Icon(art.name), folder + "/icons/" + name + ".png");
    }
    for (const Sitter& s : Sitters()) SavePng(s.paint(), folder + "/portraits/" + std::string(s.name) + ".png");
    WriteFrames(folder);
    WriteDigits(folder);
    WriteSigns(folder + "/signs");
}

}  // namespace art
