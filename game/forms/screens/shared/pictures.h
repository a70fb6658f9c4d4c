// The small pictures that several sub-screens show.
#pragma once

#include <cstdint>
#include <string_view>

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace framework {
class IBaseData;
}

namespace game {

class Character;
class ItemData;
class MonsterData;

void DrawSprite(library::Graphics& g, library::Seb& seb, float x, float y, int32_t frame = 0);  // which wraps around
void DrawEffect(library::Graphics& g, library::Seb& seb, float x, float y, int32_t frame);      // only while it lasts
int32_t BlinkFrame();  // 0 and 1 in turn, for whoever stands and breathes

void DrawNumber(library::Graphics& g, library::Seb& digits, int64_t value, float x, float y, int32_t anchor);
void DrawLevel(library::Graphics& g, int32_t level, int32_t x, int32_t y);  // the sign, and the number behind it

// The mark of mana before x, and the figure behind it.
void DrawManaCost(library::Graphics& g, int32_t cost, int32_t x, int32_t y, bool lacking = false);

// A star, and the bar behind it.
void DrawSatisfactionGauge(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t value, int32_t max);

// Its icon, and its name with the count or only the amount, centred on x.
void DrawPrize(library::Graphics& g, const ItemData& item, int32_t count, int32_t x, int32_t y, int32_t room);

// Marks the row as seen; the mark stays until the screen closes.
void DrawNewMark(library::Graphics& g, framework::IBaseData& row, int32_t x, int32_t y);

// Sets of the package "body" that screens show people in.
enum class Pose : int32_t { Bust = 0, FacingRight = 3, Standing = 4, Walking = 8 };
void DrawPerson(library::Graphics& g, const Character& chara, Pose pose, int32_t x, int32_t y, int32_t face = 0);
void DrawFace(library::Graphics& g, const Character& chara, int32_t x, int32_t y);  // in a square of 16 at that corner
// Comes up to the door of the house again and again.
void DrawHouseResidents(library::Graphics& g, int32_t x, int32_t y, int32_t frame, const Character& chara);
void DrawSpeech(library::Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t height);  // above those feet

void DrawMonsterBlack(library::Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame,
                      const MonsterData& monster);

}  // namespace game
