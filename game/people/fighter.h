// What a walker has while he fights in a raid, as shikigami or raider. None of it is saved. A reaction starts when its
// frame is set to 1.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "framework/world/live_ref.h"
#include "library/types/geometry/location.h"

namespace game {

class Building;
class Human;
class MapChip;

struct Fighter {
    struct Hate {
        framework::LiveRef<Human> target_;
        framework::LiveRef<Building> build_;  // a tower that shot at it
        float value_ = 0;
    };
    struct SummonEffect {
        static constexpr int32_t APPEAR = 1, LEAVE = -1;
        int32_t kind = APPEAR, frame = 0;
    };
    struct AttackEffect {
        int32_t age = 0, duration = 0;
        int32_t seb = 0;  // of the effects
        int32_t x = 0, y = 0, h = 0;
        int32_t speed = 1;  // ticks for a frame
    };

    int32_t life_ = 0;
    bool boss_ = false;
    int32_t damageFrame_ = 0, shockFrame_ = 0, boundFrame_ = 0, blowFrame_ = 0;
    int32_t burning_ = 0;  // ticks left
    int32_t curseValue_ = 0, curseTime_ = 0;
    int32_t guardCancels_ = 0;

    // Whom it goes for, and where that one stood.
    std::vector<Hate> hateList_;
    framework::LiveRef<Building> attackTargetBuild_;
    framework::LiveRef<Human> attackTargetObject_;
    library::Location attackTargetLoc_, attackTargetGrid_;
    std::array<int32_t, 2> attackWait_{};  // ticks until its main and its second attack
    int32_t attackMainCount_ = 0;
    std::optional<AttackEffect> attackEffect_;

    MapChip* summonChip_ = nullptr;  // a shikigami's post
    int32_t summonFrame_ = 0;
    std::optional<SummonEffect> summonEffect_;
    std::optional<std::string> battleFukidashi_;
    int32_t battleFukidashiFrame_ = 0;
};

}  // namespace game
