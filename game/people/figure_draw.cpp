/*
 * Puts a figure together from the layers of one frame of a body set. Each drawing makes an
 * Assembly, which looks ahead for what the head must know and then takes the layers in order. A
 * layer's TexId is its slot: it leads either straight to the body's images or to the method that
 * picks the figure's own head, clothes, cap, luggage or food. Earlier layers leave notes for later
 * ones, such as whether clothes or a cap were drawn, so the order of the layers matters.
 */
#include "game/people/figure_draw.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/media/resource_manager.h"
#include "library/types/scope_exit.h"

namespace game {

using library::Graphics;
using library::ImageList;
using library::ScopeExit;
using library::Seb;
using library::Sprite;

namespace {

constexpr int32_t SLOT_HEAD = 0, SLOT_FOOD = 1, SLOT_PLATE = 2, SLOT_BAG_BACK = 8, SLOT_BAG_FRONT = 9, SLOT_CAP = 10;
constexpr int32_t SET_BUSTUP = 0, SET_SWEAT = 36, SET_KEIBA = 37;  // of "body"
constexpr int32_t SET_PLATE = 1;                                   // of "gadget"
constexpr int32_t SET_RED_FACE = 28;                               // of "game"
constexpr int32_t CAP_MINOGASA = 3;
constexpr int32_t CELL = 32;  // of a head's and a bag's picture, in pixels
constexpr int32_t TRIMMED = 12, CHILD_SHIFT = 4;

constexpr bool IsClothes(int32_t slot) { return slot >= 100 && slot < 200; }
constexpr bool IsGendered(int32_t slot) { return slot >= 200 && slot < 300; }  // a woman's may follow a man's
constexpr bool IsRide(int32_t slot) { return slot >= 350 && slot < 370; }      // the mount, then its rider's part
constexpr bool IsMount(int32_t slot) { return IsRide(slot) && slot % 2 == 0; }
constexpr bool IsPair(int32_t slot) { return slot >= 800; }  // a woman's, then a man's

bool Exists(const ImageList& images, int32_t number) {
    // A negative number turns into a huge index and so fails the test of the size.
    const auto index = static_cast<std::size_t>(number);
    return index < images.size() && images[index];
}

// One frame while it is being drawn.
class Assembly {
public:
    Assembly(const FigureDraw::Packages& packages, Graphics& g, float x, float y, int32_t set, const Figure* figure)
        : packages_(packages), g_(g), x_(x), y_(y), set_(set), figure_(figure), seb_(*packages.body.GetSeb(set)) {}

    void Draw(int32_t frame, const library::Point& ride_offset) {
        // Without frames the remainder below would divide by zero.
        if (seb_.Length() == 0) return;
        // The mark of a flipped frame comes off before the number is wrapped and goes back on
        // afterwards: a flipped 7 in a set of 4 becomes a flipped 3.
        frame = Seb::GetFlipFrame(Seb::GetRemoveFlipFrame(frame) % seb_.Length(), Seb::IsFlipFrame(frame));
        Survey(frame);
        const float depth = g_.GetDepth();
        for (layer_ = 0; layer_ < seb_.GetLayersNum(); ++layer_) {
            Sprite sprite = seb_.GetSprite(frame, layer_);
            // Such a layer is not drawn as a picture. It gives the layers after it the depth of
            // the middle of its bottom edge, and the caller's depth is put back at the end.
            if (sprite && sprite.TexId == Seb::TEXID_HIDERECT && Seb::DepthMethod) {
                g_.SetDepth(Seb::DepthMethod(x_ + static_cast<float>(sprite.X + sprite.W / 2),
                                             y_ + static_cast<float>(sprite.Y + sprite.H - 1)));
            }
            if (!sprite || sprite.TexId < 0) continue;
            if (!IsMount(sprite.TexId)) {
                // An empty offset means a mount without its rider, so whatever is not the mount is
                // left out. Otherwise those parts move with the seat, upwards by H.
                if (ride_offset.IsEmpty()) continue;
                sprite.X += ride_offset.X;
                sprite.Y += ride_offset.Y - ride_offset.H;
            }
            DrawSlot(sprite);
        }
        // Comes last, because the row of the drop depends on whether a cap was drawn.
        if (Has(FaceFlag::Sweat) && first_head_) DrawSweat(first_head_->first, first_head_->second);
        if (g_.GetDepth() != depth) g_.SetDepth(depth);
    }

private:
    bool Has(int32_t flag) const { return figure_ && (figure_->face & flag) != 0; }
    bool IsBareHeaded() const { return Has(FaceFlag::HideHat) || (set_ == SET_BUSTUP && figure_->is_resident); }

