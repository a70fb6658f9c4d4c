#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/ui/widgets/vf_menu_component.h"
#include "tests/framework/ui/widget_screen.h"

namespace framework {
namespace {

using library::Canvas;
using library::Id;
using library::Rect;
using testing::ElementsAre;
using Styles = VfMenuComponent::Styles;

constexpr int32_t UP = Canvas::KEY_UP, DOWN = Canvas::KEY_DOWN, LEFT = Canvas::KEY_LEFT, RIGHT = Canvas::KEY_RIGHT;
constexpr int32_t SELECT = Canvas::KEY_SELECT, BACK = Canvas::KEY_SOFT2;

// The entries, in the order in which they are registered.
constexpr Id BUILD{0}, INFO{1}, PEOPLE{2}, TOWN{3}, LOCKED{4}, SECRET{5}, SAVE{6};

class GameMenu : public VfMenuComponent {
public:
    using VfMenuComponent::VfMenuComponent;
    void Decide(Id menuId) override { decided.push_back(menuId); }
    bool OnCheckParam(Id menuId, std::string_view key) override {
        return key == "visible" ? menuId != SECRET : key == "new" && menuId == TOWN;
    }
    std::vector<Id> decided;
};

class Menu : public testing::Test, public WidgetScreen {
protected:
    Menu() {
        Types::MenuComponent.Set<GameMenu>();
        for (const char* name : {"　建築 ", "情報", "住民", "都", "まだ", "秘密"}) VfMenuComponent::Regist(name);
        VfMenuComponent::Regist("セーブ", [] { return std::make_shared<WidgetForm>(FormStyles::Dialog); });
    }
    void Open(Styles style) {
        if (menu) menu->Dispose();
        menu = Add<GameMenu>("menu", style);
        for (const Id id : {BUILD, SECRET, INFO}) menu->AddMenu(id);
        menu->AddMenu(LOCKED, false);
        for (const Id id : {PEOPLE, SECRET, TOWN}) menu->AddMenu(INFO, id);
        Frames(4);
    }
    std::vector<Id> Walk(std::initializer_list<int32_t> keys) {
        std::vector<Id> selected;
        for (const int32_t key : keys) {
            Press(key);
            selected.push_back(menu->SelectedItemId());
        }
        return selected;
    }
    Rect Place(Id id) const { return menu->GetMenuItem(id)->DisplayRect; }

