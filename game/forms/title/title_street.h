// The scene behind the title: an ox-cart rolls along a street, and those whom the player has met in any play walk by.
// On some nights it is the monsters' street, and the player's shikigami escort the cart.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/point.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace game {

class Character;
class JobData;
class MonsterData;
class TakeData;

class TitleStreet {
public:
    enum class TitleModes : int32_t { Normal, Yokai };

    TitleStreet(const TakeData& met, TitleModes mode);  // people are already under way

    void Update();
    void Render(library::Graphics& g) const;  // over the whole view, with depths

    bool IsNight() const { return mode_ == TitleModes::Yokai; }

private:
    // Somebody who may come by: a person or a monster.
    struct Passer {
        const Character* chara = nullptr;
        const MonsterData* monster = nullptr;
        std::vector<const JobData*> jobs = {};  // in whose clothes; none: in his own
    };
    struct Walker {
        const Passer* who;
        const JobData* job;
        library::PointF pos;  // y counts from the cart's line
        float speed;
        int32_t frame = 0;
    };

    void AddPeople(const TakeData& met);
    void AddMonsters(const TakeData& met);
    void UpdateCharas();
    int32_t GetRarity() const;  // of a new walker: one update in so many
    void AddWalker();

    void DrawBg(library::Graphics& g, float x, float y, library::Seb& seb) const;
    void DrawEscort(library::Graphics& g, int32_t x, int32_t y) const;
    void DrawWalker(library::Graphics& g, const Walker& walker, float x, float y) const;
    int32_t GetStepFrame() const { return frame_ / 10 % 4; }  // of the cart and its escort

    TitleModes mode_;
    std::vector<Passer> passers_;
    std::vector<const MonsterData*> shikigami_;
    std::vector<Walker> walkers_;
    int32_t frame_ = 10;
    float pos_ = 0;           // of the cart along the street
    int32_t appearWait_ = 0;  // updates
};

}  // namespace game
