/*
 * Registers the labels of the soft keys in the order of their numbers, and throws StateError as
 * soon as Regist returns something other than the label's constant.
 */
#include "game/forms/parts/soft.h"

#include "library/types/errors.h"

namespace game {

void Soft::RegistLabels() {
    for (const framework::SoftButton& label :
         {HINT,         SORT,       DICTIONARY, INFO,         STOP, LIST,  FOLLOW,  CLEAR, COMMAND, SUMMON,
          SPEED_NORMAL, SPEED_SLOW, SPEED_FAST, SHIKI_CHANGE, ITEM, RANGE, REPLACE, PICK,  BUILD,   ALLPICK}) {
        if (Regist(label.Name()) != label) throw library::StateError("the labels of the soft keys are out of order");
    }
}

}  // namespace game
