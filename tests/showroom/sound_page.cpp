// Sounds to play by a tap, over each other, at any volume and pitch.

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/host.h"
#include "tests/showroom/page.h"
#include "tests/showroom/palette.h"

namespace showroom {

namespace {

struct Choice {
    const char* label;
    float value;
};
constexpr std::array<Choice, 3> VOLUMES = {{{"小さく", 0.25f}, {"ふつう", 0.6f}, {"大きく", 1}}};
constexpr std::array<Choice, 3> PITCHES = {{{"低く", 0.7f}, {"ふつう", 1}, {"高く", 1.5f}}};

class SoundPage : public Page {
public:
    SoundPage() {
        engine::Sound& sound = *engine::GetHost().sound;
        for (const auto& [file, title] : {std::pair{"decide", "決定 Choose"},
                                          {"coins", "お金 Coins"},
                                          {"bird", "小鳥 Bird"},
                                          {"happy", "うれしい Happy"}}) {
            Entry entry = {title, sound.Load(std::string("showroom/") + file), sound.CreateSource()};
            sound.SetClip(entry.source, entry.clip);
            entries_.push_back(entry);
        }
    }
    ~SoundPage() override {
        for (const Entry& entry : entries_) engine::GetHost().sound->Stop(entry.source);
    }

    void Update(const Pointer& pointer) override {
        if (!pointer.pressed) return;
        for (std::size_t i = 0; i < entries_.size(); ++i) {
            if (Holds(SoundBox(i), pointer)) Toggle(entries_[i]);
        }
        for (std::size_t i = 0; i < VOLUMES.size(); ++i) {
            if (Holds(ChoiceBox(0, i), pointer)) volume_ = i;
            if (Holds(ChoiceBox(1, i), pointer)) pitch_ = i;
        }
        if (Holds(ChoiceBox(2, 0), pointer)) loops_ = !loops_;
    }

    void Draw(Sheet& sheet, Box) override {
        const engine::Sound& sound = *engine::GetHost().sound;
        sheet.Label("鳴らす  Tap to play, tap to stop", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < entries_.size(); ++i) {
            const Entry& entry = entries_[i];
            const Box box = SoundBox(i);
            const bool plays = sound.IsPlaying(entry.source);
            if (!entry.clip) {
                sheet.Card(box, MIST, SILK, HEATHER);
            } else {
                sheet.Card(box, plays ? VERMILION : BLUE, plays ? CORAL : WATER_LIGHT, plays ? RED_DARK : TILE_DEEP);
            }
            sheet.LabelCentred(entry.title, box, WHITE);
            if (plays) {
                const float seconds = sound.GetPosition(entry.source);
                sheet.Fill({box.x + 4, box.y + box.height - 5, std::min(seconds * 20, box.width - 8), 2}, GOLD_LIGHT);
            }
        }
        DrawChoices(sheet, 0, "大きさ Volume", VOLUMES, volume_);
        DrawChoices(sheet, 1, "高さ Pitch", PITCHES, pitch_);
        sheet.Label("くり返し Loop", 10, ChoiceBox(2, 0).y + 4, INK);
        DrawButton(sheet, ChoiceBox(2, 0), loops_ ? "する" : "しない", loops_);
    }

private:
    struct Entry {
        const char* title;
        std::shared_ptr<const engine::Clip> clip;
        engine::SourceId source = 0;
    };

    static bool Holds(Box box, const Pointer& p) {
        return p.x >= box.x && p.y >= box.y && p.x < box.x + box.width && p.y < box.y + box.height;
    }
    static Box SoundBox(std::size_t i) { return {10 + 98 * static_cast<float>(i), 24, 92, 34}; }
    static Box ChoiceBox(int row, std::size_t i) {
        return {100 + 66 * static_cast<float>(i), 72 + 28 * static_cast<float>(row), 60, 22};
    }

    static void DrawButton(Sheet& sheet, Box box, const char* label, bool chosen) {
        sheet.Card(box, chosen ? GOLD_LIGHT : WOOD_LIGHT, chosen ? GOLD_PALE : WOOD_PALE,
                   chosen ? GOLD_DARK : WOOD_DARK);
        sheet.LabelCentred(label, box, INK);
    }
    static void DrawChoices(Sheet& sheet, int row, const char* title, const std::array<Choice, 3>& choices,
                            std::size_t chosen) {
        sheet.Label(title, 10, ChoiceBox(row, 0).y + 4, INK);
        for (std::size_t i = 0; i < choices.size(); ++i) {
            DrawButton(sheet, ChoiceBox(row, i), choices[i].label, i == chosen);
        }
    }

    void Toggle(const Entry& entry) const {
        engine::Sound& sound = *engine::GetHost().sound;
        if (sound.IsPlaying(entry.source)) {
            sound.Stop(entry.source);
            return;
        }
        sound.SetVolume(entry.source, VOLUMES[volume_].value);
        sound.SetPitch(entry.source, PITCHES[pitch_].value);
        sound.SetLoop(entry.source, loops_);
        sound.Play(entry.source);
    }

    std::vector<Entry> entries_;
    std::size_t volume_ = 1, pitch_ = 1;
    bool loops_ = false;
};

}  // namespace

std::unique_ptr<Page> MakeSoundPage() { return std::make_unique<SoundPage>(); }

}  // namespace showroom
