// Forms on their stack: pushed, popped, replaced and broken, while workers call the main thread all the time.
// On the right stands which hooks have run.

#include <array>
#include <deque>
#include <string>

#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jthread.h"
#include "examples/showroom/forms/application_page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Canvas;
using library::FormManagerBase;
using library::Graphics;
using library::IApplication;
using library::JThread;
using library::SurfaceBase;
using library::SurfaceManagerBase;
using library::TouchEvent;
using library::TouchOption;

// Shows a stack of forms at work. Each Sheaf notes its hooks in a Journal shared by all, and its
// buttons push, pop, replace or break forms. Application owns the journal and the form manager,
// pushes the first Sheaf and drives the manager from OnUpdate and OnDraw. JournalView draws the
// forms through that manager and then the journal beside them; while drawing, the top form
// registers the touch areas whose clicks run its buttons. Three workers meanwhile count in the
// same journal, but only by way of the UI thread.
struct Journal {
    static constexpr std::size_t SHOWN = 11;
    std::deque<std::string> lines;  // the last one first
    int forms = 0;                  // made so far
    int calls = 0;                  // of workers

    void Note(const std::string& line) {
        // Only the newest line is compared: "1 Update" in every frame stays one line, but is noted
        // again once another line has come between.
        if (!lines.empty() && lines.front() == line) return;  // once is enough for what runs in every frame
        lines.push_front(line);
        if (lines.size() > SHOWN) lines.pop_back();
    }
};

class Sheaf : public library::FormBase {
public:
    enum Fault { NONE, INIT, UPDATE, FINISH };

    // The number is the counter after its increase, so the first form is 1 and numbers are not
    // used again when forms go. The journal is held by reference and must outlive the form.
    explicit Sheaf(Journal& journal, Fault fault = NONE, int frames_to_load = 0)
        : FormBase(1), journal_(journal), number_(++journal.forms), fault_(fault), loads_(frames_to_load) {}
    const char* ClassName() const override { return "Sheaf"; }

    bool Init() override {
        // With 12 rounds this takes at least 600 ms, and "Init" is noted only after it.
        for (int i = 0; i < loads_; ++i) JThread::Sleep(50);
        Run("Init", INIT);
        return true;
    }
    bool Update() override {
        Run("Update", UPDATE);
        // The lowest form does not answer the soft key here, so this key cannot empty the stack;
        // its label says "終了" instead of "戻る".
        const bool is_lowest = GetInstance().GetFormIndex(this) == 0;
        SetSoftLabel("決定", is_lowest ? "終了" : "戻る");
        if (!is_lowest && Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SOFT2)) Pop();
        return true;
    }
    bool Finish() override {
        Run("Finish", FINISH);
        return true;
    }
    // Passing NONE means that this hook is noted but can never be made to fail.
    void Suspend() override { Run("Suspend", NONE); }
    bool Resume() override {
        Run("Resume", NONE);
        return true;
    }
    // The back key presses the soft key that says "戻る". Where there is none the player is asked whether to end.
    bool ProcessBackKey() override { return GetInstance().GetFormsNum() > 1 && Pop(); }

    void Draw(Graphics& g) override {
        static constexpr std::array<uint32_t, 5> COLOURS = {PAPER, WATER_LIGHT, GOLD_LIGHT, ROSE, JADE_LIGHT};
        const int place = GetInstance().GetFormIndex(this);
        // Must be set before DrawButton, which places the buttons relative to these. The form at
        // index 2 stands at 42, 38, so the edges of those below stay visible.
        left_ = 10 + place * 16;
        top_ = 10 + place * 14;
        Card(g, left_, top_, WIDTH, 118, COLOURS[static_cast<std::size_t>(number_) % COLOURS.size()]);
        Text(g, std::to_string(number_) + "枚目の画面", left_ + 8, top_ + 5, INK);
        // Forms below the top one register no touch areas, so the parts of them that stick out
        // cannot be pressed.
        if (GetInstance().GetTopForm() != this) return;
        DrawButton(g, 0, "重ねる push", [this] { Push(std::make_shared<Sheaf>(journal_)); });
        DrawButton(g, 1, "戻る pop", [this] { ProcessBack(); });
        DrawButton(g, 2, "替える replace", [this] { Replace(0, false); });
        // The new form sleeps in its Init, and the change is asked for as asynchronous, unlike the
        // plain replacement above.
        DrawButton(g, 3, "読み込む load", [this] { Replace(12, true); });
        // The new form carries the fault and throws in its own Init. The next button instead gives
        // the fault to this form, which throws at its next Update.
        DrawButton(g, 4, "不良品 faulty", [this] { Push(std::make_shared<Sheaf>(journal_, INIT)); });
        DrawButton(g, 5, "壊す break", [this] { fault_ = UPDATE; });
    }

