// Pictures of a controller's buttons that teach once, and links to the browser.
#include <gmock/gmock.h>

#include "library/app/input/joystick.h"
#include "library/graphics/graphics.h"
#include "library/language/language.h"
#include "library/native/fep_panel.h"
#include "tests/library/app/touch_application.h"

namespace library {
namespace {

// The hints live in static state of Joystick, so they are emptied before and after each test and
// no test sees those of another.
class CanvasServices : public testing::Test, public TouchProgram {
protected:
    CanvasServices() { Joystick::ResetOnceButtons(); }
    ~CanvasServices() override { Joystick::ResetOnceButtons(); }

    engine::Preferences& preferences = *host.host.preferences;
    Canvas& canvas = Canvas::GetInstance();
};

TEST_F(CanvasServices, AHintIsShownUntilItsFormWasUsed) {
    bool shows = true;
    form->draw = [&](SurfaceBase&) {
        if (shows) Joystick::ShowOnceButton(*canvas.GetGraphicsInstance(), Joystick::ZL, 10, 10, "start", 100);
    };
    // An entry has three fields: a number, the form's name joined to the name given in the call,
    // and a flag that is 1 while the hint is still wanted.
    const auto stored = [&] { return preferences.GetString("@ONCE_BUTTONS2"); };
    Frames(2);
    EXPECT_EQ(stored(), "") << "no controller, no hint";
    engine::PadState pad;
    pad.connected = true;
    pad.buttons.set(static_cast<std::size_t>(engine::PadButton::Up));
    host.host.input.OnPad(pad);
    Frames(3);
    EXPECT_EQ(stored(), "8,TouchForm_start,1");
    // Some frames without the hint count as its use: the flag falls to 0, and drawing it again
    // does not raise it.
    shows = false;
    Frames(3);
    EXPECT_EQ(stored(), "8,TouchForm_start,0");
    shows = true;
    Frames(3);
    EXPECT_EQ(stored(), "8,TouchForm_start,0") << "never again";
}

TEST_F(CanvasServices, ADamagedHintIsPassedOver) {
    // Only entries with three filled fields survive. The empty line, the bare commas, the single
    // word and the entry without a flag are dropped.
    preferences.Set("@ONCE_BUTTONS2", std::string("8,A_x,0\n\n,,\nnonsense\n9,A_x\n9,B_y,1\n"));
    Joystick::ReadOnceButtons();
    Joystick::SaveOnceButtons();
    EXPECT_EQ(preferences.GetString("@ONCE_BUTTONS2"), "8,A_x,0\n9,B_y,1");
}

TEST_F(CanvasServices, BrowserLinksCarryTheLanguage) {
    const std::string language = "_lh=" + Language::GetLanguageCode();
    // The language joins with "?" or, after an existing query, with "&", and it goes in before the
    // last "#". A market link becomes a web address with the same id and gets no language.
    const std::pair<std::string, std::string> cases[] = {
        {"https://a.invalid/b", "https://a.invalid/b?" + language},
        {"https://a.invalid/b?c=1", "https://a.invalid/b?c=1&" + language},
        {"https://a.invalid/b#d#e", "https://a.invalid/b#d?" + language + "#e"},
        {"market://details?id=org.example.game",
         "https://store.miyako.invalid/store/apps/details?id=org.example.game&referrer=utm_source%3Dappli%26utm_medium%"
         "3Dhouse_ad%26utm_campaign%3Dgm25"},
    };
    for (const auto& [link, expected] : cases) {
        EXPECT_TRUE(Canvas::OpenBrowser(link));
        ASSERT_FALSE(host.network.opened.empty()) << link;
        EXPECT_EQ(host.network.opened.back(), expected);
    }
    EXPECT_FALSE(Canvas::OpenBrowser("file:///etc/passwd"));
    EXPECT_EQ(Canvas::LastOpenBrowserFrame(), IApplication::TotalFrames());
}

TEST_F(CanvasServices, SizesAndTheScreensCursor) {
    EXPECT_EQ(canvas.GetHeight(), 720);
    // The canvas is 1280 wide, so 4:3 makes it 1280 * 3 / 4 = 960 high.
    canvas.SetAspectRatio(4, 3);
    EXPECT_EQ(canvas.GetHeight(), 960);
    canvas.SetAspectRatio();
    // The position is kept but not reported until the controller type changes. It is then held 8
    // pixels inside the edges: 0 becomes 8, and 2000 becomes 1280 - 8 = 1272.
    canvas.SetScreenCursor(0, 0);
    EXPECT_EQ(canvas.GetScreenCursor(), std::nullopt);
    canvas.ChangeControllerType();
    EXPECT_THAT(canvas.GetScreenCursor(), testing::Optional(testing::ElementsAre(8, 8)));
    canvas.SetScreenCursor(2000, 20);
    EXPECT_THAT(canvas.GetScreenCursor(), testing::Optional(testing::ElementsAre(1272, 20)));
}

// While a text panel is up, the canvas keeps the size that it had.
TEST_F(CanvasServices, OnALimitedScreenClipsCountFromTheCanvas) {
    struct Panel : FepPanel {
        void OnButton(PanelButton) override {}
    };
    Graphics g;
    g.SetClip(300, 20, 10, 10);
    std::make_shared<Panel>()->Start();
    // The screen is now 200 wider than the canvas, 100 on each side. With the limit on, the clip
    // counts from the canvas, so 300 becomes 200.
    host.screen.SetSize(1480, 720);
    EXPECT_THAT(g.GetClip(), testing::ElementsAre(300, 20, 10, 10));
    IApplication::SetScreenLimit(true);
    EXPECT_THAT(g.GetClip(), testing::ElementsAre(200, 20, 10, 10));
    IApplication::SetScreenLimit(false);
    host.dialogs.entry_result = {true, ""};
    EXPECT_TRUE(FepPanel::Update());
}

}  // namespace
}  // namespace library
