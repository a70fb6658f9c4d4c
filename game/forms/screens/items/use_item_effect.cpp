// An item drops onto a facility or a resident, and the values that it has raised count over. They have changed as soon
// as the screen opens.
#include <algorithm>
#include <vector>

#include "framework/world/live_ref.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/item_effect_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "library/app/canvas.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Applies an item's gains to a resident or a facility model and then plays a timed show about
// them. OnInit does all the changing and records each value before and after; the rest reads only
// those records, the grade and the frame counter. Whether any value really changed decides the
// sound, the face, the length and the closing words. A decision closes the screen once the show is
// over. The caller must have taken the item from stock already.
class UseItemEffect final : public Screen {
public:
    UseItemEffect(ItemData& item, ChipModel* model, Building* building, Character* resident)
        : Screen(TYPE_USE_ITEM_EFFECT), item_(item), chipModel_(model), building_(building), chara_(resident) {}

private:
    // Frames.
    static constexpr int32_t LANDS = 40, FLASHES = 42, BLINKS = 43, ROLLS = 83, ROLLED = 97;
    static constexpr int32_t SORRY = 50;  // when nothing has changed

    // The name is a view, so it must point to text that outlives the screen, as string literals
    // and the static status names do.
    struct Change {
        std::string_view name;
        int32_t before, after;
        bool isLandValue = false;
    };

    bool IsUnfinished() const override { return false; }

    // --- The effect ---------------------------------------------------------------------------------------------

    void OnInit() override { chara_ ? RaiseResident() : RaiseModel(); }

    // Gains are worked out first and then added one by one. The use is counted last, and also when
    // no value has changed.
    void RaiseResident() {
        std::vector<Character::ItemGain> gains;
        grade_ = chara_->GetItemUseEffect(item_, &gains);
        for (const auto [command, value] : gains) {
            // Commands outside the range from 0 to CMDID_MOVE have no value to raise here and get
            // no line in the window.
            if (command < 0 || command > ItemData::CMDID_MOVE) continue;
            const bool is_move = command == ItemData::CMDID_MOVE;
            // Both readings go through the getter while the gain is added to the raw field. A gain
            // that the getter does not show therefore counts as no change.
            const int32_t before = chara_->GetItemCommandValue(command);
            (is_move ? chara_->move_ : library::At(chara_->status_, command)) += value;
            changes_.push_back({is_move ? "移動距離" : library::At(Character::STATUSNAMES, command), before,
                                chara_->GetItemCommandValue(command)});
        }
        chara_->AddItemUseNum(item_, 1);
    }

    // The gain goes to the model even if one building was picked, so that building only decides
    // whose figures are displayed.
    void RaiseModel() {
        constexpr std::array<std::string_view, 3> NAMES = {"商品価格", "人気", "地価"};
        // This array and NAMES are both indexed by gain.effect, so their order must match the
        // effect ids: charge, quality, land value.
        constexpr std::array RAISED = {&ChipModel::chargeHighUp_, &ChipModel::qualityUp_, &ChipModel::landValue_};
        std::vector<ChipModel::ItemGain> gains;
        grade_ = chipModel_->GetItemUseEffect(item_, &gains);
        for (const ChipModel::ItemGain& gain : gains) {
            // Called once on each side of the addition. The building's figure may differ from the
            // model's, so both readings must come from the same source.
            const auto read = [&] {
                return building_ ? GetFigure(*building_, gain.effect) : GetFigure(*chipModel_, gain.effect);
            };
            const int32_t before = read();
            chipModel_->*library::At(RAISED, gain.effect) += gain.value;
            changes_.push_back(
                {library::At(NAMES, gain.effect), before, read(), gain.effect == ItemEffectData::EFFID_LAND});
        }
        chipModel_->AddItemUseNum(item_, 1);
    }

    // Works for a model and a building alike because both offer these three getters. Whatever is
    // neither charge nor quality is read as land value.
    template <class Facility>
    static int32_t GetFigure(const Facility& facility, int32_t effect) {
        if (effect == ItemEffectData::EFFID_CHARGE) return facility.GetCharge();
        return effect == ItemEffectData::EFFID_QUALITY ? facility.GetQuality() : facility.GetLandValue();
    }