private:
    static constexpr int WIDTH = 196;
    static FormManagerBase& GetInstance() { return FormManagerBase::GetInstance(); }

    // The note is made before the throw, so a failing hook still appears in the journal. The test
    // for NONE is needed because an intact form has NONE as its fault too, and would otherwise
    // throw in Suspend and Resume.
    void Run(const char* hook, Fault fault) {
        journal_.Note(std::to_string(number_) + " " + hook);
        if (fault != NONE && fault == fault_) throw library::Error("この画面は壊れています。");
    }
    void ProcessBack() { GetInstance().ProcessBackKey(); }
    void Replace(int frames, bool async) {
        GetInstance().ChangeCurrentForm(std::make_shared<Sheaf>(journal_, NONE, frames), async);
    }

    static void Card(Graphics& g, int x, int y, int width, int height, uint32_t argb) {
        const auto left = static_cast<float>(x), top = static_cast<float>(y);
        const auto w = static_cast<float>(width), h = static_cast<float>(height);
        // The half-transparent shadow comes first, then the full area in ink, then the face one
        // smaller on each side, which leaves a border of 1.
        g.FillRect(left + 2, top + 3, w, h, 0x60000000);
        g.FillRect(left, top, w, h, INK);
        g.FillRect(left + 1, top + 1, w - 2, h - 2, argb);
    }
    static void Text(Graphics& g, const std::string& text, int x, int y, uint32_t argb) {
        g.PushFont(10);
        g.DrawString(text, static_cast<float>(x), static_cast<float>(y), Graphics::ANCHOR_DEFAULT, argb);
        g.PopFont();
    }
    void DrawButton(Graphics& g, int index, const char* text, std::function<void()> action) {
        // Touch areas belong to the surface being drawn at the moment, so this may only be called
        // while one is drawing.
        SurfaceBase& view = *SurfaceManagerBase::CurrentSurface();
        // Two buttons to a row: index 3 is column 1 of row 1, thus 100 to the right of left_ and
        // 54 below top_.
        const int x = left_ + 8 + index % 2 * 92, y = top_ + 24 + index / 2 * 30;
        // Asks with the same id and value under which the area is registered below; if they
        // differed, a held button would not turn white.
        Card(g, x, y, 88, 24, view.CheckTouch(1, index) ? WHITE : WOOD_PALE);
        Text(g, text, x + 5, y + 6, INK);
        view.AddTouchComponent(
            1, x, y, 88, 24, index,
            TouchOption::Create()->OnTouchEvent([action = std::move(action)](const TouchEvent& event) {
                if (event.type == TouchEvent::TYPE_CLICK) action();
            }));
    }

    Journal& journal_;
    const int number_;
    Fault fault_;
    const int loads_;
    int left_ = 0, top_ = 0;
};

