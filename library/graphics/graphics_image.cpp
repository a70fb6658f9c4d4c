// Pictures: each is one rectangle of one texture, drawn as a quad in every pass.
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/image_atlas.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/touch_task.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/geometry/velmo_math.h"

namespace library {

namespace {

void WarnOfImageClip() {
    // Static, so the toast comes once in a run and not in each frame.
    static bool warned = false;
    if (warned || !Config::PRINT) return;
    warned = true;
    engine::GetHost().dialogs->ShowToast("sebを使って最適化した画像に ImageClip は使えません。", 0);
}

// Pictures are sampled a hair inside their source, so that no rounding reaches the next pixel of the texture.
constexpr float INSET = 0.005f;

float Whole(float value) { return static_cast<float>(ToInt(value)); }

// Cuts one axis of a picture to the image clip: where it goes, and what of the source it shows. False when
// nothing is left.
bool ClipAxis(float clip, float clip_size, bool flipped, float& to, float& to_end, float& from, float& from_end) {
    if (std::isnan(clip) || std::isnan(clip_size)) return true;
    const float size = to_end - to, source = from, source_size = from_end - from;
    const float start = std::max(clip, to), end = std::min(clip + clip_size, to_end);
    const float cut = (start - to) / size * source_size + source;
    const float cut_size = (end - to) / size * source_size + source - cut;
    // A flipped picture is mirrored later about the middle of what is left, so the part is taken
    // from the other end of the source. In the example above it is 50 - (20 + 10) = 20, thus 20 to
    // 40.
    from = Whole(flipped ? 2 * source + source_size - (cut_size + Whole(cut)) : cut);
    from_end = from + cut_size;
    to = start;
    to_end = end;
    // Also false for a target without width, where the divisions above give no usable number.
    return end - start > 0 && cut_size > 0;
}

}  // namespace

// --- The public forms ----------------------------------------------------------------------------------

bool Graphics::CheckImage(const Image* image) {
    if (!image) Log::Info("[drawImage] image=null");
    return image != nullptr;
}

void Graphics::ImageCheckUse(Image* image) const {
    if (image) image->CheckUse();
}

// Draws the whole picture at its standard size, or at its pixel size where no standard is set.
// DrawBitmap turns standard units back into pixels.
void Graphics::DrawImage(Image* image, float x, float y) {
    if (!CheckImage(image)) return;
    image->CheckUse();
    const ImageLayout* layout = image->optimize_.get();
    if (!layout) {
        const auto width = static_cast<float>(image->standardWidth_ >= 1 ? image->standardWidth_ : image->width_);
        const auto height = static_cast<float>(image->standardHeight_ >= 1 ? image->standardHeight_ : image->height_);
        DrawImageArea(*image, {x, y, x + width, y + height}, {0, 0, width, height});
        return;
    }
    const auto width = static_cast<float>(layout->block_width), height = static_cast<float>(layout->block_height);
    // One call for each block, because DrawLayers takes its layers from the one block that holds
    // the upper left corner of the request.
    for (int row = 0; row < layout->rows; ++row) {
        for (int column = 0; column < layout->columns; ++column) {
            const float left = static_cast<float>(column) * width, top = static_cast<float>(row) * height;
            DrawImageArea(*image, {x + left, y + top, x + left + width, y + top + height},
                          {left, top, left + width, top + height});
        }
    }
}

void Graphics::DrawImage(Image* image, float dx, float dy, int sx, int sy, int width, int height) {
    DrawScaledImage(image, {dx, dy, static_cast<float>(width), static_cast<float>(height)}, {sx, sy, width, height});
}

// Position and size become edges here; the functions below work with left, top, right and bottom.
void Graphics::DrawScaledImage(Image* image, const RectF& to, const Rect& source) {
    if (!CheckImage(image)) return;
    const RectF from = source;
    DrawImageArea(*image, {to.X, to.Y, to.Right(), to.Bottom()}, {from.X, from.Y, from.Right(), from.Bottom()});
}

// --- Culling, clip and flip ----------------------------------------------------------------------------

void Graphics::DrawImageArea(Image& image, RectangleF to, RectangleF from) {
    // Under a local matrix the target rectangle does not tell where the picture lands, so culling
    // is left out then.
    if (culling_ && !CheckLocalMatrix()) {
        const auto& [x, y, width, height] = *culling_;
        if (!VelmoMath::CheckHitRect(to.left, to.top, to.Width(), to.Height(), x, y, width, height)) return;
    }
    const SampleScope sample("DrawImage");
    image.CheckUse();

    const ImageLayout* layout = image.optimize_.get();
    // A layout without blocks is looked up by its exact region, and a cut rectangle would no
    // longer be that region. Such a picture is drawn unclipped, with a warning.
    if (layout && !layout->HasBlocks()) {  // its parts cannot be cut
        if (!std::isnan(imageClip_.x) || !std::isnan(imageClip_.y)) WarnOfImageClip();
    } else if (!ClipAxis(imageClip_.x, imageClip_.width, flipmode_ & FLIP_HORIZONTAL, to.left, to.right, from.left,
                         from.right) ||
               !ClipAxis(imageClip_.y, imageClip_.height, flipmode_ & FLIP_VERTICAL, to.top, to.bottom, from.top,
                         from.bottom)) {
        return;
    }

    const auto draw = [&] { layout ? DrawLayers(image, to, from) : DrawBitmap(image, to, from); };
    if (flipmode_ == FLIP_NONE) return draw();
    // Half the size, without the position: the pivot counts from the picture's own corner, which
    // DrawSheet hands to DrawOffset.
    const float px = to.Width() * 0.5f, py = to.Height() * 0.5f;
    const bool turned = flipmode_ == FLIP_ROTATE_LEFT || flipmode_ == FLIP_ROTATE_RIGHT;
    PushMatrix(turned ? Matrix::Rotate(-90, px, py)
                      : Matrix::Scale(flipmode_ & FLIP_HORIZONTAL ? -1.0f : 1.0f,
                                      flipmode_ & FLIP_VERTICAL ? -1.0f : 1.0f, px, py));
    // Pops the matrix on leaving, after all layers are drawn.
    const ScopeExit pop([this] { PopMatrix(); });
    draw();
}

// --- Pictures made of cut-outs -------------------------------------------------------------------------

void Graphics::DrawLayers(Image& image, const RectangleF& to, const RectangleF& from) {
    image.checkCount_ = Config::checkCount_;  // it is in use, though others may lend all its pixels
    const ImageLayout& layout = *image.optimize_;
    const auto real = [](int value) { return static_cast<float>(value); };
    std::span<const CutOut> layers;
    float x = 0, y = 0, width = from.Width(), height = from.Height();  // what is asked for, within its part
    if (layout.HasBlocks()) {
        // From standard units to pixels of the blocks: 4 blocks of 64 over a standard size of 128
        // give 2. Without a standard size the units are pixels already.
        const auto ratio = [&](int blocks, int block, int standard) {
            return standard >= 1 ? real(blocks * block) / real(standard) : 1.0f;
        };
        const float ratio_x = ratio(layout.columns, layout.block_width, image.standardWidth_);
        const float ratio_y = ratio(layout.rows, layout.block_height, image.standardHeight_);
        const int left = ToInt(from.left * ratio_x), top = ToInt(from.top * ratio_y);
        if (ratio_x != 1) width = Whole(width * ratio_x);
        if (ratio_y != 1) height = Whole(height * ratio_y);
        // Splits the corner into a block and a place within it: left 70 with blocks of 64 gives
        // column 1 and x 6.
        const int column = Div(left, layout.block_width), row = Div(top, layout.block_height);
        layers = layout.GetLayers(column, row);
        x = real(left - column * layout.block_width);
        y = real(top - row * layout.block_height);
    } else {
        // Here x and y stay 0, since the cut-outs count from the corner of their region. A
        // negative result means that no region was found, and nothing is drawn.
        const int part = layout.FindRegion({ToInt(from.left), ToInt(from.top), ToInt(width), ToInt(height)});
        if (part < 0) return;
        layers = layout.GetLayers(part);
    }
    // Units of the target for one pixel of the request, the same for all layers, so that they fit
    // together.
    const float scale_x = to.Width() / width, scale_y = to.Height() / height;

    for (const CutOut& cut : layers) {
        const std::shared_ptr<Image> source = image.GetReferencedImage(cut);
        // A cut-out whose source is not there is left out; the others are still drawn.
        if (!source) continue;
        // The part of the cut-out that lies within what is asked for.
        const float left = std::max(x, real(cut.x)), top = std::max(y, real(cut.y));
        const float right = std::min(x + width, real(cut.x + cut.source_width));
        const float bottom = std::min(y + height, real(cut.y + cut.source_height));
        const float source_x = real(cut.source_x - cut.x), source_y = real(cut.source_y - cut.y);
        const RectangleF area(left + source_x, top + source_y, right + source_x, bottom + source_y);
        const float offset_x = (left - x) * scale_x, offset_y = (top - y) * scale_y;
        const RectangleF place(to.left, to.top, to.left + area.Width() * scale_x, to.top + area.Height() * scale_y);
        if (CheckLocalMatrix()) {  // it acts about the same point for all layers
            PushMatrix(Matrix::Translate(offset_x, offset_y));
            const ScopeExit pop([this] { PopMatrix(); });
            DrawBitmap(*source, place, area);
        } else {
            DrawBitmap(*source,
                       {place.left + offset_x, place.top + offset_y, place.right + offset_x, place.bottom + offset_y},
                       area);
        }
    }
}

// --- One rectangle of one texture ----------------------------------------------------------------------

Graphics::Sheet Graphics::FindSheet(Image& image) {
    const AtlasRegion* region = image.GetValidRegion();
    if (!region) { return {&image, {0, 0, static_cast<float>(image.width_), static_cast<float>(image.height_)}}; }
    Image* atlas = region->Atlas->GetImage().get();
    // DrawQuad asks the sheet for its alpha type, so the shared atlas takes on that of the picture
    // being drawn. It has to be set again for each picture.
    atlas->SetAlphaType(image.GetAlphaType());
    return {atlas, RectangleF(Rectangle{region->X, region->Y, region->X + region->Width, region->Y + region->Height})};
}

// Pictures reach a little beyond their edges, so that neighbours show no seam. It must stay so little that no
// pixel of the target shows another pixel of the texture for it.
RectangleF Graphics::Expand(const RectangleF& rect) const {
    // In pixels of the target, with the inset. At a whole scale more would blur the edges of the dots.
    constexpr float LIMIT = 0.49f, WHOLE_SCALE_LIMIT = 0.1f;
    const Matrix::Values& m = screenMatrix_.GetValues();
    const auto margin = [](float x, float y) {
        // The length of the matrix axis is the scale along it, also when the picture is turned.
        const float half = imageExpand_ * 0.5f, scale = std::sqrt(x * x + y * y);
        const float limit = scale > 1 && scale == Whole(scale) ? WHOLE_SCALE_LIMIT : LIMIT;
        // With half 0.25 at scale 1.5, 0.255 * 1.5 = 0.3825 is within 0.49, so 0.25 stays. At
        // scale 2 the limit is 0.1, which leaves 0.1 / 2 - 0.005 = 0.045. At scale 40 the result
        // would be negative, so it becomes 0.
        return (half + INSET) * scale <= limit ? half : std::max(limit / scale - INSET, 0.0f);
    };
    const float x = margin(m[0], m[1]), y = margin(m[3], m[4]);
    return {rect.left - x, rect.top - y, rect.right + x, rect.bottom + y};
}

// Draws one rectangle of a picture and then what hangs on it: texts, balloons and touch areas.
// Here from is in standard units at first and in pixels after the first step.
void Graphics::DrawBitmap(Image& image, RectangleF to, RectangleF from) {
    image.CheckUse();
    if (!image.optimize_ || !image.optimize_->HasBlocks()) {
        const auto ratio = [](int size, int standard) {
            return standard > 0 ? static_cast<float>(size) / static_cast<float>(standard) : 1.0f;
        };
        // A picture 200 pixels wide with a standard width of 100 has the ratio 2, so 10 to 20
        // becomes 20 to 40.
        const float x = ratio(image.width_, image.standardWidth_), y = ratio(image.height_, image.standardHeight_);
        from = {from.left * x, from.top * y, from.right * x, from.bottom * y};
    }
    // Kept before the cut to the sheet, as the tasks below relate their places to the full
    // rectangle that was asked for.
    const RectangleF shown = from;
    const Sheet sheet = FindSheet(image);
    // Without this cut, a request beyond the edge would show the neighbours in the atlas. The
    // target keeps its size.
    from = {std::max(from.left, 0.0f), std::max(from.top, 0.0f), std::min(from.right, sheet.area.Width()),
            std::min(from.bottom, sheet.area.Height())};
    // Written as not greater than zero so that NaN is refused too.
    if (!sheet.image->GetImage() || !(from.Width() > 0) || !(from.Height() > 0)) return;

    // The picture's own queue is added to the current one for this call, the tasks included, and
    // taken back on every way out.
    const int queue = std::exchange(renderQueue_, renderQueue_ + image.renderQueue_);
    const ScopeExit restore([this, queue] { renderQueue_ = queue; });
    if (blendMode_.mode == BLEND_GRAYSCALE && !sheet.image->GetImage()->IsTarget()) {
        // The copy holds just the asked pixels, so it is drawn whole from 0, 0. Its area counts
        // within the picture, hence without the atlas offset that the other branch adds.
        const std::shared_ptr<Image> gray = GetGrayscaleImage(image, from);
        DrawSheet(*gray, to, {0, 0, static_cast<float>(gray->width_), static_cast<float>(gray->height_)});
    } else {
        const auto& [left, top, right, bottom] = sheet.area;
        DrawSheet(*sheet.image, to, {from.left + left, from.top + top, from.right + left, from.bottom + top});
    }
    // After the picture, so that texts and balloons come over it.
    DrawTextTasks(image, to, shown);
    DrawBalloonTasks(image, to, shown);
    AddTouchAreas(*this, image, to, shown);

    CountImage(image, ToInt(from.Width() * from.Height()));
}

// The picture was drawn in this frame, that many of its pixels.
void Graphics::CountImage(Image& image, int pixels) {
    if (Config::COUNT_ENABLE) {
        ++Config::drawImageCount_;
        Config::drawImageArea_ += pixels;
        // The full source counts once for each value of the check count, however often it is
        // drawn. So this comparison must come before the assignment below.
        if (image.checkCount_ != Config::checkCount_) Config::drawSourceImageArea_ += image.width_ * image.height_;
    }
    image.checkCount_ = Config::checkCount_;
}

// Draws a rectangle in pixels of the sheet, either straight through the GUI or as a quad with
// materials.
void Graphics::DrawSheet(Image& sheet, RectangleF to, const RectangleF& from) {
    const RectangleF key = to;
    // It may move left and top, and lasts until the figure is drawn. The other two edges follow by
    // the same distance, which keeps the size.
    const DrawOffset offset(*this, to.left, to.top);
    to.right += to.left - key.left;
    to.bottom += to.top - key.top;
    to = Expand(to);

    Texture& texture = *sheet.GetImage();
    const auto texture_width = static_cast<float>(texture.Width()),
               texture_height = static_cast<float>(texture.Height());
    const float u = (from.left + INSET) / texture_width, u_end = (from.right - 2 * INSET) / texture_width;
    // V runs upwards in the texture while pictures count downwards, hence 1 minus. For 0 to 64 in
    // a texture of 256, u goes from 0.005 / 256 to 63.99 / 256.
    const float v = 1 - (from.top + INSET) / texture_height, v_end = 1 - (from.bottom - 2 * INSET) / texture_height;

    // The GUI call knows no passes, materials or figure clips, so it serves for plain replacement
    // alone. Grayscale does not stand in its way, because DrawBitmap has already chosen the
    // pixels.
    const bool plain = renderMode_.IsReplace() && !renderForceMaterial_ && !useFigureClip_ && !setFigureClip_ &&
                       (blendMode_.mode == BLEND_NONE || blendMode_.mode == BLEND_GRAYSCALE);
    if (IsRenderGUIMode() && plain && localMatrixIndex_ < 0) {
        UpdateGUIGroup();
        const RectangleF area = GetTransRectGUI(to);
        // The source is given by its lower edge and a positive height: v_end is the smaller value.
        engine::GetHost().gui.DrawTexture(texture.Id(), {area.left, area.top, area.Width(), area.Height()},
                                          {u, v_end, u_end - u, v - v_end},
                                          sheet.GetAlphaType() != Image::ALPHATYPE_OPAQUE);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(&sheet, 1);
        return;
    }

    UpdateGLClip();
    Corners corners = ToTarget(to);
    // Within a fill, neighbours should share corners. The key has the edges as the caller gave
    // them, before the offset and Expand, so edges that were equal there still match.
    if (beginFillCount_ > 0) WeldCorners(key, corners);
    // Corners go round from the upper left: upper right, lower right, lower left.
    corners[0].u = corners[3].u = u;
    corners[1].u = corners[2].u = u_end;
    corners[0].v = corners[1].v = v;
    corners[2].v = corners[3].v = v_end;
    DrawQuad(sheet, corners);
}

// Adds the quad to the batch of each pass, or draws it at once in GUI mode. A run of quads from
// the same sheet skips the search for materials through the cache.
void Graphics::DrawQuad(Image& sheet, Corners& corners) {
    const auto paint = [&corners](uint32_t rgba) -> Corners& {
        for (engine::Vertex& corner : corners) corner.rgba = rgba;
        return corners;
    };
    const int alpha_type = sheet.GetAlphaType();
    const bool now = IsRenderGUIMode();
    RenderCache& cache = renderCache_;
    // The key has neither render mode nor blending. Whatever changes these must reset the cache,
    // or the quad goes to the builders of the old state.
    if (!now && cache.image == sheet.GetId() && cache.alphaType == alpha_type && cache.renderQueue == renderQueue_) {
        for (std::size_t i = 0; i < cache.count; ++i) {
            cache.targets[i].builder->Add(paint(cache.targets[i].rgba), QUAD_INDICES);
        }
        return;
    }

    cache.count = 0;
    for (const RenderPass& pass : GetRenderPass(&sheet)) {
        // Sets the render mode of this pass until the end of the loop body; colour and material
        // must be asked for while it lives.
        const PassScope scope(*this, pass);
        const Colour color = scope.ImageColor({1, 1, 1, 1});
        const uint32_t rgba = engine::PackRgba(color);
        Material& material = scope.GetMaterial(&sheet, color.a, true);
        if (now) {
            DrawNow(material, paint(rgba), QUAD_INDICES);
            if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(&sheet, 1);
        } else {
            MeshBuilder& builder = GetMeshManager().GetMeshBuilder(material);
            builder.Add(paint(rgba), QUAD_INDICES);
            // Builder and colour are kept for the next quad, so the builder must outlive the cache
            // entry.
            cache.targets[cache.count++] = {&builder, rgba};
        }
    }
    // Nothing was batched in GUI mode, so no sheet is noted there.
    cache.image = now ? 0 : sheet.GetId();
    cache.alphaType = alpha_type;
    cache.renderQueue = renderQueue_;
}

// Returns a gray copy of one area, reading the pixels only when no usable copy of the same source
// and area is in the list.
std::shared_ptr<Image> Graphics::GetGrayscaleImage(Image& source, const RectangleF& from) {
    // The 0.1 keeps a value such as 31.9999 from ending as 31. A size is at least 1, so that an
    // image can be made.
    const int left = ToInt(from.left + 0.1f), top = ToInt(from.top + 0.1f);
    const int width = std::max(ToInt(from.Width() + 0.1f), 1), height = std::max(ToInt(from.Height() + 0.1f), 1);
    const std::array<int, 4> area = {left, top, width, height};
    for (const GrayscaleImage& copy : grayscaleImages_) {
        if (copy.sourceId != source.GetId() || copy.area != area || copy.image->IsDisposed()) continue;
        // CountImage marks the source and not the copy, so the copy is marked as used here.
        copy.image->checkCount_ = Config::checkCount_;
        return copy.image;
    }

    std::vector<uint32_t> pixels = source.GetARGBPixels(left, top, width, height);
    for (uint32_t& pixel : pixels) {
        // The plain mean of the three channels: FF3060C0 has 48, 96 and 192, which gives 112 and
        // so FF707070. Alpha stays.
        const uint32_t light = ((pixel >> 16 & 0xFF) + (pixel >> 8 & 0xFF) + (pixel & 0xFF)) / 3;
        pixel = (pixel & 0xFF000000) | light << 16 | light << 8 | light;
    }
    const auto image = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Default);
    image->SetARGBPixels(0, 0, width, height, pixels);
    image->SetAlphaType(source.GetAlphaType());
    image->SetExpiration(true, 20);
    // The extension goes first: hero.png becomes hero_grayscale. Without a dot the whole name is
    // kept.
    image->SetName(source.GetName().substr(0, source.GetName().rfind('.')) + "_grayscale");
    // The link to the source is weak, so this list does not keep it alive; RemoveGrayscaleImages
    // relies on that.
    grayscaleImages_.push_back({source.GetId(), source.weak_from_this(), area, image});
    return image;
}

