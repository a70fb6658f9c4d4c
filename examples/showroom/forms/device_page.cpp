// What the device does for the game: questions, notes, text entry and pictures for the album.

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/host.h"
#include "engine/gpu/picture_codec.h"
#include "framework/service/main_panel.h"
#include "library/native/velmo_plugin.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::FepPanel;
using library::VelmoPlugin;

// Draws a column of buttons and, on a press inside one, runs the member function paired with it,
// which leaves its outcome in the string shown beside that button. Update and Draw both take their
// rectangles from ButtonBox, so what is drawn is what is hit. Dialogs put the number returned by
// ShowDialog through DescribeAnswer at once, while the name entry writes its answer later from a
// callback. As long as a panel is current, presses do not reach the buttons.
std::string DescribeAnswer(int32_t code) {
    // Only 1, 2 and 4 have words of their own; 0 and every other number read as the last one.
    const char* const meaning = code == 1 ? "了解" : code == 2 ? "中止" : code == 4 ? "はい" : "いいえ";
    return std::to_string(code) + "  " + meaning;
}

std::string SaveScreenshot() {
    engine::Host& host = engine::GetHost();
    const int width = host.screen->Width(), height = host.screen->Height();
    const std::vector<uint8_t> upwards = host.gpu->ReadPixels(0, {0, 0, width, height});
    engine::Pixels picture = {width, height, {}};
    const auto row = static_cast<std::ptrdiff_t>(width) * 4;
    // Whole rows are copied from the end to the front, which turns the picture over without
    // mirroring it. At 2 by 3 pixels a row is 8 bytes: bytes 16 to 23 go first, then 8 to 15, then
    // 0 to 7. The buffer must hold whole rows, or the loop would step past its beginning.
    for (auto end = upwards.end(); end != upwards.begin(); end -= row) {
        picture.rgba.insert(picture.rgba.end(), end - row, end);
    }
    std::string name;
    return VelmoPlugin::SaveToSd("miyako-{date}.png", engine::EncodePng(picture), &name) ? name : "保存できません";
}

class DevicePage : public Page {
public:
    DevicePage() { VelmoPlugin::Init(nullptr, 0, false); }
    ~DevicePage() override { library::Canvas::Release(); }

    void Update(const Pointer& pointer) override {
        // Comes before the early return, so that an open panel is also served in frames without a
        // press.
        FepPanel::Update();
        if (!pointer.pressed || FepPanel::Current()) return;
        for (std::size_t i = 0; i < ACTIONS.size(); ++i) {
            const Box box = ButtonBox(i);
            if (pointer.x >= box.x && pointer.y >= box.y && pointer.x < box.x + box.width &&
                pointer.y < box.y + box.height) {
                (this->*ACTIONS[i].run)(answers_[i]);
            }
        }
    }

    void Draw(Sheet& sheet, Box) override {
        sheet.Label("たずねる  Tap to ask the device", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < ACTIONS.size(); ++i) {
            const Box box = ButtonBox(i);
            sheet.Card(box, WOOD_LIGHT, WOOD_PALE, WOOD_DARK);
            sheet.LabelCentred(ACTIONS[i].title, box, INK);
            sheet.Label(answers_[i].empty() ? "−" : answers_[i], box.x + box.width + 12, box.y + 5, HEATHER);
        }
    }

private:
    void AskYesOrNo(std::string& answer) {
        answer = DescribeAnswer(VelmoPlugin::ShowDialog(3, "確認", "この場所に都を開きますか？", ""));
    }
    void AskThreeWays(std::string& answer) {
        answer = DescribeAnswer(VelmoPlugin::ShowDialog(4, "保存", "遊んだところまでを保存して\nゲームを終了しますか？",
                                                        "保存する,しない,中止"));
    }
    void Tell(std::string& answer) {
        answer = DescribeAnswer(VelmoPlugin::ShowDialog(0, "お知らせ", "都に新しい住人がやって来ました。", ""));
    }
    void ShowNote(std::string& answer) {
        VelmoPlugin::ShowToast("オートセーブしました", 0);
        answer = "オートセーブしました";
    }
    void AskName(std::string& answer) {
        const auto panel = std::make_shared<framework::MainPanel>("都の名前", "ほがらか京", 14);
        // The reference leads into answers_, so the page must still exist when the callback runs.
        // A result without a value is shown as "戻る".
        panel->Show([&answer](const framework::MainPanel::Result& name) { answer = name.value_or("戻る"); });
    }
    void TakePicture(std::string& answer) { answer = SaveScreenshot(); }

    struct Action {
        const char* title;
        void (DevicePage::*run)(std::string& answer);
    };
    // The position here is also the index into answers_ and the place on the screen; a new entry
    // makes answers_ grow by itself.
    static constexpr std::array ACTIONS = {
        Action{"はい・いいえ Yes or no", &DevicePage::AskYesOrNo},
        Action{"三つの答え Three ways", &DevicePage::AskThreeWays},
        Action{"お知らせ Message", &DevicePage::Tell},
        Action{"ひとこと Note", &DevicePage::ShowNote},
        Action{"都の名前 Name", &DevicePage::AskName},
        Action{"写真 Picture", &DevicePage::TakePicture},
    };

    // Steps of 25 with a height of 21 leave 4 between buttons: number 2 reaches from 74 to 95, and
    // the last of the six ends at 170.
    static Box ButtonBox(std::size_t i) { return {10, 24 + 25 * static_cast<float>(i), 150, 21}; }

    std::array<std::string, ACTIONS.size()> answers_;
};

}  // namespace

std::unique_ptr<Page> MakeDevicePage() { return std::make_unique<DevicePage>(); }

}  // namespace showroom
