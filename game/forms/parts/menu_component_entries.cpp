// The table of all entries of the game's menus.
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/sub_form.h"
#include "game/forms/title/rank_form.h"

namespace game {

namespace {

using FormPtr = std::shared_ptr<library::FormBase>;

// Turns a screen type into a plain function without arguments, so that the table can hold its
// address. The form is made when that function is called, not when the entry is registered.
template <ScreenType type>
FormPtr Open() {
    return SubForm::Make(type);
}

FormPtr OpenHighScores() { return std::make_shared<RankForm>(); }

}  // namespace

void MenuComponent::RegistEntries() {
    using enum ScreenType;
    // Frames of R::Com::MenuIcon.
    enum : int32_t {
        // The names after it count up from 0, ICON_BUILD being 0 and ICON_SHOP 8, so their order
        // must follow the frames of the image. OnDrawMenuItem draws no icon for -1.
        NO_ICON = -1,
        ICON_BUILD,
        ICON_RESEARCH,
        ICON_TOWN,
        ICON_HALL,
        ICON_INFO,
        ICON_SYSTEM,
        ICON_SUMMON,
        ICON_RETIRE,
        ICON_SHOP,
    };
    // A row may stop after the name: the defaults then give it no icon and no form to open.
    struct Entry {
        library::Id id;
        const char* name;
        int32_t icon = NO_ICON;
        FormPtr (*open)() = nullptr;  // null: whoever shows the menu acts on it
    };
    // Rows stand in the order of their ids. Two entries may share a frame, as ID_QUEST and
    // ID_TOWN_HALL do with ICON_HALL.
    static constexpr Entry ENTRIES[] = {
        {ID_SYSTEM, "ｼｽﾃﾑ", ICON_SYSTEM},
        {ID_SAVE, "セーブ", NO_ICON, Open<TYPE_SAVE>},
        {ID_CONFIG, "設定変更", NO_ICON, Open<TYPE_CONFIG>},
        {ID_TUTORIAL, "遊び方", NO_ICON, Open<TYPE_MANUAL>},
        {ID_RANKING, "ハイスコア", NO_ICON, OpenHighScores},
        {ID_EXIT, "ｹﾞｰﾑ終了"},
        {ID_CONTINUE, "続きから"},
        {ID_NEWGAME, "最初から"},
        {ID_DELETE, "削除する"},
        {ID_INFO, "情報", ICON_INFO},
        {ID_HOTEL_INFO, "都の情報", NO_ICON, Open<TYPE_HOTEL_INFO>},
        {ID_TITLE, "ﾀｲﾄﾙへ"},
        {ID_FACILITY_LIST, "施設一覧", NO_ICON, Open<TYPE_FACILITY_GROUP_LIST>},
        {ID_CHANGE, "切り替え"},
        {ID_STOCK, "持ち物", NO_ICON, Open<TYPE_STOCK>},
        {ID_BUILD, "建築", ICON_BUILD, Open<TYPE_BUILD>},
        {ID_SUMMON, "召喚", ICON_SUMMON, Open<TYPE_SUMMON>},
        {ID_SHOP, "買物", ICON_SHOP},
        {ID_MANAGE, "経営", ICON_RETIRE},
        {ID_ACTION, "運営", ICON_TOWN},
        {ID_FOLLOW, "追跡"},
        {ID_LABO, "研究", ICON_RESEARCH, Open<TYPE_LABORATORY>},
        {ID_RESIDENTS, "住民表", NO_ICON, Open<TYPE_RESIDENTS_LIST>},
        {ID_SPECIALTY, "小路図鑑", NO_ICON, Open<TYPE_SPECIALTY_DICTONARY>},
        {ID_QUEST, "要望", ICON_HALL, Open<TYPE_QUEST_LIST>},
        {ID_SHIKIGAMI_UP, "式神強化", NO_ICON, Open<TYPE_SHIKIGAMI_LIST>},
        {ID_DICTIONARY, "相性辞典", NO_ICON, Open<TYPE_DICTIONARY>},
        {ID_UPGRADE, "施設改装", NO_ICON, Open<TYPE_UPGRADE_LIST>},
        {ID_COMPETITION, "大会参加"},
        {ID_SORT_MOVE, "入居"},
        {ID_SORT_VIT, "体力"},
        {ID_SORT_INT, "知力"},
        {ID_SORT_DEX, "器用"},
        {ID_SORT_SENSE, "感性"},
        {ID_SORT_WAGE, "俸祿"},
        {ID_RETIRE, "ﾘﾀｲｱ", ICON_RETIRE},
        {ID_COMBAT_TRAINING, "戦闘演習", NO_ICON, Open<TYPE_COMBAT_TRAINING>},
        {ID_TRAVELLER_LIST, "旅人達", NO_ICON, Open<TYPE_TRAVELLER_LIST>},
        {ID_TOWN_HALL, "政務殿", ICON_HALL, Open<TYPE_TOWN_HALL>},
        {ID_GYOJI, "行事図鑑", NO_ICON, Open<TYPE_GYOJI_DICTIONARY>},
        {ID_BUILD_INFO, "情報"},
        {ID_BUILD_DICTIONARY, "図鑑"},
        {ID_VEHICLE, "乗り物一覧", NO_ICON, Open<TYPE_VEHICLE_LIST>},
    };
    for (const Entry& entry : ENTRIES) {
        // Regist is not told the id, it returns the one it gave, which is compared with the row.
        // If the rows of ID_SAVE and ID_CONFIG changed places, the second row would get 1 where it
        // says 2, and the start would fail instead of menus opening the wrong screens.
        if (Regist(entry.name, entry.icon, entry.open) != entry.id) {
            throw library::StateError("the entries of the menus are out of order");
        }
    }
}

}  // namespace game