void Graphics::RemoveGrayscaleImages() {
    std::erase_if(grayscaleImages_, [](const GrayscaleImage& copy) {
        const std::shared_ptr<Image> source = copy.source.lock();
        return !source || source->IsDisposed() || copy.image->IsDisposed();
    });
}

// --- Fill and stretch ----------------------------------------------------------------------------------

void Graphics::BeginFill() {
    // Fills may be nested. The outermost one clears the points and opens the batch, and the
    // matching EndFill closes it.
    if (beginFillCount_++ > 0) return;
    gravityPoints_.clear();
    BeginGLRender();
}

void Graphics::EndFill() {
    if (beginFillCount_ > 0 && --beginFillCount_ == 0) EndGLRender();
}

// Lets the caller lay out at least widthMin and squeezes the result: width 60 with a minimum of
// 100 gives scale 0.6, and the caller goes on with 100. If the width is enough, nothing is pushed
// and EndStretchArea does nothing. One area can be open at a time.
void Graphics::BeginStretchArea(int& x, int& width, int widthMin) {
    if (width >= widthMin) return;
    const float scale = static_cast<float>(width) / static_cast<float>(widthMin);
    stretchArea_ = {x, width, widthMin, scale};
    PushMatrix(Matrix::Scale(scale, 1));
    BeginLocalCoordination(x);
    width = widthMin;
}

void Graphics::EndStretchArea() {
    if (!stretchArea_) return;
    // Undone in the reverse order of BeginStretchArea.
    EndLocalCoordination();
    PopMatrix();
    stretchArea_.reset();
}

}  // namespace library
