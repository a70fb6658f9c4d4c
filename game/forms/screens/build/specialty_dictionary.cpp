// The streets that the player knows of, a page each, with the way into the build menu for one.
#include <algorithm>
#include <vector>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The pages are gathered and sorted once, in `OnInit`. After that `page_` is an index into them,
// and both the drawing and the soft key read only what was stored there.
class SpecialtyDictionary final : public Screen {
public:
    explicit SpecialtyDictionary(const ChipModel* model) : Screen(TYPE_SPECIALTY_DICTONARY), chipModel_(model) {}

private:
    struct Page {
        // Both answers are kept because finding them means going through the map or all buildings,
        // which is too much to repeat at every drawing.
        SpecialtyTownData* street;
        bool canBeBuilt, exists;
    };

    void OnInit() override {
        for (SpecialtyTownData* const street : SpecialtyTownData::data()) {
            // A street without members must not get a page: `CanBeBuilt` would find nothing
            // against it and answer true.
            if (street->state_ != SpecialtyTownData::STATE_FINDED || street->combination_.empty()) continue;
            pages_.push_back({street, CanBeBuilt(*street), Exists(*street)});
        }
        // The key is a pair, and false sorts before true, so streets with the model asked about
        // come first: one with `sort_` 3 that contains it, (false, 3), goes before one with
        // `sort_` 1 that does not, (true, 1). Without a model the first half is true for all and
        // `sort_` alone decides. The null test must stay in front, as it keeps the pointer from
        // being followed.
        std::ranges::stable_sort(pages_, {}, [this](const Page& page) {
            return std::pair(!chipModel_ || !page.street->ContainsCombination(*chipModel_), page.street->sort_);
        });
    }

    static ChipModel& GetMember(const SpecialtyTownData& street, int32_t index) {
        return ChipModel::Get(street.GetCombinationModel(index));
    }

    // What is not in the build menu, such as a house, must stand in the town already.
    bool CanBeBuilt(const SpecialtyTownData& street) const {
        for (int32_t i = 0; i < Count(street.combination_); ++i) {
            const ChipModel& member = GetMember(street, i);
            // A category of -1 marks what is not in the build menu. For all else it is enough that
            // the model has been found, whether or not one stands in the town. One failing member
            // settles it.
            if (member.buildCategory_ == -1 ? !IsOnLot(member) : member.state_ == ChipModel::STATE_UNFINDED)
                return false;
        }
        return true;
    }

    bool IsOnLot(const ChipModel& model) const {
        const GameMap& map = apdat_->Map();
        bool found = false;
        // Goes through the whole map, cell by cell. One cell of the model on a lot is enough,
        // while a building that stands wholly off the lots does not count. Models are compared by
        // address, so `model` must be the shared row that `ChipModel::Get` gives, not a copy.
        map.ForEachChip({0, 0, map.Width(), map.Height()}, [&](const MapChip& chip) {
            found |= chip.Model() == &model && map.CheckLot(chip.Xi(), chip.Yi());
        });
        return found;
    }

    bool Exists(const SpecialtyTownData& street) const {
        // Asks the buildings which streets they belong to, and does not look for the members on
        // the map. This is independent of `CanBeBuilt`: a street can be possible to build and not
        // exist yet.
        for (const Building* const building : apdat_->Map().AllBuildings()) {
            if (std::ranges::count(building->specialtyTowns_, street.id_) > 0) return true;
        }
        return false;
    }

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& /*softM*/) override {
        // The bounds test comes first because the player may know no street, and then page 0 does
        // not exist.
        if (page_ < Count(pages_) && library::At(pages_, page_).canBeBuilt) softL = Soft::BUILD;
    }

    void OnUpdate() override {
        // Relies on a page being there, which is the condition under which `OnUpdateSoftLabel`
        // offers the key.
        if (Soft::BUILD) Push(screens::MakeStreetBuildMenu(*library::At(pages_, page_).street));
        else TurnPage(Count(pages_));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "小路図鑑", {.taller = -30, .pages = Count(pages_)});
        const library::Rect& area = window.Area;
        const Pen body(g, Ink::BODY);
        // Has to return here, since all that follows reads the current page.
        if (pages_.empty()) {
            body.Center("まだ小路を知りません", area.Center().X, area.Center().Y - 6, area.Width);
            return;
        }
        const Page& page = library::At(pages_, page_);
        const SpecialtyTownData& street = *page.street;
        body.Center(
            LT(page.canBeBuilt ? "<0>  <co=0,0,200>建設可能</co>" : "<0>  <co=200,0,0>建設不可能</co>", street.name_),
            window.Header.X, window.Header.Y, window.Box.Width());
        DrawHint(g, window, page.exists ? "この都に存在します" : "この都に存在していません");

        const FontScope font(g, SMALL_FONT);
        const library::Rect box = window.Box;
        for (int32_t i = 0, members = Count(street.combination_); i < members; ++i) {
            const ChipModel& member = GetMember(street, i);
            // The members share the width of the box, less 5 at either side, in equal parts, so a
            // street with more of them gets narrower pictures.
            const auto part = framework::VfUtil::GetDivisionArea(box.X + 5, box.Right() - 5, 0, i, members);
            const library::Rect picture(part.Left + 1, box.Y + 22, part.Width() - 2, box.Height - 46);
            // The background is one pixel larger than the picture on each side and is drawn first,
            // so that it frames the model and does not cover it. The test is by address, and with
            // no model asked about it never holds.
            if (&member == chipModel_) {
                g.FillRect(part.Left, picture.Y - 1, part.Width(), picture.Height + 2,
                           framework::Window::SelectBackColor());
            }
            AppDraw::DrawModelInBox(g, member, picture);
            Pen(g, Ink::HEADING).Center(member.name_, part.Center(), area.Y - 2, picture.Width);
        }
        body.Center(LT("地価 <0>%ｱｯﾌﾟ 商品価格 <1>%ｱｯﾌﾟ", Words(street.landBonus_, street.chargeBonus_)),
                    area.Center().X, area.Bottom() - 8, area.Width);
    }

    const ChipModel* const chipModel_;  // about which the player asked; null: none
    std::vector<Page> pages_;
};

}  // namespace

// Null leaves the streets in their plain order and marks no member.
screens::ScreenPtr screens::MakeSpecialtyDictionary() { return MakeSpecialtyDictionaryFor(nullptr); }

screens::ScreenPtr screens::MakeSpecialtyDictionaryFor(ChipModel* model) {
    return std::make_shared<SpecialtyDictionary>(model);
}

}  // namespace game
