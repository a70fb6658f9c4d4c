// What the player can build, and the three other things that he can do to the town. The play screen does the placing.
#include <algorithm>
#include <vector>

#include "game/data/build_category.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/grid_menu.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/town.h"

namespace game {

namespace {

// Sorts what the player may build into tabs, puts the town commands into the first tab, and turns
// a chosen entry into a mode of the play form. OnInit fills tabs_ once; counting, drawing and
// choosing then read it through page_ and select_ of the base grid. In a battle scene there is a
// single tab of battle models and no commands. A street narrows the offer to environment models
// and those it combines with. Drawing also decides where the touch guide's hand points.
class BuildMenu final : public GridMenu {
public:
    // With a street, the buildings are only those that belong to it.
    BuildMenu(SpecialtyTownData* street, int32_t tab) : GridMenu(TYPE_BUILD), specialty_(street) { page_ = tab; }

private:
    using Rect = library::Rect;

    // A Build entry must carry a model, because ChooseModel and GetName dereference it unchecked.
    // The other commands leave it null, and DrawCell then draws a sign instead.
    enum class Command { Build, Remove, Move, Develop };
    struct Entry {
        Command command;
        ChipModel* model = nullptr;  // that is built
    };
    using Tab = std::vector<Entry>;  // one for each row of BuildCategory

    // --- What there is ------------------------------------------------------------------------------------------

    void OnInit() override {
        GridMenu::OnInit();
        // The tabs must exist before the models are dealt out, since CountTabs reads their number.
        // A street has two: the environment and its own buildings.
        tabs_.resize(apdat_->IsBattleScene() ? 1 : specialty_ ? 2 : BuildCategory::ID_BUILD2 + 1);
        std::vector<ChipModel*> models = ChipModel::Select([this](const ChipModel& model) { return Offers(model); });
        // False sorts before true, so roads come first, then the rest by sort_, and equals keep
        // the order of Select. AddCommands relies on a road being at the front.
        std::ranges::stable_sort(models, {}, [](const ChipModel* model) {
            return std::pair(!model->Check(ChipModel::FLAG_ROAD), model->sort_);
        });
        for (ChipModel* const model : models) {
            // A category past the last tab lands in the last one: with the two tabs of a street,
            // category 3 goes to tab 1. In battle everything goes to tab 0, even category -1.
            library::At(tabs_, std::clamp(model->buildCategory_, 0, CountTabs() - 1))
                .push_back({Command::Build, model});
        }
        if (apdat_->IsBattleScene()) return;
        AddCommands(tabs_.front());
        // A street's menu lists only part of the models, so a guided model that is absent from it
        // may still be found in the general menu.
        if (!specialty_) DropLostGuide();
    }

    bool Offers(const ChipModel& model) const {
        if (!model.IsBuildPossible()) return false;
        // In battle the flag alone decides, ahead of the tests for category, gate and street.
        if (apdat_->IsBattleScene()) return model.Check(ChipModel::FLAG_BATTLE);
        // AddCommands puts this model in by hand, so letting it through here would show it twice.
        if (model.id_ == ChipModel::ID_IMMIGRANT || model.buildCategory_ == -1) return false;
        // Gates are compared by address: of all gate models only the town's present one is
        // offered.
        if (model.Check(ChipModel::FLAG_GATE) && &model != &apdat_->town_->GetGateModel()) return false;
        return !specialty_ || model.buildCategory_ == BuildCategory::ID_ENV || specialty_->ContainsCombination(model);
    }

    // They follow the road.
    void AddCommands(Tab& tab) const {
        const Entry remove{Command::Remove}, move{Command::Move}, develop{Command::Develop};
        const Entry plot{Command::Build, &ChipModel::Get(ChipModel::ID_IMMIGRANT)};
        const Tab commands =
            apdat_->Check(SaveData::FLAG_DEVELOP) ? Tab{remove, develop, move, plot} : Tab{remove, plot, move};
        // The commands go behind the first entry: road, a, b becomes road, remove, plot, move, a,
        // b. An empty tab has no second position, so there they start at 0.
        tab.insert(tab.begin() + (tab.empty() ? 0 : 1), commands.begin(), commands.end());
    }

    // A finger that points at what cannot be built would never go away.
    void DropLostGuide() const {
        if (Guide().GetShowId() != TouchGuide::ID_BUILD) return;
        // The search covers all tabs, not just the open one, because the guide can also point at a
        // tab that holds the model.
        if (std::ranges::none_of(tabs_, [this](const Tab& tab) { return IsGuidedTo(tab); })) {
            Guide().Remove(TouchGuide::ID_BUILD, Guide().GetShowArgs().value());
        }
    }

