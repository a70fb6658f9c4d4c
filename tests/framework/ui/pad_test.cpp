// How the surfaces are fitted to the screen, the pad's keys, and the strip for advertisements.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/gpu/picture_codec.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/view/vf_game_banner.h"
#include "library/app/online_services.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/storage/player_prefs.h"
#include "library/types/scope_exit.h"
#include "tests/framework/ui/widget_screen.h"
#include "tests/library/graphics/drawn.h"
#include "tests/library/io/kept_config.h"

namespace framework {
namespace {

using engine::TouchPhase;
using library::Canvas;
using library::Config;
using library::PlayerPrefs;
using library::Point;
using library::Rect;
using testing::ElementsAre;
using P = VfGamePad;
using PadStyles = VfGamePad::Styles;

// The view begins in the pad's corner, so both count in the same units.
class Pad : public testing::Test, library::KeptConfig, public WidgetScreen {
protected:
    Pad() {
        Config::DEBUG = Config::SHOW_FPS = false;
        form->update = [this] {
            for (int32_t bit = 0; bit < 25; ++bit) {
                if (Canvas::GetInstance().GetKeyPulse(1 << bit)) keys.push_back(1 << bit);
            }
        };
        form->draw = [this](library::Graphics&) {
            Canvas::GetInstance().SetSoftLabels(labels);
            Canvas::GetInstance().UpdateSoftLabel();
        };
        Frames(2);
    }
    ~Pad() override { P::DefaultStyle = PadStyles::Plain; }

    static P& ThePad() { return P::GetInstance(); }
    static Rect Place(const library::SurfaceBase& s) { return {s.GetX(), s.GetY(), s.GetWidth(), s.GetHeight()}; }
    static bool Has(int32_t id) { return ThePad().GetComponentId(id) != nullptr; }
    static Point Middle(int32_t id) {
        const library::TouchComponent& key = library::Deref(ThePad().GetComponentId(id));
        return {key.x + key.width / 2, key.y + key.height / 2};
    }
    static bool IsHeld(int32_t key) { return Canvas::GetInstance().CheckKeyState(key); }
    void Resize(int width, int height) {
        host.screen.SetSize(width, height);
        Frames(14);
    }
    void Show(Canvas::SoftLabels shown) {
        labels = std::move(shown);
        Frames(2);
    }

