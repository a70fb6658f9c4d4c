// The people of one gender and age.
#pragma once

#include <array>

#include "game/data/row.h"

namespace game {

class Character;

class CustomerZone : public Row<CustomerZone> {
public:
    enum : int32_t { ID_YOUNG_MALE, ID_YOUNG_FEMALE, ID_MIDDLE_MALE, ID_MIDDLE_FEMALE, ID_OLD_MALE, ID_OLD_FEMALE };

    // By age and gender, and the other way round.
    static constexpr std::array<std::array<int32_t, 2>, 3> GENDER_SEPARATE_LIST = {
        {{ID_YOUNG_MALE, ID_YOUNG_FEMALE}, {ID_MIDDLE_MALE, ID_MIDDLE_FEMALE}, {ID_OLD_MALE, ID_OLD_FEMALE}}};
    static constexpr std::array<std::array<int32_t, 3>, 2> ACTIVITY_LIST = {
        {{ID_YOUNG_MALE, ID_MIDDLE_MALE, ID_OLD_MALE}, {ID_YOUNG_FEMALE, ID_MIDDLE_FEMALE, ID_OLD_FEMALE}}};

    std::string omit_;  // its short name
    int32_t gender_ = 0;
    int32_t age_ = 0;

    std::vector<Character*> customers_;

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;  // after that of the characters

    static CustomerZone* GetCustomerZone(int32_t gender, int32_t age);  // null: there is none
    std::string GetAgeText() const;
};

}  // namespace game
