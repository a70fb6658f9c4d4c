// Hears what happens to the application and to its buildings. The game puts its own in place.
#pragma once

#include <concepts>
#include <cstdint>

#include "framework/core/data/base_data.h"
#include "library/app/forms/common_control.h"

namespace framework {

class VfCommonControl : public library::CommonControl {
public:
    // The value is the id of the building's model, −1 without one; "b" is the building, a VfBuilding*.
    static constexpr library::Id EVT_BUILD_START{6, TYPE, "EVT_BUILD_START"};
    static constexpr library::Id EVT_BUILD_FINISH{7, TYPE, "EVT_BUILD_FINISH"};
    static constexpr library::Id EVT_BUILD_DESTRUCT{8, TYPE, "EVT_BUILD_DESTRUCT"};
    static void RegistEvents();  // at the start of the program: RegistId goes on after these

    // Only rows of tables have ids; all else is −1 and null.
    template <class T>
    static int32_t ToId([[maybe_unused]] const T* object) {
        if constexpr (std::derived_from<T, IBaseData>) {
            if (object) return object->id_;
        }
        return -1;
    }
    template <class T>
    static T* FromId([[maybe_unused]] int32_t id) {  // a RangeError outside the table
        if constexpr (std::derived_from<T, IBaseData>) {
            if (id != -1) return T::data()[id];
        }
        return nullptr;
    }
};

}  // namespace framework