    Canvas::SoftLabels labels = {"メニュー", "戻る"};
    std::vector<int32_t> keys;
};

// --- Layout -------------------------------------------------------------------------------------------------

TEST_F(Pad, LiesAsTheScreenHasRoom) {
    struct Case {
        int width, height;
        PadStyles style;
        int32_t view_height, key_scale, free_width;
    };
    const Case cases[] = {
        {240, 320, PadStyles::Plain, 275, 100, 240},   {480, 960, PadStyles::Plain, 826, 100, 240},
        {480, 800, PadStyles::Plain, 685, 100, 240},   {720, 1080, PadStyles::Plain, 936, 100, 240},
        {852, 480, PadStyles::Overlap, 480, 100, 302}, {640, 480, PadStyles::Overlap, 480, 80, 222},
        {480, 480, PadStyles::Overlap, 480, 60, 166},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        Resize(c.width, c.height);
        EXPECT_EQ(ThePad().Style(), c.style);
        EXPECT_EQ(Place(View()), Rect(0, 0, c.width, c.view_height));
        EXPECT_EQ(Place(ThePad()), Rect(0, 0, c.width, c.height));
        EXPECT_EQ(P::GetSideSoftScale(), c.key_scale);
        int32_t x = -50, width = 1000;
        View().AdjustBottomSize(x, width);
        EXPECT_EQ(std::pair(x, width), std::pair(View().GetSideSoftWidth(), c.free_width));
        EXPECT_FALSE(VfGameBanner::GetInstance().Visible());
    }
}

TEST_F(Pad, TheChoiceOfRotationIsKept) {
    EXPECT_EQ(PlayerPrefs::GetInt(SurfaceManager::PREF_SCREEN_ORIENTATION, -1), 0);
    SurfaceManager::SetAutoRotation(false);
    EXPECT_FALSE(PlayerPrefs::HasKey(SurfaceManager::PREF_AUTO_ROTATION));
    Config::SCREEN_ROTATION = true;
    EXPECT_TRUE(SurfaceManager::IsAutoRotation());
    Resize(800, 480);
    SurfaceManager::SetAutoRotation(false);
    EXPECT_FALSE(SurfaceManager::IsAutoRotation());
    EXPECT_EQ(PlayerPrefs::GetInt(SurfaceManager::PREF_AUTO_ROTATION, -1), 0);
    EXPECT_EQ(PlayerPrefs::GetInt(SurfaceManager::PREF_SCREEN_ORIENTATION), 3);
}

// --- Soft keys ----------------------------------------------------------------------------------------------

TEST_F(Pad, EveryKeyIsHitWhereItIsDrawnInEveryStyle) {
    for (const PadStyles style : {PadStyles::Plain, PadStyles::Full, PadStyles::Overlap, PadStyles::Tiny}) {
        SCOPED_TRACE(static_cast<int>(style));
        P::DefaultStyle = style;
        Show({"回転", "戻る", std::nullopt, "ヘルプ"});
        keys.clear();
        Tap(ThePad().LeftSoftRect().Center());
        EXPECT_EQ(TouchEffectManager::GetInstance().Effects().back()->surface_, &ThePad());
        Tap(ThePad().RightSoftRect().Center());
        EXPECT_THAT(keys, ElementsAre(Canvas::KEY_SOFT1, Canvas::KEY_SOFT2));
        EXPECT_LT(library::Deref(ThePad().GetComponentId(P::ID_SOFT1)).height, 60);
        if (style == PadStyles::Tiny) continue;
        Tap(ThePad().MiddleSoftRect().Center());
        EXPECT_EQ(keys.back(), Canvas::KEY_SOFT4);
    }
    P::DefaultStyle = PadStyles::Hide;
    Frames(2);
    EXPECT_EQ(ThePad().GetComponentLength(), 0);
    EXPECT_EQ(View().GetHeight(), 800);
}

TEST_F(Pad, TheControllersButtonsStayOnTheKeysWhenTheWindowShrinks) {
    engine::PadState controller;
    controller.connected = true;
    for (const int width : {960, 360}) {
        SCOPED_TRACE(width);
        Resize(width, width * 5 / 3);
        host.host.input.OnPad(controller);
        Canvas& canvas = Canvas::GetInstance();
        Frames(2);
        canvas.SetCurrentInputDevice(Canvas::InputDevices::Joystick);
        Frames();
        canvas.RaiseJoystickButtonDraw();
        library::Graphics& g = canvas.BeginPaint();
        const auto hints = library::FiguresOfBatch(host.gpu, g, [&] { canvas.DrawJoystickButtons(g); });
        ASSERT_EQ(hints.size(), 2U);
        EXPECT_GE(hints.front().area.left, 0);
        EXPECT_LE(hints.back().area.right, width);
    }
}

TEST_F(Pad, LabelsDecideWhichKeysThereAre) {
    Show({"", std::nullopt});
    EXPECT_FALSE(Has(P::ID_SOFT1) || Has(P::ID_SOFT2));
    EXPECT_TRUE(ThePad().LeftSoftRect() && !ThePad().RightSoftRect());

    Show({"赤|255,0,0|0,255,0,64|x", "戻る", "web", "ヘルプ"});
    EXPECT_TRUE(FindText("赤"));
    EXPECT_FALSE(Has(P::ID_SOFT3));
    Tap(Middle(P::ID_WEB));
    EXPECT_THAT(keys, ElementsAre(Canvas::KEY_SOFT3));

    ThePad().ShowCommand("赤,,ヘルプ", false);
    Frames(2);
    EXPECT_FALSE(Has(P::ID_SOFT1) || Has(P::ID_SOFT4) || FindText("赤"));
    ThePad().ShowCommand("赤", true);
    Frames(2);
    EXPECT_TRUE(Has(P::ID_SOFT1));
}

TEST_F(Pad, ALabelKnowsItsKeyWhereverItIsShown) {
    EXPECT_EQ(VfSoftLabel::Regist("改名"), VfSoftLabel::RENAME);
    for (int32_t id = -1; id < VfSoftLabel::END; ++id) EXPECT_EQ(VfSoftLabel::Get(id).Id(), id);
    const SoftButton hint = VfSoftLabel::Regist(std::string("ヒント"));
    EXPECT_EQ(VfSoftLabel::Get(hint.Id()).Name(), "ヒント");
    EXPECT_THROW(VfSoftLabel::Get(hint.Id() + 1), library::RangeError);

    Show({"ヒント", "戻る", "ヒント"});
    hint.Push();
    Frames(2);
    EXPECT_THAT(keys, ElementsAre(Canvas::KEY_SOFT1, Canvas::KEY_SOFT3));
    int32_t pushes = 0;
    form->update = [&] {
        pushes += VfSoftLabel::HAI.IsPush(Canvas::KEY_1) * 100 + VfSoftLabel::MODORU.IsPush(Canvas::KEY_1);
    };
    for (const int32_t key : {Canvas::KEY_1, Canvas::KEY_SOFT2, Canvas::KEY_SOFT1}) Press(key);
    EXPECT_EQ(pushes, 2);
}

TEST_F(Pad, TheDeviceUsedLastSetsTheKeyMode) {
    using Devices = Canvas::InputDevices;
    for (const auto& [device, mode] : {std::pair{Devices::Joystick, KeyModes::Joystick},
                                       {Devices::Touch, KeyModes::None},
                                       {Devices::Keyboard, KeyModes::Keyboard},
                                       {Devices::Mouse, KeyModes::None}}) {
        Canvas::GetInstance().SetCurrentInputDevice(device);
        Frames(2);
        EXPECT_EQ(ThePad().GetKeyMode(), mode) << static_cast<int32_t>(device);
    }
}

TEST_F(Pad, AFingerSlidesOverTheCursorKeys) {
    Tap(ThePad().GetPullPadRect(true).Center());
    ASSERT_EQ(ThePad().Style(), PadStyles::Full);
    EXPECT_EQ(ThePad().GetKeyMode(), KeyModes::Keyboard);
    EXPECT_EQ(PlayerPrefs::GetString(P::PREF_SETTING), "1");

    const Point right = Middle(P::ID_RIGHT) + Point(10, 0);
    Hold(Middle(P::ID_UP) - Point(0, 8));
    Frames();
    EXPECT_TRUE(IsHeld(Canvas::KEY_UP));
    EXPECT_FALSE(Has(P::ID_SOFT1));
    MoveTo(right);
    Frames(2);
    EXPECT_TRUE(IsHeld(Canvas::KEY_RIGHT) && !IsHeld(Canvas::KEY_UP));
    Lift(right);
    Frames(2);
    EXPECT_FALSE(IsHeld(Canvas::KEY_RIGHT));
    Tap(Middle(P::ID_SELECT));
    EXPECT_THAT(keys, ElementsAre(Canvas::KEY_UP, Canvas::KEY_RIGHT, Canvas::KEY_SELECT));

    PlayerPrefs::SetString(P::PREF_SETTING, "pulled");
    ThePad().LoadSetting();
    Frames(2);
    EXPECT_EQ(ThePad().Style(), PadStyles::Plain);
}

TEST_F(Pad, TheSitesKeyHeldLongOpensTheTransferOfSaves) {
    form->SetFormStyle(FormStyles::Title);
    Show({"ｻｲﾄ", "終了"});
    const Point key = Middle(P::ID_WEB);
    for (const int frames : {90, 90, 110}) {
        EXPECT_EQ(FormManager::GetInstance().GetFormsNum(), 1);
        Hold(key);
        Frames(frames);
        Lift(key);
    }
    EXPECT_EQ(FormManager::GetInstance().GetFormsNum(), 2);
}

// --- The developer's keys -----------------------------------------------------------------------------------

TEST_F(Pad, TheDevelopersKeysHavePagesAndHide) {
    EXPECT_FALSE(Has(P::ID_OPTION));
    Config::DEBUG = true;
    Frames(2);
    Hold(Middle(P::ID_SKIP));
    Frames();
    EXPECT_TRUE(IsHeld(Canvas::KEY_4));
    Lift(Middle(P::ID_SKIP));
    for (const char* page : {"2 / 3", "3 / 3", "1 / 3"}) {
        Tap(Middle(P::ID_OPTION));
        EXPECT_TRUE(FindText(page)) << page;
    }
    EXPECT_FALSE(IsHeld(Canvas::KEY_4));

    const Point hide = Middle(P::ID_HIDE);
    for (const int frames : {1, 15}) {
        Hold(hide);
        Frames(frames);
        Lift(hide);
        Frames(2);
        EXPECT_FALSE(ThePad().ShowDebug() || Has(P::ID_OPTION));
        EXPECT_EQ(Config::SHOW_FPS, frames > 10);
        Tap(hide);
        EXPECT_TRUE(Has(P::ID_OPTION));
    }
}

TEST_F(Pad, OnAWideScreenTheySlideIn) {
    Config::DEBUG = true;
    Resize(852, 480);
    EXPECT_EQ(ThePad().PanelState(), P::PanelStates::Show);
    for (int finger = 0; finger < 3; ++finger) host.host.input.OnTouch(finger, TouchPhase::Began, 400, 200);
    Frames();
    EXPECT_EQ(ThePad().PanelState(), P::PanelStates::Return);
    for (int finger = 0; finger < 3; ++finger) host.host.input.OnTouch(finger, TouchPhase::Ended, 400, 200);
    Frames(4);
    EXPECT_FALSE(Has(P::ID_OPTION));
    host.host.input.OnKey(engine::KEY_F1, true);
    Frames(20);
    EXPECT_EQ(ThePad().PanelState(), P::PanelStates::Show);
    EXPECT_TRUE(Has(P::ID_OPTION));
}

// --- The banner ---------------------------------------------------------------------------------------------

TEST_F(Pad, TheMakersPicturesShowUntilAnAdvertisementComes) {
    struct Services : library::OnlineServices {
        BannerStates state = BannerStates::None;
        BannerStates GetBannerState() const override { return state; }
        void StartBanner() override { state = BannerStates::Started; }
        int32_t GetBannerHeight() const override { return 60; }
    } services;
    library::OnlineServices::Set(&services);
    const library::ScopeExit end([] { library::OnlineServices::Set(nullptr); });
    Config::ADMOB_ENABLE = true;
    Config::AD_LOCATION = 0;
    Config::URL_SITE = "https://www.miyako.invalid/";
    VfGameBanner& banner = VfGameBanner::GetInstance();
    Frames(2);
    EXPECT_EQ(Place(banner), Rect(0, 0, 480, 60));
    EXPECT_EQ(Place(ThePad()), Rect(0, 60, 480, 740));
    EXPECT_EQ(banner.Current(), VfGameBanner::NONE);  // there is no archive

    library::JarDeflater archive;
    const library::Bytes picture = engine::EncodePng({8, 1, library::Bytes(32, 255)});
    for (const char* name : {"friend_banner_00.png", "ad_off_banner_00.png", "glade_banner_02.png"})
        archive.Add(name, picture);
    host.assets.files["banner.dat"] = archive.ToByteArray();
    form->SetFormStyle(FormStyles::Title);
    const auto wait = [&](int64_t seconds) {
        host.clock.Advance(seconds * 1000);
        Frames(2);
    };
    for (const int32_t expected : {0, 4, 0, 4, 0, 4}) {
        wait(21);
        EXPECT_EQ(banner.Current(), expected);
        const std::size_t opened = host.network.opened.size();
        Tap({120, -15});
        EXPECT_EQ(host.network.opened.size() - opened, expected == 0 ? 0U : 1U);
    }
    services.state = Services::BannerStates::Waiting;
    wait(21);
    EXPECT_EQ(services.state, Services::BannerStates::Started);
    EXPECT_EQ(banner.Current(), 4);
    services.state = Services::BannerStates::Loaded;
    Frames();
    EXPECT_EQ(banner.Current(), VfGameBanner::NONE);
}

}  // namespace
}  // namespace framework
