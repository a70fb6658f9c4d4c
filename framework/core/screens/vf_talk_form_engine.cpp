/*
 * Plays a conversation page by page and closes its form after the last page. The SetText overloads
 * hand on to one another, down to the one that fills the text layout. PreUpdate decides whether
 * the window is visible and whether a key completes or turns the page, NextPage picks what
 * follows, and PreDraw paints the result. The last speaker and time are shared by all windows of
 * this class, so a change of speaker leaves a gap even between two forms.
 */
#include "framework/core/screens/vf_talk_form_engine.h"

#include <utility>

#include "framework/core/data/i_talk_data.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/ui/r.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/types/numbers.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::Rect;

namespace {

constexpr int64_t SPEAKER_PAUSE = 250;  // ms before another one appears

}  // namespace

// --- Text ---------------------------------------------------------------------------------------------------

void VfTalkFormEngine::SetText(const ITalkData& talk, const std::string& args) {
    // Only the address is kept, and NextPage asks it for the following talk, so the talk must
    // outlive its use here.
    talkData_ = &talk;
    SetText(talk.GetChara(), talk.GetText(), args);
}

void VfTalkFormEngine::SetText(Speaker chara, const std::string& text, const std::string& args) {
    SetText(std::move(chara), std::vector{text}, args);
}

void VfTalkFormEngine::SetText(Speaker chara, std::vector<std::string> textList, const std::string& args) {
    chara_ = std::move(chara);
    textList_ = std::move(textList);
    textIndex_ = 0;
    arguments_ = args;
    // An empty list raises the flag, so the next PreUpdate goes straight on to the following talk
    // or closes the form.
    processNext_ = textList_.empty();  // there is nothing to read
    SetText(processNext_ ? "" : textList_.front(), args);
}

void VfTalkFormEngine::SetText(const std::string& text, const std::string& args) {
    // Size, speed and colour are set just once, so a colour given after the first text does not
    // reach the layout.
    if (!textLay_) {
        textLay_.emplace(true, false);
        textLay_->SetSize(172, 60);
        textLay_->SetSpeed(3000);
        textLay_->SetLineSpace(4);
        textLay_->SetColor(foreColor_);
    }
    textLay_->SetText(library::Language::LT(text, args));
    textLay_->SetTextCheckSize(-1);
}

// --- Paging -------------------------------------------------------------------------------------------------

bool VfTalkFormEngine::PreUpdate() {
    // The flag is cleared before the call, since NextPage may load an empty talk that raises it
    // again.
    if (std::exchange(processNext_, false)) return NextPage();
    const void* const speaker = chara_ ? chara_->Data() : nullptr;
    // Speakers are told apart by the address of their data. With the last visible update at 1000
    // ms, another speaker stays hidden at 1100 and appears from 1250 on.
    show_ = speaker == lastTalkChara_ || library::JSystem::MillisecondsSince(lastTalkTime_) >= SPEAKER_PAUSE;
    // Leaving before the time is stored lets the pause run out.
    if (!show_) return false;
    lastTalkChara_ = speaker;
    lastTalkTime_ = library::JSystem::CurrentTimeMillis();

    if (textIndex_ >= textList_.size()) return true;  // whoever set the text turns the page
    Canvas& canvas = Canvas::GetInstance();
    if (!canvas.CheckKeyPulse(Canvas::KEY_SELECT) && !canvas.IsMessageSkip()) return true;
    if (textLay_->IsEnd()) return NextPage();
    textLay_->Flush();
    return true;
}

bool VfTalkFormEngine::NextPage() {
    // With three pages the index goes 0, 1, 2; at 3 the talk's successor is tried, and without one
    // the form pops.
    if (++textIndex_ < textList_.size()) {
        SetText(textList_[textIndex_], arguments_);
        return true;
    }
    if (const ITalkData* const next = talkData_ ? talkData_->GetNext() : nullptr) {
        SetText(*next);
        return true;
    }
    Form()->Pop();
    return false;
}

// The assignment is also the result, so this returns true. The page turns in the next update, even
// if its text is still being typed.
bool VfTalkFormEngine::ProcessBackKey() { return processNext_ = true; }

// --- What the player sees -----------------------------------------------------------------------------------

bool VfTalkFormEngine::PreDraw(Graphics& g) {
    if (!show_ || !textLay_) return false;
    // Only the difference from the usual margins is added: a header of 20 turns 123 into 133, and
    // 85 remain between the margins as before.
    const int32_t height = library::ToInt(size_.Height) + HeaderSize - USUAL_HEADER + FooterSize - USUAL_FOOTER;
    wndInfo_ = Window::Draw(g, title_,
                            {.width = library::ToInt(size_.Width),
                             .height = height,
                             .side = 8,
                             .header = HeaderSize,
                             .footer = FooterSize,
                             .flags = Window::HideBox});
    const Rect box = wndInfo_.Box;
    wndInfo_.DrawTalk(box.X, box.Y, box.Width, box.Height, {box.Right() - 50, box.Bottom() + 8});
    textLay_->Draw(g, static_cast<float>(box.X + box.Width / 2 - textLay_->GetRenderingWidth() / 2),
                   static_cast<float>(box.Y + box.Height / 2 - textLay_->GetRenderingHeight() / 2));
    if (chara_) {
        g.SetColor(28, 61, 25);
        DrawChara(g, box.Right() - 25, wndInfo_.Bottom - 10, *chara_);
        DrawName(g, {box.X + 2, box.Bottom() + 7, box.Width - 42, g.GetFont().GetHeight()}, *chara_);
    }
    // Some speakers are tall.
    if (textLay_->IsEnd()) R::Component::DrawPush(g, box.Right() - 10, box.Bottom() - 8);
    // A hidden window has returned above, so the layout gets no Frame call during the pause
    // between speakers.
    textLay_->Frame();
    VfGameView::AddTouch(VfGameView::ID_DLGCMD);
    return true;
}

void VfTalkFormEngine::DrawName(Graphics& g, const Rect& area, const VfDataPack& chara) {
    DrawName(g, area, chara.Name());
}

void VfTalkFormEngine::DrawName(Graphics& g, const Rect& area, const std::string& name) {
    g.DrawText(name, static_cast<float>(area.X), static_cast<float>(area.Y), static_cast<float>(area.Width),
               Graphics::ANCHOR_CENTER);
}

}  // namespace framework
