// The hand that leads a new player, in every place to which it points, on every device, in both languages.
#include <cstdlib>
#include <set>

#include "framework/core/types.h"
#include "framework/ui/r.h"
#include "game/data/build_category.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/parts/soft.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {

// GoogleTest finds this by the namespace of its argument, so it has to stand here and not in the
// unnamed namespace below.
void PrintTo(const RunningGame::Device& device, std::ostream* out);

namespace {

using library::RectF;

// Leaves marks at its tip, and right and below of it, by which a test finds it among the texts of a frame.
class MarkedHand : public framework::VfTouchGuide {
public:
    // FindCovered passes over texts that begin with this bar, so the marks are not taken for
    // covered words.
    static constexpr std::string_view TIP = "|tip", RIGHT = "|right", BELOW = "|below";
    // Distance of the side marks from the tip in local units; FindHand divides by it to get the
    // scale on the screen.
    static constexpr int32_t PITCH = 100;

    void DrawTouchGuide(library::Graphics& g, int32_t x, int32_t y) override {
        // The signs of the diagonal tell whether the hand is drawn mirrored, across or down.
        const library::Matrix::Values turn = g.GetLocalMatrix().GetValues();
        const int32_t across = turn.at(0) < 0 ? -1 : 1, down = turn.at(4) < 0 ? -1 : 1;
        const ScaleScope upright(g, static_cast<float>(across), static_cast<float>(down));  // else no text is written
        const auto mark = [&g](std::string_view text, int32_t at_x, int32_t at_y) {
            g.DrawString(text, at_x, at_y, library::Graphics::ANCHOR_DEFAULT, 0x01000000);
        };
        mark(TIP, x, y);
        // In a mirrored hand this mark goes to the other side, so that the order of the marks on
        // the screen tells which way the hand is turned.
        mark(RIGHT, x + across * PITCH, y);
        mark(BELOW, x, y + down * PITCH);
        // A second scaling by the same signs cancels the first, since -1 times -1 is 1, and the
        // hand is drawn just as its caller turned it.
        const ScaleScope turned(g, static_cast<float>(across), static_cast<float>(down));
        VfTouchGuide::DrawTouchGuide(g, x, y);
    }
};

// On the way to what a guide asks for.
struct Stop {
    // Goes into the messages and the names of the shots.
    const char* name;
    std::function<void()> open;
};

class Pointing : public ScreenTest, public testing::WithParamInterface<RunningGame::Device> {
protected:
    using Menu = MenuComponent;

    Pointing() : ScreenTest(GetParam()) {}

    void SetUp() override {
        // The marked hand is registered before the game is set up, so that the game takes it up.
        // The registration outlives the test, which is why TearDown puts the plain one back.
        framework::Types::TouchGuide.Set<MarkedHand>();
        // Painting is needed only for the pictures, so it is left off unless they are asked for.
        SetPainting(std::getenv("MIYAKO_SHOTS") != nullptr);
        ScreenTest::SetUp();
        PopupMessage::Clear();
    }
    void TearDown() override { framework::Types::TouchGuide.Set<framework::VfTouchGuide>(); }

    // Searches from the back, so of several equal texts the one drawn last is found. The pointer
    // leads into the texts of the frame and must not be kept over the next one.
    const engine::DrawnText* Find(std::string_view text) const {
        const auto found = std::ranges::find(Texts().rbegin(), Texts().rend(), text, &engine::DrawnText::text);
        return found == Texts().rend() ? nullptr : &*found;
    }

    // In pixels; empty: none was drawn.
    RectF FindHand() const {
        const engine::DrawnText *const tip = Find(MarkedHand::TIP), *const right = Find(MarkedHand::RIGHT),
                                       *const below = Find(MarkedHand::BELOW);
        if (!tip) return {};
        // Turns the pixels between two marks into pixels for each unit of the picture. Marks 150
        // pixels apart give 150 * 0.67 / 100, or about 1.
        constexpr float SHRUNK = 0.67f / MarkedHand::PITCH;  // as it is drawn
        const library::Rect picture = framework::R::Component::TouchGuide().GetBRect();
        const float across = (right->x - tip->x) * SHRUNK, down = (below->y - tip->y) * SHRUNK;
        // A mirrored hand runs backwards: from 300 to 240 becomes a start of 240 and a length of
        // 60.
        const auto span = [](float from, float to) { return std::pair(std::min(from, to), std::abs(to - from)); };
        const auto [x, width] = span(tip->x + across * picture.X, tip->x + across * picture.Right());
        const auto [y, height] = span(tip->y + down * picture.Y, tip->y + down * picture.Bottom());
        return {x, y, width, height};
    }

