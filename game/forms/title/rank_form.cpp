/*
 * Shows the best results on two pages, points and money, under a picture that celebrates. Init
 * picks one of the residents the player has met, at random, and keeps that one for as long as the
 * form is open. Update counts the frames and turns the pages; Draw reads the scores afresh each
 * time and lets DrawPicture animate the scene only if there is a score above 0.
 */
#include "game/forms/title/rank_form.h"

#include <vector>

#include "framework/core/vf_util.h"
#include "framework/ui/window.h"
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/save/take_data.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/fukidashi.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"

namespace game {

using framework::Window;
using library::Graphics;

bool RankForm::Init() {
    MyFormBase::Init();
    // take_ must be loaded by now; FinishBoot does that during the start.
    const std::vector<bool>& met = library::Deref(apdat_->take_).charas_;
    const std::vector<Character*> known = Character::Select([&](const Character& chara) {
        // The list of those met may be shorter than the highest id, so the size is tested before
        // the index is used. An id beyond the end counts as not met.
        return chara.Check(Character::FLAG_RESIDENTS) && chara.id_ < std::ssize(met) && met[chara.id_];
    });
    // Random gets no empty range this way. With nobody known, chara_ stays null and DrawPicture
    // leaves the figure out.
    if (!known.empty()) chara_ = library::At(known, framework::VfUtil::Random(static_cast<int32_t>(known.size())));
    ChangeState(STATE_TOP);
    // The start normally has loaded this package already, so it is fetched only if it is not
    // there.
    if (!Resource::event) R::Event::Load();
    return true;
}

bool RankForm::Update() {
    // The remainder is taken so that the count goes back to 0 before it could overflow and turn
    // negative, which would spoil the frames derived from it.
    frame_ = (frame_ + 1) % INT32_MAX;
    // Left and right do the same, which is right for two pages: 0 becomes 1 and 1 becomes 0. With
    // a third page, left would need a step of its own.
    if (GetCanvas().CheckKeyRepeat(library::Keys::Left) || GetCanvas().CheckKeyRepeat(library::Keys::Right)) {
        page_ = (page_ + 1) % PAGE_END;
    } else if (framework::VfSoftLabel::MODORU) {
        Pop();
    }
    return true;
}

void RankForm::Draw(Graphics& g) {
    const bool is_money = page_ == PAGE_MONEY;
    const int64_t score = is_money ? S::System::MoneyHighscore.Value() : S::System::Highscore.Value();
    const std::string capital =
        is_money ? S::System::strMoneyHighscoreName.Value() : S::System::strHighscoreName.Value();

    const framework::WindowInfo window = Window::Draw2(g, LT("ハイスコア"),
                                                       {.wider = -14,
                                                        .taller = -24,
                                                        .header = 4,
                                                        .footer = 21,
                                                        .page = page_,
                                                        .pages = PAGE_END,
                                                        .flags = Window::HideBox,
                                                        .offset = {0, 13}});
    const library::Rect box = window.Box;
    g.SetColor(Ink::HEADING);
    g.DrawText(is_money ? LT("<0>年までの最高資金", AppData::ENDING_YEAR) : LT("最高クリアポイント"), box.X,
               window.Header.Y - 3, box.Width, Graphics::ANCHOR_CENTER);
    DrawPicture(g, window, score > 0);

    const int32_t y = window.Footer.Y;
    g.DrawString(library::TextLayout::PlainText(capital), window.Center(), y, Graphics::ANCHOR_CENTER, Rgb(0, 0, 60));
    if (library::Language::Japanese())
        g.DrawString("ﾊｲｽｺｱ", window.Center() - 62, y + 20, Graphics::ANCHOR_LEFT, Ink::HEADING);
    g.DrawString(is_money ? YEN(score) : UNI("P", score), window.Center() + 66, y + 20, Graphics::ANCHOR_RIGHT,
                 Rgb(200, 100, 60));
}

void RankForm::DrawPicture(Graphics& g, const framework::WindowInfo& window, bool has_score) const {
    const library::Rect size = R::Event::Bg().GetBRect(0);
    const int32_t center = window.Center(), x = center - size.Width / 2, y = window.Box.Top;
    // The bounding box need not begin at the origin of the set. Taking size.X and size.Y off puts
    // its corner at x, y: with size.X at -40, the set is drawn at x + 40 and its left edge lands
    // on x. MiniHappy gets the same shift and so stays in line with the background.
    R::Event::Bg().Draw(g, x - size.X, y - size.Y, 0, -1);
    R::Event::MiniHappy().Draw(g, x - size.X, y - size.Y, has_score ? frame_ % library::Seb::MIRRORED : 0, -1);
    // The border lies one pixel outside the picture, hence one less at the corner and two more in
    // each length.
    g.DrawRect2(x - 1, y - 1, size.Width + 2, size.Height + 2, Graphics::BLACK);
    // The background and the border are drawn in any case; the figure and its bubble need both a
    // score and somebody to show.
    if (!has_score || !chara_) return;

    const int32_t feet = y + size.Height - 4, frame = BodySet::GetFrame(R::Body::WALK_D, frame_, true);
    // A job_ of -1 means there is no present job, and the first one is used for the clothes
    // instead.
    const JobData* const job = chara_->job_ == -1 ? JobData::FromId(chara_->firstJob_) : chara_->GetJob();
    AppDraw::DrawCharaInJob(g, center, feet, R::Body::WALK_D, frame, *chara_, job, FaceFlag::SmileEye);
    Fukidashi::Show(g, {center, feet, 30}, Fukidashi::MANZOKU5, frame_);
}

}  // namespace game
