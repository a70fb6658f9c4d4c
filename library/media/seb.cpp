/*
 * Answers what a sprite set shows at a frame: its pieces, boxes, pixels and depth runs. The keys
 * live in a shared, read-only SebData, while each Seb adds its own current frame, mirroring and
 * cache of runs. Piece lookups take the 10000 off a frame number and turn it into a mirror flag,
 * which cancels out against Reverse. In automatic animation a drawn set lists itself through
 * PushThisFrameRender; ThisFrameRenderAnimation then moves the listed sets on and has to come
 * before ResetThisFrameRender, which empties the list.
 */
#include "library/media/seb.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

namespace {

std::shared_ptr<const SebData> NoData() {
    static const auto data = std::make_shared<const SebData>();
    return data;
}

// Sets that were drawn in this frame, and whether they then move on.
struct Animation {
    bool automatic = false;
    std::vector<Seb*> drawn;
};
Animation& TheAnimation() {
    // Never destroyed, so a set that dies during program exit can still take itself off the list.
    static Animation* const animation = new Animation;
    return *animation;
}

int64_t CurrentFrame() {
    const engine::Host* host = engine::FindHost();
    return host ? host->frame : 0;
}

}  // namespace

int32_t Seb::defaultDepth_ = 0;
Seb::DepthDelegate Seb::DepthMethod;

Seb::Seb() : data_(NoData()) {}
Seb::Seb(std::span<const uint8_t> file) : data_(SebData::Read(file)) {}
Seb::Seb(std::shared_ptr<const SebData> data) : data_(std::move(data)) { Deref(data_); }
// The copy starts at frame 0, unmirrored, with no runs worked out and off the list of drawn sets.
Seb::Seb(const Seb& seb) : Resource(seb.Resource), data_(seb.data_), name_(seb.name_) {}

Seb::~Seb() {
    if (isThisFrameRender_) std::erase(TheAnimation().drawn, this);
}

const std::shared_ptr<Seb>& Seb::Empty() {
    static const auto* const empty = new std::shared_ptr<Seb>(std::make_shared<Seb>());
    return *empty;
}

// Name, package and mirroring stay. A set still on the list of drawn ones may remain there, since
// ThisFrameRenderAnimation passes over sets without frames.
void Seb::Dispose() {
    data_ = NoData();
    currentFrame_ = 0;
    depthInfoList_.clear();
}

std::string Seb::ToString() const { return "[" + name_ + "] Seb"; }

std::shared_ptr<Image> Seb::GetImage(int32_t texId) const {
    const std::shared_ptr<ResourceManager> package = Resource.lock();
    return package ? package->GetImage(texId) : nullptr;
}

void Seb::Reverse(bool u, bool v) {
    reverse_u_ = u;
    reverse_v_ = v;
    // The cached runs hold mirrored coordinates and must be worked out again; spans handed out by
    // GetDepthInfo end here. SetFlip needs no such step, as it changes no coordinate.
    depthInfoList_.clear();
}

// --- Pieces and boxes -------------------------------------------------------------------------------------

Sprite Seb::GetSprite(int32_t frame, int32_t layer) const {
    // Two mirrorings cancel out: in a set reversed in u, frame 10003 is frame 3 the way it is
    // stored from left to right.
    Sprite sprite = data_->GetSprite(GetRemoveFlipFrame(frame), layer, reverse_u_ != IsFlipFrame(frame), reverse_v_);
    // Only the picture is turned round; X stays, unlike with the mirroring above.
    if (flip_in_place_) sprite.ReverseU = !sprite.ReverseU;
    return sprite;
}

std::vector<Sprite> Seb::GetSprites(int32_t frame) const {
    std::vector<Sprite> sprites;
    sprites.reserve(static_cast<std::size_t>(GetLayersNum()));
    for (int32_t layer = 0; layer < GetLayersNum(); ++layer) sprites.push_back(GetSprite(frame, layer));
    return sprites;
}

Rect Seb::Mirror(const SebRect& box, int32_t frame) const {
    Rect rect(box.x, box.y, box.width, box.height);
    // The same rounding as for the pieces in SebData::Unpack, where an odd width counts as the
    // even one below: X 3 with width 11 gives −3 − 10 = −13.
    if (reverse_u_ != IsFlipFrame(frame)) rect.X = -rect.X - 2 * (rect.Width / 2);
    if (reverse_v_) rect.Y = -rect.Y - 2 * (rect.Height / 2);
    return rect;
}

Rect Seb::GetBRect() const { return Mirror(data_->Box(), 0); }
Rect Seb::GetBRect(int32_t frame) const { return Mirror(data_->Box(GetRemoveFlipFrame(frame)), frame); }

Rect Seb::GetBRect(int32_t frame, int32_t layer) const {
    const Sprite sprite = GetSprite(frame, layer);
    return {sprite.X, sprite.Y, sprite.W, sprite.H};
}

