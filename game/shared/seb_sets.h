// Which sprite sets of people and of monsters show the same thing facing another way, and how fast they play.
#pragma once

#include <cstdint>
#include <initializer_list>

#include "framework/ui/seb_set.h"

namespace game {

template <class T>
class FacingSets : public framework::SebSetOf<T> {
protected:
    void AddFourWays(int32_t speed, std::initializer_list<int32_t> ups);  // each is followed by its other directions
    void AddWork(int32_t right, int32_t down);
};

class BodySet : public FacingSets<BodySet> {
public:
    BodySet();
    library::ResourceManager* GetResource() const override;
};

class MonsterSet : public FacingSets<MonsterSet> {
public:
    static constexpr int32_t BIG = 50;  // added to a set for a big monster, while it is drawn

    MonsterSet();
    library::ResourceManager* GetResource() const override;
};

}  // namespace game
