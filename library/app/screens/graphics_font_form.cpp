/*
 * Makes pictures of queued texts by drawing them on the screen and reading a screenshot back. Draw
 * shows the first task in taskList_ and sets captureRect_ around it; Update counts frames, asks
 * for the screenshot and later calls TakePicture. That cuts out, smooths and converts the text,
 * and stores the image in the task and in the resource folder. The form closes once the list is
 * empty.
 */
#include "library/app/screens/graphics_font_form.h"

#include <array>

#include "engine/host.h"
#include "engine/gpu/picture_codec.h"
#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/app/screens/graphics_font_picture.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/nexa_util.h"
#include "library/language/language.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr const char* TEMP_FILE = "gfont_temp.png";
constexpr const char* RESOURCES = "Assets/Resources/Data/";
constexpr float LEFT = 20, TOP = 20;

// Beside its place, in all eight directions.
void DrawAround(Graphics& g, std::string_view text, float x, int32_t thirds, uint32_t color) {
    const float distance = static_cast<float>(thirds) / 3;
    for (const float dx : {-distance, 0.0f, distance}) {
        for (const float dy : {-distance, 0.0f, distance}) {
            // The middle is left out, since the caller draws that place itself afterwards.
            if (dx != 0 || dy != 0) g.DrawString(text, x + dx, TOP + dy, Graphics::ANCHOR_DEFAULT, color);
        }
    }
}

GraphicsFontPicture ReadFontScreen() {
    // A file that can't be read becomes empty bytes, which are left to the decoder to refuse.
    const auto pixels = engine::DecodePicture(engine::GetHost().files->Read(TEMP_FILE).value_or(Bytes()));
    if (!pixels) throw FormatError(std::string("no picture: ") + TEMP_FILE);
    GraphicsFontPicture screen(pixels->width, pixels->height);
    const uint8_t* rgba = pixels->rgba.data();
    for (int32_t y = 0; y < pixels->height; ++y) {
        for (int32_t x = 0; x < pixels->width; ++x, rgba += 4) {
            screen.At(x, y) = {static_cast<float>(rgba[0]) / 255, static_cast<float>(rgba[1]) / 255,
                               static_cast<float>(rgba[2]) / 255, static_cast<float>(rgba[3]) / 255};
        }
    }
    return screen;
}

}  // namespace

bool GraphicsFontForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", "");
    frame_ = 0;
    return true;
}

bool GraphicsFontForm::Update() {
    LibraryFormBase::Update();
    auto& tasks = GraphicsFont::taskList_;
    if (tasks.empty()) return Pop();
    ++frame_;
    if (frame_ == 2) NexaUtil::CaptureScreenshot(engine::GetHost().files->Folder() + "/" + TEMP_FILE);
    // Each task takes three updates: the first lets Draw show the text, the second asks for the
    // screenshot, the third reads it. Setting frame_ back to 0 gives the next text the same time.
    if (frame_ < 3) return true;
    const auto data = tasks.front();
    tasks.pop_front();
    frame_ = 0;
    TakePicture(*data);
    if (!tasks.empty()) return true;
    Dialog dialog(Dialog::DIALOG_INFO, "OK");
    dialog.SetText("グラフィックフォントを作成しました");
    dialog.ShowSelection();
    return Pop();
}

void GraphicsFontForm::TakePicture(GraphicsFont::Data& data) const {
    const int32_t scale = ToInt(IApplication::GetCurrentApp().GetScaleRatio() + 0.1f);  // per cent
    // Whole numbers, cut off below: at 150 per cent, 10 becomes 15 and 25 becomes 37.
    const auto to_pixels = [scale](int32_t length) { return length * scale / 100; };
    const Rect area(to_pixels(captureRect_.X), to_pixels(captureRect_.Y), to_pixels(captureRect_.Width),
                    to_pixels(captureRect_.Height));
    GraphicsFontPicture picture = ReadFontScreen().CutOut(area, to_pixels(5));
    engine::Files& files = *engine::GetHost().files;
    // Deleted before the early return, so that the next task can't read this screenshot.
    files.Delete(TEMP_FILE);
    if (picture.Width() == 0) return;  // a text without letters
    picture.Smooth();
    data.image_ = picture.Convert(data).ToImage();

    const std::string file = RESOURCES + GraphicsFont::GetFolder() + "/" + data.File;
    const std::string hash = std::to_string(data.GetHashCode());
    files.Write(file + ".png.bytes", NexaUtil::EncodeToPNG(*data.image_->GetImage()));
    files.Write(file + "_hash.txt", Bytes(hash.begin(), hash.end()));
}

void GraphicsFontForm::Draw(Graphics& g) {
    if (GraphicsFont::taskList_.empty()) return;
    const GraphicsFont::Data& data = *GraphicsFont::taskList_.front();
    const SizeF view = GetViewSize();
    g.FillRect(0, 0, view.Width, view.Height, Graphics::BLUE);
    g.PushFont(data.FontSize);
    const std::string text = Language::LT(data.Text);
    const std::size_t outlines = data.OutlineColors.size();
    const auto for_each_place = [&](auto draw) {
        // Draws side by side to make the letters wider: a WideSize of 2 gives 20, 21 and 22, and 0
        // still draws once.
        for (int32_t i = 0; i <= data.WideSize; ++i) draw(LEFT + static_cast<float>(i));
    };
    // From the outside in, as later drawing covers earlier: a black ring up to 2 units away, a
    // white one up to 1, then the red letters. With a single outline only the inner ring is drawn,
    // in black.
    if (outlines > 1) {
        for_each_place([&](float x) {
            for (const int32_t thirds : {4, 5, 6}) DrawAround(g, text, x, thirds, Graphics::BLACK);
        });
    }
    if (outlines > 0) {
        const uint32_t color = outlines > 1 ? Graphics::WHITE : Graphics::BLACK;
        for_each_place([&](float x) {
            for (const int32_t thirds : {1, 2, 3}) DrawAround(g, text, x, thirds, color);
        });
    }
    for_each_place([&](float x) { g.DrawString(text, x, TOP, Graphics::ANCHOR_DEFAULT, Graphics::RED); });
    // Starts 10 before LEFT and TOP, which leaves room for the rings. Measured before PopFont,
    // while the font of the text still applies.
    captureRect_ = {10, 10, data.WideSize + g.StringWidth(text) + 21, g.GetFont().GetHeight() + 20};
    g.PopFont();
}

}  // namespace library