class JournalView : public SurfaceBase {
public:
    explicit JournalView(const Journal& journal) : journal_(journal) {}
    const char* ClassName() const override { return "GameView"; }
    void Draw(Graphics& g) override {
        // The clipping and the scale belong to the graphics object, so both are put back after
        // drawing; what is drawn next would otherwise be cut off and enlarged.
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
        g.Scale(GetScaleRatio());
        const auto width = static_cast<float>(GetGameWidth()), height = static_cast<float>(GetGameHeight());
        g.FillRect(0, 0, width, height, SAND);
        FormManagerBase::GetInstance().Draw(g);
        // During a change of forms the journal is left out and only what the manager draws is
        // seen.
        if (!FormManagerBase::GetInstance().IsFormChanging()) DrawJournal(g, width, height);
        g.Scale(100);
        g.ClearRenderRect();
    }
    void OnTouchEvent(const TouchEvent&) override {}
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}

private:
    void DrawJournal(Graphics& g, float width, float height) const {
        constexpr float WIDE = 108;
        const float left = width - WIDE - 6;
        g.FillRect(left, 6, WIDE, height - 12, NIGHT);
        g.PushFont(10);
        float y = 10;
        for (const std::string& line : journal_.lines) {
            // Only the first line has y at exactly 10, so the newest note is the golden one.
            // Eleven lines of 13 end at 153.
            g.DrawString(line, left + 6, y, Graphics::ANCHOR_DEFAULT, y == 10 ? GOLD_PALE : MIST);
            y += 13;
        }
        const Canvas& canvas = Canvas::GetInstance();
        // A soft key without a label is shown as a dash.
        const std::string keys = canvas.GetSoftLabelL().value_or("−") + "・" + canvas.GetSoftLabelR().value_or("−");
        g.DrawString(keys, left + 6, height - 34, Graphics::ANCHOR_DEFAULT, GOLD);
        g.DrawString("仕事 " + std::to_string(journal_.calls), left + 6, height - 21, Graphics::ANCHOR_DEFAULT, GOLD);
        g.PopFont();
    }

    const Journal& journal_;
};

class Surfaces : public SurfaceManagerBase {
public:
    Surfaces(const PagePlace& place, const Journal& journal) : place_(place) {
        surfaceList_.push_back(std::make_shared<JournalView>(journal));
    }
    void AdjustSurfaceLayout() override {
        // The place is read here and not in the constructor, since it need not be known before the
        // first frame.
        SurfaceBase& view = *GetFirstSurface();
        view.SetLocation(place_.x, place_.y);
        view.SetSize(place_.width, place_.height);
        // The ratio is in percent: at 3 pixels for a dot it is 300.
        view.SetScaleRatio(static_cast<float>(100 * place_.scale));
    }
    void DrawComponents(Graphics&) override {}

private:
    const PagePlace& place_;
};

class Application : public IApplication {
public:
    explicit Application(const PagePlace& place) : place_(place) { forms_.SetTargetFps(20); }

protected:
    void OnCreate() override {
        Canvas::GetInstance().SetSurfaceManager(std::make_shared<Surfaces>(place_, journal_));
        forms_.Push(std::make_shared<Sheaf>(journal_));
        for (int i = 0; i < 3; ++i) {
            JThread([this] {
                for (;;) {  // until the program ends
                    // The workers never touch the counter themselves. The increase runs on the UI
                    // thread, where the journal is also drawn, so it needs no lock.
                    RunOnUiThread([this] { ++journal_.calls; }, true);
                    JThread::Sleep(10);
                }
            }).Start();
        }
    }
    void OnUpdate() override { forms_.Execute(); }
    void OnDraw() override { forms_.OnDraw(); }

private:
    const PagePlace& place_;
    Journal journal_;
    // Declared after the journal and therefore destroyed before it, since the forms on the stack
    // refer to the journal.
    FormManagerBase forms_;
};

}  // namespace

std::unique_ptr<Page> MakeFormsPage() {
    return std::make_unique<ApplicationPage>(
        [](const PagePlace& place) { return std::make_unique<Application>(place); });
}

}  // namespace showroom
