// The talk window with the game's people and monsters in it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "framework/core/screens/vf_talk_form_engine.h"
#include "game/state/screens.h"

namespace game {

class Character;
class Human;
class MonsterData;

class TalkFormEngine : public framework::VfTalkFormEngine {
public:
    // Whoever opens the talk sets these.
    TalkMode mode_ = TalkMode::Plain;
    std::array<int32_t, 2> pair_{};  // characters: the left one and the right one
    std::weak_ptr<Human> human_;     // when this walker speaks, it is shown with what it wears and carries

    // One person as in a talk. `mini` takes the small picture of somebody who has one.
    static void DrawChara(library::Graphics& g, int32_t x, int32_t y, const Character& chara, int32_t seb,
                          int32_t frame, bool mini);

protected:
    void DrawChara(library::Graphics& g, int32_t x, int32_t y, const framework::VfDataPack& chara) override;

private:
    void DrawPair(library::Graphics& g, int32_t x, int32_t y) const;
    void DrawSpeaker(library::Graphics& g, int32_t x, int32_t y, const Character& chara) const;
    void DrawMonster(library::Graphics& g, int32_t x, int32_t y, const MonsterData& monster);

    int32_t wait_ = 0;  // draws since a defeated monster's last word
};

}  // namespace game
