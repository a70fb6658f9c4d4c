// What the player can put into a raid: shikigami for mana, and charms from the stock.
#include <algorithm>

#include "framework/ui/graphics_util.h"
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/build/grid_menu.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/seb_sets.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"

namespace game {

using framework::GraphicsUtil;
using library::At;
using library::Deref;
using library::Rect;

namespace {

// Offers the shikigami that can be summoned, a command to pick them all up again and the amulets
// in stock, in one grid. The constructor lays out `entries_`, and the choosing and drawing methods
// tell the three kinds apart by which pointer of an Entry is set. OnChoose() passes the choice to
// the play form as a mode and goes back to the town. PickUpAll() is a separate way, through the
// middle soft button, and turns the summoned shikigami back into mana.
class SummonMenu final : public GridMenu {
public:
    SummonMenu() : GridMenu(TYPE_SUMMON) {
        for (MonsterData* shikigami : GetSummonable()) entries_.push_back({.shikigami = shikigami});
        // The command takes the second place, after the first shikigami. This has to run before
        // the amulets are added: with amulets alone the list would no longer be empty, and the
        // command would appear with nothing to summon. Shikigami A and B with amulet C give A,
        // command, B, C.
        if (!entries_.empty()) entries_.insert(entries_.begin() + 1, Entry{});
        for (ItemData* item : ItemData::data()) {
            if (item->category_ == CategoryData::ID_AMULET && item->GetStock() > 0)
                entries_.push_back({.amulet = item});
        }
    }

private:
    // With neither it is the command to pick shikigami up again.
    struct Entry {
        MonsterData* shikigami = nullptr;
        ItemData* amulet = nullptr;
    };

    Skin GetSkin() const override {
        return {R::Battle::SummonBox(), R::Battle::SummonTab(), R::Battle::SummonColor(), R::Battle::SummonBar()};
    }
    library::Size GetBuildTable() const override { return {2, 3}; }
    int32_t CountEntries(int32_t /*tab*/) const override { return Count(entries_); }

    static std::vector<Human*> GetSummoned() {
        std::vector<Human*> summoned = FightersOf(Human::TYPE_SHIKIGAMI);
        // The dead and the disposed may still be among the fighters. Without this they would keep
        // the button alive and be paid for in PickUpAll().
        std::erase_if(summoned, [](const Human* walker) { return walker->fighter_->life_ < 1 || walker->IsDisposed; });
        return summoned;
    }

    void OnInit() override {
        GridMenu::OnInit();
        apdat_->TouchGuide()->Remove(TouchGuide::ID_SHIKIGAMI);
    }

    void OnUpdate() override {
        GridMenu::OnUpdate();
        // A question or a message above this screen must not let the button through to it.
        if (!CheckUsable() || !IsTop()) return;
        if (Soft::ALLPICK.IsPush()) Confirm("全ての式神を回収します", [this] { PickUpAll(); });
    }

    void OnUpdateSoftLabel(SoftButton& /*softL*/, SoftButton& /*softR*/, SoftButton& softM) override {
        if (!GetSummoned().empty()) softM = Soft::ALLPICK;
    }

    void OnChoose() override {
        // The binding copies the entry, so both pointers still serve after ReturnToTown() below.
        const auto [shikigami, amulet] = At(entries_, select_);
        if (shikigami && S::MagicPoint < shikigami->summonCost_) return Refuse("呪力が不足してます");
        GameForm& play = *apdat_->frmGame_;
        // For the pick-up command `shikigami` is null here, and SummonMode() gets that null in
        // place of a shikigami.
        amulet ? play.BuildMode(amulet->relativeModel_, -1) : play.SummonMode(shikigami);
        ReturnToTown();
        if (amulet) apdat_->TryExecEvent(EventData::ID_AMULET_EXPLAIN, amulet->name_);
        if (shikigami) apdat_->TryExecEvent(EventData::ID_SUMMON_EXPLAIN, Words(shikigami->name_, 2));
    }

    void PickUpAll() {
        // Starts from what the gauge already holds, so that parts of a point from earlier aren't
        // lost.
        int32_t gauge = S::MagicPointGague;
        for (Human* shikigami : GetSummoned()) {
            if (shikigami->fighter_->summonChip_)
                gauge += Deref(shikigami->GetMonster()).GetPickPoints();  // else it has paid
            shikigami->Dispose();
        }
        const int32_t before = S::MagicPoint;
        // Whole points go to the mana, up to its maximum. If a point took 100, a gauge of 250
        // would give 2 points and leave 50.
        S::MagicPoint = std::min(before + gauge / BattleInfo::GAUGE_PER_POINT, BattleInfo::GetMPMax());
        // Asked after the mana is set, so that the new value counts. At the maximum the remainder
        // is dropped.
        S::MagicPointGague = apdat_->CheckMPMax() ? 0 : gauge % BattleInfo::GAUGE_PER_POINT;
        // A gain that only fills the gauge makes no sound.
        if (S::MagicPoint > before) apdat_->PlaySe(R::Sound::SE_HEAL);
        apdat_->World().Refresh();
        Report("全ての式神を回収しました");
    }

