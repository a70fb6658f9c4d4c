// Which sprite sets of people and of monsters show the same thing facing another way, and how fast they play.
#pragma once

#include <cstdint>

#include "framework/ui/seb_set.h"

namespace game {

class BodySet : public framework::SebSetOf<BodySet> {
public:
    BodySet();
    library::ResourceManager* GetResource() const override;
};

class MonsterSet : public framework::SebSetOf<MonsterSet> {
public:
    static constexpr int32_t BIG = 50;  // added to a set for a big monster, while it is drawn

    MonsterSet();
    library::ResourceManager* GetResource() const override;
};

}  // namespace game
