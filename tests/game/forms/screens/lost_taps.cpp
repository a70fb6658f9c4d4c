/*
 * Searches the last frame for points where one touch area is seen but the tap would go to another
 * or to none. The frame is drawn twice: first through BareView with the kinds of area stripped of
 * their extras, which yields the picture of each area, then with the table as it was, which yields
 * the taker of each point. Both draws are matched by the keys of the areas. Findings are strings
 * in a set, so many lost points of one picture make one line.
 */
#include "tests/game/forms/screens/lost_taps.h"

#include <algorithm>
#include <array>
#include <sstream>
#include <vector>

#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "game/forms/parts/game_view.h"
#include "library/app/touch/touch_component.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace game {
namespace {

using library::Rect;
using library::TouchComponent;

// What is seen of a touch area.
struct Picture {
    int64_t key;   // of the area
    Rect box;      // units of the view
    bool is_seen;  // else there is only the area, such as beside a window

    bool Meets(const Rect& other) const {
        return box.X < other.Right() && other.X < box.Right() && box.Y < other.Bottom() && other.Y < box.Bottom();
    }
};

// Draws the last frame once more with areas that have no margins and give nothing to their neighbours.
class BareView : public GameView {
public:
    // The table is shared with the real view, so a copy of it is put back on leaving. The pictures
    // hold plain values and outlive the next draw, which may replace the areas.
    static std::vector<Picture> FindPictures(RunningGame& game) {
        const library::ScopeExit end([before = Table()] { Table() = before; });
        for (int32_t id = ID_DLGPAGE; id <= ID_TOP_BAR; ++id) {
            auto* const kind = Table().Find(id);
            if (!kind) continue;
            // A margin of 8 becomes 0, while -3 stays -3.
            for (int32_t& margin : kind->Margin) margin = std::min(margin, 0);  // a row's area ends inside its band
            kind->IsCollision = kind->IsLimitedView = false;
        }
        game.Draw();
        std::vector<Picture> pictures;
        for (const auto& area : GetInstance().GetComponents()) {
            const Rect box = GetBox(*area);
            pictures.push_back({area->GetKey(), box, IsSeen(*area, box)});
        }
        return pictures;
    }

private:
    static Rect GetBox(const TouchComponent& area) {
        // These areas are tapped over a wider field than their arrow fills, so the box comes from
        // the sprite and the place where it is painted.
        if (area.id == ID_DLGPAGE || area.id == ID_ARROW || (ID_ARROWPRESS <= area.id && area.id <= ID_PAGE_R)) {
            const auto arrow = static_cast<Rect>(framework::VfGamePad::GetBRect(framework::R::System::Arrow(), 0));
            return {area.paintX + arrow.X, area.paintY + arrow.Y, arrow.Width, arrow.Height};
        }
        constexpr int32_t ABOVE_THUMB = 20;  // and below
        std::array<int32_t, 4> margin = {};
        if (area.option && area.option->margin) margin = *area.option->margin;
        // This is a copy, so the bar's extra margin does not reach the option. An area at y 100
        // with height 200 and no margins gives a bar from 120 with height 160.
        auto [left, right, top, bottom] = margin;
        if (area.id == ID_VSCROLLBAR) top += ABOVE_THUMB, bottom += ABOVE_THUMB;
        return {area.x + left, area.y + top, area.width - left - right, area.height - top - bottom};
    }

    static bool IsSeen(const TouchComponent& area, const Rect& box) {
        constexpr int32_t RIM = 5;
        const GameView& view = GetInstance();
        // In a view of 480 by 320, an area from 470 by 310 on counts as a background.
        const bool is_anywhere =
            box.Width >= view.GetGameWidth() - 2 * RIM && box.Height >= view.GetGameHeight() - 2 * RIM;
        // The id is compared first, because other areas may have no option to read.
        const bool is_idle_bar = area.id == ID_VSCROLLBAR && area.option->args[1] >= area.option->args[0];
        return !is_anywhere && !is_idle_bar && area.id != ID_BACK && area.id != ID_SCROLLBG;
    }
};

std::string NameOf(int64_t key) {
    std::ostringstream name;
    // The id is written before the switch to hex: id 12 with value 31 gives "12 (1f)".
    name << TouchComponent::GetId(key) << " (" << std::hex << TouchComponent::GetValue(key) << ")";
    return name.str();
}

std::set<std::string> FindInFrame(RunningGame& game) {
    constexpr int64_t NOBODY = -1;
    constexpr int32_t STEP = 3;  // units from tap to tap
    const std::vector<Picture> pictures = BareView::FindPictures(game);
    // The areas now come from the table with its margins, as for a player.
    game.Draw();
    const GameView& view = GameView::GetInstance();
    auto areas = view.GetComponents();
    // Equal priorities keep their order, so the search from the back meets the highest priority
    // and, within it, the last area.
    std::ranges::stable_sort(areas, {}, [](const auto& area) { return area->GetPriority(); });
    const auto find_taker = [&](int32_t x, int32_t y) -> int64_t {
        const auto taker = std::find_if(areas.rbegin(), areas.rend(), [&](const auto& area) {
            return area->Contains(x, y) && !area->Check(library::TouchOption::FLAG_THROUGH);
        });
        return taker == areas.rend() ? NOBODY : (*taker)->GetKey();
    };
    std::set<std::string> lost;
    for (const Picture& picture : pictures) {
        if (!picture.is_seen) continue;
        const Rect& box = picture.box;
        // What lies on a picture may take some more of it, such as a button on a row.
        const auto lies_here = [&](int64_t taker) {
            // Whole boxes are compared, so a taker that meets this picture anywhere is excused at
            // every point of it.
            return std::ranges::any_of(
                pictures, [&](const Picture& other) { return other.key == taker && other.Meets(picture.box); });
        };
        // Taps stay a unit inside the box and the view: from 10 to 20 they fall on 11, 14 and 17.
        for (int32_t y = std::max(box.Y, 0) + 1; y < std::min(box.Bottom(), view.GetGameHeight()) - 1; y += STEP) {
            for (int32_t x = std::max(box.X, 0) + 1; x < std::min(box.Right(), view.GetGameWidth()) - 1; x += STEP) {
                const int64_t taker = find_taker(x, y);
                if (taker == picture.key || lies_here(taker)) continue;
                lost.insert("a tap on " + NameOf(picture.key) + " goes to " +
                            (taker == NOBODY ? "nobody" : NameOf(taker)));
            }
        }
    }
    return lost;
}

}  // namespace

std::set<std::string> FindLostTaps(RunningGame& game) {
    std::set<std::string> lost = FindInFrame(game);
    const TouchComponent* const bar = GameView::GetInstance().GetScrollBarComponent();
    // A bar with nothing to scroll has no other end to look at.
    if (!bar || bar->option->args[1] >= bar->option->args[0]) return lost;
    game.Do("key up");
    // From the first entry, up leads to the last; down then returns the list to where the caller
    // had it.
    lost.merge(FindInFrame(game));
    game.Do("key down");
    return lost;
}

}  // namespace game
