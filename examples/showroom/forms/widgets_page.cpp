// The widgets of the screen kit. A menu leads to a screen for each.
#include <array>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/forms/vf_form_base.h"
#include "framework/ui/widgets/back_button_component.h"
#include "framework/ui/widgets/button_component.h"
#include "framework/ui/widgets/confetti_component.h"
#include "framework/ui/widgets/event_dialog_component.h"
#include "framework/ui/widgets/label_component.h"
#include "framework/ui/widgets/message_dialog_component.h"
#include "framework/ui/widgets/news_dialog_component.h"
#include "framework/ui/widgets/popup_button_component.h"
#include "framework/ui/r.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/widgets/swipe_component.h"
#include "framework/ui/widgets/toast_component.h"
#include "framework/ui/vf_fukidashi.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/widgets/vf_menu_component.h"
#include "framework/ui/widgets/vf_popup_message_component.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/language/language.h"
#include "examples/showroom/forms/kit_page.h"

namespace showroom {

namespace {

using framework::BackButtonComponent;
using framework::BalloonStyles;
using framework::ButtonComponent;
using framework::ConfettiComponent;
using framework::EventDialogComponent;
using framework::FormStyles;
using framework::LabelComponent;
using framework::MessageDialogComponent;
using framework::NewsDialogComponent;
using framework::PopupButtonComponent;
using framework::R;
using framework::ScrollComponent;
using framework::SwipeComponent;
using framework::ToastComponent;
using framework::VfFormBase;
using framework::VfFukidashi;
using framework::VfGameView;
using framework::VfMenuComponent;
using framework::VfPopupMessageComponent;
using framework::VfSoftLabel;
using framework::VfTouchGuide;
using framework::Window;
using framework::WindowInfo;
using framework::WindowShape;
using library::Canvas;
using library::Graphics;
using library::Rect;
using Styles = VfMenuComponent::Styles;
using PopupStyles = VfPopupMessageComponent::PopupStyles;

constexpr uint32_t MOSS = 0xFF6F9E5A, LIGHT = 0xFFFFFCDB, DARK = 0xFF19265D, FADED = 0xFFA8A6B8;
constexpr int32_t WIDGETS_CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// Keeps both languages and chooses in Get, so that a constant table can follow a change of
// language while the program runs. A string got earlier stays in the language it was made in.
struct WidgetWords {
    const char *japanese, *english;
    std::string Get() const { return library::Language::Japanese() ? japanese : english; }
};
std::string Say(const char* japanese, const char* english) { return WidgetWords{japanese, english}.Get(); }

constexpr std::array<WidgetWords, 6> GOODS = {
    {{"団子", "Dumplings"},
     {"宇治の新茶", "New tea from Uji"},
     {"扇", "Fan"},
     {"唐渡りの香木と螺鈿の小箱の詰め合わせ", "Incense in a casket of mother-of-pearl"},
     {"和紙", "Paper"},
     {"蹴鞠", "Kemari ball"}}};
// The number counts on from 1 while the goods repeat after six: row 7 gives 8 and the tea from
// Uji. The row must not be negative.
std::string GetGood(int32_t row) { return std::to_string(row + 1) + " " + GOODS.at(row % GOODS.size()).Get(); }

library::Size GetViewSize() {
    return {VfGameView::GetInstance().GetGameWidth(), VfGameView::GetInstance().GetGameHeight()};
}
// While the shared pictures are not there an empty Seb is given, so the callers can draw without
// asking.
std::shared_ptr<library::Seb> Share(R::Component::SebIndex index) {
    return R::Component::resource ? R::Component::resource->GetSeb(index) : library::Seb::Empty();
}
void Tell(const std::string& text) { ToastComponent::Add(text, ToastComponent::Red); }

// A lawn with widgets on it.
class Screen : public VfFormBase {
public:
    Screen() : VfFormBase(FormStyles::Game) {}
    const char* ClassName() const override { return "Screen"; }
    bool Init() override {
        // Gives the screen its back key, which Update looks at; Hall has an Init of its own
        // because it needs a left key as well.
        static constexpr Setting STATE{0, "STATE", VfSoftLabel::NONE, VfSoftLabel::MODORU};
        ChangeState(STATE);
        return true;
    }
    // The components go first, so that the exhibit's own update sees what they have decided in
    // this same round. The back key comes last.
    bool Update() override {
        UpdateComponents();
        if (update) update();
        if (VfSoftLabel::MODORU) Pop();
        return true;
    }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, GetViewSize().Width, GetViewSize().Height, MOSS);
        // The exhibit's drawing lies on the lawn and under the components.
        if (draw) draw(g);
        DrawComponents(g);
    }
    // Answers the selection whatever the type, but only VALUE_SELECT can change it. An area with
    // VALUE_DUMMY can therefore be touched without moving the selection.
    int32_t GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return select; }
    void SetTouchValue(int32_t type, int32_t value) override {
        if (type == VfGameView::VALUE_SELECT) select = value;
    }
    template <class T, class... Args>
    T& Add(Args&&... args) {
        // The screen keeps the component and the caller gets a plain reference. The exhibits hold
        // on to it in update and draw, which is sound because those live in the same screen.
        return *AddComponent(std::make_shared<T>(std::forward<Args>(args)...));
    }

    // What an exhibit adds to the screen; either may stay empty. They capture the screen by
    // reference and not by shared_ptr, because a screen that held a pointer to itself would never
    // be freed.
    std::function<void()> update;
    std::function<void(Graphics& g)> draw;
    // Free for the exhibit to use: a list keeps its row and page here, while the notices use
    // select as a running counter.
    int32_t select = 0, page = 0;
};

