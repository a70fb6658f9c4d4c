// What all screens draw: commands, bars, icons, money, people and monsters. Everything is in the caller's
// coordinates, and only the colour of the context is left changed.
#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

#include "game/people/figure_draw.h"
#include "library/graphics/image.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"

namespace library {
class FormBase;
class Graphics;
class Seb;
}  // namespace library

namespace game {

class Character;
class ChipModel;
class DataPack;
class Human;
class ItemData;
class JobData;
class MonsterData;

// How somebody looks at this moment.
struct Appearance {
    Costumes costume = Costumes::Plain;
    int32_t face = 0;                      // of FaceFlag
    std::span<const int32_t> gadget = {};  // in the hands; see Figure
    library::Point rideOffset{0, 0};       // moves all but a mount; Point::Null leaves the mount alone
};

class AppDraw {
public:
    AppDraw() = delete;

    using Graphics = library::Graphics;
    using Seb = library::Seb;
    using FaceFlag = game::FaceFlag;

    // --- Icons, 16 by 16, and models ----------------------------------------------------------------------------

    static void DrawIcon(Graphics& g, float x, float y, const ItemData& item);
    static void DrawIcon(Graphics& g, float x, float y, const ChipModel& model);
    static void DrawIcon(Graphics& g, float x, float y, const DataPack& data);
    static void DrawIcon(Graphics& g, float x, float y, int32_t icon);
    static void DrawNew(Graphics& g, float x, float y, int32_t anchor, float scale);  // the mark of what is new
    static void DrawCompatiIcon(Graphics& g, float x, float y, int32_t frame, int32_t anchor);

    static constexpr int32_t MODEL_FRAME = -1;  // the model's own
    static void DrawChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t frame = MODEL_FRAME);
    static void DrawChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t h, int32_t frame);
    static void RenderChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t frame);
    static void RenderChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t h, int32_t frame);
    // All of its picture in the middle of the box: at its own size or half of it where that fits, else as large as fits.
    static void DrawModelInBox(Graphics& g, const ChipModel& model, const library::RectF& box,
                               int32_t frame = MODEL_FRAME);

    // Null draws the plain digits. Returns the left edge.
    static float DrawMoney(Graphics& g, float x, float y, int64_t value, int32_t anchor, Seb* seb, bool yenMark);

    // --- Time that passes, and gauges, whose ratio is in per cent and whose colour is 0 to 2 ----------------------

    static void DrawBuildTime(Graphics& g, int32_t x, int32_t y, int64_t time, int64_t max, int32_t width,
                              float scale);  // centred above the point; `scale` is that of its height
    static void DrawBuildGauge(Graphics& g, int32_t x, int32_t y, int64_t time, int64_t max, int32_t frame,
                               int32_t width);

    static void DrawGauge(Graphics& g, float x, float y, int32_t width, float ratio, int32_t color);
    static void DrawStaminaGauge(Graphics& g, int32_t x, int32_t y, float value, int32_t max, int32_t anchor);
    // `statusId` is a MonsterData::Status.
    static void DrawStatusGauge(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t statusId, int32_t value,
                                int32_t max);
    static void DrawJobExpGauge(Graphics& g, int32_t x, int32_t y, int32_t width, const Character& chara,
                                int32_t jobId);

    // --- People and monsters, with their feet at (x, y) -----------------------------------------------------------

    // `sebId` is a set of the package "body". Without a character only what belongs to nobody is drawn.
    static void DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character* chara,
                          const Appearance& look = {});
    // In the clothes of another job than its own.
    static void DrawCharaInJob(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character& chara,
                               const JobData* job, int32_t faceFlag = 0);
    // A walker with what it carries, or its monster. Without a look it wears its own costume.
    static void DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Human* human);
    static void DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Human* human,
                          const Appearance& look);

    static void DrawMonster(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const MonsterData* monster);
    static float GetFitScale(const MonsterData& monster);  // a big one at it is as high as the others

    // Somebody who has a picture of his own. `seb` is a set of the package "resident".
    static void DrawResident(Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame, int32_t id);
    static void DrawResident(Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame, const Character& chara);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    // What lies in between is laid out 240 wide, and shrunk where the soft keys leave less.
    static void BeginTempRender(Graphics& g);
    static void EndTempRender(Graphics& g);
    // Commands answer the touch area.
    struct Command {
        std::string_view text;
        int32_t anchor = 0;
        bool active = true;                        // it has a box
        const library::FormBase* owner = nullptr;  // has the finger at the command while it is on top
        int32_t frame = 0;                         // of the finger
    };
    static constexpr int32_t FILL_MARGIN_W = 4, FILL_MARGIN_H = 1;  // of the box around the area
    static library::Rect DrawCommand(Graphics& g, float x, float y, int32_t margin, const Command& command);
    static library::Rect DrawCommandBox(Graphics& g, float x, float y, float w, const Command& command);
    // Centred on x, behind the sprite set `seb` of the package "com".
    static void DrawHumanBar(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t seb, int32_t value, int32_t max,
                             uint32_t color);
    struct BarPart {
        int32_t value;
        uint32_t color;
    };
    static void DrawPlainBar(Graphics& g, const library::Rect& bar, uint32_t borderColor, uint32_t backColor,
                             int32_t max, std::initializer_list<BarPart> parts);
    static void Draw3DBar(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, uint32_t darkColor,
                          uint32_t lightColor, uint32_t fillColor);
    struct Meter {
        int32_t value, max;
        int32_t columns;
        bool reverse = false;  // the first column is at the right
        int32_t height = 12;
    };
    static void DrawMeter(Graphics& g, int32_t x, int32_t y, const Meter& meter, int32_t anchor);
    static void DrawVerticalScroll(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                   int32_t maximum, int32_t largeChange);
    static void DrawVerticalScroll2(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                    int32_t maximum, int32_t largeChange);  // in a frame
    static void DrawHorizontallScroll(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                      int32_t maximum, int32_t largeChange);
    static void DrawFillArcRect(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t r, uint32_t fillColor,
                                uint32_t borderColor);
    struct BoxColors {
        uint32_t outline, face, light, dark;
    };
    static void Draw3DBox(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const BoxColors& colors);
    static void DrawTime(Graphics& g, int32_t x, int32_t y, int32_t width, int64_t time, int64_t max,
                         int32_t anchor);  // with the time that is left
    static void DrawStomachGauge(Graphics& g, float x, float y, int32_t width, float ratio);
    static void DrawFriendshipGauge(Graphics& g, float x, float y, int32_t width, float ratio);
    static void DrawTuneGauge(Graphics& g, int32_t left, int32_t right, int32_t y, int32_t count, int32_t max,
                              bool active);

    // Frames of sprite sets with other pictures, or parts of them. −1 for a number is the piece's own.
    using Images = library::ImageList;
    static void DrawSebScale(Graphics& g, const library::Rect& area, const Seb& seb, int32_t frame,
                             const library::Rect& source = {-1, -1, -1, -1});
    // Cropped to so many thousandths of `whole`. Returns the right edge.
    static int32_t DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                           const library::Size& thousandths, const library::Size& whole = {-1, -1});
    // The cell that lies so many further to the right in the picture, or further down.
    static void DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                        int32_t ucnt);
    static void DrawSebV(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                         int32_t vcnt);
    static void DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, library::Image* img, int32_t frame);
    // The places of the pieces are mirrored, their pictures are not.
    static void DrawSebReverse(Graphics& g, int32_t x, int32_t y, const Seb& seb, int32_t frame, const Images& imgs);
};

}  // namespace game
