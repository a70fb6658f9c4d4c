// Where things land: origin, scale, matrices and local coordinate systems.
#include <algorithm>
#include <cmath>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/log.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

// --- Origin and scale ----------------------------------------------------------------------------------

void Graphics::ResetMatrices() {
    scale_ = 100;
    originX_ = originY_ = 0;
    // An index of -1 means that no local matrix is in force. The stack keeps its entries for
    // reuse, but the local coordinate systems must go, as they hold indices into it.
    localMatrixIndex_ = -1;
    localCoordinates_.clear();
    UpdateWorldMatrix();
}

void Graphics::UpdateWorldMatrix() {
    // A point meets these in reverse: origin, then scale, then render rectangle. With an origin of
    // 10, a scale of 200 and a rectangle at 5, x = 3 lands at (3 + 10) * 2 + 5 = 31. The matrix is
    // built anew, so one given through SetMatrix is lost here.
    worldMatrix_.Reset()
        .PreTranslate(static_cast<float>(renderRect_[0]), static_cast<float>(renderRect_[1]))
        .PreScale(scale_ / 100, scale_ / 100)
        .PreTranslate(originX_, originY_);
    UpdateScreenMatrix();
}

void Graphics::UpdateScreenMatrix() {
    screenMatrix_ = worldMatrix_;
    if (localMatrixIndex_ < 0) return;
    const Level& top = localMatrixStack_[static_cast<std::size_t>(localMatrixIndex_)];
    // A point goes through the top level's own matrix first, then the levels beneath it, then the
    // world matrix.
    screenMatrix_.PreConcat(top.below).PreConcat(top.own);
}

void Graphics::Scale(float percent) {
    scale_ = percent;
    UpdateWorldMatrix();
}

void Graphics::SetOrigin(float x, float y) {
    originX_ = x;
    originY_ = y;
    UpdateWorldMatrix();
}

void Graphics::PushOrigin(float x, float y, bool concat) {
    PushOrigin();
    if (concat) SetOrigin(originX_ + x, originY_ + y);
    else SetOrigin(x, y);
}

void Graphics::PopOrigin() {
    // A pop without a matching push leaves the origin as it is.
    if (originStack_.empty()) return;
    const auto [x, y] = originStack_.back();
    originStack_.pop_back();
    SetOrigin(x, y);
}

int Graphics::GetOriginX() const { return ToInt(originX_); }
int Graphics::GetOriginY() const { return ToInt(originY_); }

void Graphics::SetRenderRect(int x, int y, int w, int h) {
    // Resets the origin to 0 before the new rectangle is set; the scale stays and is used for the
    // sizes below.
    ClearRenderRect();
    // The rectangle is kept in scaled pixels, since the world matrix does not scale it again. The
    // 0.01 makes up for products that end just below a whole number: 10 at 150 percent gives 15.01
    // and so 15.
    const auto pixels = [this](int value) { return ToInt(scale_ * static_cast<float>(value) / 100 + 0.01f); };
    renderRect_ = {pixels(x), pixels(y), pixels(w), pixels(h)};
    UpdateWorldMatrix();
    ClearClip();
}

void Graphics::ClearRenderRect() {
    renderRect_ = {0, 0, width_, height_};
    // Also rebuilds the world matrix, so it has to follow the change of renderRect_.
    SetOrigin(0, 0);
    ClearClip();
}

void Graphics::Screen(int w, int h) {
    const Image* image = GetRenderImage();
    const int width = image ? image->width_ : 1024, height = image ? image->height_ : 1024;
    const Matrix world = worldMatrix_;
    // Without origin and scale in the world matrix, the black rectangle is measured in the
    // target's own pixels.
    worldMatrix_.Reset();
    UpdateScreenMatrix();
    SetRenderMode(OP_ADD, 128, 127);
    FillRect(0, 0, static_cast<float>(width), static_cast<float>(height), BLACK);
    SetRenderMode();
    worldMatrix_ = world;
    SetMatrix(world);
    // Centres the area: 800 by 600 on a target of 1024 by 1024 starts at (112, 212).
    SetRenderRect((width - w) / 2, (height - h) / 2, w, h);
}

// --- Matrices ------------------------------------------------------------------------------------------

// `below` of the levels from `first` to the top.
void Graphics::UpdateLevels(int first) {
    for (int i = first; i <= localMatrixIndex_; ++i) {
        Level& level = localMatrixStack_[static_cast<std::size_t>(i)];
        level.below.Reset();
        if (i == 0) continue;
        const Level& under = localMatrixStack_[static_cast<std::size_t>(i - 1)];
        // `below` joins the own matrices of all lower levels, and each is made from the one under
        // it. The loop must therefore run upwards, and a change at one level makes every level
        // above it out of date.
        level.below = under.own;
        level.below.PostConcat(under.below);
    }
    UpdateScreenMatrix();
}