class Menu : public VfMenuComponent {
public:
    explicit Menu(Styles style) : VfMenuComponent("menu", style) {}

    // Registers the words as they read in the present language. After a change of language the
    // entries have to be made anew, as FillMenu does.
    static library::Id Entry(const WidgetWords& words) { return Regist(words.Get()); }

protected:
    void OnPreDraw(Graphics& /*g*/, library::SurfaceBase* /*surface*/) override {
        const library::Size view = GetViewSize();
        // Set before each drawing, so that the menu follows the view when its size changes. The
        // icon style leaves out the height of the soft keys.
        SetSize(library::Size(
            view.Width, view.Height - (Style == Styles::Icon ? VfGameView::GetInstance().GetSideSoftHeight() : 0)));
    }
    void OnDrawMenuItem(Graphics& g, const Rect& button, MenuItem& menu, const library::RectF& textRect, Styles style,
                        MenuStates state) override {
        if (style == Styles::Classic)
            R::Component::Chara1().DrawAnchor(g, button.X + 12, button.Y + 13, 0, WIDGETS_CENTRED);
        // The picture comes from the item's id, so it stays the same from one drawing to the next.
        if (style == Styles::Icon)
            R::Component::Confetti().DrawAnchor(g, button.X + button.Width / 2, button.Y + 10, menu.Id % 7,
                                                WIDGETS_CENTRED);
        // Being disabled counts before being active, so an item that cannot be chosen stays faded
        // even under the cursor.
        g.SetColor(!menu.Enable ? FADED : state == MenuStates::Active ? DARK : LIGHT);
        g.DrawText(menu.Name(), textRect.X, textRect.Y, textRect.Width, Graphics::ANCHOR_CENTER);
    }
};

// --- Windows ------------------------------------------------------------------------------------------------