    // A list of gains is not enough: an entry whose two readings are equal does not count. With no
    // entries at all the answer is false, and the show takes its short form.
    bool HasChanged() const {
        return std::ranges::any_of(changes_, [](const Change& change) { return change.after != change.before; });
    }

    // --- The show. A held key hurries it ---------------------------------------------------------------------------

    bool IsOver() const { return frame_ > (HasChanged() ? 102 : 54); }

    void OnUpdate() override {
        constexpr int32_t AFTER_LANDING = 45, AFTER_ALL = 110;
        // Holding the key only hurries the show. Closing needs a fresh decision, so a key that is
        // kept down does not dismiss the result unread.
        const bool is_decided = Decided(), is_held = is_decided || GetCanvas().CheckKeyState(library::Keys::Select);
        if (is_decided && IsOver()) {
            Pop();
            return;
        }
        // Must come before the jump below. A key held at frame 20 skips frame 40, so the sound is
        // played here first; afterwards the counter is at 45 and neither condition can hold again.
        if (frame_ == LANDS || (is_held && frame_ < LANDS))
            apdat_->PlaySe(HasChanged() ? R::Sound::SE_01 : R::Sound::SE_02);
        // Hurrying works in two leaps, first to 45 and then, from 50 on, to 110. The frames
        // between are left to run, so the landing stays visible even with the key held throughout.
        if (is_held && frame_ < AFTER_LANDING) frame_ = AFTER_LANDING;
        else if (is_held && frame_ >= SORRY) frame_ = std::max(frame_, AFTER_ALL);
    }

    void OnDraw(Graphics& g) override {
        constexpr int32_t PITCH = 16;
        const int32_t lines = Count(changes_);
        const WindowInfo window =
            DrawWindow(g, chara_ ? "アイテム贈答" : "アイテム使用", {.wider = -12, .taller = PITCH * lines - 34});
        Pen(g, Graphics::BLACK).Center(item_.name_, window.Header.X, window.Header.Y, window.Area.Width);
        DrawPicture(g, window.Center(), window.Box.Top + 5);
        for (int32_t i = 0; i < lines; ++i) {
            // Lines are counted up from the bottom. With three of them the offsets from the lower
            // edge are -44, -28 and -12, so the last one keeps its place whatever their number.
            DrawChange(g, window.Area, library::At(changes_, i), window.Area.Bottom() + 4 - PITCH * (lines - i));
        }
        if (frame_ >= (HasChanged() ? ROLLED : SORRY)) {
            Pen(g, Ink::BODY).Center(GetVerdict(), window.Footer.X, window.Footer.Y, window.Box.Width() - 24);
        }
        if (IsOver()) DrawPushMark(g, window);
        DecideByAnyTap();
    }

    void DrawPicture(Graphics& g, int32_t center, int32_t top) const {
        const int32_t since = std::max(frame_ - LANDS, 0);
        const bool is_glad = HasChanged();
        const library::Rect stage =
            DrawStage(g, center, top, since > 0 && !is_glad ? R::Event::MiniSad() : R::Event::MiniHappy(), since,
                      R::Event::Box2(), is_glad && frame_ >= BLINKS ? 1 + since / 2 % 3 : 0);
        if (chara_) DrawResident(g, center, stage.Bottom() - 12);
        else AppDraw::DrawModelInBox(g, *chipModel_, stage, building_ ? building_->frame_ : AppDraw::MODEL_FRAME);

        // Within this span the remainder is 3 at frames 31 and 35, so the icon vanishes twice for
        // a single frame before it is gone for good at 40.
        const bool is_blinking = frame_ >= 29 && frame_ <= 37 && frame_ % 4 == 3;
        if (frame_ < LANDS && !is_blinking) {
            AppDraw::DrawIcon(g, center - 8, stage.Bottom() - 35 + library::Graph::Easing(-50, 0, 30, frame_, 50),
                              item_);
        }
        if (frame_ < FLASHES) return;
        if (is_glad)
            return DrawEffect(g, R::Effect::ItemeffectSmall(), center, stage.Bottom() - 27, (frame_ - FLASHES) / 2);
        library::Seb& failure = R::Effect::ItemUseFailure();
        // The failure animation stops on its last picture instead of running past its end, as the
        // screen may stay open much longer.
        failure.Draw(g, center, stage.Bottom() - 19, std::min(frame_ - FLASHES, failure.Length() - 1), -1);
    }

