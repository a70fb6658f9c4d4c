// The game's own labels of the soft keys.
#pragma once

#include "framework/ui/view/vf_soft_label.h"

namespace game {

// The numbers run on from the inherited END without gaps, in the order in which RegistLabels lists
// the labels. A new label therefore takes END + 19 and the last place in that list.
class Soft : public framework::VfSoftLabel {
public:
    static constexpr framework::SoftButton HINT{END, "ヒント"};
    static constexpr framework::SoftButton SORT{END + 1, "順番"};
    static constexpr framework::SoftButton DICTIONARY{END + 2, "図鑑"};
    static constexpr framework::SoftButton INFO{END + 3, "情報"};
    // Another name for the inherited ABORT, so it uses up no number: INFO before it is END + 3 and
    // LIST after it END + 4.
    static constexpr framework::SoftButton STOP = ABORT;
    static constexpr framework::SoftButton LIST{END + 4, "一覧"};
    static constexpr framework::SoftButton FOLLOW{END + 5, "追跡"};
    static constexpr framework::SoftButton CLEAR{END + 6, "クリア"};
    static constexpr framework::SoftButton COMMAND{END + 7, "ｺﾏﾝﾄﾞ"};
    static constexpr framework::SoftButton SUMMON{END + 8, "召喚"};
    static constexpr framework::SoftButton SPEED_NORMAL{END + 9, "速度x1.0"};
    static constexpr framework::SoftButton SPEED_SLOW{END + 10, "速度x0.5"};
    static constexpr framework::SoftButton SPEED_FAST{END + 11, "速度x2.0"};
    static constexpr framework::SoftButton SHIKI_CHANGE{END + 12, "次の式神"};
    static constexpr framework::SoftButton ITEM{END + 13, "アイテム"};
    static constexpr framework::SoftButton RANGE{END + 14, "範囲選択"};
    static constexpr framework::SoftButton REPLACE{END + 15, "配置換え"};
    static constexpr framework::SoftButton PICK{END + 16, "式神回収"};
    static constexpr framework::SoftButton BUILD{END + 17, "建築"};
    static constexpr framework::SoftButton ALLPICK{END + 18, "全て回収"};

    // Throws if a label does not get the number that its constant states, which ties the list to
    // the constants above.
    static void RegistLabels();
};

}  // namespace game