void Graphics::PushMatrix(const Matrix& matrix) { InsertMatrix(localMatrixIndex_ + 1, matrix); }

void Graphics::PopMatrix() {
    if (localMatrixIndex_ < 0) {
        Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
        return;
    }
    // Only the index goes down; the entry stays for the next push. The levels left depend on
    // nothing above them, so their `below` still holds.
    --localMatrixIndex_;
    UpdateScreenMatrix();
}

void Graphics::InsertMatrix(int index, const Matrix& matrix) {
    // One past the top is allowed and amounts to a push.
    if (index < 0 || index > localMatrixIndex_ + 1) ThrowOutOfRange(index, localMatrixStack_.size());
    ++localMatrixIndex_;
    if (static_cast<std::size_t>(localMatrixIndex_) == localMatrixStack_.size()) localMatrixStack_.emplace_back();
    // Runs from the top down so that no matrix is overwritten before it is moved: M inserted at 1
    // into A, B gives A, M, B. Only `own` moves, as UpdateLevels works out `below` again.
    for (int i = localMatrixIndex_; i > index; --i) {
        localMatrixStack_[static_cast<std::size_t>(i)].own = localMatrixStack_[static_cast<std::size_t>(i - 1)].own;
    }
    localMatrixStack_[static_cast<std::size_t>(index)].own = matrix;
    UpdateLevels(index);
}

void Graphics::RemoveMatrix(int index) {
    if (index < 0 || index > localMatrixIndex_) return;  // popped before
    for (int i = index; i < localMatrixIndex_; ++i) {
        localMatrixStack_[static_cast<std::size_t>(i)].own = localMatrixStack_[static_cast<std::size_t>(i + 1)].own;
    }
    --localMatrixIndex_;
    UpdateLevels(index);
}

void Graphics::SetMatrix(const Matrix& matrix) {
    // Replaces the top level, or the world matrix when there is none. The top's `below` depends
    // only on lower levels and needs no update.
    if (localMatrixIndex_ < 0) worldMatrix_ = matrix;
    else localMatrixStack_[static_cast<std::size_t>(localMatrixIndex_)].own = matrix;
    UpdateScreenMatrix();
}

Matrix Graphics::GetMatrix() const {
    if (localMatrixIndex_ < 0) return worldMatrix_;
    return localMatrixStack_[static_cast<std::size_t>(localMatrixIndex_)].own;
}

Matrix Graphics::GetLocalMatrix() const {
    if (localMatrixIndex_ < 0) return {};
    const Level& top = localMatrixStack_[static_cast<std::size_t>(localMatrixIndex_)];
    // Leaves the world matrix out: the top's own matrix first, then all beneath it.
    return Matrix(top.own).PostConcat(top.below);
}

void Graphics::ClearLocalMatrix() {
    localMatrixIndex_ = -1;
    UpdateScreenMatrix();
}

// --- Local coordinate systems --------------------------------------------------------------------------

void Graphics::BeginLocalCoordinationAt(float x, float y) {
    // The shift goes beneath the matrices pushed since the last local system began, so that these
    // act around the new origin. With M pushed, the first system gives T, M; with N pushed after
    // that, the next one goes in at 2 and gives T, M, U, N. The minimum covers matrices popped in
    // between, which would leave `begin` past the top.
    const int index = localCoordinates_.empty() ? 0 : std::min(localCoordinates_.back().begin, localMatrixIndex_ + 1);
    InsertMatrix(index, Matrix::Translate(x, y));
    localCoordinates_.push_back({index, localMatrixIndex_ + 1});
}

void Graphics::BeginLocalCoordination(float& x, float& y) {
    if (!CheckLocalMatrix()) return;
    BeginLocalCoordinationAt(x, y);
    x = y = 0;
}

void Graphics::BeginLocalCoordination(float& x) {
    float y = 0;
    BeginLocalCoordination(x, y);
}

void Graphics::BeginLocalCoordination(int& x, int& y) {
    if (!CheckLocalMatrix()) return;
    UpdateGLClip();
    BeginLocalCoordinationAt(static_cast<float>(x), static_cast<float>(y));
    x = y = 0;
}

void Graphics::BeginLocalCoordination(int& x) {
    int y = 0;
    BeginLocalCoordination(x, y);
}

