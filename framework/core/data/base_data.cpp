#include "framework/core/data/base_data.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "library/app/forms/form_manager_base.h"

namespace framework {

namespace {

// Rows that the player has seen, and the forms that showed them.
std::vector<std::pair<IBaseData*, const library::FormBase*>>& AlreadyRead() {
    static std::vector<std::pair<IBaseData*, const library::FormBase*>> rows;
    return rows;
}

}  // namespace

void IBaseData::SetRead(bool read) {
    auto& rows = AlreadyRead();
    const bool known = std::any_of(rows.begin(), rows.end(), [this](const auto& entry) { return entry.first == this; });
    if (new_ && !read_ && !known) {
        const library::FormManagerBase& forms = library::FormManagerBase::GetInstance();
        // The play screen at the bottom never finishes.
        if (forms.GetCurrentForm() == forms.Back()) new_ = false;
        else rows.emplace_back(this, forms.GetCurrentForm());
    }
    read_ = read;
}

void IBaseData::ReleaseRead(const library::FormBase& form) {
    std::erase_if(AlreadyRead(), [&](const auto& entry) {
        if (entry.second != &form) return false;
        entry.first->new_ = entry.first->read_ = false;
        return true;
    });
}

}  // namespace framework
