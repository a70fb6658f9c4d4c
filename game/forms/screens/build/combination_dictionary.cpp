// Neighbours that help or hurt each other, a page each.
#include <algorithm>
#include <utility>
#include <vector>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Shows one combination on each page: the facility first, its neighbours beside it, the effect
// below, and how many the map holds. The rows are fixed at construction; page_ picks the row, and
// frame_ drives the alternation of facilities. One factory collects the rows already found, while
// the other takes a given list as it is.
class CombinationDictionary final : public Screen {
public:
    explicit CombinationDictionary(std::vector<CombinationData*> rows)
        : Screen(TYPE_DICTIONARY), rows_(std::move(rows)) {}

private:
    // Stands for the word between alternatives, both in aroundFacility_ and as a result of
    // GetShownFacility. It is no model id, so it must be tested for before ChipModel::Get.
    static constexpr int32_t OR = -1;  // in the place of a model

    void OnUpdate() override {
        // Starting the count again lets each newly turned page begin with its first facility.
        if (TurnPage(Count(rows_))) frame_ = 0;
    }

    // Several facilities take turns.
    int32_t GetShownFacility(const CombinationData& row) const {
        // With two facilities, frames 0 to 19 show the first, 20 to 29 the word between, 30 to 49
        // the second, and frame 60 starts over. A single facility stays on without a break.
        constexpr int32_t DICTIONARY_SPEED = 30, SHOWN = 20;  // frames
        const int32_t count = Count(row.facilities_);
        if (count > 1 && frame_ % DICTIONARY_SPEED >= SHOWN) return OR;
        return library::At(row.facilities_, library::Mod(frame_ / DICTIONARY_SPEED, count));
    }

    static bool IsAnyKnown(const IntList& models) {
        return std::ranges::any_of(
            models, [](int32_t id) { return id != OR && ChipModel::Get(id).state_ == ChipModel::STATE_FINDED; });
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "相性辞典 ", {.height = WindowSize::WINDOW36_HEIGHT, .pages = Count(rows_)});
        const library::Rect& area = window.Area;
        const Pen body(g, Ink::BODY);
        // Without rows there is nothing at page_, so the drawing has to end before the lookup.
        if (rows_.empty()) {
            body.Center("無し", area.Center().X, area.Center().Y - 6, area.Width);
            return;
        }
        CombinationData& row = *library::At(rows_, page_);
        body.Center(
            LT("<0> と <1>", Words(row.GetFacilityName(), CombinationData::GetFacilityName(row.aroundFacility_))),
            window.Header.X, window.Header.Y, window.Box.Width());
        // The facility takes part 0, so neighbour i - 1 belongs to part i. Two neighbours with the
        // word between them make four parts.
        for (int32_t i = 0, parts = Count(row.aroundFacility_) + 1; i < parts; ++i) {
            const auto part = framework::VfUtil::GetDivisionArea(area.X, area.Right(), 4, i, parts);
            const int32_t model = i == 0 ? GetShownFacility(row) : library::At(row.aroundFacility_, i - 1);
            if (model == OR) Pen(g, Ink::HEADING).Center("または", part.Center(), area.Y + 24, part.Width());
            else
                AppDraw::DrawModelInBox(g, ChipModel::Get(model),
                                        library::Rect(part.Left, area.Y - 3, part.Width(), 66));
        }
        DrawNewMark(g, row, window.Box.Left + 2, window.Box.Top - 1);
        body.Center(LT("<co=3c64c8><0></co> <1>", Words(row.GetEffectRange(), row.explain_)), area.Center().X,
                    window.Box.Bottom - 20, area.Width);

        // One found model is enough for a side, but both sides need one before the number on the
        // map is shown.
        if (!IsAnyKnown(row.facilities_) || !IsAnyKnown(row.aroundFacility_)) {
            return DrawHint(g, window, "まだ作れません", Rgb(200, 0, 0));
        }
        int32_t count = library::At(apdat_->Map().combinations_, row.id_);
        // Rounding up keeps a single count visible: 4 gives 2, 3 gives 2, and 1 gives 1 instead of
        // 0.
        if (row.Check(CombinationData::FLAG_MUTUAL)) count = (count + 1) / 2;  // both sides have counted it
        DrawHint(g, window, count < 1 ? LT("都内に存在していません") : LT("都内に <0>個存在しています", count));
    }

    const std::vector<CombinationData*> rows_;
};

}  // namespace

screens::ScreenPtr screens::MakeDictionary() {
    auto known = CombinationData::Select([](const CombinationData& row) { return row.state_ == row.STATE_FINDED; });
    // False sorts first, so new rows lead, and within both groups the order of Select remains.
    std::ranges::stable_sort(known, {}, [](const CombinationData* row) { return !row->new_; });
    return MakeDictionary(std::move(known));
}

screens::ScreenPtr screens::MakeDictionary(std::vector<CombinationData*> rows) {
    return std::make_shared<CombinationDictionary>(std::move(rows));
}

}  // namespace game
