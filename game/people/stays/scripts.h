// The script of each kind of building.
#pragma once

#include "game/people/duties.h"
#include "game/people/figure_draw.h"
#include "game/people/stays/stay.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"

namespace game::stays {

using Body = R::Body;
using End = Stay::End;

constexpr int32_t JOYFUL = FaceFlag::SmileEye | FaceFlag::OpenMouth;
constexpr int32_t CRESTFALLEN = FaceFlag::LineEye | FaceFlag::OpenMouth;

Stay::Script Find(const ChipModel& model);  // null: nobody goes there

// work.cpp
End Paddy(Stay& s);
End DryField(Stay& s);
End Warehouse(Stay& s);

// shops.cpp
End Store(Stay& s);
End Eatery(Stay& s);
End TeaHouse(Stay& s);
End SakeHouse(Stay& s);
End Confectioner(Stay& s);
End SobaShop(Stay& s);

// A file each.
End ParkMeeting(Stay& s);
End CockPit(Stay& s);
End KemariGround(Stay& s);
End SumoHut(Stay& s);

// games.cpp
End Archery(Stay& s);
End GoParlour(Stay& s);
End MalletBall(Stay& s);

// leisure.cpp
End Fishing(Stay& s);
End RanchFence(Stay& s);
End PettingYard(Stay& s);
End BoatRide(Stay& s);
End MakeUp(Stay& s);
End BathHouse(Stay& s);
End HotSpring(Stay& s);

// arts.cpp
End GreatBuddha(Stay& s);
End Shrine(Stay& s);
End Poetry(Stay& s);
End Aviary(Stay& s);
End MusicHall(Stay& s);
End KaguraStage(Stay& s);
End AcrobatHall(Stay& s);

// A step of somebody who sits with a cup.
enum class Cup : int32_t { Upright, Tilted, Drained };
void Drink(Stay& s, int32_t seb, int32_t frames, Cup cup);

// For games of several: true when all who are listed have come. Who is no longer coming is struck off.
bool HaveAllArrived(const Stay& s, std::span<int64_t> humanIds);
Human* FindPlayer(const Stay& s, int64_t id);  // null: it is gone, or going elsewhere

}  // namespace game::stays
