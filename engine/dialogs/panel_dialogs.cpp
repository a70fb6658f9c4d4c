#include "engine/dialogs/panel_dialogs.h"

#include <algorithm>
#include <deque>
#include <initializer_list>
#include <optional>
#include <utility>
#include <vector>

#include "engine/frame_loop.h"
#include "engine/host.h"
#include "engine/dialogs/panel.h"

namespace engine {

namespace {

constexpr int64_t MILLISECOND = 1'000'000;  // ticks of the clock

// A finger or the mouse, in pixels from the upper left corner.
struct Pointer {
    float x = 0, y = 0;
    bool pressed = false, held = false, released = false;
};

Pointer ReadPointer(const InputState& input, int screen_height) {
    const auto height = static_cast<float>(screen_height);
    if (input.touches.empty()) {
        return {input.mouse_x, height - input.mouse_y, input.mouse_pressed[0], input.mouse_held[0],
                input.mouse_released[0]};
    }
    const Touch& touch = input.touches.front();
    const bool is_over = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    return {touch.x, height - touch.y, touch.phase == TouchPhase::Began, !is_over, touch.phase == TouchPhase::Ended};
}

bool Contains(const GuiRect& area, float x, float y) {
    return x >= area.x && x < area.x + area.width && y >= area.y && y < area.y + area.height;
}

// The last key that went down acts again and again while it is held.
class RepeatedKey {
public:
    void Press(int key, int64_t now) {
        key_ = key;
        next_ = now + DELAY;
    }

    std::optional<Stroke> Repeat(const InputState& input, int64_t now) {
        const auto held = [&](int key) { return input.held[static_cast<std::size_t>(key)]; };
        if (!held(key_) || now < next_) return std::nullopt;
        next_ = now + STEP;
        return Stroke{.text = {}, .key = key_, .shift = held(KEY_LEFT_SHIFT) || held(KEY_RIGHT_SHIFT)};
    }

private:
    static constexpr int64_t DELAY = 400 * MILLISECOND, STEP = 40 * MILLISECOND;

    int key_ = 0;
    int64_t next_ = 0;
};

// Buttons chosen by finger, mouse, keys or controller.
class Buttons {
public:
    // Beside a field only those keys choose that do not edit it.
    enum class Keys { All, BesideField };

    explicit Buttons(int focus = 0) : focus_(focus), shows_focus_(focus > 0) {}

    // Answers the one that is chosen now, or −1.
    int Update(const InputState& input, const PanelPlan& plan, const Pointer& pointer, Keys keys) {
        const int count = static_cast<int>(plan.buttons.size());
        const int under_pointer = ButtonAt(plan, pointer);
        if (pointer.pressed) {
            pressed_ = under_pointer;
            shows_focus_ = focus_ > 0;
        }
        const bool is_chosen = pointer.released && pressed_ >= 0 && pressed_ == under_pointer;
        shown_pressed_ = pointer.held && pressed_ == under_pointer ? pressed_ : -1;
        if (is_chosen) return pressed_;
        if (!pointer.held) pressed_ = -1;

        const auto pressed = [&](std::initializer_list<int> names) {
            return std::ranges::any_of(names, [&](int key) { return input.pressed[static_cast<std::size_t>(key)]; });
        };
        const auto held = [&](int key) { return input.held[static_cast<std::size_t>(key)]; };
        const bool is_shifted = held(KEY_LEFT_SHIFT) || held(KEY_RIGHT_SHIFT), takes_all = keys == Keys::All;
        int step = pressed({KEY_TAB}) ? (is_shifted ? -1 : 1) : 0;
        if (takes_all && pressed({KEY_RIGHT, KEY_DOWN, 'd', 's'})) step = 1;
        if (takes_all && pressed({KEY_LEFT, KEY_UP, 'a', 'w'})) step = -1;
        const PadButtons pad = input.pad.buttons & ~std::exchange(pad_held_, input.pad.buttons);
        const auto pushed = [&](PadButton button) { return pad[static_cast<std::size_t>(button)]; };
        if (pushed(PadButton::Right) || pushed(PadButton::Down)) step = 1;
        if (pushed(PadButton::Left) || pushed(PadButton::Up)) step = -1;
        if (step != 0) {
            focus_ = (focus_ + step + count) % count;
            shows_focus_ = true;
        }
        if (pressed({KEY_ESCAPE}) || (takes_all && pressed({KEY_BACKSPACE})) || pushed(PadButton::B)) return count - 1;
        const bool decides = pressed({KEY_RETURN, KEY_PAD_ENTER}) || (takes_all && pressed({KEY_SPACE}));
        return decides || pushed(PadButton::A) ? focus_ : -1;
    }

    int Pressed() const { return shown_pressed_; }
    int PointedAt() const { return shows_focus_ ? focus_ : -1; }

private:
    using PadButtons = decltype(PadState::buttons);

