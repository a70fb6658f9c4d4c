// Money, research points and the town's accounts.
#include "framework/core/vf_util.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/language/language.h"

namespace game {

namespace {

// The balance and the research points live in S, and each movement of money is also entered in
// recordReports_ through AddReport. Income stops at the limits of 64 bits instead of wrapping
// round. SubMoney and SubPoint also call NoteDeed, which asks for an autosave, except when the
// money goes on upkeep.
int64_t AddSaturating(int64_t a, int64_t b) {
    int64_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    // A sum overflows only when both numbers have the same sign, so the sign of b tells which
    // limit was passed.
    return b > 0 ? INT64_MAX : INT64_MIN;
}

}  // namespace

int64_t AppData::AddMoney(int64_t add, int32_t report) {
    AddReport(REPORTTYPE_IN, report, add);
    const int64_t money = S::Money = AddSaturating(S::Money, add);
    // Money earned once S::Ending is no longer 0 does not touch the high score.
    if (S::Ending == 0 && money > S::System::MoneyHighscore) {
        S::System::strMoneyHighscoreName = S::strName.Value();
        S::System::MoneyHighscore = money;
    }
    return money;
}

int64_t AppData::SubMoney(int64_t sub, int32_t report) {
    AddReport(REPORTTYPE_OUT, report, sub);
    if (report != REPORT_MAINTENANCE) NoteDeed();  // upkeep is the clock's doing
    return S::Money -= sub;
}

// A price of 0 or less can be paid even when the balance is negative.
bool AppData::CheckMoney(int64_t price) const { return price < 1 || S::Money >= price; }

bool AppData::LackMoney(int64_t /*money*/, const OptionalText& text) {
    return AbortDialog(text ? *text : library::Language::LT("お金が足りません"));
}

// An entry has 32 bits; the sums have 64.
void AppData::AddReport(int32_t type, int32_t index, int64_t add) {
    // Each term of the record gets the same amount.
    for (auto& term : recordReports_) library::At(library::At(term, type), index) += static_cast<int32_t>(add);
}

int32_t AppData::GetTotalUpkeep() const {
    int32_t upkeep = 0;
    for (const Building* const b : Map().AllBuildings()) {
        // A building costs nothing until it is finished.
        if (!b->IsConstructing()) upkeep += b->GetUpkeep();
    }
    return upkeep;
}

int64_t AppData::GetPoint() const { return S::Point; }
int64_t AppData::AddPoint(int64_t add) { return S::Point += add; }

int64_t AppData::SubPoint(int64_t sub) {
    NoteDeed();
    return S::Point -= sub;
}

bool AppData::CheckPoint(int64_t point) const { return point < 1 || S::Point >= point; }

bool AppData::LackPoint(int64_t /*points*/, const OptionalText& text) {
    return AbortDialog(text ? *text : library::Language::LT("研究ポイントが足りません"));
}

std::string AppData::CommaSeparate(int64_t value) { return framework::VfUtil::Comma(value); }

}  // namespace game