void ShowList(Screen& screen) {
    constexpr int32_t ROWS = 40, SHOWN = 8, PAGES = 3;
    screen.update = [&screen] {
        Canvas& canvas = Canvas::GetInstance();
        // Adding PAGES keeps a step back from the first page in range: (0 - 1 + 3) % 3 is 2.
        screen.page = (screen.page + Window::PageChange() + PAGES) % PAGES;
        if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) Tell(GetGood(screen.select));
        // Each check counts as 1 or 0, so the step is 1, -1, or 0 when both keys repeat at once.
        const int32_t step = canvas.CheckKeyRepeat(Canvas::KEY_DOWN) - canvas.CheckKeyRepeat(Canvas::KEY_UP);
        auto* const bar = screen.GetComponent<ScrollComponent>();
        // The bar comes from DrawScrollBar in draw, so before the first drawing there may be none,
        // and the arrow keys then do nothing.
        if (step == 0 || !bar) return;
        screen.select = (screen.select + step + ROWS) % ROWS;
        // Moves the list just as far as the selected row needs. Going up from row 0 wraps to 39,
        // and a bar at 0 is then set to 32, which shows rows 32 to 39.
        bar->SetValue(std::clamp(bar->Value(), screen.select - SHOWN + 1, screen.select));
    };
    screen.draw = [&screen](Graphics& g) {
        const WindowInfo window = Window::Draw2(g, Say("市の品々", "Market"), {.page = screen.page, .pages = PAGES});
        g.DrawString(Say("どれを仕入れますか", "What shall we stock?"), window.Header.X, window.Header.Y,
                     Graphics::ANCHOR_CENTER, Window::WindowTextColor());
        // The bar itself holds the scroll position: update writes it for the keys, and it is read
        // back here, so the screen needs no field for it.
        const int32_t first = window.DrawScrollBar(0, ROWS, SHOWN).Value();
        for (int32_t row = first; row < first + SHOWN; ++row) {
            // Grey is a colour and nothing more: rows 4, 10, 16 and so on are selected like the
            // others.
            g.SetColor(row % 6 == 4 ? Graphics::GRAY : Graphics::BLACK);
            const Rect box =
                window.DrawSelectBox(GetGood(row), {window.Area.X - 4, window.Box.Top + 7 + (row - first) * 16},
                                     window.Area.Width + 4, {.active = row == screen.select});
            // The touch area is the box that DrawSelectBox gives back, so the two stay together if
            // the layout changes.
            VfGameView::AddTouch(g, VfGameView::ID_SLIST, box.X, box.Y, box.Width, box.Height,
                                 VfGameView::VALUE_SELECT | row);
        }
        g.SetColor(Graphics::BLACK);
        // With VALUE_DUMMY a touch on the command leaves the selected row as it is, and that row
        // is the one update reads when the select key comes.
        window.DrawCommand(Say("仕入れる", "Buy"), window.Footer,
                           {.cursor = false, .margin = 12, .touch = VfGameView::VALUE_DUMMY});
    };
}

void ShowTalks(Screen& screen) {
    screen.draw = [&screen](Graphics& g) {
        const WindowInfo window =
            Window::Draw2(g, Say("ふきだし", "Balloons"),
                          {.header = WindowShape::NARROW, .footer = WindowShape::NARROW, .flags = Window::HideBox});
        const Rect area = window.Area;
        // Counted from each balloon's corner. The points lie just outside its 80 by 28, above, to
        // the right, below and to the left, so the four balloons show a tail on each side.
        const std::array<library::Point, 4> speakers = {{{20, -9}, {99, 8}, {40, 39}, {-9, 10}}};
        for (int32_t i = 0; i < 4; ++i) {
            // Two columns and two rows: balloon 3 stands 100 to the right and 42 down.
            const library::Point at(area.X + i % 2 * 100, area.Y + i / 2 * 42);
            window.DrawTalk(at.X, at.Y, 80, 28, at + speakers.at(i));
            window.SetTextColor(false);
            g.DrawText(GOODS.at(i).Get(), at.X + 4, at.Y + 8, 72, Graphics::ANCHOR_CENTER);
        }
        VfFukidashi::ShowSideFukidashi(g, area.X + 20, area.Y + 86, 150, Say("よい日和ですね", "What a lovely day"));
        // The remainder runs from 0 to 19 and begins again, so that the balloon's movement repeats
        // for as long as the page is open. The other two below do the same.
        VfFukidashi::Show(g, {area.X + 40, area.Bottom()}, Say("いらっしゃい", "Welcome"), library::Balloon::Blue,
                          BalloonStyles::Up, screen.draw_ % 20);
        VfFukidashi::Show(g, {area.X + 90, area.Bottom()}, Share(R::Component::PUSH), 0, BalloonStyles::Down,
                          screen.draw_ % 20);
        VfFukidashi::Show(g, {area.X + 140, area.Bottom()}, Say("鬼が出た！", "An ogre!"), library::Balloon::Red,
                          BalloonStyles::Shake, screen.draw_ % 20);
    };
}

// --- Menus --------------------------------------------------------------------------------------------------

