// The game's menus: all their entries, and the marks that tell the player where something waits.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/ui/widgets/vf_menu_component.h"

namespace game {

// The ids, the table in RegistEntries and the tests in HasNews and GetBadge belong together. A new
// entry needs its constant here and a row in the table; the other two need a case only if
// something can wait behind it.
class MenuComponent : public framework::VfMenuComponent {
public:
    // Each id is the position of its row in the table of RegistEntries, counted from 0: ID_SYSTEM
    // is the first row and ID_VEHICLE, 42, the forty-third. Inserting one in the middle shifts all
    // that follow.
    static constexpr library::Id ID_SYSTEM{0};
    static constexpr library::Id ID_SAVE{1};
    static constexpr library::Id ID_CONFIG{2};
    static constexpr library::Id ID_TUTORIAL{3};
    static constexpr library::Id ID_RANKING{4};
    static constexpr library::Id ID_EXIT{5};
    static constexpr library::Id ID_CONTINUE{6};
    static constexpr library::Id ID_NEWGAME{7};
    static constexpr library::Id ID_DELETE{8};
    static constexpr library::Id ID_INFO{9};
    static constexpr library::Id ID_HOTEL_INFO{10};
    static constexpr library::Id ID_TITLE{11};
    static constexpr library::Id ID_FACILITY_LIST{12};
    static constexpr library::Id ID_CHANGE{13};
    static constexpr library::Id ID_STOCK{14};
    static constexpr library::Id ID_BUILD{15};
    static constexpr library::Id ID_SUMMON{16};
    static constexpr library::Id ID_SHOP{17};
    static constexpr library::Id ID_MANAGE{18};
    static constexpr library::Id ID_ACTION{19};
    static constexpr library::Id ID_FOLLOW{20};
    static constexpr library::Id ID_LABO{21};
    static constexpr library::Id ID_RESIDENTS{22};
    static constexpr library::Id ID_SPECIALTY{23};
    static constexpr library::Id ID_QUEST{24};
    static constexpr library::Id ID_SHIKIGAMI_UP{25};
    static constexpr library::Id ID_DICTIONARY{26};
    static constexpr library::Id ID_UPGRADE{27};
    static constexpr library::Id ID_COMPETITION{28};
    static constexpr library::Id ID_SORT_MOVE{29};
    static constexpr library::Id ID_SORT_VIT{30};
    static constexpr library::Id ID_SORT_INT{31};
    static constexpr library::Id ID_SORT_DEX{32};
    static constexpr library::Id ID_SORT_SENSE{33};
    static constexpr library::Id ID_SORT_WAGE{34};
    static constexpr library::Id ID_RETIRE{35};
    static constexpr library::Id ID_COMBAT_TRAINING{36};
    static constexpr library::Id ID_TRAVELLER_LIST{37};
    static constexpr library::Id ID_TOWN_HALL{38};
    static constexpr library::Id ID_GYOJI{39};
    static constexpr library::Id ID_BUILD_INFO{40};
    static constexpr library::Id ID_BUILD_DICTIONARY{41};
    static constexpr library::Id ID_VEHICLE{42};

    // Throws StateError if a row gets another number than its constant, so no other entry may take
    // number 0 before it runs.
    static void RegistEntries();
    static void RegistGuides();  // the kinds of TouchGuide, with those that lead through the menu

    explicit MenuComponent(std::string name = "", Styles style = Styles::Classic)
        : VfMenuComponent(std::move(name), style) {}
    const char* ClassName() const override { return "MenuComponent"; }

    // Answers for this one entry, and 0 where nothing is counted; adding up the children is left
    // to the drawing.
    static int32_t GetBadge(library::Id menuId);             // how many things wait behind the entry
    // False before the first draw, and also when the finger was held back because a sub menu lies
    // over its place.
    bool HasHand() const { return touchGuide_ != nullptr; }  // beside one of them, in the last draw

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnDrawMenuItem(library::Graphics& g, const library::Rect& button, MenuItem& menu,
                        const library::RectF& textRect, Styles style, MenuStates state) override;
    bool OnCheckParam(library::Id menuId, std::string_view key) override;
    // Acts on ID_EXIT and ID_TITLE, each after a question, and ignores other ids.
    void Decide(library::Id menuId) override;

private:
    // Not owned. It is dereferenced only within the OnDraw that set it; afterwards HasHand merely
    // compares it with null.
    const MenuItem* touchGuide_ = nullptr;  // at which the finger points in this draw
};

}  // namespace game
