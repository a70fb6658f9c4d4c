// The wandering lute player tells his news. A page is typed out only the first time that it is read.
#include <optional>
#include <utility>

#include "game/data/biwa_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/media/text_layout.h"

namespace game {

using framework::Window;
using library::At;
using library::Rect;
using library::TextLayout;

namespace {

// Shows a piece of news page by page, typing out each page at its first showing and presenting it
// whole on later ones. The text layout is created by the first draw, because its size comes from
// the window, and updates do nothing but play the opening sound until then. From there on each
// update advances the typing and either turns a page or reads on. Reading on past the last page
// closes the screen.
class BiwaNews final : public Screen {
public:
    // One flag is made for each page, so the size of seen_ also serves as the number of pages.
    BiwaNews(const BiwaData& news, std::string args)
        : Screen(TYPE_BIWA_NEWS), news_(news), args_(std::move(args)), seen_(news.text_.size()) {}

private:
    static constexpr int32_t LUTE_FRAME = 5;

    void OnInit() override {
        if (news_.text_.empty()) Pop();
    }

    void OnUpdate() override {
        // Stands before the test for the layout, so the sound does not depend on whether anything
        // has been drawn yet.
        if (frame_ == LUTE_FRAME) apdat_->PlaySe(R::Sound::KOTSUZUMI);
        if (!text_) return;
        text_->Frame();
        if (TurnPage(Count(seen_))) {
            ShowPage();
            // Leafing by hand shows the page whole even at its first showing, and ShowPage has by
            // then marked it as seen.
            text_->Flush();
        } else if (Decided()) {
            ReadOn();
        }
    }

    // One decision does one thing: it completes a page that is still being typed, or leaves a
    // completed one. With three pages, page_ 2 is the last, since 2 + 1 equals the count.
    void ReadOn() {
        if (!text_->IsEnd()) {
            text_->Flush();
        } else if (page_ + 1 == Count(seen_)) {
            Pop();
        } else {
            ++page_;
            ShowPage();
        }
    }

    void ShowPage() {
        text_->SetText(LT(At(news_.text_, page_), args_));
        // The exchange sets the flag and returns its former value. The first showing gets false
        // and is typed out; a later one gets true and is completed at once.
        if (std::exchange(At(seen_, page_), true)) text_->Flush();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "琵琶法師",
                                             {.wider = -46,
                                              .taller = -32,
                                              .side = -2,
                                              .header = 14,
                                              .footer = -14,
                                              .pages = Count(seen_),
                                              .flags = Window::HideBox});
        const Rect box = window.Box;
        R::Com::BiwaBg().DrawAnchor(g, window.Center() - 1, box.Y - 36, 0, anchor::CENTER);
        DrawSprite(g, R::Com::BiwaMaster(), window.Left + 35, box.Y - 5, 1 + BlinkFrame());
        window.DrawTalk(box.X, box.Y, box.Width, box.Height);

        if (!text_) LayOutText(box);
        text_->Draw(g, box.X + 9, box.Y + 10);
        if (text_->IsEnd()) R::Com::Push().Draw(g, box.Right() - 10, box.Bottom() - 7);
        GameView::AddTouch(GameView::ID_DLGCMD, library::TouchOption::Create(library::TouchOption::FLAG_MIN_PRIORITY));
    }

    // The text is drawn 9 from the left and 10 from the top of the box. Taking 18 off the width
    // leaves 9 on the right, and taking 15 off the height leaves 5 below.
    void LayOutText(const Rect& box) {
        text_.emplace(true, false);
        text_->SetSize(box.Width - 18, box.Height - 15);
        text_->SetFontSize(SMALL_FONT);
        text_->SetColor(STORY_INK);
        text_->SetLineSpace(4);
        // Comes last, after size, font and spacing are set, and needs text_ to exist already.
        ShowPage();
    }

    // Held by reference, so the news record must outlive the screen, whereas the arguments are
    // kept as a copy because each page turn fills them in again.
    const BiwaData& news_;
    const std::string args_;
    // Bytes and not bool, because std::exchange needs a real reference to the element, which a
    // vector of bool does not give.
    std::vector<uint8_t> seen_;       // by page
    std::optional<TextLayout> text_;  // from the first draw on, which knows the room for it
};

}  // namespace

SubForm::Ptr SubForm::MakeNews(int32_t biwaId, const std::string& arg) {
    return std::make_shared<BiwaNews>(BiwaData::Get(biwaId), arg);
}

// Makes the same form as MakeNews and also puts it on the screen stack; a caller of MakeNews has
// to push it itself.
void screens::ShowNews(int32_t biwaId, const std::string& args) {
    AppData::GetInstance().Push(SubForm::MakeNews(biwaId, args));
}

}  // namespace game