Rect Seb::GetPixelRect() const { return data_->PixelBoxes().empty() ? GetBRect() : Mirror(data_->PixelBox(), 0); }

Rect Seb::GetPixelRect(int32_t frame) const {
    const int32_t plain = GetRemoveFlipFrame(frame);
    if (plain < 0 || static_cast<std::size_t>(plain) >= data_->PixelBoxes().size()) return GetBRect(frame);
    return Mirror(data_->PixelBoxes()[static_cast<std::size_t>(plain)], frame);
}

std::array<float, 2> Seb::GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const {
    const Rect box = GetBRect(frame);
    // Without a horizontal bit in the anchor, x is left as it is. Otherwise the box's own offset
    // is taken out, so that its edge rather than the origin is anchored: for a box that begins at
    // −5, x 100 becomes 105.
    if (anchor & (Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT)) {
        x -= static_cast<float>(box.X);
    }
    if (anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) {
        y -= static_cast<float>(box.Y);
    }
    return Graphics::GetAnchorPositionF(x, y, static_cast<float>(box.Width), static_cast<float>(box.Height), anchor);
}

// --- Colours ----------------------------------------------------------------------------------------------

uint32_t Seb::GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const {
    const Sprite sprite = GetSprite(frame, layer);
    const std::shared_ptr<Image> image = GetImage(sprite.TexId);
    if (!image) return Graphics::BLACK;
    image->CheckUse();
    return image->GetARGBPixel(sprite.U + x, sprite.V + y);
}

bool Seb::Covers(int32_t frame, const Point& place) const {
    constexpr uint32_t HALF = 0x80000000;
    if (!GetBRect(frame).Contains(place.X, place.Y)) return false;
    for (int32_t layer = GetLayersNum(); layer-- > 0;) {
        const Sprite sprite = GetSprite(frame, layer);
        const Rect box(sprite.X, sprite.Y, sprite.W, sprite.H);
        if (!sprite || sprite.TexId < 0 || sprite.Blend != 0 || !box.Contains(place.X, place.Y)) continue;
        // A mirrored piece is read backwards: in a box from 10 to 18, place 10 is column 7 and
        // place 17 is column 0.
        const int32_t x = sprite.ReverseU ? box.Right() - 1 - place.X : place.X - box.X;
        const int32_t y = sprite.ReverseV ? box.Bottom() - 1 - place.Y : place.Y - box.Y;
        const std::shared_ptr<Image> image = GetImage(sprite.TexId);
        if (!image) continue;
        image->CheckUse();
        // Alpha is the top byte, so comparing the whole colour asks for an alpha of at least 0x80.
        if (image->GetARGBPixels(sprite.U + x, sprite.V + y, 1, 1).front() >= HALF)
            return true;  // keeps no copy of all
    }
    return false;
}

uint32_t Seb::GetTextureColor(int32_t frame, int32_t layer) const { return GetPixel(frame, layer, 0, 0); }

bool Seb::CheckEmpty(int32_t frame) const {
    for (int32_t layer = 0; layer < GetLayersNum(); ++layer) {
        const Sprite sprite = GetSprite(GetRemoveFlipFrame(frame), layer);
        const bool is_shape = sprite.TexId == TEXID_FRECT || sprite.TexId == TEXID_RECT || sprite.TexId == TEXID_LINE;
        if (sprite && (sprite.TexId >= 0 || is_shape) && (sprite.W != 0 || sprite.H != 0)) return false;
    }
    return true;
}

// --- Animation --------------------------------------------------------------------------------------------

void Seb::SetAutoAnimation(bool enable) { TheAnimation().automatic = enable; }
bool Seb::IsAutoAnimation() { return TheAnimation().automatic; }

void Seb::Frame() {
    if (!IsAutoAnimation()) currentFrame_ = Mod(currentFrame_ + 1, GetMaxFrame());
}

bool Seb::PushThisFrameRender() {
    // True comes back only for the first drawing in a frame, so a set drawn several times is
    // listed once.
    if (!IsAutoAnimation() || isThisFrameRender_) return false;
    const int64_t now = CurrentFrame();
    // Last drawn in frame 7, a set goes on in frame 8 but begins again at 0 in frame 9.
    if (now - lastRenderFrame_ > 1) currentFrame_ = 0;
    lastRenderFrame_ = now;
    isThisFrameRender_ = true;
    TheAnimation().drawn.push_back(this);
    return true;
}

void Seb::ThisFrameRenderAnimation() {
    if (!IsAutoAnimation()) return;
    for (Seb* seb : TheAnimation().drawn) {
        if (seb->GetMaxFrame() > 0) seb->currentFrame_ = (seb->currentFrame_ + 1) % seb->GetMaxFrame();
    }
}

