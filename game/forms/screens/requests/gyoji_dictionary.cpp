// The annual rites that the town holds, a page each.
#include "game/data/gyoji_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "library/media/seb.h"

namespace game {

using library::At;
using library::Rect;
using library::Seb;

namespace {

// Only browses: the sole input is turning pages, and the list is fixed while the screen is open,
// so the page numbers stay valid. The picture and the name stand above the window, the explanation
// inside it, and the month and effect in its footer.
class GyojiDictionary final : public Screen {
public:
    GyojiDictionary() : Screen(TYPE_GYOJI_DICTIONARY) {}

private:
    void OnUpdate() override { TurnPage(Count(rites_)); }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "行事図鑑", {.wider = 10, .taller = 2, .header = 84, .footer = 2, .pages = Count(rites_)});
        if (rites_.empty()) return DrawHint(g, window, "無し", Ink::GREYED);
        GyojiData& rite = *At(rites_, page_);
        const Rect box = window.Box;
        Seb& picture = R::Gyoji::Bg();
        // The pictures differ in height, so the top is worked out from the bottom edge, which
        // stays 4 above the window. With the box at 120 and a picture 60 high, the top is 56.
        const int32_t top = box.Y - 4 - picture.GetBRect(rite.image_).Height;
        picture.DrawAnchor(g, box.Center().X, top, rite.image_, BlinkFrame(), anchor::CENTER);
        DrawName(g, rite, box, top - (Jp() ? 14 : 17));
        DrawNewMark(g, rite, box.X + 14, top + 2);

        const FontScope font(g, SMALL_FONT);
        const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
        label.Paragraph(rite.explain_, {box.X + 8, box.Y + 5, box.Width - 16, box.Height - 10},
                        anchor::LEFT | Graphics::ANCHOR_MIDDLE);
        const int32_t y = window.Footer.Y + 2;
        label.Left("時期", box.X + 3, y, 28);
        value.Left(LT("<0>月", rite.month_), box.X + 33, y, 40);
        // Drawn before its label because it returns the width it took. The label then ends 5 to
        // the left of the value: a width of 40 puts its right end 48 from the edge of the box.
        const int32_t effect = value.Right(rite.GetEffectText(), box.Right() - 3, y, 86);
        label.Right("開催効果", box.Right() - 8 - effect, y, 44);
    }

    // In Japanese a second, small line goes 7 above the name. The small font is set only after the
    // name is drawn, which keeps the name at its normal size.
    static void DrawName(Graphics& g, const GyojiData& rite, const Rect& box, int32_t y) {
        Pen(g, Ink::BODY).Center(rite.name_, box.Center().X, y, box.Width);
        if (!Jp()) return;
        const FontScope font(g, 6);
        Pen(g, Ink::BODY).Center(rite.ruby_, box.Center().X, y - 7, box.Width);
    }

    // A rite needs both: it has been found, and it does not carry the flag for removal.
    const std::vector<GyojiData*> rites_ = GyojiData::Select([](const GyojiData& rite) {
        return rite.state_ != GyojiData::STATE_UNFINDED && !rite.Check(GyojiData::FLAG_REMOVE);
    });
};

}  // namespace

screens::ScreenPtr screens::MakeGyojiDictionary() { return std::make_shared<GyojiDictionary>(); }

}  // namespace game