    framework::VfTouchGuide& Guide() const { return library::Deref(apdat_->TouchGuide()); }
    // Develop has a guide of its own, while Build entries are matched by model id. Remove and Move
    // have no model and so are never guided to.
    bool IsGuidedTo(const Entry& entry) const {
        if (entry.command == Command::Develop) return Guide().IsShow(TouchGuide::ID_DEVELOP);
        return entry.model && Guide().IsShow(TouchGuide::ID_BUILD, entry.model->id_);
    }
    bool IsGuidedTo(const Tab& tab) const {
        return std::ranges::any_of(tab, [this](const Entry& entry) { return IsGuidedTo(entry); });
    }
    // Whether a gate is new is kept in one shared value and not in the model. Commands without a
    // model never count as new.
    static bool IsNew(const Entry& entry) {
        return entry.model && (entry.model->Check(ChipModel::FLAG_GATE) ? S::GateNew == 1 : entry.model->IsNew());
    }

    Skin GetSkin() const override {
        return {R::Buildui::Box(), R::Buildui::Tab(), R::Buildui::Color(), R::Buildui::BuildBar()};
    }
    library::Size GetBuildTable() const override {
        if (apdat_->IsBattleScene()) return {2, 3};
        return pad_->IsOverlapStyle() ? library::Size(3, 3) : library::Size(2, 4);
    }
    int32_t CountTabs() const override { return Count(tabs_); }
    int32_t CountEntries(int32_t tab) const override { return Count(library::At(tabs_, tab)); }
    const Entry& GetEntry(int32_t index) const { return library::At(library::At(tabs_, page_), index); }
    // Null both when nothing is selected and when the selected entry is a command without a model.
    ChipModel* GetSelectedModel() const { return HasSelection() ? GetEntry(select_).model : nullptr; }
    bool HasInfo() const { return GetSelectedModel() && GetSelectedModel()->Check(ChipModel::FLAG_SELECT); }

    // --- Choosing -----------------------------------------------------------------------------------------------

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& softM) override {
        // OnInit leaves at least one tab, so an empty list means that it has not run yet and there
        // is no entry to look up.
        if (tabs_.empty()) return;
        const bool is_raid = apdat_->IsBattleScene();
        if (is_raid || HasInfo()) softL = Soft::INFO;
        if (is_raid) return;
        // This replaces an INFO label set above, so in this style the key opens the command menu
        // for the selected model.
        if (pad_->IsOverlapStyle()) softL = Soft::COMMAND;  // there is no room for a third key
        else softM = Soft::DICTIONARY;
    }

    void OnUpdate() override {
        GridMenu::OnUpdate();
        if (!IsOpen() || !CheckUsable() || !IsTop()) return;
        // In battle the INFO label is shown even for a model without information, so HasInfo is
        // asked again before the pointer is dereferenced.
        if (Soft::INFO && HasInfo()) Push(screens::MakeModelInfo(*GetSelectedModel()));
        else if (Soft::COMMAND) Push(screens::MakeCommandMenu(GetSelectedModel()));
        else if (Soft::DICTIONARY) Push(screens::MakeSpecialtyDictionaryFor(GetSelectedModel()));
    }

    void OnChoose() override {
        GameForm& play = library::Deref(apdat_->frmGame_);
        // Written for every command. The general menu passes null, which clears a street left by
        // an earlier menu.
        play.command_.buildSpecialty_ = specialty_;
        switch (const Entry& entry = GetEntry(select_); entry.command) {
        // Returns directly because ChooseModel goes back to the town only when building can start.
        // The other commands reach ReturnToTown below.
        case Command::Build: return ChooseModel(play, *entry.model);
        case Command::Remove: play.DestructMode(); break;
        case Command::Move:
            // Cleared before the mode starts, so that a value from an earlier use is not carried
            // into it.
            play.command_.replaceRangeMode_ = false;
            play.ReplaceMode(nullptr);
            break;
        case Command::Develop:
            play.DevelopMode();
            Guide().Remove(TouchGuide::ID_DEVELOP);
            break;
        }
        ReturnToTown();
    }

    void ChooseModel(GameForm& play, ChipModel& model) {
        // A unique model needs stock: with 0 the player is told to remove the existing one, with 1
        // the money is checked next. Either refusal leaves before BuildMode and without returning
        // to the town.
        if (model.Check(ChipModel::FLAG_UNIQUE) && model.GetStockNum() < 1) {
            return Tell(LT("これ以上建てられません\n既存の<0>を撤去してください", model.name_));
        }
        if (!apdat_->CheckMoney(model.GetBuildPrice())) return Refuse("建築費が足りません");
        play.BuildMode(&model, -1);
        play.display_.buildEffectWait_ = 0;
        ReturnToTown();
        // Explain reads play.state_, so it has to come after BuildMode.
        Explain(play, model);
        Guide().Remove(TouchGuide::ID_BUILD, model.id_);
    }

