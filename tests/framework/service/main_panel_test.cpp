#include "framework/service/main_panel.h"

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/native/device_side.h"

namespace framework {
namespace {

using library::Canvas;
using library::FepPanel;
using library::VelmoPlugin;
using testing::ElementsAre;

class MainPanelTest : public testing::Test {
protected:
    MainPanelTest() {
        library::Config::PRINT = library::Config::DEBUG = false;
        library::SetDeviceSide(nullptr);
        VelmoPlugin::Init(nullptr, 0, false);
    }
    ~MainPanelTest() override {
        Canvas::Release();
        library::SetDeviceSide(nullptr);
    }

    // What the panel gives back for a text typed into it, or the message that refuses it.
    std::string Type(const std::shared_ptr<MainPanel>& panel, const std::string& text) {
        MainPanel::Result result;
        host.dialogs.questions.clear();
        panel->Show([&](const MainPanel::Result& given) { result = given; });
        EXPECT_FALSE(FepPanel::Update());
        host.dialogs.entry_result = {true, text};
        EXPECT_TRUE(FepPanel::Update());
        const bool asks_again = FepPanel::Current() == panel;
        EXPECT_EQ(asks_again, !host.dialogs.questions.empty());
        if (!asks_again) return result.value_or("none");
        EXPECT_EQ(host.dialogs.entries.back().text, text) << "as the player left it";
        EXPECT_EQ(host.dialogs.questions.back().buttons.size(), 1u);
        return host.dialogs.questions.back().text;
    }

    engine::TestHost host;
    Canvas& canvas = Canvas::GetInstance();
};

TEST_F(MainPanelTest, JudgesTheCapitalsName) {
    for (const auto& [typed, answer] :
         std::vector<std::pair<std::string, std::string>>{{"一二三四五六七", "一二三四五六七\b"},
                                                          {"一二三四五六七八", "全角7文字以内にして下さい"},
                                                          {"abcdefghijklmn", "abcdefghijklmn\b"},
                                                          {"ｱｲｳｴｵｱｲｳｴｵｱｲｳｴｵ", "全角7文字以内にして下さい"},
                                                          {"a\nb", "a b\b"},
                                                          {"", "名前を入力して下さい"},
                                                          {" 　\b", "名前を入力して下さい"},
                                                          {"a/b", "システムの都合上 / | < > は使えません"},
                                                          {"とても長い名前と</';", "システムの都合上 '; は使えません"},
                                                          {"ほがらか京", "ほがらか京\b"}}) {
        EXPECT_EQ(Type(std::make_shared<MainPanel>("都の名前", "ほがらか京\b", 14), typed), answer) << typed;
    }
}

TEST_F(MainPanelTest, UnchangedTextComesBackAsItWasGiven) {
    for (const std::string given : {"ほがらか京", "ほがらか京\b"}) {
        EXPECT_EQ(Type(std::make_shared<MainPanel>("都の名前", given, 14), "ほがらか京"), given);
        EXPECT_EQ(host.dialogs.entries.back().text, "ほがらか京");
    }
}

TEST_F(MainPanelTest, CodesAreTrimmedAndUnmarked) {
    const auto make = [](int32_t length) {
        return std::make_shared<MainPanel>("コード", "", length, FepPanel::InputMode::Number, "ｼｮｯﾌﾟｺｰﾄﾞ");
    };
    EXPECT_EQ(Type(make(12), " 123　"), "123");
    EXPECT_EQ(Type(make(12), "1234567890123"), "12文字以内にして下さい");
    EXPECT_EQ(Type(make(12), " "), "ｼｮｯﾌﾟｺｰﾄﾞを入力して下さい");
    EXPECT_EQ(Type(make(3), "一二三"), "一二三");
    EXPECT_EQ(Type(make(3), "1234"), "3文字以内にして下さい");
    library::Config::DEBUG = true;
    EXPECT_EQ(Type(make(3), "1234"), "1234");
}

TEST_F(MainPanelTest, GoingBackGivesNothingAndGuardsTheTap) {
    const auto show = [&] {
        canvas.UpdateSoftLabel();
        return Canvas::SoftLabels{canvas.GetSoftLabel(0), canvas.GetSoftLabel(1), canvas.GetSoftLabel(2),
                                  canvas.GetSoftLabel(3)};
    };
    canvas.SetSoftLabel("メニュー", "戻る");
    const Canvas::SoftLabels labels = show();
    const auto panel = std::make_shared<MainPanel>("都の名前", "ほがらか京", 14);
    MainPanel::Result result = "";
    panel->Show([&](const MainPanel::Result& given) { result = given; });
    EXPECT_THAT(show(), ElementsAre("", "", std::nullopt, std::nullopt));
    // The screen below keeps its size while the panel covers it.
    const int32_t width = VelmoPlugin::GetWidth();
    host.screen.SetSize(100, 100);
    EXPECT_EQ(VelmoPlugin::GetWidth(), width);
    host.dialogs.entry_result = {false, "他"};
    EXPECT_TRUE(FepPanel::Update());
    EXPECT_FALSE(FepPanel::Update());
    EXPECT_EQ(result, std::nullopt);
    EXPECT_TRUE(canvas.CheckInputGuard());
    EXPECT_EQ(show(), labels);
    EXPECT_EQ(VelmoPlugin::GetWidth(), 100);
}

}  // namespace
}  // namespace framework