void ShowMenu(Screen& screen, Styles style, int32_t count, int32_t columns) {
    auto& menu = screen.Add<Menu>(style);
    for (int32_t i = 0; i < count; ++i) {
        // Takes every second of the goods, so the names go 0, 2, 4 and then 0 again.
        const library::Id id = Menu::Entry(GOODS.at(i * 2 % GOODS.size()));
        // Deals the items out over the columns in turn: with three, items 0, 3, 6 and 9 share the
        // first. The third item is added disabled, to show how that looks.
        menu.AddMenu(i % columns, id, i != 2);
        // Runs for the first item only, which gets three entries below it; they hang on its id, so
        // the item has to be added before them.
        for (int32_t sub = 0; i == 0 && sub < 3; ++sub) menu.AddMenu(id, Menu::Entry(GOODS.at(sub)));
    }
    screen.update = [&menu] {
        if (menu.DecidedItem()) Tell(menu.DecidedItem()->Name());
        // The decision is taken back once it has been told; otherwise the same item would be told
        // again in the next update.
        menu.CancelDecide();
    };
}

// --- Lists --------------------------------------------------------------------------------------------------

void DrawCard(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const SwipeComponent::Item& item) {
    Window::DrawBox(g, x, y, width, height);
    g.SetColor(Window::TextColor());
    // The name comes from the item's place in the list and not from its value, which is why
    // ShowSwipe can pass a list of zeros.
    g.DrawText(GetGood(item.Index), x + 4, y + height / 2 - 6, width - 8, Graphics::ANCHOR_CENTER);
}

void ShowSwipe(Screen& screen, SwipeComponent::Directions direction) {
    // The direction is captured by value, because the argument is gone by the time the screen
    // draws.
    screen.draw = [direction](Graphics& g) {
        const bool is_column = direction == SwipeComponent::Directions::Vertical;
        const library::Size view = GetViewSize();
        // A column fills the whole view, while a row is a band 80 high across its middle.
        const Rect area =
            is_column ? Rect(0, 0, view.Width, view.Height) : Rect(0, view.Height / 2 - 40, view.Width, 80);
        const auto prepare = [is_column](SwipeComponent& list) {
            list.SetBackColor(0x60000000);
            list.UserMarker = !is_column;
        };
        const auto decided = [](SwipeComponent& /*list*/, SwipeComponent::Item& item) {
            Tell(GetGood(item.Index));
            return false;
        };
        const library::Size card = is_column ? library::Size(180, 26) : library::Size(70, 60);
        // The list is found by its name at each drawing and not kept by this function. The vector
        // lends nothing but its length, 200 cards for the column and 12 for the row.
        SwipeComponent::Draw(g, "list", area, {.item = card, .margin = 6, .direction = direction},
                             std::vector<int32_t>(is_column ? 200 : 12), DrawCard, prepare, decided);
    };
}

