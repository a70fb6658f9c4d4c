// The settings. Keys and touches both change them through the form's touch values, at once.
#include <array>

#include "framework/core/vf_util.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_option.h"
#include "library/io/config.h"
#include "library/io/log.h"

namespace game {

using framework::VfUtil;
using framework::Window;
using library::At;
using library::Canvas;
using library::Config;
using library::Rect;
using library::TouchOption;

namespace {

// One row of the settings. The kind is the key under which the setting is read and written, so a
// new row needs no code of its own if it is a volume or a pair of choices.
struct ConfigOption {
    struct Choice {
        std::string_view name;
        int32_t value = 0;
    };

    std::string_view name, explain;
    int32_t kind;                     // of its touch value
    std::array<Choice, 2> choices{};  // none: it is a volume

    // Told by the empty name of the first choice, so a row with choices must name that one.
    bool IsVolume() const { return choices[0].name.empty(); }
};

constexpr int32_t ROTATION_AUTOMATIC = -1, ROTATION_FIXED = 0;
constexpr std::array<ConfigOption, 5> CONFIG_OPTIONS{{
    {"ｽﾋﾟｰﾄﾞ", "ゲームの動作速度を変更します", GameView::VALUE_GAMESPEED, {{{"高速", 1}, {"普通", 0}}}},
    {"BGM", "ゲーム中のボリュームを<br>設定します", GameView::VALUE_BGM_VOLUME},
    {"効果音", "ゲーム中のボリュームを<br>設定します", GameView::VALUE_SE_VOLUME},
    {"画面回転",
     "本体の向きに合わせて<br>画面を回転するか設定します",
     GameView::VALUE_ORIENTATION,
     {{{"自動", ROTATION_AUTOMATIC}, {"固定", ROTATION_FIXED}}}},
    {"帽子", "帽子の表示を切り替えます", GameView::VALUE_HAT, {{{"ON", 1}, {"OFF", 0}}}},
}};

// Keeps no copy of the settings: OnUpdate and OnDraw both read them anew through GetPosition, so a
// change by touch shows without further work. The back key writes them to the system save.
class ConfigScreen final : public Screen {
public:
    ConfigScreen() : Screen(TYPE_CONFIG) {
        for (const ConfigOption& option : CONFIG_OPTIONS) {
            // Ends the loop and does not just skip a row: without screen rotation the rows after
            // this one are left out too, so the order of the table matters.
            if (option.kind == GameView::VALUE_ORIENTATION && !Config::SCREEN_ROTATION) break;
            // Pointers into the constant table, which lasts as long as the program.
            options_.push_back(&option);
        }
    }

private:
    static constexpr int32_t VOLUME_MAX = 5, PITCH = 24;

    // Double speed is the reward for finishing a play.
    static bool IsLocked(const ConfigOption& option) {
        return option.kind == GameView::VALUE_GAMESPEED && S::System::OpenHighspeed == 0;
    }

    // The volume, or which of the two choices holds.
    int32_t GetPosition(const ConfigOption& option) {
        // These kinds are not among the cases of FindTouchValue, so the call goes on to
        // MyFormBase.
        const int32_t value = GetTouchValue(option.kind, 0);
        // Whatever differs from the first choice counts as the second: for the rotation -1 gives
        // 0, and 0 gives 1.
        return option.IsVolume() ? value : value == option.choices[0].value ? 0 : 1;
    }

    void OnUpdate() override {
        StepUpDown(select_, Count(options_));
        const ConfigOption& option = *At(options_, select_);
        int32_t position = GetPosition(option);
        // A volume has the 6 places 0 to 5 and goes round, so right from 5 gives 0. With two
        // choices, left and right both switch to the other one.
        if (IsLocked(option) || !StepSideways(position, option.IsVolume() ? VOLUME_MAX + 1 : 2)) return;
        // A volume's position is its value, while a choice has to be looked up: position 0 of the
        // rotation stores -1.
        SetTouchValue(option.kind, option.IsVolume() ? position : At(option.choices, position).value);
    }

    void OnBack() override {
        try {
            apdat_->SaveSystem();
        } catch (const std::exception& error) {
            library::Log::Swallowed("saving the settings", error);  // they hold until the program ends
        }
        // Stands outside the try, so that a failed save does not keep the player in the settings.
        Pop();
    }