    // What the head must know of the layers after it.
    void Survey(int32_t frame) {
        if (!figure_ || !(figure_->trims_head || Has(FaceFlag::Hot))) return;
        for (int32_t layer = 0; layer < seb_.GetLayersNum(); ++layer) {
            const int32_t slot = seb_.GetSprite(frame, layer).TexId;
            if (slot == SLOT_HEAD) last_head_ = layer;
            // The head is cut only in a frame that has a layer for the cap.
            if (slot == SLOT_CAP) trims_ = figure_->trims_head && !IsBareHeaded() && set_ != SET_KEIBA;
        }
    }

    void DrawSlot(Sprite sprite) {
        const int32_t slot = sprite.TexId;
        // A child's head goes up by 4. Reading the clothes from 4 rows further down moves their
        // picture up by as much.
        if (figure_ && figure_->is_child && set_ == SET_BUSTUP) {
            if (slot == SLOT_HEAD) sprite.Y -= CHILD_SHIFT;
            if (IsClothes(slot) || IsGendered(slot)) sprite.V += CHILD_SHIFT;
        }
        // A custom image takes the place of what the slot would show. An entry without an image
        // hides the slot, since the search ends there as well.
        for (const auto& [key, image] : packages_.body.CustomImages.All()) {
            if (key != slot) continue;
            if (image) Put({image}, 0, sprite);
            wears_cap_ |= image && slot == SLOT_CAP;
            return;
        }
        // These slots depend on who is drawn, so without a figure they stay empty. The mount and
        // the remaining slots need none.
        const bool is_personal = slot <= SLOT_PLATE || (slot >= SLOT_BAG_BACK && slot <= SLOT_CAP) || IsClothes(slot) ||
                                 IsGendered(slot) || IsPair(slot) || (IsRide(slot) && !IsMount(slot));
        if (!is_personal) {
            Put(packages_.body.img, slot, sprite);
        } else if (figure_) {
            DrawPersonal(sprite);
        }
    }

    void DrawPersonal(const Sprite& sprite) {
        const int32_t slot = sprite.TexId;
        switch (slot) {
        case SLOT_HEAD: return DrawHead(sprite);
        case SLOT_FOOD: return DrawFood(sprite);
        case SLOT_PLATE: return DrawPlate(sprite);
        case SLOT_BAG_BACK:
        case SLOT_BAG_FRONT: return DrawLuggage(sprite);
        case SLOT_CAP: return DrawCap(sprite);
        }
        int32_t number = slot;
        if (IsClothes(slot)) number = figure_->clothes;
        if (IsGendered(slot) && figure_->is_female && Exists(packages_.body.img, slot + 1)) ++number;
        // Either slot of a pair leads to the same choice: 800 and 801 both give 800 for a woman
        // and 801 for a man.
        if (IsPair(slot)) number = slot / 2 * 2 + (figure_->is_female ? 0 : 1);
        if (number < 0) return;
        is_dressed_ |= IsClothes(slot) || IsGendered(slot);
        Put(packages_.body.img, number, sprite);
    }

    void DrawHead(Sprite sprite) {
        if (figure_->head < 0) return;
        // Kept before the trimming, as the sweat is placed by the whole head.
        if (!first_head_) first_head_.emplace(sprite, g_.GetDepth());
        if (trims_) {
            // Cuts 12 off the left, the right and the top, so 32 by 32 becomes 8 by 20. X and Y
            // move along with U and V, which keeps the rest in its place.
            for (int32_t* const edge : {&sprite.U, &sprite.V, &sprite.X, &sprite.Y}) *edge += TRIMMED;
            sprite.W -= 2 * TRIMMED;
            sprite.H -= TRIMMED;
        }
        Put(packages_.head.img, figure_->head, sprite);
        if (sprite.U == 0) {
            Sprite overlay = sprite;
            for (const int32_t flag : {FaceFlag::OpenMouth, FaceFlag::OpenEye, FaceFlag::SmileEye, FaceFlag::LineEye}) {
                // Steps on even when a flag is not set, as the list has the order of the pictures:
                // OpenMouth at 32, OpenEye at 64, SmileEye at 96 and LineEye at 128.
                overlay.U += CELL;
                if (Has(flag)) Put(packages_.head.img, figure_->head, overlay);
            }
        }
        if (Has(FaceFlag::Hot) && layer_ == last_head_ && packages_.game) {
            // Takes off the place of the head's own cell but keeps an offset within it, such as
            // the 12 of a trimmed head.
            sprite.U %= CELL;
            sprite.V %= CELL;
            Put(packages_.game->img, packages_.game->GetSeb(SET_RED_FACE)->GetSprite(0, 0).TexId, sprite);
        }
    }

    void DrawCap(const Sprite& sprite) {
        int32_t number = figure_->cap;
        // The figure's cap comes first, even where hats are hidden. Only without one does the flag
        // decide, and then the hat.
        if (number < 0 && !IsBareHeaded()) number = Has(FaceFlag::Minogasa) ? CAP_MINOGASA : figure_->hat;
        if (number < 0) return;
        wears_cap_ = true;
        Put(packages_.cap.img, number, sprite);
    }