void ShowScroll(Screen& screen) {
    constexpr int32_t LINES = 40, STEP = 16, PAGE = 140;
    // The content is 40 lines of 16, so 640 high, and 140 of it is seen at a time.
    auto& scroll = screen.Add<ScrollComponent>("scroll", ScrollComponent::Orientations::Vertical,
                                               ScrollComponent::ScrollStyles::Swipe, 0, LINES * STEP, PAGE);
    screen.draw = [&scroll](Graphics& g) {
        const WindowInfo window =
            Window::Draw2(g, Say("巻物", "Scroll"), {.header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        const Rect area = window.Area;
        // The window's area is known only while drawing, so the component is laid over it here and
        // follows it when the view changes.
        scroll.SetPosition(area.X, area.Y, area.Width, area.Height);
        // All the lines are drawn, and the clip cuts off those outside the page. Its height is the
        // PAGE that the component was given, so the last line can be scrolled fully into view.
        g.PushClip(area.X, area.Y, area.Width, PAGE);
        window.SetTextColor(false);
        for (int32_t i = 0; i < LINES; ++i)
            g.DrawText(GetGood(i), area.X, area.Y + i * STEP - scroll.Value(), area.Width, 0);
        g.PopClip();
    };
}

// --- Buttons ------------------------------------------------------------------------------------------------

void ShowButtons(Screen& screen) {
    auto& label = screen.Add<LabelComponent>("label", Say("押してごらん", "Try them"));
    label.Anchor = Graphics::ANCHOR_CENTER;
    label.IsShadow = true;
    label.SetForeColor(LIGHT);
    screen.update = [&screen] {
        // A button is known by its name, so the names here have to be those used in draw. The one
        // called locked is drawn disabled and is not asked about.
        if (ButtonComponent::CheckPressed("build"))
            Tell(Say("建てました", "It has been built, and the whole street has come to look at it"));
        if (BackButtonComponent::CheckPressed("done")) screen.Pop();
    };
    screen.draw = [&label](Graphics& g) {
        const int32_t x = GetViewSize().Width / 2, y = GetViewSize().Height / 2;
        const auto keys = Share(R::Component::POPUP_BTN);
        // Placed anew at each drawing, so that the label keeps its distance to the buttons when
        // the view changes size.
        label.SetPosition(library::Point(x, y - 80));
        g.SetColor(LIGHT);
        ButtonComponent::Draw(g, "build", {x - 60, y - 30}, keys, {1, 2}, Say("建築", "Build"),
                              {.anchor = WIDGETS_CENTRED, .shortcutKey = Canvas::KEY_UP});
        ButtonComponent::Draw(g, "locked", {x + 60, y - 30}, keys, {0}, Say("まだ", "Later"),
                              {.anchor = WIDGETS_CENTRED, .enable = false});
        BackButtonComponent::Draw(g, "done", {x - 25, y + 20}, keys, {3}, Say("了解", "OK"));
        VfTouchGuide().DrawTouchGuide(g, x - 48, y - 18);
    };
}

class Shelf : public PopupButtonComponent {
public:
    using PopupButtonComponent::PopupButtonComponent;

protected:
    bool OnDecided(Button& button) override {
        // The value is the number that ShowShelf gave the button, not its label, since labels
        // occur twice.
        Tell(GetGood(button.Value));
        return true;
    }
};

void ShowShelf(Screen& screen) {
    auto& shelf = screen.Add<Shelf>("shelf");
    constexpr std::array<WidgetWords, 4> LABELS = {{{"道", "Way"}, {"家", "Home"}, {"庭", "Park"}, {"店", "Shop"}}};
    // Four labels serve eight buttons, and the value tells the doubles apart: button 5 says Home
    // like button 1 but tells of the sixth good, the Kemari ball.
    for (int32_t i = 0; i < 8; ++i) shelf.Add(Shelf::Regist(LABELS.at(i % 4).Get(), i % 4)).Value = i;
    // Has to come after the loop, as the third button must exist before it can be disabled.
    shelf.Buttons()[2].SetEnable(false);
    shelf.AutoClose = true;
    screen.update = [&shelf] {
        // The size is set before the shelf opens and on each update, so that it follows the view.
        // The height of the soft keys is left free.
        shelf.SetSize(
            library::Size(GetViewSize().Width, GetViewSize().Height - VfGameView::GetInstance().GetSideSoftHeight()));
        // Opens the shelf at the start as well as after it has closed itself on a choice, so the
        // exhibit never stays empty.
        if (shelf.State() == Shelf::States::Hide) shelf.Open();
    };
}

// --- Notices ------------------------------------------------------------------------------------------------

void ShowNotices(Screen& screen, PopupStyles style) {
    // The messages are kept outside the component, so those of an earlier visit are cleared here.
    // It has to come before the fixed message is added, or that would go too.
    VfPopupMessageComponent::Clear();
    auto& notices = screen.Add<VfPopupMessageComponent>("notices", style);
    notices.AddFixedMessage(VfPopupMessageComponent::Regist(1), Say("都の東を開墾中", "Clearing land in the east"),
                            nullptr, nullptr, {}, "land");
    screen.draw = [style](Graphics& g) {
        VfPopupMessageComponent::Show(g, 0, 40, GetViewSize().Width, style, 0, GetGood(3));
    };
    screen.update = [&screen, &notices] {
        notices.SetSize(GetViewSize());
        // A new notice comes at updates 1, 26, 51 and so on, and that turn is left out while more
        // than two are there.
        if (screen.update_ % 25 != 1 || notices.Count() > 2) return;
        // The colour tag opens in the first piece and closes in the last, so both languages need
        // the pair. The counter only grows, and its remainder goes round the six goods.
        notices.Add(Say("『<co=60,100,200>", "<co=60,100,200>") + GOODS.at(screen.select++ % GOODS.size()).Get() +
                    Say("</co>』が新発売!!", "</co> for sale!"));
    };
}

void ShowMessage(Screen& screen, const std::string& text, MessageDialogComponent::Captions buttons) {
    auto& dialog = screen.Add<MessageDialogComponent>("dialog");
    // The captions are the dialog's from here on; the answer is read back from its Buttons and not
    // from the argument.
    dialog.SetText(text, std::move(buttons));
    screen.update = [&screen, &dialog] {
        // The index is -1 until a button has been chosen; after that it gives the caption's place
        // in Buttons.
        if (dialog.DecidedIndex == -1) return;
        screen.Pop();
        Tell(library::At(dialog.Buttons, dialog.DecidedIndex));
    };
}

std::string GetTale(int32_t times) {
    std::string tale;
    for (int32_t i = 0; i < times; ++i) {
        // The English sentence ends in a space, so that the copies join properly; Japanese needs
        // none. With times at 0 the tale is empty.
        tale += Say(
            "春の除目で新しい国司が決まり、都大路は旅立つ人と見送る人でにぎわいました。",
            "New governors were named this spring, and the avenue was full of those who left and those who waved. ");
    }
    return tale;
}

template <class Dialog>
Dialog& ShowUntilFinished(Screen& screen) {
    // Works for any component that can be made from a name and has IsFinished. The closing is
    // settled here, and the dialog is given back so that the caller can still fill it.
    auto& dialog = screen.Add<Dialog>("dialog");
    screen.update = [&screen, &dialog] {
        if (dialog.IsFinished()) screen.Pop();
    };
    return dialog;
}

void ShowEvent(Screen& screen) {
    auto& dialog = ShowUntilFinished<EventDialogComponent>(screen);
    // The dialog is already on the screen and its closing arranged, so only its contents remain to
    // be set.
    dialog.Init(Share(R::Component::NOTICE_BG), 0, nullptr);
    dialog.SetSize({300, 163});
    dialog.SetChara(Share(R::Component::CHARA1), EventDialogComponent::CharaStyles::LargeHappy);
    dialog.SetText(
        {Say("都の格が上がりました！\nおめでとうございます", "The capital has risen in rank!\nCongratulations"),
         GetTale(1)});
    auto& confetti = screen.Add<ConfettiComponent>("confetti");
    confetti.MakeConfettis();
}

// --- The way to them ----------------------------------------------------------------------------------------

struct WidgetExhibit {
    WidgetWords group, name;
    // A plain pointer lets the table be constant, but then the lambdas in it cannot capture
    // anything. Their texts are chosen when the exhibit is opened, so they follow the language of
    // that moment.
    void (*show)(Screen& screen);
};
constexpr WidgetWords WINDOWS{"窓", "Windows"}, MENUS{"献立", "Menus"}, LISTS{"並び", "Lists"},
    BUTTONS{"ボタン", "Buttons"}, NOTICES{"知らせ", "Notices"}, DIALOGS{"問い", "Dialogs"};
// Exhibits of one group have to stand together, because FillMenu begins a new heading whenever the
// group differs from the one before. The position in this table is also how Open finds an exhibit.
constexpr WidgetExhibit EXHIBITS[] = {
    {WINDOWS, {"一覧", "Rows"}, ShowList},
    {WINDOWS, {"ふきだし", "Balloons"}, ShowTalks},
    {MENUS, {"絵", "Icons"}, [](Screen& screen) { ShowMenu(screen, Styles::Icon, 5, 1); }},
    {MENUS, {"絵・三列", "Three columns"}, [](Screen& screen) { ShowMenu(screen, Styles::Icon, 12, 3); }},
    {MENUS, {"命令", "Commands"}, [](Screen& screen) { ShowMenu(screen, Styles::Command, 3, 1); }},
    {LISTS, {"縦", "Column"}, [](Screen& screen) { ShowSwipe(screen, SwipeComponent::Directions::Vertical); }},
    {LISTS, {"横", "Row"}, [](Screen& screen) { ShowSwipe(screen, SwipeComponent::Directions::Horizontal); }},
    {LISTS, {"巻物", "Scroll"}, ShowScroll},
    {BUTTONS, {"絵ボタン", "Pictures"}, ShowButtons},
    {BUTTONS, {"せり上がり", "Rising"}, ShowShelf},
    {NOTICES, {"積み上げ", "Stacked"}, [](Screen& screen) { ShowNotices(screen, PopupStyles::BottomUp); }},
    {NOTICES, {"ひとつずつ", "One by one"}, [](Screen& screen) { ShowNotices(screen, PopupStyles::Float); }},
    {DIALOGS,
     {"はい・いいえ", "Yes or no"},
     [](Screen& screen) {
         ShowMessage(screen, Say("この茶屋を撤去しますか？", "Pull down this tea house?"),
                     {{Say("はい", "Yes"), Say("いいえ", "No"), Say("あとで考える", "Let me think about it")}});
     }},
    {DIALOGS, {"長い文", "A long one"}, [](Screen& screen) { ShowMessage(screen, GetTale(4), {}); }},
    {DIALOGS,
     {"瓦版", "News"},
     [](Screen& screen) { ShowUntilFinished<NewsDialogComponent>(screen).SetText(GetTale(4)); }},
    {DIALOGS, {"祝い", "Event"}, ShowEvent},
};

// The left soft key changes the language, for as long as it is open.
class Hall : public Screen {
public:
    // Gives the showroom back the language it had when the hall was made. If that is still the
    // language, Speak does nothing.
    ~Hall() override { Speak(was_japanese_); }
    bool Init() override {
        static constexpr Setting STATE{0, "STATE", VfSoftLabel::KIRIKAE, VfSoftLabel::MODORU};
        ChangeState(STATE);
        menu_.Offset = {4, 4};
        FillMenu();
        update = [this] {
            if (menu_.DecidedItem()) Open(menu_.DecidedItem()->Id);
            if (!VfSoftLabel::KIRIKAE) return;
            Speak(!library::Language::Japanese());
            // The entries hold finished text, so they are made anew after the language has
            // changed, and not before.
            FillMenu();
        };
        return true;
    }

private:
    void FillMenu() {
        menu_.Clear();
        // Emptied together with the menu, since the ids have to stay in step with EXHIBITS, one
        // for each row.
        ids_.clear();
        for (const WidgetExhibit& exhibit : EXHIBITS) {
            // The test for an empty list comes first, because there is no last heading to look at
            // then. The first two exhibits share the heading Windows, and the third begins Menus.
            if (ids_.empty() || menu_.GetMenus().back()->name_ != exhibit.group.Get())
                menu_.AddMenu(Menu::Entry(exhibit.group));
            ids_.push_back(Menu::Entry(exhibit.name));
            // Hangs the exhibit under the last heading, which is its own, whether it was just
            // added or stood there already.
            menu_.AddMenu(menu_.GetMenus().back()->Id, ids_.back());
        }
    }
    void Open(library::Id id) {
        const auto screen = std::make_shared<Screen>();
        // The id's place in ids_ is the exhibit's row in the table, so it has to be one that
        // FillMenu stored. The exhibit fills the screen before Push, so the screen is complete
        // when it first runs.
        EXHIBITS[std::ranges::find(ids_, id) - ids_.begin()].show(*screen);
        // Without this the item would still be decided when the hall is on top again, and the same
        // screen would open once more.
        menu_.CancelDecide();
        Push(screen);
    }
    static void Speak(bool japanese) {
        using library::Language;
        // Spares loading a language pack that is already in use, as when the hall closes without a
        // change.
        if (japanese == Language::Japanese()) return;
        Language::SetLanguagePack(std::string(japanese ? Language::VELMO_JAPANESE : Language::VELMO_ENGLISH), {},
                                  false);
    }

    // Read while the hall is being made, before the left key can change anything, and needed by
    // the destructor.
    const bool was_japanese_ = library::Language::Japanese();
    // The base is complete before the members are made, so Add can already be used here. The menu
    // belongs to the screen's components, and this is a reference to it.
    Menu& menu_ = Add<Menu>(Styles::Classic);
    std::vector<library::Id> ids_;
};

}  // namespace

std::unique_ptr<Page> MakeWidgetsPage() {
    return MakeKitPage([] { return std::make_shared<Hall>(); });
}

}  // namespace showroom