    void OnDraw(Graphics& g) override {
        // Sized by its rows: five of them give 5 * 24 + 58 = 178, three give 130.
        const WindowInfo window =
            Window::Draw(g, LT("設定"),
                         {.width = 210, .height = Count(options_) * PITCH + 58, .side = 4, .header = 4, .footer = 39});
        for (int32_t row = 0; row < Count(options_); ++row) DrawRow(g, window.Box, row);

        const ConfigOption& option = *At(options_, select_);
        const Rect footer(window.Box.Left + 10, window.Footer.Y + 1, window.Box.Width() - 20, 30);
        Pen(g, Ink::BODY).Paragraph(option.explain, footer, anchor::LEFT);
        if (IsLocked(option)) {
            // Written 16 lower, where a second line of the explanation would be. Only the speed
            // can be locked, and its explanation has no line break.
            Pen(g, Rgb(200, 0, 0)).Left("ｹﾞｰﾑをｸﾘｱすると変更できます", footer.X, footer.Y + 16, footer.Width);
        }
    }

    void DrawRow(Graphics& g, const Rect& box, int32_t row) {
        const ConfigOption& option = *At(options_, row);
        // The touch value that brings the cursor to this row; the parts of the row pass it along
        // with their own.
        const int32_t y = box.Y + 10 + row * PITCH, selects = GameView::VALUE_SELECT | row;
        // A volume's name must end before its number: it runs from 9 to 51, and the number takes
        // 54 to 64.
        const int32_t name_room = option.IsVolume() ? 42 : 54;
        if (row == select_) g.FillRect(box.X + 7, y - 1, name_room + 4, 14, Window::SelectBackColor());
        Pen(g, Ink::BODY).Left(option.name, box.X + 9, y, name_room);
        // As high as the pitch, so the areas of neighbouring rows meet without a gap: the first
        // covers 4 to 28 in the box, the second 28 to 52.
        GameView::AddTouch(g, GameView::ID_KEYDOWN, box.X, y - 6, 60, PITCH, selects);
        option.IsVolume() ? DrawVolume(g, option, box, y, selects) : DrawChoices(g, option, box, y, selects);
    }

    void DrawVolume(Graphics& g, const ConfigOption& option, const Rect& box, int32_t y, int32_t selects) {
        Pen(g, Ink::BODY).Right(std::to_string(GetPosition(option)), box.X + 64, y, 10);
        // The button stands for the left key, which OnUpdate applies to the row under the cursor.
        // That is why it also carries the value that selects this row.
        GameView::DrawMinusButton(g, box.X + 79, y + 6, selects, anchor::MIDDLE,
                                  TouchOption::Create()->Keys(Canvas::KEY_LEFT));
        GameView::DrawPlusButton(g, box.Right() - 19, y + 6, selects, anchor::MIDDLE,
                                 TouchOption::Create()->Keys(Canvas::KEY_RIGHT));
        // The bar works on the setting itself by its kind, without a key; the row's value goes
        // along as an extra.
        GameView::DrawTrackBar(g, box.X + 100, y + 6, box.Width - 140, option.kind, VOLUME_MAX, Graphics::ANCHOR_MIDDLE,
                               TouchOption::Create()->ExtendValues(selects));
    }

    void DrawChoices(Graphics& g, const ConfigOption& option, const Rect& box, int32_t y, int32_t selects) {
        for (int32_t i = 0; i < 2; ++i) {
            const ConfigOption::Choice& choice = At(option.choices, i);
            const auto place = VfUtil::GetDivisionArea(box.X + 75, box.Right() - 15, 2, i, 2);
            // Only the first choice, the fast one, is locked; normal speed stays open.
            const bool is_locked = i == 0 && IsLocked(option);
            if (i == GetPosition(option)) g.FillRect(place.Left, y - 1, place.Width(), 14, Window::SelectBackColor());
            Pen(g, is_locked ? Ink::GREYED : Ink::BODY).Center(choice.name, place.Center(), y, place.Width() - 4);
            // A tap on the locked choice carries only the row's value, so it moves the cursor and
            // leaves the speed alone. A plain `kind | value` would not do for the others: the
            // automatic rotation is -1, whose bits are all set and would swallow the kind.
            GameView::AddTouch(g, GameView::ID_KEYDOWN, place.Left - 1, y - 6, place.Width() + 2, PITCH,
                               is_locked ? selects : Tv(option.kind, choice.value),
                               TouchOption::Create()->ExtendValues(selects));
        }
        constexpr int32_t ARROW_RIGHT = 1, ARROW_LEFT = 3;
        // Counts 0 to 3, each for 5 frames: at loopCounter_ 37 it is 17 / 5 = 3. The arrows drift
        // apart by that many pixels and then jump back.
        const int32_t sway = loopCounter_ % 20 / 5;
        R::Com::Barw().DrawAnchor(g, box.X + 72 - sway, y + 6, ARROW_LEFT, anchor::MIDDLE);
        R::Com::Barw().DrawAnchor(g, box.Right() - 11 + sway, y + 6, ARROW_RIGHT, anchor::MIDDLE);
    }

    std::vector<const ConfigOption*> options_;
};

}  // namespace

screens::ScreenPtr screens::MakeConfig() { return std::make_shared<ConfigScreen>(); }

}  // namespace game