    // One lesson at a time, and each only once.
    void Explain(const GameForm& play, const ChipModel& model) const {
        const AppData::Argi has_controller = {GetKeyMode() == framework::KeyModes::Joystick ? 1 : 0};
        const auto teach = [&](bool fits, int32_t event) {
            return fits && apdat_->TryExecEvent(event, model.name_, has_controller);
        };
        // The chain stops at the first lesson that runs. For a road whose building lesson does not
        // run, the road lesson is tried next, and the arrow lesson only after that.
        teach(play.state_ == GameForm::STATE_BUILD, EventData::ID_BUILD_OPERATION_EXPL) ||
            teach(model.Check(ChipModel::FLAG_ROAD), EventData::ID_BUILDFLOOR_EXPLAIN) ||
            teach(model.Check(ChipModel::FLAG_DIR_LIMITED), EventData::ID_BUILD_ARROW_EXPLAIN);
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    static std::string_view GetName(const Entry& entry) {
        switch (entry.command) {
        case Command::Remove: return "撤去";
        case Command::Move: return "配置換え";
        case Command::Develop: return "土地開拓";
        case Command::Build: break;
        }
        // The view points into the model's own name, so it is valid only as long as that string is
        // unchanged.
        return entry.model->id_ == ChipModel::ID_IMMIGRANT ? "住民募集" : std::string_view(entry.model->name_);
    }

    void DrawCell(Graphics& g, const Rect& cell, int32_t index) override {
        constexpr int32_t NAME_HEIGHT = 12, OVERLAP = 6;  // the name covers the foot of the picture
        const Entry& entry = GetEntry(index);
        // In a cell 60 high the picture starts at 2 and is 60 - 4 - 12 + 6 = 50 high, ending at
        // 52. The name is placed 6 above that, at 46.
        const Rect picture(cell.X + 4, cell.Y + 2, cell.Width - 8, cell.Height - 4 - NAME_HEIGHT + OVERLAP);
        entry.model ? DrawModel(g, picture, *entry.model) : DrawCommandSign(g, picture, entry.command);

        const FontScope font(g, SMALL_FONT);
        Pen(g, STORY_INK)
            .Outlined(Rgb(255, 250, 235))
            .Center(GetName(entry), cell.Center().X, picture.Bottom() - OVERLAP, picture.Width);
        if (IsNew(entry)) AppDraw::DrawNew(g, cell.X + 4, cell.Y + 3, 0, 0.4f);
        if (IsGuidedTo(entry)) touchGuide_ = PointInto(cell, HasStock(entry));
    }

    // Must agree with the places that call DrawStock, DrawModel for unique models and
    // DrawCommandSign for Develop, or the hand would cover the count.
    static bool HasStock(const Entry& entry) {
        return entry.command == Command::Develop || (entry.model && entry.model->Check(ChipModel::FLAG_UNIQUE));
    }

    // All around are the other cells, so the hand lies on the picture. It leaves the name below free, and the figure at
    // the upper right.
    static TouchGuide::Hand PointInto(const Rect& cell, bool has_figure) {
        constexpr int32_t INSET = 14, DROP = 3;
        // For a cell from 100 to 160 the tip is at 146, or at 114 with a left hand when the right
        // corner holds a count.
        return {.tip = {has_figure ? cell.X + INSET : cell.Right() - INSET, cell.Y + DROP}, .isLeft = has_figure};
    }

    static void DrawModel(Graphics& g, const Rect& area, const ChipModel& model) {
        constexpr int32_t GROWN_CROP = 1;  // a frame
        const bool is_crop = model.id_ == ChipModel::ID_FARM || model.id_ == ChipModel::ID_FIELD;
        // Drawn before the picture, which then covers all but the shifted edges.
        if (model.Check(ChipModel::FLAG_ROAD)) DrawOutline(g, area, model);
        AppDraw::DrawModelInBox(g, model, area, is_crop ? GROWN_CROP : AppDraw::MODEL_FRAME);
        if (model.facilityType_ != ChipModel::FacilityTypes::None) {
            // The scale ends with this block, so the stock count below keeps its full size.
            const ScaleScope smaller(g, 0.75f);
            const int32_t icon = library::At(ChipModel::FACILITY_ICONS, static_cast<int32_t>(model.facilityType_));
            R::Com::Icon().Draw(g, area.X, area.Bottom() - 18, icon, -1);
        }
        if (model.Check(ChipModel::FLAG_UNIQUE)) DrawStock(g, area, model.GetStockNum());
    }

    // An earth road has the colours of the box behind it.
    static void DrawOutline(Graphics& g, const Rect& area, const ChipModel& model) {
        const BlendScope brown(g, Graphics::BLEND_COLOR, Rgb(138, 86, 54));
        using Shift = std::pair<int32_t, int32_t>;
        // The copy below is shifted by two and the others by one, which makes the edge heavier at
        // the foot.
        for (const auto& [x, y] : {Shift(-1, 0), Shift(1, 0), Shift(0, -1), Shift(0, 2)}) {
            AppDraw::DrawModelInBox(g, model, Rect(area.X + x, area.Y + y, area.Width, area.Height));
        }
    }

    static void DrawCommandSign(Graphics& g, const Rect& area, Command command) {
        library::Seb& sign = command == Command::Remove ? R::Game::Destruct2()
                             : command == Command::Move ? R::Game::Change()
                                                        : R::Game::Expand();
        const Rect size = sign.GetPixelRect(0);
        // Signs are shrunk to the height but never enlarged: 80 in an area of 40 gives 0.5, and 20
        // gives 1. The lower bound of 1 prevents a division by zero.
        const float scale = std::min(1.0f, static_cast<float>(area.Height) / std::max(size.Height, 1));
        {
            const ScaleScope fitted(g, scale);
            // The sign's centre is scaled too, since it shrinks with the picture: area centre 100,
            // sign centre 40 and scale 0.5 give 80.
            sign.Draw(g, area.Center().X - scale * size.Center().X, area.Center().Y - scale * size.Center().Y, 0, -1);
        }
        if (command != Command::Develop) return;
        const ItemData& tickets = ItemData::LandTicket();
        DrawStock(g, area, tickets.GetStock());
        // This scale lasts to the end of the method, so the count has to be drawn before it.
        const ScaleScope smaller(g, 0.75f);
        AppDraw::DrawIcon(g, area.Right() - 12, area.Y + 12, tickets);
    }

    static void DrawStock(Graphics& g, const Rect& area, int64_t count) {
        // Below 1 another set of digits is used, and a negative count is shown as 0.
        GUtil::DrawNumImage(g, count < 1 ? R::Com::Num20R() : R::Com::Num20(),
                            {.header = "a ", .value = std::max<int64_t>(count, 0)}, area.Right(), area.Y + 1,
                            anchor::RIGHT);
    }

    void DrawTab(Graphics& g, const Rect& area, int32_t tab) override {
        const Tab& entries = library::At(tabs_, tab);
        // In a street's menu the first tab keeps its category name and the second bears the name
        // of the street.
        const std::string& name = specialty_ && tab > 0 ? specialty_->name_ : BuildCategory::Get(tab).name_;
        Pen(g, tab == page_ ? Rgb(34, 111, 10) : Rgb(232, 197, 151))
            .Center(name, area.Center().X, area.Center().Y - 6, area.Width - 6);
        if (std::ranges::any_of(entries, IsNew)) AppDraw::DrawNew(g, area.X + 3, area.Y - 5, 0, 0.3f);
        // A cell sets the hand unconditionally, but a tab does so only while none is set, so it
        // does not displace a hand on a cell.
        if (!touchGuide_ && IsGuidedTo(entries)) touchGuide_ = TouchGuide::Above(area);
    }

    void DrawBar(Graphics& g, const Rect& bar) override {
        // Looks up the entry without asking HasSelection, so something must be selected when this
        // is called.
        const Entry& entry = GetEntry(select_);
        // Positions are shares of a width of 240: there the coin stands at 90, and in a bar of 480
        // at 180. Multiplying first keeps the integer division from losing the share.
        const int32_t coin = bar.X + bar.Width * 90 / 240, middle = bar.Center().Y;
        Pen(g, Graphics::WHITE).Left(GetName(entry), bar.X + 6, middle - 5, bar.Width * 75 / 240);
        const int32_t price = entry.model ? entry.model->GetBuildPrice() : 0;
        // Commands and models without a price show just their name.
        if (price < 1) return;
        AppDraw::DrawIcon(g, coin, middle - 6, ItemData::Get(ItemData::ID_MONEY));
        Pen(g, apdat_->CheckMoney(price) ? Graphics::BLACK : Ink::LACKING).Left(YEN(price), coin + 20, middle - 4, 100);
    }

    // Null in the general menu. The street is not owned and must outlive the screen.
    SpecialtyTownData* const specialty_;
    std::vector<Tab> tabs_;
};

}  // namespace

screens::ScreenPtr screens::MakeBuildMenu() { return std::make_shared<BuildMenu>(nullptr, BuildCategory::ID_ENV); }

screens::ScreenPtr screens::MakeStreetBuildMenu(SpecialtyTownData& street, bool onEnvironmentTab) {
    // The category ids serve as tab indices here, so both must stay within the two tabs of a
    // street.
    return std::make_shared<BuildMenu>(&street, onEnvironmentTab ? BuildCategory::ID_ENV : BuildCategory::ID_BUILD1);
}

}  // namespace game