void Graphics::EndLocalCoordination() {
    if (localCoordinates_.empty()) return;
    const int index = localCoordinates_.back().index;
    localCoordinates_.pop_back();
    // Takes out just the shift; matrices pushed above it stay in force and move down one level.
    RemoveMatrix(index);
}

// Callers read the outcome from x and y: both are 0 after a move and unchanged otherwise. The move
// is undone by the destructor, so offsets must end in the reverse order of their making.
Graphics::DrawOffset::DrawOffset(Graphics& g, float& x, float& y) : g_(g) {
    if (!g.CheckLocalMatrix() || (x == 0 && y == 0)) return;
    if (g.CheckLocalCoordinate()) {
        g.BeginLocalCoordinationAt(x, y);
        local_ = true;
    } else {
        const Matrix world = g.worldMatrix_;
        g.worldMatrix_.PreTranslate(x, y);
        g.UpdateScreenMatrix();
        world_ = world;
    }
    x = y = 0;
}

Graphics::DrawOffset::~DrawOffset() {
    if (local_) g_.EndLocalCoordination();
    if (!world_) return;
    // Puts the whole matrix back, so changes made to the world matrix during the offset's life are
    // dropped with it.
    g_.worldMatrix_ = *world_;
    g_.UpdateScreenMatrix();
}

// --- Mapping -------------------------------------------------------------------------------------------

std::array<float, 2> Graphics::GetTransPoint(float x, float y) const {
    screenMatrix_.MapPoints(x, y);
    return {x, y};
}

// Maps two opposite corners only. The result is the true area as long as the matrix keeps the
// sides upright and level; under a rotation it is not the bounding box.
RectangleF Graphics::GetTransRect(const RectangleF& rect) const {
    const auto [left, top] = GetTransPoint(rect.left, rect.top);
    const auto [right, bottom] = GetTransPoint(rect.right, rect.bottom);
    return {left, top, right, bottom};
}

std::array<float, 2> Graphics::GetTransPointGUI(float x, float y) const {
    const auto [screen_x, screen_y] = GetTransPoint(x, y);
    // Counted from the corner of the clip region: with its left edge at 100, a point at 130 on the
    // screen becomes 30.
    return {screen_x - static_cast<float>(clipRegion_.left), screen_y - static_cast<float>(clipRegion_.top)};
}

RectangleF Graphics::GetTransRectGUI(const RectangleF& rect) const {
    const auto [left, top] = GetTransPointGUI(rect.left, rect.top);
    const auto [right, bottom] = GetTransPointGUI(rect.right, rect.bottom);
    return {left, top, right, bottom};
}

engine::Vertex Graphics::ToTarget(float x, float y) const {
    screenMatrix_.MapPoints(x, y);
    // The target counts y from the bottom, so the mapped y is turned over last.
    return {.x = x, .y = TargetBottom() - y};
}

Graphics::Corners Graphics::ToTarget(const RectangleF& rect) const {
    // Clockwise from the top left, the order that PixelsToTarget and WeldCorners share.
    return {ToTarget(rect.left, rect.top), ToTarget(rect.right, rect.top), ToTarget(rect.right, rect.bottom),
            ToTarget(rect.left, rect.bottom)};
}

Graphics::Corners Graphics::PixelsToTarget(const RectangleF& pixels) const {
    const float top = TargetBottom() - pixels.top, bottom = TargetBottom() - pixels.bottom;
    return {{{pixels.left, top}, {pixels.right, top}, {pixels.right, bottom}, {pixels.left, bottom}}};
}

// Corners of `key` that a figure of the same fill has placed already stay exactly there.
void Graphics::WeldCorners(const RectangleF& key, Corners& corners) {
    const auto weld = [this](float x, float y, engine::Vertex& corner) {
        for (const GravityPoint& point : gravityPoints_) {
            // Less than one unit apart on both axes counts as the same corner, and the first match
            // wins. If 10 was placed at 10.4, a later key of 10.6 gets 10.4 as well, so
            // neighbouring figures leave no seam.
            if (std::abs(point.x - x) >= 1 || std::abs(point.y - y) >= 1) continue;
            corner.x = point.toX;
            corner.y = point.toY;
            return;
        }
        gravityPoints_.push_back({x, y, corner.x, corner.y});
    };
    weld(key.left, key.top, corners[0]);
    weld(key.right, key.top, corners[1]);
    weld(key.right, key.bottom, corners[2]);
    weld(key.left, key.bottom, corners[3]);
}

}  // namespace library