    static int ButtonAt(const PanelPlan& plan, const Pointer& pointer) {
        const float x = pointer.x / static_cast<float>(plan.scale), y = pointer.y / static_cast<float>(plan.scale);
        const auto found = std::ranges::find_if(plan.buttons, [&](const GuiRect& b) { return Contains(b, x, y); });
        return found == plan.buttons.end() ? -1 : static_cast<int>(found - plan.buttons.begin());
    }

    int focus_, pressed_ = -1, shown_pressed_ = -1;
    bool shows_focus_;                          // once keys are used, or to begin with if it is not on the first
    PadButtons pad_held_ = PadButtons().set();  // the one that opened the panel must be let go first
};

struct Question {
    PanelWords words;
    Buttons buttons;
    int answer = -1;
};

struct OpenEntry {
    PanelWords words;
    TextField field;
    Buttons buttons;
    RepeatedKey repeated;
    bool was_composing = false;
    int64_t last_change = 0;
};

struct Note {
    std::string text;
    int64_t duration = 0;
    int64_t begin = 0;
};

class PanelDialogs : public Dialogs {
public:
    explicit PanelDialogs(Host& host) : host_(host) {}

    int Ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
            int focus) override {
        Question question = {{title, text, buttons, 0}, Buttons(focus), -1};
        if (buttons.empty()) question.words.buttons = {"OK"};
        Asked asked(questions_, std::move(question));
        while (asked.question.answer < 0 && !host_.quit_requested && CanTakeInput()) PumpFrame();
        if (asked.question.answer >= 0) return asked.question.answer;
        return host_.quit_requested ? static_cast<int>(asked.question.words.buttons.size()) - 1 : 0;
    }

    void StartTextEntry(const TextEntry& entry) override {
        constexpr float HALF_WIDTH = 8, AROUND_TEXT = 16, UNLIMITED = 240;
        result_.reset();
        entry_.emplace();
        entry_->words.title = entry.title;
        entry_->words.buttons = {entry.positive.empty() ? "OK" : entry.positive};
        if (!entry.negative.empty()) entry_->words.buttons.push_back(entry.negative);
        const float room = static_cast<float>(entry.max_width) * HALF_WIDTH + AROUND_TEXT;
        entry_->words.field_width = entry.max_width > 0 ? std::min(room, UNLIMITED) : UNLIMITED;
        entry_->field = TextField(entry.text, entry.max_width);
        entry_->field.SelectAll();  // typing takes the place of a proposal
    }
    bool IsTextEntryOpen() const override { return entry_.has_value(); }
    std::optional<TextEntryResult> TakeTextEntryResult() override { return std::exchange(result_, std::nullopt); }

    void ShowToast(const std::string& text, int milliseconds) override {
        if (!text.empty() && milliseconds > 0) notes_.push_back({text, milliseconds * MILLISECOND, 0});
    }

    bool IsModal() const override { return !questions_.empty() || entry_; }

    void Update(const InputState& input) override {
        if (!questions_.empty()) {
            Question& question = *questions_.back();
            const PanelPlan plan = Plan(question.words);
            const Pointer pointer = ReadPointer(input, host_.screen->Height());
            const int chosen = question.buttons.Update(input, plan, pointer, Buttons::Keys::All);
            if (question.answer < 0) question.answer = chosen;
        } else if (entry_) {
            UpdateEntry(input);
        }
        while (!notes_.empty() && notes_.front().begin != 0 && Age(notes_.front()) >= notes_.front().duration) {
            notes_.pop_front();
        }
        if (!notes_.empty() && notes_.front().begin == 0) notes_.front().begin = host_.clock->Ticks();
    }

    void Draw(Gui& gui) override {
        if (!IsModal() && notes_.empty()) return;
        if (!panel_) panel_ = std::make_unique<Panel>(*host_.gpu);
        if (entry_) DrawEntry(gui);
        for (const Question* question : questions_) {
            Dim(gui);
            panel_->Draw(gui, Plan(question->words), question->words, question->buttons.Pressed(),
                         question->buttons.PointedAt());
        }
        if (notes_.empty() || notes_.front().begin == 0) return;
        constexpr float FADE = 200 * MILLISECOND;
        const Note& note = notes_.front();
        const int64_t age = Age(note);
        const float opacity = static_cast<float>(std::min(age + 50 * MILLISECOND, note.duration - age)) / FADE;
        panel_->DrawNote(gui, note.text, host_.screen->Width(), host_.screen->Height(), opacity);
    }

private:
    // A question on the stack of its caller. A task that runs meanwhile may ask too: the newest one is
    // answered first.
    struct Asked {
        Asked(std::vector<Question*>& questions, Question new_question)
            : question(std::move(new_question)), questions(questions) {
            questions.push_back(&question);
        }
        ~Asked() { std::erase(questions, &question); }
        Asked(const Asked&) = delete;
        Asked& operator=(const Asked&) = delete;