void Seb::ResetThisFrameRender() {
    // The flags go with the list: one left on would keep its set from being listed again.
    for (Seb* seb : TheAnimation().drawn) seb->isThisFrameRender_ = false;
    TheAnimation().drawn.clear();
}

// --- Depth runs -------------------------------------------------------------------------------------------

namespace {

void AddDepthLine(DepthInfo& run, const Sprite& marker, int32_t width, int32_t height, int32_t scale) {
    // Only y is scaled; x stays as it is. With X 10, Y 4, width 20, height 2 and scale 3 the line
    // goes from (10, 12) to (30, 18).
    run.depthLines[static_cast<std::size_t>(run.depthLineCount++)] = {marker.X, marker.Y * scale, marker.X + width,
                                                                      (marker.Y + height) * scale};
}

// The run behind a marker.
DepthInfo OpenRun(const Sprite& marker, int32_t scale, int32_t defaultDepth, int32_t ignoreDepth) {
    DepthInfo run;
    run.scale = scale;
    run.depth = defaultDepth * scale;
    run.isDefaultDepth = true;
    if (marker.TexId == TEXID_HIDELINE) {
        // One marker can hold two lines from the same start, one by U and V, one by W and H; a
        // pair of zeros is no line.
        if (marker.U != 0 || marker.V != 0) AddDepthLine(run, marker, marker.U, marker.V, scale);
        if (marker.W != 0 || marker.H != 0) AddDepthLine(run, marker, marker.W, marker.H, scale);
        run.depth = run.depthLineCount == 0 ? 0 : std::min(run.depthLines[0].x1, run.depthLines[0].x2);
        if (run.depthLineCount == 2) run.depth = std::min({run.depth, run.depthLines[1].x1, run.depthLines[1].x2});
    } else if (marker.TexId == TEXID_HIDERECT) {
        // A marker one pixel high gives its depth by its place, another by its height: at scale 2,
        // Y −12 with height 1 makes −24, and height 30 makes 60.
        const int32_t value = marker.H == 1 ? marker.Y : marker.H;
        if (value != ignoreDepth) {
            run.depth = value * scale;
            run.isDefaultDepth = false;
        }
        run.x = marker.X + marker.W / 2;
        run.y = marker.Y + marker.H - 1;
    }
    return run;
}

}  // namespace

std::span<const DepthInfo> Seb::GetDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth, int32_t ignoreDepth) {
    if (defaultDepth == DEFAULT) defaultDepth = defaultDepth_;
    frame = GetRemoveFlipFrame(frame);
    if (frame < 0 || frame >= GetMaxFrame()) return {};
    depthInfoList_.resize(static_cast<std::size_t>(GetMaxFrame()));
    std::optional<std::vector<DepthInfo>>& runs = depthInfoList_[static_cast<std::size_t>(frame)];
    if (runs) {
        for (DepthInfo& run : *runs) {
            // The runs of a frame are made and rescaled together, so one at the right scale means
            // that the rest are too.
            if (run.scale == scale) break;
            run.depth = Div(run.depth, run.scale) * scale;
            run.scale = scale;
        }
        return *runs;
    }

    // Filled in even when no run follows, so that a frame without runs is not searched again.
    runs.emplace();
    DepthInfo run = OpenRun({}, scale, defaultDepth, ignoreDepth);
    int32_t left = 0, top = 0, right = 0, bottom = 0;
    const auto close = [&] {
        run.bound = {left, top, right - left + 1, bottom - top + 1};
        // Markers in a row leave a run without layers, which is dropped.
        if (run.length > 0) runs->push_back(run);
    };
    for (int32_t layer = 0; layer < GetLayersNum(); ++layer) {
        const Sprite sprite = GetSprite(frame, layer);
        if (sprite.TexId == TEXID_HIDELINE || sprite.TexId == TEXID_HIDERECT) {
            close();
            run = OpenRun(sprite, scale, defaultDepth, ignoreDepth);
            continue;
        }
        const bool is_drawn = sprite.TexId >= 0 || (sprite.TexId <= TEXID_FRECT && sprite.TexId >= TEXID_LINE);
        if (run.length == 0) {
            if (!is_drawn) continue;  // a run begins with something to see
            run.start = layer;
            left = sprite.X, top = sprite.Y, right = sprite.X + sprite.W, bottom = sprite.Y + sprite.H;
        }
        // Layers that show nothing count towards the length but not the box, so a run remains an
        // unbroken range: from layer 2 to layer 4 it is 3.
        run.length = layer + 1 - run.start;
        if (!is_drawn) continue;
        left = std::min(left, sprite.X), top = std::min(top, sprite.Y);
        right = std::max(right, sprite.X + sprite.W), bottom = std::max(bottom, sprite.Y + sprite.H);
    }
    close();
    return *runs;
}

}  // namespace library