    void DrawResident(Graphics& g, int32_t x, int32_t y) const {
        // Until the item lands the resident changes pose every ten frames; after that the pose is
        // fixed and the face shows the outcome.
        if (frame_ < LANDS) return AppDraw::DrawChara(g, x, y, R::Body::STAND_D, frame_ / 10 % 2, chara_);
        const int32_t eyes = HasChanged() ? FaceFlag::SmileEye : FaceFlag::LineEye;
        AppDraw::DrawChara(g, x, y, R::Body::STAND_D, 0, chara_, {.face = eyes | FaceFlag::OpenMouth});
        if (HasChanged()) DrawSpeech(g, item_.useText_.empty() ? "うまい!!" : item_.useText_, x, y, 29);
    }

    // The gain blinks beside the old value; then both roll away, and the new value comes up.
    void DrawChange(Graphics& g, const library::Rect& area, const Change& change, int32_t y) const {
        const int32_t right = area.Right() - 40, gain = change.after - change.before;
        const auto draw_value = [&](int32_t value, int32_t top) {
            if (change.isLandValue) GUtil::DrawNumLandValue(g, value, right, top + 1.5f, anchor::RIGHT);
            else Pen(g, Ink::BODY).Right(std::to_string(value), right, top, 40);
        };
        Pen(g, Ink::HEADING).Left(change.name, area.X + 24, y, 66);
        // Values that did not change stay still while their neighbours blink and roll.
        if (gain == 0 || frame_ < BLINKS) return draw_value(change.before, y);
        if (frame_ >= ROLLED) return draw_value(change.after, y);

        // The clip is one line high, so a number that rolls out disappears at the edge and does
        // not run into the lines above or below.
        const ClipScope line(g, area.X, y - 1, area.Width + 10, 14);
        const int32_t rolled = std::max(frame_ - ROLLS, 0);
        draw_value(change.before, y - rolled);
        // The new value follows 14 below the old one. At frame 90, rolled is 7, which puts the old
        // at y - 7 and the new at y + 7; at 96 the new is at y + 1, and from 97 it stands at y
        // without a jump.
        if (rolled > 0) draw_value(change.after, y + ROLLED - ROLLS - rolled);
        // In each round of 14 frames the gain is hidden for six and shown for eight: hidden from
        // 43 to 48, visible from 49 to 56. Once the roll begins it stays on and moves up with the
        // old value.
        if (frame_ >= ROLLS || (frame_ - BLINKS) % 14 > 5) {
            Pen(g, gain < 0 ? Graphics::RED : GAIN_INK)
                .Left((gain < 0 ? "" : "+") + std::to_string(gain), right + 8, y - rolled, 34);
        }
    }

    std::string GetVerdict() const {
        if (!HasChanged()) return LT("効果がありませんでした…");
        const bool is_great = grade_ == ItemUseEffects::Great;
        std::vector<std::string_view> raised;
        for (const Change& change : changes_) {
            if (change.after != change.before) raised.push_back(change.name);
        }
        // At least one name is present, since the case without a change returned above. The
        // default therefore means three or more, which are not named singly.
        switch (raised.size()) {
        case 1: return LT(is_great ? "<0>が大幅にアップ!!" : "<0>がアップしました!!", raised[0]);
        case 2:
            return LT(is_great ? "<0>と<1>が大幅にアップ!!" : "<0>と<1>がアップしました!!",
                      Words(raised[0], raised[1]));
        default: return LT(is_great ? "全てが大幅にアップしました!!" : "全てがアップしました!!");
        }
    }

    const ItemData& item_;
    ChipModel* const chipModel_;                   // or else the resident
    const framework::LiveRef<Building> building_;  // whose figures are shown; null: the model's
    Character* const chara_;
    ItemUseEffects grade_ = ItemUseEffects::None;
    std::vector<Change> changes_;
};

}  // namespace

// The building may be null, as it is when a whole kind is improved from the list of facilities.
screens::ScreenPtr screens::MakeUseItemEffect(ItemData& item, ChipModel& model, Building* building) {
    return std::make_shared<UseItemEffect>(item, &model, building, nullptr);
}

screens::ScreenPtr screens::MakeUseItemEffect(ItemData& item, Character& resident) {
    return std::make_shared<UseItemEffect>(item, nullptr, nullptr, &resident);
}

}  // namespace game
