// What the files of Human need of each other. Nothing outside of game/people includes this.
#pragma once

#include <cstdint>

namespace game {

class Building;
class Human;

// Ticks for which a balloon shows.
constexpr int32_t BALLOON_SHORT = 20, BALLOON_USUAL = 30, BALLOON_LONG = 40;

// Ticks of fading in or out.
constexpr int32_t FADE_TICKS = 8;
int32_t GetFadeInTicks(const Human& human);  // a ghost takes longer

// Chance. Each is one draw.
bool RollPercent(int32_t chance);
int32_t DrawBetween(int32_t least, int32_t most);  // `least` also where `most` is below it
// A chance for each one of a crowd: halved once there are `half` more than one, a third at twice as many.
int32_t ThinOut(int32_t chance, int32_t crowd, int32_t half);

// The first of those that `human` is the right one to bring, if jobs can be changed yet.
void OfferJobQuest(const Human& human, const Building& building);
void LeaveInn(Human& guest);  // gives back its room, and the reservation that was made for it

// human_update.cpp
int32_t GetTicksToSmoke(const Human& resident);  // of its hearth, while it is at home

// human_decide_guest.cpp
void DecideAsTraveller(Human& traveller);
void DecideAsCart(Human& cart);
bool EndsItsVisit(Human& traveller);  // at its inn; true: it is leaving

// human_decide.cpp
bool Wander(Human& human);  // false: there is no road nearby
void RestAtHome(Human& human);
void GoOutOrHome(Human& human);

// human_raid.cpp
void DecideInRaid(Human& human);
bool UpdateInRaid(Human& fighter);  // false: it has fallen, and does nothing else
void BreakObstacles(Human& raider);

// human_riding.cpp
void UpdateRiding(Human& human);  // gets it on and off its mount

// human_money.cpp
void UpdateDelayedPayments(Human& human);
void UpdateMassPurchase(Human& human);

// drawing/floor_info.cpp
int32_t GetBathingFrame(int32_t dir);  // of R::Body::ONSEN

// human_satisfaction.cpp
void UpdateSatisfactionGauge(Human& human);

}  // namespace game