    std::shared_ptr<GameMenu> menu;
};

TEST_F(Menu, KeysWalkAClassicMenu) {
    Open(Styles::Classic);
    EXPECT_EQ(menu->SelectedItem()->ToString(), "MenuItem [0:建築]");
    EXPECT_THAT(Walk({UP, SELECT, RIGHT, UP, RIGHT, DOWN, DOWN, LEFT}),
                ElementsAre(LOCKED, LOCKED, LOCKED, INFO, PEOPLE, TOWN, PEOPLE, INFO));
    EXPECT_FALSE(menu->IsExpand());
    EXPECT_TRUE(menu->decided.empty());
    EXPECT_THAT(Walk({SELECT, SELECT, UP, RIGHT, BACK}), ElementsAre(PEOPLE, PEOPLE, TOWN, TOWN, INFO));
    EXPECT_THAT(menu->decided, ElementsAre(PEOPLE, TOWN));
    EXPECT_EQ(menu->DecidedItem()->Id, TOWN);

    Canvas::GetInstance().KeyDown(RIGHT, true);  // it stays down
    Frames(30);
    EXPECT_EQ(menu->SelectedItemId(), PEOPLE);
    EXPECT_EQ(menu->decided.size(), 2u);
    menu->Clear();
    EXPECT_FALSE(menu->DecidedItem() || menu->IsExpand());
    Frames(2);
}

TEST_F(Menu, AnIconMenuIsItsMirrorImageInTheCorner) {
    Open(Styles::Icon);
    EXPECT_EQ(menu->GetMenuRect(), Rect(240 - 36, View().GetGameHeight() - 83, 36, 83));
    EXPECT_THAT(Walk({LEFT, DOWN, LEFT, LEFT}), ElementsAre(BUILD, INFO, PEOPLE, PEOPLE));
    EXPECT_EQ(menu->GetSubRect(), Rect(204 - 70 - 6, View().GetGameHeight() - 55, 70, 55));
    EXPECT_THAT(Walk({RIGHT}), ElementsAre(INFO));
    EXPECT_TRUE(menu->decided.empty());
}

TEST_F(Menu, ColumnsKeepTheRowWhereTheyCan) {
    menu = Add<GameMenu>("menu", Styles::Classic);
    for (const Id id : {BUILD, INFO, PEOPLE}) menu->AddMenu(0, id);
    for (const Id id : {TOWN, LOCKED}) menu->AddMenu(2, id);
    EXPECT_THROW(menu->AddMenu(10, SAVE), library::RangeError);
    Frames(4);
    EXPECT_EQ(menu->GetMenuRect(), Rect(0, 0, 2 * 69 + 72, 2 * 26 + 29));
    EXPECT_EQ(Place(LOCKED), Rect(139, 27, 69, 26));
    EXPECT_EQ(menu->GetItemId(2, 1), LOCKED);
    EXPECT_THAT(Walk({UP, LEFT, RIGHT, RIGHT, LEFT}), ElementsAre(PEOPLE, LOCKED, INFO, INFO, LOCKED));
}

TEST_F(Menu, AFingerOpensSubMenusAndDecidesWhereItIsLifted) {
    Open(Styles::Classic);
    Tap(Place(INFO).Center());
    EXPECT_TRUE(menu->IsExpand(INFO));
    EXPECT_EQ(menu->SelectedItemId(), INFO);
    EXPECT_EQ(Place(PEOPLE), Rect(72, 28, 76, 26));
    Tap(Place(TOWN).Center());
    Tap(Place(LOCKED).Center());
    EXPECT_FALSE(menu->IsExpand());

    Hold(Place(BUILD).Center());
    MoveTo(Place(INFO).Center());
    Frames(4);
    MoveTo(Place(PEOPLE).Center());
    Lift(Place(PEOPLE).Center());
    Frames(2);
    EXPECT_THAT(menu->decided, ElementsAre(TOWN, PEOPLE));
}

TEST_F(Menu, ASubMenuThatOpensUnderTheFingerIsNotMeant) {
    Open(Styles::Classic);
    menu->Offset = {240, 0};  // no room at its right
    Frames();
    const Point at = Place(INFO).Center();
    Hold(at);
    Frames(4);
    ASSERT_TRUE(Place(PEOPLE).Contains(at.X, at.Y));
    Lift(at);
    Frames(2);
    EXPECT_TRUE(menu->decided.empty());
    Tap(at);
    EXPECT_THAT(menu->decided, ElementsAre(PEOPLE));
}

TEST_F(Menu, TheNextMenuGoesOnWhereTheLastEnded) {
    Open(Styles::Classic);
    Walk({DOWN, RIGHT, DOWN});
    menu->RestoreSubMenu = true;
    Open(Styles::Classic);
    EXPECT_EQ(menu->SelectedItemId(), TOWN);
    Open(Styles::Command);
    EXPECT_EQ(menu->SelectedItemId(), INFO);
    EXPECT_FALSE(menu->IsExpand());
    Walk({UP});
    Open(Styles::Classic);
    EXPECT_EQ(menu->SelectedItemId(), INFO) << "a menu of commands leaves no trace";
}

TEST_F(Menu, AnEntryOpensItsFormInThePlaceOfTheMenus) {
    const auto holder = std::make_shared<WidgetForm>(FormStyles::Popup);
    holder->AddComponent(std::make_shared<GameMenu>())->AddMenu(SAVE);
    form->Push(holder);
    Frames(4);
    Press(SELECT);
    const FormManager& forms = FormManager::GetInstance();
    EXPECT_EQ(forms.GetFormsNum(), 2);
    EXPECT_EQ(forms.GetFormIndex(holder.get()), -1);
}

TEST_F(Menu, WhatIsNewInASubMenuShowsUntilThatIsOpen) {
    Open(Styles::Classic);
    EXPECT_TRUE(VfMenuComponent::IsNew(TOWN));
    EXPECT_FALSE(VfMenuComponent::IsNew(INFO));
    EXPECT_TRUE(menu->CheckParam(INFO, "new"));
    menu->Expand(INFO);
    EXPECT_FALSE(menu->CheckParam(INFO, "new"));
    EXPECT_TRUE(menu->CheckParam(TOWN, "new"));
}

}  // namespace
}  // namespace framework
