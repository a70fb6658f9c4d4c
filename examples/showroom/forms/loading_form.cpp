/*
 * Draws a loading screen for the boot form and starts the work behind it. Init loads the pictures
 * and then lets queue_ put its tasks on the boot engine; Draw reads that engine's progress to
 * place the ball and fill the bar. Init has to come first, since Draw uses art_ without a check.
 */
#include "examples/showroom/forms/loading_form.h"

#include "framework/ui/view/vf_game_view.h"
#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"

namespace showroom {

using framework::VfBootFormEngine;
using library::Seb;

namespace {

constexpr int32_t BG = 0, BALL = 1, LOADING_BAR = 3, CHARA = 4, WINDOW = 5;  // sets of "load"
constexpr int32_t LEFT_PLAYER = 0, RIGHT_PLAYER = 3;                         // frames
constexpr float APART = 36, GROUND = 20;           // from the middle, and from the window's lower edge
constexpr int32_t LOADING_TRACK = 0, FILLING = 1;  // frames of the bar, which is painted at twice its size

}  // namespace

bool LoadingForm::Init() {
    art_ = library::ResourceManager::Create();
    art_->Load("load");
    queue_(GetEngine<VfBootFormEngine>());
    return true;
}

void LoadingForm::Draw(library::Graphics& g) {
    const framework::VfGameView& view = framework::VfGameView::GetInstance();
    const auto width = static_cast<float>(view.GetGameWidth() + 1),
               height = static_cast<float>(view.GetGameHeight() + 1);
    art_->GetSeb(BG)->DrawRect(g, 0, 0, width, height, 0, Seb::WrapModes::Repeat, Seb::WrapModes::Repeat);

    const auto window = art_->GetSeb(WINDOW)->GetSprite(0, 0);
    const auto x = static_cast<float>(view.GetGameWidth() / 2);
    const auto bottom = static_cast<float>((view.GetGameHeight() + window.H) / 2 - 10);
    art_->DrawSeb(g, x - static_cast<float>(window.W / 2), bottom - static_cast<float>(window.H), WINDOW, 0);
    art_->DrawSeb(g, x - APART, bottom - GROUND, CHARA, LEFT_PLAYER);
    art_->DrawSeb(g, x + APART, bottom - GROUND, CHARA, RIGHT_PLAYER);

    // The ball flies from one to the other as the loading goes on.
    const float done = static_cast<float>(GetEngine<VfBootFormEngine>().LoadingProgress()) / 100;
    // With done from 0 to 1 the ball goes from 26 left of the middle to 26 right of it. Its
    // height, 110 * done * (1 - done), is 0 at both ends and 27.5 halfway.
    art_->DrawSeb(g, x + (APART - 10) * (2 * done - 1), bottom - GROUND - 110 * done * (1 - done), BALL, 0);

    Seb& bar = *art_->GetSeb(LOADING_BAR);
    // The bar appears at half its painted width, so a quarter of that width centres it: 200
    // painted is 100 seen, beginning at x - 50.
    const float left = x - static_cast<float>(bar.GetSprite(LOADING_TRACK, 0).W / 4), top = bottom + 4;
    g.PushMatrix(library::Matrix::Scale(0.5f, 0.5f));
    bar.Draw(g, left, top, LOADING_TRACK, -1);
    bar.DrawRatio(g, left + 1, top + 1, 100 * done, 100, FILLING);
    g.PopMatrix();
}

}  // namespace showroom