        Question question;
        std::vector<Question*>& questions;
    };

    // Whether anybody can answer.
    bool CanTakeInput() const { return host_.loop && host_.loop->CanTakeInput(); }
    PanelPlan Plan(const PanelWords& words) const {
        return PlanPanel(words, host_.screen->Width(), host_.screen->Height());
    }
    int64_t Age(const Note& note) const { return host_.clock->Ticks() - note.begin; }

    void Dim(Gui& gui) const {
        constexpr uint32_t DUSK = 0x802A1A32;
        gui.FillRect({0, 0, static_cast<float>(host_.screen->Width()), static_cast<float>(host_.screen->Height())},
                     DUSK);
    }

    void UpdateEntry(const InputState& input) {
        const PanelPlan plan = Plan(entry_->words);
        const Pointer pointer = ReadPointer(input, host_.screen->Height());
        if (!input.strokes.empty()) entry_->last_change = host_.clock->Ticks();

        // While characters are being composed, keys belong to the input method; so does the one that ends it.
        const bool is_composing = host_.screen->IsComposing();
        InputState own = input;
        if (std::exchange(entry_->was_composing, is_composing) || is_composing) {
            own.pressed = own.held = {};
            std::erase_if(own.strokes, [](const Stroke& stroke) { return stroke.text.empty(); });
        }
        EditByKeys(own);
        EditByPointer(plan, pointer);

        int chosen = entry_->buttons.Update(own, plan, pointer, Buttons::Keys::BesideField);
        if (chosen < 0 && host_.loop && !CanTakeInput()) chosen = 0;
        if (chosen < 0) return;
        result_ = {chosen == 0, entry_->field.Text()};
        entry_.reset();
        host_.screen->SetTextInput(false, 0, 0, 0);
    }

    void EditByKeys(const InputState& input) {
        const int64_t now = host_.clock->Ticks();
        for (const Stroke& stroke : input.strokes) {
            entry_->repeated.Press(stroke.key, now);
            Edit(stroke);
        }
        if (const std::optional<Stroke> again = entry_->repeated.Repeat(input, now)) Edit(*again);
    }

    void Edit(const Stroke& stroke) {
        TextField& field = entry_->field;
        if (!stroke.text.empty()) return field.Insert(stroke.text);
        switch (stroke.key) {
        case KEY_LEFT: return field.MoveBy(-1, stroke.shift);
        case KEY_RIGHT: return field.MoveBy(1, stroke.shift);
        case KEY_HOME: return field.MoveTo(0, stroke.shift);
        case KEY_END: return field.MoveTo(field.Length(), stroke.shift);
        case KEY_BACKSPACE: return field.DeleteBackward();
        case KEY_DELETE: return field.DeleteForward();
        }
        if (!stroke.control) return;
        if (stroke.key == 'a') field.SelectAll();
        if (stroke.key == 'v') field.Insert(host_.screen->Clipboard());
        const std::string selected = field.SelectedText();
        if ((stroke.key == 'c' || stroke.key == 'x') && !selected.empty()) host_.screen->SetClipboard(selected);
        if (stroke.key == 'x' && !selected.empty()) field.DeleteBackward();
    }

    void EditByPointer(const PanelPlan& plan, const Pointer& pointer) {
        if (!pointer.held) return;
        const float x = pointer.x / static_cast<float>(plan.scale), y = pointer.y / static_cast<float>(plan.scale);
        if (pointer.pressed) is_selecting_ = Contains(plan.field, x, y);
        if (is_selecting_) entry_->field.MoveTo(PlaceInField(plan, entry_->field, x), !pointer.pressed);
    }

    void DrawEntry(Gui& gui) {
        constexpr int64_t BLINK = 500 * MILLISECOND;
        const PanelPlan plan = Plan(entry_->words);
        const std::string composition = host_.screen->Composition();
        const bool shows_caret = (host_.clock->Ticks() - entry_->last_change) / BLINK % 2 == 0;
        Dim(gui);
        panel_->Draw(gui, plan, entry_->words, entry_->buttons.Pressed(), entry_->buttons.PointedAt());
        const GuiRect caret = panel_->DrawField(gui, plan, entry_->field, composition, shows_caret);
        host_.screen->SetTextInput(true, static_cast<int>(caret.x), static_cast<int>(caret.y),
                                   static_cast<int>(caret.height));
    }

    Host& host_;
    std::unique_ptr<Panel> panel_;  // made when the first box is shown
    std::vector<Question*> questions_;
    std::optional<OpenEntry> entry_;
    std::optional<TextEntryResult> result_;
    bool is_selecting_ = false;
    std::deque<Note> notes_;  // one after the other
};

}  // namespace

std::unique_ptr<Dialogs> CreateDialogs(Host& host) { return std::make_unique<PanelDialogs>(host); }

}  // namespace engine