    // What lies under the hand, or is cut off.
    std::set<std::string> FindCovered() {
        std::set<std::string> covered;
        const RectF hand = FindHand();
        const auto width = static_cast<float>(GetParam().width), height = static_cast<float>(GetParam().height);
        if (hand.X < 0 || hand.Y < 0 || hand.X + hand.Width > width || hand.Y + hand.Height > height)
            covered.insert("the edge of the screen");
        for (const engine::DrawnText& text : Texts()) {
            const float length = Host().host.fonts->Measure(text.face, text.text, text.size, text.style);
            // A text of size 24 at y 100 counts from 104 to 120, so a hand that only grazes the
            // empty rim of a line does not cover it.
            const float ink = text.size / 6.f;  // above and below the letters
            const bool meets = hand.X < text.x + length && text.x < hand.X + hand.Width &&
                               hand.Y < text.y + text.size - ink && text.y + ink < hand.Y + hand.Height;
            if (meets && !text.text.starts_with("|")) covered.insert(text.text);
        }
        return covered;
    }

    // A button that is not the menu's own.
    static bool IsUnder(const RectF& hand, const library::TouchComponent& area) {
        const GameView& view = GameView::GetInstance();
        // Areas are in units of the view and the hand is in pixels, so both corners are converted
        // before they are compared.
        const auto [left, top] = view.LocalTouchToScreen(area.x, area.y);
        const auto [right, bottom] = view.LocalTouchToScreen(area.x + area.width, area.y + area.height);
        return area.id == GameView::ID_DLGCMD && hand.X < right && left < hand.X + hand.Width && hand.Y < bottom &&
               top < hand.Y + hand.Height;
    }

    // True if the tip is to the right of a visible entry that bears the guide, and within its
    // height. Entries of sub menus count as well. It needs a frame with a hand, since the tip is
    // read without a check.
    bool IsBesideItsEntry() const {
        Menu& menu = *Top()->GetComponent<Menu>();
        const auto points_at = [&](const Menu::MenuItem& item) {
            const auto [right, top] =
                GameView::GetInstance().LocalTouchToScreen(item.DisplayRect.Right(), item.DisplayRect.Y);
            const int32_t bottom =
                GameView::GetInstance().LocalTouchToScreen(item.DisplayRect.X, item.DisplayRect.Bottom())[1];
            const engine::DrawnText& tip = *Find(MarkedHand::TIP);
            return item.Visible && menu.CheckParam(item.Id, "guide") && tip.x > right && tip.y > top && tip.y < bottom;
        };
        for (const auto& item : menu.GetMenus()) {
            if (points_at(*item)) return true;
            for (const auto& child : item->Childs)
                if (points_at(*child)) return true;
        }
        return false;
    }

    // Far below the first rows of its tab.
    static int32_t FindLastModel(int32_t category) {
        const auto models = ChipModel::Select(
            [=](const ChipModel& model) { return model.buildCategory_ == category && model.IsBuildPossible(); });
        // The highest sort_ is the last row. At least one model of the category must be open to
        // building, or there is nothing to point to.
        return (*std::ranges::max_element(models, {}, &ChipModel::sort_))->id_;
    }

