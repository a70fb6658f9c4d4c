/*
 * Keeps a list of paper pieces, moves them in each update and draws them clipped to the component.
 * MakeConfettis fills the list above the top edge, OnUpdate lets the pieces fall, sway and turn,
 * and drops those that reach the bottom, and OnDraw fades them shortly before that.
 */
#include "framework/ui/widgets/confetti_component.h"

#include "framework/ui/r.h"
#include "framework/core/vf_util.h"
#include "library/graphics/graphics.h"
#include "library/types/graph.h"

namespace framework {

using library::Graphics;

namespace {

constexpr int32_t ROWS = 23;
constexpr int32_t SWING = 30;  // frames of the way to one side

}  // namespace

void ConfettiComponent::AddConfetti(int32_t x, int32_t y) {
    const int32_t color = VfUtil::Random(R::Component::Confetti().Length());
    const int32_t frame = VfUtil::Random(20);
    confettis_.push_back({x, y, color, frame, VfUtil::Random(2) == 1});
}

void ConfettiComponent::MakeConfettis() {
    for (int32_t row = 0; row < ROWS; ++row) {
        // Higher rows are sparser and arrive later: row 0 has a piece every 4 units near y = -17,
        // row 22 one every 70 near -149. The shift keeps the rows from lining up.
        const int32_t step = 4 + 3 * row, shift = 8 * row % 20;
        for (int32_t along = 0; along + 10 < Size().Width; along += step) {
            const int32_t x = shift + 7 + along + VfUtil::Random(6);
            AddConfetti(x, -17 - 6 * row + VfUtil::Random(6));
        }
    }
}

// A piece falls faster in the middle of a swing.
void ConfettiComponent::OnUpdate() {
    for (std::size_t i = confettis_.size(); i-- > 0;) {
        Confetti& piece = confettis_[i];
        const int32_t phase = piece.Frame % SWING;
        piece.Y += VfUtil::Random(2) + (phase >= 4 && phase <= 26 ? 1 : 0);
        // A full flutter is 60 frames, of which the second 30 are drawn mirrored. The random step
        // lets pieces started alike drift apart.
        piece.Frame = (piece.Frame + VfUtil::Random(5) + 1) % (2 * SWING);
        piece.Flip = piece.Frame >= SWING;
        if (piece.Frame >= 11 && piece.Frame <= 19) ++piece.X;
        if (piece.Frame >= 31 && piece.Frame <= 49) --piece.X;
    }
    const int32_t size = R::Component::Confetti().GetBRect().Height;
    // A piece goes as soon as its lower edge passes the bottom, so the list empties by itself.
    std::erase_if(confettis_, [&](const Confetti& piece) { return Size().Height < piece.Y + size; });
}

void ConfettiComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    library::Seb& seb = R::Component::Confetti();
    const int32_t size = seb.GetBRect().Height;
    g.BeginGLRender(true);
    g.PushClip(x, y, width, height);
    for (const Confetti& piece : confettis_) {
        // Pieces still above the top edge are skipped.
        if (piece.Y < 0) continue;
        // Fading starts when the lower edge is 5 units from the bottom. With size 8 and height 100
        // the time is Y - 87, so Y = 90 is at 3 of 13.
        const int32_t alpha =
            library::Graph::Easing(255, 0, size + 5, library::ToInt(size - (height - 5) + piece.Y), 0);
        const bool fades = Fade && alpha < 255;
        if (fades) g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        g.SetFlipMode(piece.Flip ? Graphics::FLIP_HORIZONTAL : Graphics::FLIP_NONE);
        seb.Draw(g, x + piece.X, y + piece.Y, piece.Color, -1);
        if (fades) g.PopRenderMode();
    }
    // The flip mode is set, not pushed, so it must be put back for whatever is drawn next.
    g.SetFlipMode(Graphics::FLIP_NONE);
    g.PopClip();
    g.EndGLRender();
}

}  // namespace framework
