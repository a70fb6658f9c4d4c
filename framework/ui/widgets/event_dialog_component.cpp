/*
 * Shows an event window with a picture, people standing in it and pages of text that are uncovered
 * from the top. Init and SetText set the content, OnUpdate counts frames and turns pages on the
 * decide key, and OnDraw lays everything out again each time. The two halves share switch_, which
 * says that the page is fully uncovered: drawing sets it when the text is complete, and the key
 * sets it early.
 */
#include "framework/ui/widgets/event_dialog_component.h"

#include <algorithm>
#include <array>
#include <utility>

#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/media/sound_player.h"
#include "library/media/text_layout.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::KeyInputModes;
using library::Rect;
using library::Seb;

namespace {

constexpr uint32_t INK = 0xFF252336;
constexpr library::Size PICTURE{180, 81};  // for which the usual window has room
constexpr int32_t UNCOVER_SPEED = 3;       // units an update
constexpr int32_t CHARA_STEP = 46;

// How far people stand below their place, for every second update.
using Motion = std::array<int32_t, 25>;
// The first motion rises from 10 below to its place, rests, dips by 4 and returns. The second
// sinks to 7, comes up to 1 and stays at 3.
constexpr Motion CHARA_UP = {10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 4, 3, 2, 1, 0};
constexpr Motion CHARA_DOWN = {0, 0, 1, 1, 2, 2, 3, 4, 4, 5, 5, 6, 6, 7, 7, 6, 5, 4, 3, 2, 1, 1, 1, 2, 3};

// How many rings of one colour each lie around the picture.
int32_t MeasureBorder(const Seb& seb, int32_t frame) {
    const std::vector<library::Sprite> sprites = seb.GetSprites(frame);
    // The first sprite with a texture stands for the whole frame; without one, or without its
    // image, the border counts as 0.
    const auto sprite = std::ranges::find_if(sprites, [](const library::Sprite& s) { return s.TexId >= 0; });
    const auto image = sprite == sprites.end() ? nullptr : seb.GetImage(sprite->TexId);
    if (!image) return 0;
    image->CheckUse();
    const int32_t w = sprite->W, h = sprite->H;
    const std::vector<uint32_t> pixels = image->GetARGBPixels(sprite->U, sprite->V, w, h);
    const auto at = [&](int32_t x, int32_t y) { return library::At(pixels, y * w + x); };
    const auto is_plain = [&](int32_t ring) {
        // A ring is compared with its own corner, so neighbouring rings may differ in colour.
        const uint32_t color = at(ring, ring);
        for (int32_t x = ring; x < w - ring; ++x) {
            if (at(x, ring) != color || at(x, h - 1 - ring) != color) return false;
        }
        for (int32_t y = ring; y < h - ring; ++y) {
            if (at(ring, y) != color || at(w - 1 - ring, y) != color) return false;
        }
        return true;
    };
    // The limit stops a picture of a single colour from being all border: 180 by 81 gives at most
    // min(39, 90) = 39 rings.
    int32_t rings = 0;
    while (rings < std::min(h / 2 - 1, w / 2) && is_plain(rings)) ++rings;
    return rings;
}

}  // namespace

EventDialogComponent::EventDialogComponent(std::string name) : ComponentBase(std::move(name)) {
    SetSize(DefaultWindowSize);
    SetForeColor(INK);
    SetDefaultLayer(-1);
}

EventDialogComponent::EventDialogComponent(std::string name, std::shared_ptr<Seb> bg, int32_t bgFrame,
                                           std::shared_ptr<library::SoundBase> jingle)
    : EventDialogComponent(std::move(name)) {
    Init(std::move(bg), bgFrame, std::move(jingle));
}