    void DrawLuggage(Sprite sprite) {
        const bool is_front = sprite.TexId == SLOT_BAG_FRONT;
        if (is_front && sprite.V == 0) {
            if (figure_->straps == 0) return;
            // Straps 2 and 3 have their own rows, at 64 and 96; other values except 0 keep the
            // first row.
            if (figure_->straps == 2 || figure_->straps == 3) sprite.V = figure_->straps * CELL;
        }
        if (!Has(FaceFlag::Bag | FaceFlag::Box)) {
            if (is_front && is_dressed_ && figure_->back >= 0) Put(packages_.body.img, figure_->back, sprite);
            return;
        }
        const int32_t number = (Has(FaceFlag::Box) ? 2 : 0) + (is_front ? 1 : 0);
        const int32_t opacity = g_.GetRenderModeOperator() == Graphics::OP_ADD ? g_.GetRenderModeSrcRatio() : 255;
        if (opacity <= 0 || opacity >= 255) return Put(packages_.bag.img, number, sprite);
        // Luggage would show through somebody who fades, and he through it.
        if (!is_dressed_) return;
        // Reached only once clothes are drawn, so luggage in a layer beneath them is left out
        // during a fade. Opacity 100 becomes 228, and from 127 up it is 255.
        const int32_t denser = std::min(opacity + 128, 255);
        g_.PushRenderMode(Graphics::OP_ADD, denser, 255 - denser);
        const ScopeExit pop([&] { g_.PopRenderMode(); });
        Put(packages_.bag.img, number, sprite);
    }

    void DrawFood(Sprite sprite) {
        if (figure_->gadget.size() < 2) return;
        // The entries of gadget are the picture, the column of the food and, for a plate, its
        // frame.
        sprite.U = sprite.W * figure_->gadget[1];
        Put(packages_.gadget.img, figure_->gadget[0], sprite);
    }

    void DrawPlate(const Sprite& place) {
        if (figure_->gadget.size() < 3) return;
        const Seb& plate = *packages_.gadget.GetSeb(SET_PLATE);
        for (int32_t layer = 0; layer < plate.GetLayersNum(); ++layer) {
            const Sprite piece = plate.GetSprite(figure_->gadget[2], layer);
            if (!piece || piece.TexId == Seb::TEXID_NONE) continue;
            Sprite sprite = place;
            sprite.U = piece.U;
            sprite.V = piece.V;
            sprite.X += piece.X;
            sprite.Y += piece.Y;
            Put(packages_.gadget.img, figure_->gadget[0], sprite);
        }
    }

    void DrawSweat(const Sprite& head, float depth) {
        Sprite drop = packages_.body.GetSeb(SET_SWEAT)->GetSprite(0, 0);
        if (!drop) return;
        // The drop is mirrored with the head: in a head 32 wide, a drop 6 wide at 4 goes to 32 - 4
        // - 6 = 22.
        drop.X = head.X + (head.ReverseU ? head.W - drop.X - drop.W : drop.X);
        drop.Y = head.Y + (head.ReverseV ? head.H - drop.Y - drop.H : drop.Y) + (wears_cap_ ? 0 : 2);
        drop.ReverseU = head.ReverseU;
        drop.ReverseV = head.ReverseV;
        // A layer after the head may have changed the depth in the meantime.
        if (g_.GetDepth() != depth) g_.SetDepth(depth);
        Put(packages_.body.img, drop.TexId, drop);
    }

    void Put(const ImageList& images, int32_t number, Sprite sprite) {
        // A missing picture is logged with its slot and number, and the rest of the figure is
        // still drawn.
        if (!Exists(images, number)) {
            library::Log::Info(std::to_string(sprite.TexId) + "," + std::to_string(number));
            return;
        }
        sprite.TexId = number;
        seb_.Draw(g_, x_, y_, images, sprite);
    }

    const FigureDraw::Packages& packages_;
    Graphics& g_;
    const float x_, y_;
    const int32_t set_;
    const Figure* const figure_;
    Seb& seb_;

    int32_t layer_ = 0, last_head_ = -1;
    std::optional<std::pair<Sprite, float>> first_head_;  // with its depth
    bool trims_ = false, is_dressed_ = false, wears_cap_ = false;
};

}  // namespace

void FigureDraw::Draw(Graphics& g, float x, float y, int32_t set, int32_t frame, const Figure* figure,
                      const library::Point& ride_offset) const {
    Assembly(packages_, g, x, y, set, figure).Draw(frame, ride_offset);
}

void FigureDraw::Render(Graphics& g, const library::PointF& position, float depth, int32_t set, int32_t frame,
                        const Figure* figure, const library::Point& ride_offset) const {
    g.SetDepth(depth);
    Draw(g, position.X, position.Y - position.H, set, frame, figure, ride_offset);
}

}  // namespace game
