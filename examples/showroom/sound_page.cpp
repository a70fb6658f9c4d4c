// All sounds of the game's package, to play by a tap as the game plays them: effects over the music, which a jingle
// silences for its while.

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "library/media/resource_manager.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::SoundBase;
using library::SoundPlayer;

// Numbers are positions in the package's sound list. A number found in neither of these two arrays
// is taken as an effect, so a new tune or jingle must be entered here.
constexpr std::array MUSIC = {0, 18, 19, 20, 64, 66, 71};
constexpr std::array JINGLES = {4, 5, 33, 72};

struct Volume {
    const char* label;
    int32_t value;
};
constexpr std::array<Volume, 3> VOLUMES = {{{"小", 60}, {"中", 127}, {"大", 255}}};

// Thirteen steps of 30 from 10, each box 27 wide, end at 397.
constexpr int COLUMNS = 13;
constexpr float LEFT = 10, TOP = 22, STEP_X = 30, STEP_Y = 21, GAP = 3;

class SoundPage : public Page {
public:
    SoundPage() {
        package_->Load("sound");
        // Some numbers may hold no sound. They are skipped, so a key's place in keys_ is not its
        // number, and the number is kept in the key for its label.
        for (int32_t number = 0; number < std::ssize(package_->sound); ++number) {
            SoundBase* const sound = package_->GetSound(number).get();
            if (!sound) continue;
            const auto among = [&](const auto& numbers) { return std::ranges::count(numbers, number) > 0; };
            const Kind kind = among(MUSIC) ? Kind::Music : among(JINGLES) ? Kind::Jingle : Kind::Effect;
            sound->SetSoundType(kind == Kind::Music ? SoundBase::TYPE_BGM : SoundBase::TYPE_SE);
            sound->SetLoop(kind == Kind::Music ? SoundBase::LOOP_INFINITY : SoundBase::LOOP_NONE);
            keys_.push_back({number, kind, sound});
        }
        // Sorts by the order of the enum: music, then jingles, then effects. As the sort is
        // stable, the numbers still rise within each kind.
        std::ranges::stable_sort(keys_, {}, &Key::kind);
    }
    ~SoundPage() override {
        // The player goes before the package, because the sounds it may still be playing belong to
        // the package.
        SoundPlayer::Dispose();
        package_->Dispose();
    }

    void Update(const Pointer& pointer) override {
        SoundPlayer& player = SoundPlayer::GetInstance();
        // Must run in every frame, not just on a tap, so it stands before the early return.
        player.UpdateJingle();
        if (!pointer.pressed) return;
        for (std::size_t i = 0; i < keys_.size(); ++i) {
            if (Holds(KeyBox(i), pointer)) Toggle(keys_[i]);
        }
        for (std::size_t i = 0; i < VOLUMES.size(); ++i) {
            if (!Holds(VolumeBox(i), pointer)) continue;
            volume_ = i;
            player.SetVolume(SoundBase::TYPE_BGM, VOLUMES[i].value);
            player.SetVolume(SoundBase::TYPE_SE, VOLUMES[i].value);
        }
    }

    void Draw(Sheet& sheet, Box) override {
        sheet.Label("曲・節・効果音  Music, jingles, effects: tap to play and to stop", LEFT, 5, RED_DARK);
        for (std::size_t i = 0; i < keys_.size(); ++i) {
            const Key& key = keys_[i];
            // The state is asked of the sound in each frame, so a key loses its red by itself once
            // its sound has ended.
            if (key.sound->GetState() == SoundBase::PLAYING) sheet.Card(KeyBox(i), VERMILION, CORAL, RED_DARK);
            else if (key.kind == Kind::Music) sheet.Card(KeyBox(i), BLUE, WATER_LIGHT, TILE_DEEP);
            else if (key.kind == Kind::Jingle) sheet.Card(KeyBox(i), GOLD_DARK, GOLD_LIGHT, WOOD_DARK);
            else sheet.Card(KeyBox(i), WOOD_DARK, WOOD_LIGHT, INK);
            sheet.LabelCentred(std::to_string(key.number), KeyBox(i), WHITE);
        }
        for (std::size_t i = 0; i < VOLUMES.size(); ++i) {
            if (i == volume_) sheet.Card(VolumeBox(i), GOLD_LIGHT, GOLD_PALE, GOLD_DARK);
            else sheet.Card(VolumeBox(i), WOOD_LIGHT, WOOD_PALE, WOOD_DARK);
            sheet.LabelCentred(VOLUMES[i].label, VolumeBox(i), INK);
        }
        sheet.Label(last_name_, LEFT + 4 * STEP_X, VolumeBox(0).y + GAP, INK);
    }

private:
    enum class Kind { Music, Jingle, Effect };
    struct Key {
        int32_t number;
        Kind kind;
        SoundBase* sound;  // of the package
    };

    static bool Holds(Box box, const Pointer& p) {
        return p.x >= box.x && p.y >= box.y && p.x < box.x + box.width && p.y < box.y + box.height;
    }
    static Box KeyBox(std::size_t i) {
        // Key 14 is in column 1 of row 1: x = 10 + 30 = 40, y = 22 + 21 = 43, 27 wide and 18 high.
        // A tap into the gap of 3 between boxes hits no key.
        return {LEFT + STEP_X * static_cast<float>(i % COLUMNS), TOP + STEP_Y * static_cast<float>(i / COLUMNS),
                STEP_X - GAP, STEP_Y - GAP};
    }
    static Box VolumeBox(std::size_t i) {
        // Borrows the places of row 5, moved 6 down to y = 133. The keys must therefore stay
        // within rows 0 to 4, which hold 65.
        Box box = KeyBox(5 * COLUMNS + i);
        box.y += 2 * GAP;
        return box;
    }

    void Toggle(const Key& key) {
        SoundPlayer& player = SoundPlayer::GetInstance();
        last_name_ = key.sound->GetName();
        if (key.sound->GetState() == SoundBase::PLAYING) return player.Stop(key.sound);
        // Only music clears everything else first, so two tunes never sound together, while an
        // effect or a jingle is started over what is playing. A second tap on a sounding key has
        // already returned above, after stopping that sound alone.
        if (key.kind == Kind::Music) player.StopAll();
        key.kind == Kind::Jingle ? player.PlayJingle(key.sound) : player.Play(key.sound);
    }

    const std::shared_ptr<library::ResourceManager> package_ = library::ResourceManager::Create();
    std::vector<Key> keys_;
    // Index into VOLUMES of the card shown as chosen. The player is given a volume only when a
    // card is tapped.
    std::size_t volume_ = 1;
    std::string last_name_;
};

}  // namespace

std::unique_ptr<Page> MakeSoundPage() { return std::make_unique<SoundPage>(); }

}  // namespace showroom
