// What the rows of the game's tables have in common. A row class lists its columns first, in the order of its file,
// then what a play changes, then links to other rows. Rows live as long as the program.
//
//     ItemData::Get(id).name_;                    // an Error when there is no such row
//     if (ItemData* item = ItemData::FromId(id))  // null then, and for −1
//     for (ItemData* item : ItemData::data()) …   // in the order of their ids
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/data/base_data.h"

namespace framework {
class ScriptData;
}

namespace game {

using IntList = std::vector<int32_t>;
using IntTable = std::vector<IntList>;
using ScriptPtr = std::shared_ptr<framework::ScriptData>;  // ScriptData::CheckEmpty tells whether it has lines

template <class T, class Base = framework::IBaseData>
class Row : public framework::BaseData<T, Base> {
public:
    static T& Get(int32_t id, library::CallPlace place = library::CallPlace::Here()) {
        T* const row = T::data()[{id, place}];
        if (!row) T::Table().ThrowNoRow(id, place);
        return *row;
    }

    // The rows that pass a test, in the order of their ids.
    template <class Test>
    static std::vector<T*> Select(Test test) {
        std::vector<T*> rows;
        for (T* row : T::data()) {
            if (test(*row)) rows.push_back(row);
        }
        return rows;
    }
};

// A row that the player discovers in the course of a play. Some tables have further states.
template <class T, class Base = framework::IBaseData>
class FindableRow : public Row<T, Base> {
public:
    static constexpr int32_t STATE_UNFINDED = 0;
    static constexpr int32_t STATE_FINDED = 1;

    int32_t state_ = STATE_UNFINDED;

    // What has just been found is marked as new.
    void ChangeState(int32_t state) {
        if (state_ == STATE_UNFINDED && state == STATE_FINDED) this->new_ = true;
        state_ = state;
    }
};

}  // namespace game