void EventDialogComponent::Init(std::shared_ptr<Seb> bg, int32_t bgFrame, std::shared_ptr<library::SoundBase> jingle) {
    // The people go even when the rest is unchanged, so SetChara has to come after Init.
    charaSeb_ = nullptr;
    SetKeyInputMode(KeyInputModes::Modal);
    // Calling Init again with the same arguments does not restart the event. The jingle is
    // compared through argJingle_, because jingle_ is emptied once it has been played.
    if (bg == backgroundSeb_ && bgFrame == backgroundFrame_ && jingle == argJingle_) return;
    backgroundSeb_ = std::move(bg);
    backgroundFrame_ = bgFrame;
    padding_ = backgroundSeb_ ? MeasureBorder(*backgroundSeb_, bgFrame) : 0;
    jingle_ = argJingle_ = std::move(jingle);
    frame_ = textFrame_ = 0;
    switch_ = false;
}

void EventDialogComponent::SetText(std::string text, int32_t lines) { SetText(std::vector{std::move(text)}, lines); }

void EventDialogComponent::SetText(std::vector<std::string> textList, int32_t /*lines*/) {
    // The uncovering starts over when there was no text before, or a single empty page. Text that
    // replaces other text keeps the frame count and so appears as far uncovered as the old one.
    if (!textList_ || (textList_->size() == 1 && textList_->front().empty())) {
        textFrame_ = 0;
        switch_ = false;
    }
    // The first page is copied before the list is moved away below.
    Text = textList.empty() ? "" : textList.front();
    TextIndex = 0;
    textList_ = std::move(textList);
}

void EventDialogComponent::SetChara(std::shared_ptr<Seb> seb, CharaStyles style) {
    charaSeb_ = std::move(seb);
    charaStyle_ = style;
}

bool EventDialogComponent::IsFinished() const { return textList_ && TextIndex >= GetPageCount(); }

// Raises the count to 20 updates, which uncovers 60 units at once; a text that is further along is
// not set back.
void EventDialogComponent::Flush() { textFrame_ = std::max(textFrame_, 20); }

void EventDialogComponent::OnUpdate() {
    if (!IsPlaying) return;
    ++frame_;
    ++textFrame_;
    // The exchange empties jingle_, so the sound starts once for each Init that changes something.
    if (jingle_) library::SoundPlayer::GetInstance().PlayJingle(std::exchange(jingle_, nullptr).get());
    // Without a PushOffset there is no prompt, and the key does not turn pages either.
    if (!PushOffset || KeyInputMode() == KeyInputModes::Disable) return;
    if (!Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) return;
    // The first press on a half covered page completes it, as 100 frames uncover 300 units; the
    // next ones turn pages. With two pages the index goes 0, 1, 2, and at 2 the dialog is finished
    // while the last page stays visible. Later pages appear uncovered, since textFrame_ is not
    // reset.
    if (!std::exchange(switch_, true)) {
        textFrame_ = 100;
    } else if (TextIndex < GetPageCount() && ++TextIndex < GetPageCount()) {
        Text = library::At(*textList_, TextIndex);
    }
}

// Pictures of events are large and seldom seen again.
void EventDialogComponent::OnDispose() {
    const auto package = backgroundSeb_ ? backgroundSeb_->GetManager() : nullptr;
    if (!package) return;
    // Lets go of all images in the package, not just the one of the shown frame.
    for (const auto& image : package->img) {
        if (image) image->Unuse();
    }
}

// --- Drawing ------------------------------------------------------------------------------------------------

