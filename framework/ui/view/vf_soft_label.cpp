/*
 * Links numeric label ids with the texts on the soft keys. Labels() holds the buttons, Regist
 * extends it, Get turns an id into its button, and SetSoftLabel hands that button's name to the
 * Canvas. Which label lies on which key is not recorded here: IsPush, IsShow and Push compare the
 * button's name with what the Canvas holds for each slot.
 */
#include "framework/ui/view/vf_soft_label.h"

#include <array>
#include <vector>

#include "library/app/canvas.h"
#include "library/app/tasks/id.h"
#include "library/types/errors.h"

namespace framework {

namespace {

using library::Canvas;

struct SoftKey {
    int32_t slot, key;
};
constexpr std::array<SoftKey, 4> SOFT_KEYS = {{{Canvas::SOFT_KEY_1, Canvas::KEY_SOFT1},
                                               {Canvas::SOFT_KEY_2, Canvas::KEY_SOFT2},
                                               {Canvas::SOFT_KEY_3, Canvas::KEY_SOFT3},
                                               {Canvas::SOFT_KEY_4, Canvas::KEY_SOFT4}}};

bool Shows(const SoftKey& key, const SoftButton& button) {
    return Canvas::GetInstance().GetSoftLabel(key.slot) == button.Name();
}

// By id.
std::vector<SoftButton>& Labels() {
    using L = VfSoftLabel;
    // The position must equal the id, because Get uses the id as an index. These entries cover 0
    // to 32, so the first label added by Regist gets 33, which is END.
    static std::vector<SoftButton> labels = {
        L::NONE,     L::KETTEI,    L::SYURYOU, L::MODORU, L::HAI,     L::IIE,     L::KAKUNIN, L::SAVE,    L::MENU,
        L::MY,       L::HIGH_RANK, L::SITE,    L::HOSOKU, L::KAIZYO,  L::SYOUSAI, L::HAZUSU,  L::KAIMEI,  L::SKIP,
        L::PASSWORD, L::ABORT,     L::CANCEL,  L::CLOSE,  L::RESET,   L::ROTATE,  L::RANKING, L::KIRIKAE, L::UPDATE,
        L::KIYAKU,   L::RESTORE,   L::UEHE,    L::KANSEI, L::KANRYOU, L::HELP};
    return labels;
}

Canvas::SoftLabel TextOf(int32_t labelId) { return Canvas::SoftLabel(VfSoftLabel::Get(labelId).Name()); }

}  // namespace

bool SoftButton::IsPush(int32_t key) const {
    Canvas& canvas = Canvas::GetInstance();
    for (const SoftKey& soft : SOFT_KEYS) {
        if (!Shows(soft, *this)) continue;
        // The label must be on this slot before either key counts. An extra key of 0 means none,
        // and it is not asked when the soft key has already answered.
        if (canvas.CheckKeyPulse(soft.key) || (key != 0 && canvas.CheckKeyPulse(key))) return true;
    }
    return false;
}

bool SoftButton::IsShow() const {
    for (const SoftKey& key : SOFT_KEYS) {
        if (Shows(key, *this)) return true;
    }
    return false;
}

void SoftButton::Push() const {
    for (const SoftKey& key : SOFT_KEYS) {
        if (Shows(key, *this)) Canvas::GetInstance().KeyClick(key.key);
    }
}

SoftButton VfSoftLabel::Regist(std::optional<std::string_view> label) {
    if (!label) return EMPTY;
    std::vector<SoftButton>& labels = Labels();
    for (const SoftButton& button : labels) {
        if (button.Name() == label) return button;
    }
    // The size before the append becomes the id, which keeps id and index equal. A button stores
    // only a view of its name, so it takes the one from Id::Regist and not the caller's, whose
    // text may be short-lived.
    return labels.emplace_back(static_cast<int32_t>(labels.size()), library::Id::Regist(*label));
}

// EMPTY has id -1 and no place in the table, so it is answered before the lookup.
SoftButton VfSoftLabel::Get(int32_t labelId) { return labelId == EMPTY.Id() ? EMPTY : library::At(Labels(), labelId); }

void VfSoftLabel::SetSoftLabel(int32_t type, int32_t labelId) {
    Canvas::GetInstance().SetSoftLabel(type, TextOf(labelId));
}

void VfSoftLabel::SetSoftLabel(int32_t sk1, int32_t sk2, int32_t sk3, int32_t sk4) {
    // All four ids are looked up before the call, so an unknown one throws while the labels are
    // still unchanged.
    Canvas::GetInstance().SetSoftLabel(TextOf(sk1), TextOf(sk2), TextOf(sk3), TextOf(sk4));
}

const std::optional<std::string>& VfSoftLabel::Left() { return Canvas::GetInstance().GetSoftLabelL(); }

const std::optional<std::string>& VfSoftLabel::Right() { return Canvas::GetInstance().GetSoftLabelR(); }

}  // namespace framework