    void OpenMenu(library::Id column) {
        Open(screens::MakeMainMenu());
        Frames(5);
        // Empty means the menu as it opens, with no sub menu.
        if (column == library::Id::Empty) return;
        Top()->GetComponent<Menu>()->Expand(column);
        Frames(5);
    }
};

TEST_P(Pointing, TheHandLeavesFreeWhatItPointsAt) {
    // Opens nothing, so the hand is looked for in the town itself.
    const Stop town{"the menu key", [] {}};
    const auto menu = [this](library::Id column = library::Id::Empty) {
        return Stop{"the menu", [this, column] { OpenMenu(column); }};
    };
    const auto screen = [this](ScreenType type) {
        return Stop{"the screen", [this, type] { Open(SubForm::Make(type)); }};
    };
    const auto at_tab = [this](int32_t tab) {
        return Stop{"the tab", [this, tab] {
                        Open(SubForm::Make(TYPE_BUILD));
                        // The tab is set on the open screen, as a tap on it would do, and drawn by
                        // the frames that follow.
                        SubForm::Find(TYPE_BUILD)->SetTouchValue(GameView::VALUE_PAGE, tab);
                    }};
    };
    struct Way {
        int32_t guide;
        std::vector<int32_t> args;
        std::vector<Stop> stops;
    };
    // Each guide is paired with the places where a hand must appear for it. The stops are opened
    // one by one from the town, not from each other, so their order does not matter.
    const Way ways[] = {
        {TouchGuide::ID_BUILD, {ChipModel::ID_CHAYA}, {town, menu(), at_tab(0), at_tab(1), at_tab(2)}},
        {TouchGuide::ID_BUILD, {ChipModel::ID_IMMIGRANT}, {at_tab(0), at_tab(1)}},
        {TouchGuide::ID_BUILD, {FindLastModel(BuildCategory::ID_BUILD2)}, {at_tab(0), at_tab(2)}},
        {TouchGuide::ID_DEVELOP, {}, {town, menu(), at_tab(0)}},
        {TouchGuide::ID_SHOP, {}, {menu()}},
        {TouchGuide::ID_QUEST, {}, {menu(), screen(TYPE_TOWN_HALL)}},
        {TouchGuide::ID_ITEM_PRODUCT, {}, {menu(), screen(TYPE_TOWN_HALL)}},
        {TouchGuide::ID_SHIKIGAMI_UP, {}, {menu(), screen(TYPE_TOWN_HALL)}},
        {TouchGuide::ID_COMPETITION, {}, {menu(), menu(Menu::ID_ACTION)}},
        {TouchGuide::ID_COMBAT_TRAINING, {}, {menu(), menu(Menu::ID_ACTION)}},
        {TouchGuide::ID_USE_LETTER, {}, {menu(Menu::ID_ACTION), screen(TYPE_STOCK)}},
        {TouchGuide::ID_USE_SHIKIFUDA, {}, {menu(Menu::ID_ACTION), screen(TYPE_STOCK)}},
    };
    using Steps = std::vector<std::string>;  // that take up a finger or the mouse, the keys, or a controller
    // In English one pass without any press is enough; in Japanese the keys and the controller
    // have a pass each.
    for (const std::string& steering : GetParam().language == "en" ? Steps{""} : Steps{"key left\n", "pad left\n"}) {
        for (const Way& way : ways) {
            // Guides of the pass before are dropped, so that the only hand is the one for this
            // guide.
            App().ResetTouchGuide();
            App().TouchGuide()->Add(way.guide, way.args);
            for (const Stop& stop : way.stops) {
                // The first three letters name the device, such as "key" or "pad"; the empty
                // steering adds nothing.
                const std::string place = steering.substr(0, 3) + std::to_string(way.guide) + " at " + stop.name;
                // The press comes before the screen opens, so that it changes the steering and not
                // the choice on that screen.
                Do(steering + "wait 2");
                stop.open();
                Frames(5);
                Shot(place);
                EXPECT_NE(FindHand().Width, 0) << "No hand at " << place;
                for (const std::string& covered : FindCovered()) ADD_FAILURE() << place << " covers " << covered;
                CloseScreens();
            }
        }
    }
}

// Whatever sub menu is open, and whatever is under way beside the entries.
TEST_P(Pointing, InTheMenuTheHandIsBesideItsEntryOrNowhere) {
    // Two researches and a training are started so that the menu also shows what is under way,
    // which could get in the hand's way.
    for (const int32_t plans : {0, 1}) library::At(ItemData::researchItems_, plans)->StartResearch();
    library::Deref(MonsterData::FromId(MonsterData::ID_FIGHTER)).update_ = true;
    for (const int32_t guide : {TouchGuide::ID_QUEST, TouchGuide::ID_COMPETITION}) {
        App().ResetTouchGuide();
        App().TouchGuide()->Add(guide);
        for (const library::Id& column : {library::Id::Empty, Menu::ID_ACTION, Menu::ID_SYSTEM}) {
            SCOPED_TRACE(testing::Message() << guide << " with " << column.Value() << " open");
            OpenMenu(column);
            Shot("menu" + std::to_string(guide) + "_" + std::to_string(column.Value()));
            const RectF hand = FindHand();
            // With no sub menu open the hand is required. With one open it may be missing, but if
            // it is there, it must meet the conditions below.
            EXPECT_TRUE(column != library::Id::Empty || hand.Width != 0);
            if (hand.Width != 0) {
                EXPECT_THAT(FindCovered(), testing::IsEmpty());
                // Buttons are checked apart from texts, because one without a word on it would not
                // be among the covered texts.
                for (const auto& area : GameView::GetInstance().GetComponents()) EXPECT_FALSE(IsUnder(hand, *area));
                EXPECT_TRUE(IsBesideItsEntry());
            }
            CloseScreens();
        }
    }
}

// Three shapes of screen, wide, nearly square and upright, each in two languages, make six runs of
// each test.
INSTANTIATE_TEST_SUITE_P(, Pointing,
                         testing::Values(RunningGame::Device{1280, 720, "en"}, RunningGame::Device{1280, 720, "ja"},
                                         RunningGame::Device{1024, 768, "en"}, RunningGame::Device{1024, 768, "ja"},
                                         RunningGame::Device{720, 1280, "en"}, RunningGame::Device{720, 1280, "ja"}));

}  // namespace
}  // namespace game