    void DrawCell(Graphics& g, const Rect& cell, int32_t index) override {
        const auto [shikigami, amulet] = At(entries_, index);
        if (shikigami) return DrawShikigami(g, cell, *shikigami);
        if (amulet) return DrawAmulet(g, cell, *amulet);
        R::Battle::ShikigamiPick().DrawAnchor(g, cell.Center().X, cell.Center().Y, 0, anchor::MIDDLE);
        WriteName(g, cell, "式神回収");
    }

    void DrawShikigami(Graphics& g, const Rect& cell, MonsterData& shikigami) const {
        const int32_t frame = MonsterSet::GetFrame(R::Monster::STAND_D, loopCounter_, true);
        {
            // Each shikigami has its own fitting scale; the block ends it before the name and the
            // cost are written.
            const ScaleScope fitted(g, AppDraw::GetFitScale(shikigami));
            AppDraw::DrawMonster(g, cell.Center().X, cell.Bottom() - 6, R::Monster::STAND_D, frame, &shikigami);
        }
        DrawName(g, cell, shikigami);
        // The last argument is the same comparison by which OnChoose() refuses, so the cell shows
        // beforehand what can't be paid.
        DrawManaCost(g, shikigami.summonCost_, cell.Right() - 14, cell.Bottom() - 16,
                     S::MagicPoint < shikigami.summonCost_);
        const ScaleScope smaller(g, 0.8F);
        DrawLevel(g, shikigami.level_, cell.X + 3, cell.Y + 19);
    }

    void DrawAmulet(Graphics& g, const Rect& cell, ItemData& amulet) const {
        {
            const ScaleScope smaller(g, 0.75F);
            R::Com::Amulet().DrawAnchor(g, cell.Center().X, cell.Bottom() - 4, amulet.GetAmuletIndex(), anchor::BOTTOM);
        }
        GraphicsUtil::DrawNumImage(g, R::Com::Num20(), {.header = "a ", .value = amulet.GetStock()}, cell.Right() - 5,
                                   cell.Bottom() - 5, anchor::BOTTOM_RIGHT);
        DrawName(g, cell, amulet);
        // DrawName() marks the item itself; this marks the model that it places, at the same spot.
        // An amulet therefore needs a `relativeModel_`.
        DrawNewMark(g, Deref(amulet.relativeModel_), cell.X + 2, cell.Y + 3);
    }

    static void DrawName(Graphics& g, const Rect& cell, framework::IBaseData& row) {
        WriteName(g, cell, row.name_);
        DrawNewMark(g, row, cell.X + 2, cell.Y + 3);
    }

    static void WriteName(Graphics& g, const Rect& cell, std::string_view name) {
        const FontScope font(g, 9);
        Pen(g, Graphics::WHITE).Outlined(Graphics::BLACK).Center(name, cell.Center().X, cell.Y + 4, cell.Width - 10);
    }

    void DrawTab(Graphics& g, const Rect& area, int32_t /*tab*/) override {
        // Amulets are added last, so the last entry tells whether there are any. The test for an
        // empty list must come first, as back() needs an element.
        const bool has_amulets = !entries_.empty() && entries_.back().amulet;
        Pen(g, Graphics::WHITE)
            .Center(has_amulets ? "式神・呪符" : "式神", area.Center().X, area.Center().Y - 6, area.Width - 6);
    }

    void DrawBar(Graphics& g, const Rect& bar) override {
        const auto [shikigami, amulet] = At(entries_, select_);
        // 42 is the niche's width in the picture's own size. With a picture 240 wide and a bar of
        // 300 it becomes 52. Multiplying first keeps the integer division from losing the ratio.
        const int32_t niche = bar.Width * 42 / R::Battle::SummonBar().GetBRect().Width;  // it widens with the bar
        if (amulet)
            R::Com::Amulet().DrawAnchor(g, bar.X + niche / 2, bar.Y + 20, amulet->GetAmuletIndex(), anchor::BOTTOM);
        if (shikigami) {
            const ScaleScope larger(g, 1.5F * AppDraw::GetFitScale(*shikigami));
            AppDraw::DrawMonster(g, bar.X + niche / 2, bar.Y + 22, R::Monster::STAND_R, 0, shikigami);
        }
        // With neither pointer set the text is that of the pick-up command.
        const std::string text = shikigami ? shikigami->explain_
                                 : amulet  ? amulet->GetExplain()
                                           : "式神を回収して呪力を回復します";
        const FontScope font(g, SMALL_FONT);
        Pen(g, Graphics::WHITE)
            .Paragraph(text, {bar.X + niche + 4, bar.Y + 3, bar.Width - niche - 10, bar.Height - 5},
                       anchor::LEFT | Graphics::ANCHOR_MIDDLE);
    }

    // Filled in the constructor and not changed later. The stock figures are read anew at each
    // drawing, but which amulets are listed is settled when the screen is made.
    std::vector<Entry> entries_;
};

}  // namespace

screens::ScreenPtr screens::MakeSummon() { return std::make_shared<SummonMenu>(); }

}  // namespace game