void EventDialogComponent::OnDraw(Graphics& g, float /*x*/, float /*y*/, float width, float height) {
    Rect picture =
        backgroundSeb_ ? backgroundSeb_->GetBRect(backgroundFrame_) : Rect(0, 0, PICTURE.Width, PICTURE.Height);
    // The window grows by what the picture exceeds the usual one: 240 by 101 adds 60 to the width
    // and 20 to the height.
    width += picture.Width - PICTURE.Width;
    height += picture.Height - PICTURE.Height + HeaderSize + FooterSize + TextExpand - 10;
    WindowInfo = Window::Draw(g, Title,
                              {.width = library::ToInt(width),
                               .height = library::ToInt(height),
                               .side = 8,
                               .header = HeaderSize,
                               .footer = FooterSize});
    const Rect box = WindowInfo.Box;
    picture.X = box.Center().X - picture.Width / 2;
    picture.Y = box.Y + 4;

    // The order matters: DrawPicture sets the BackGroundArea that DrawCharas clips to, and
    // DrawPage may set switch_, which decides below whether the prompt appears in this same frame.
    DrawPicture(g, picture);
    DrawPage(g, picture.Bottom() + TextPadding.Top);
    if (charaSeb_) DrawCharas(g, picture);
    if (!switch_ || !PushOffset) return;
    R::Component::DrawPush(g, box.Right() + PushOffset.X - 7, box.Bottom() + PushOffset.Y - 4);
    if (KeyInputMode() != KeyInputModes::Disable) VfGameView::AddTouch(VfGameView::ID_DLGCMD);
}

void EventDialogComponent::DrawPicture(Graphics& g, const Rect& picture) {
    const int32_t x = picture.X + BackGroundOffset.X, y = picture.Y + BackGroundOffset.Y;
    // The plain border is left out: with 2 rings, 180 by 81 becomes 176 by 77. The area is set
    // even when there is no picture.
    BackGroundArea = {x + padding_, y + padding_, picture.Width - 2 * padding_, picture.Height - 2 * padding_};
    if (!backgroundSeb_) return;
    g.FillRect(x - 1, y - 1, picture.Width + 2, picture.Height + 2, Graphics::BLACK);
    backgroundSeb_->DrawAnchor(g, x, y, backgroundFrame_, Graphics::ANCHOR_DEFAULT);
}

void EventDialogComponent::DrawPage(Graphics& g, int32_t top) {
    const Rect box = WindowInfo.Box;
    TextArea = {box.X + TextPadding.Left, top, box.Width - TextPadding.Size().Width,
                box.Bottom() - top - TextPadding.Bottom};
    // A text area 60 high is complete after 20 updates.
    const int32_t uncovered = std::min(UNCOVER_SPEED * textFrame_, TextArea.Height);
    // An empty page counts as uncovered at once, so the next press already turns it.
    if (uncovered == TextArea.Height || Text.empty()) switch_ = true;
    if (Text.empty()) return;
    // The clip grows while the text is laid out in the full area, so its lines stay in place as
    // they appear.
    g.PushClip(box.X + 5, top, box.Width - 10, uncovered);
    library::TextLayout::Draw(g, Text, TextArea, INK, 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopClip();
}

void EventDialogComponent::DrawCharas(Graphics& g, const Rect& picture) const {
    if (charaStyle_ == CharaStyles::Play) return charaSeb_->Draw(g, picture.X, picture.Y, frame_, -1);
    const int32_t count = charaSeb_->Length();
    int32_t step = CHARA_STEP;
    // The widest person sets the spacing, with 46 as the least, so that neighbours do not overlap.
    for (int32_t i = 0; i < count; ++i) step = std::max(step, charaSeb_->GetBRect(i).Width);
    const Motion& motion = charaStyle_ == CharaStyles::LargeHappy ? CHARA_UP : CHARA_DOWN;
    // Centres the row: three people at a step of 46 stand at -46, 0 and +46 from the middle.
    const int32_t left = picture.Center().X - (count - 1) * step / 2;
    // Frame 10 reads entry 5 of the motion; from frame 48 on the last entry holds.
    const int32_t feet = picture.Bottom() + library::At(motion, std::clamp<int32_t>(frame_ / 2, 0, motion.size() - 1));
    // Cuts off what sinks below the inner picture area.
    g.PushClip(BackGroundArea.X, BackGroundArea.Y, BackGroundArea.Width, BackGroundArea.Height);
    for (int32_t i = 0; i < count; ++i) charaSeb_->Draw(g, left + i * step, feet, i, -1);
    g.PopClip();
}

}  // namespace framework
