// Texts of every kind on one page, to read in each language.
#include "library/app/canvas.h"
#include "library/app/screens/library_form_base.h"
#include "library/graphics/graphics.h"
#include "library/io/system/time_util.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "examples/showroom/palette.h"
#include "examples/stage/stage.h"

namespace stage {

namespace {

using library::Graphics;
using library::TextLayout;
using showroom::INK;
using showroom::PAPER;
using showroom::VERMILION;

class TextsForm : public library::LibraryFormBase {
public:
    TextsForm() : LibraryFormBase(1) {}
    const char* ClassName() const override { return "TextsForm"; }

    bool Init() override {
        LibraryFormBase::Init();
        SetSoftLabel("決定", "戻る");
        return true;
    }
    bool Update() override {
        LibraryFormBase::Update();
        return !IsPushSoftLabel("戻る", library::Canvas::KEY_SELECT) || Pop();
    }

    void Draw(Graphics& g) override {
        constexpr int64_t TIME = ((2 * 24 + 5) * 60 + 7) * 60000;
        const library::Size screen = GetScreenSize();
        const int32_t width = screen.Width / 2 - 16;
        g.FillRect(0, 0, static_cast<float>(screen.Width), static_cast<float>(screen.Height), PAPER);
        DrawWindow(g, 16, 16, screen.Width - 32, 20, LT("このゲームについて"));
        const std::string texts[] = {
            LT("<0>年<1>月<2>週", "3\t4\t2"),
            LT("ﾌﾟﾚｲ <0>時間<1>分", "12\t5"),
            LT("臨時収入 <co=000080><0></co>を入手しました", "\\500"),
            LT("『<co=008000><0></co>』が完了", "蹴鞠の会"),
            LT("フレンドが<co=254,233,1><0>人</co>増えました!", 4),
            LT("\\100 = $1というレートです"),
            library::TimeUtil::GetTimeText(TIME, false),
            library::TimeUtil::GetTimeTextUnit(TIME, true, 3, false, U' '),
            LT("画面をスクロールしながら建てる場所を選びます。建物をタッチしながら動かせば細かい調整もできます。"),
            LT("春") + "・" + LT("夏") + "・" + LT("秋") + "・" + LT("冬"),
            LT("セーブデータが破損しています。<br>復旧を試みますか？"),
            LT("ﾌﾌﾌﾌ。\nどれにします"),
        };
        for (int32_t i = 0; i < static_cast<int32_t>(std::size(texts)); ++i) {
            const auto x = static_cast<float>(12 + i % 2 * (width + 8)), y = static_cast<float>(48 + i / 2 * 28);
            TextLayout::Draw(g, library::At(texts, i), {x, y, static_cast<float>(width), 28}, INK, 2,
                             Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
        }
        const library::Canvas& canvas = library::Canvas::GetInstance();
        const auto bottom = static_cast<float>(screen.Height - 6);
        const auto draw_key = [&](const std::string& label, int32_t x, int anchor) {
            g.DrawString(library::Language::TranslateSoftLabel(label), static_cast<float>(x), bottom,
                         anchor | Graphics::ANCHOR_BOTTOM, VERMILION);
        };
        draw_key(canvas.GetSoftLabelL().value_or(""), 12, Graphics::ANCHOR_LEFT);
        draw_key(canvas.GetSoftLabelR().value_or(""), screen.Width - 12, Graphics::ANCHOR_RIGHT);
    }
};

}  // namespace

std::shared_ptr<library::FormBase> MakeTexts() { return std::make_shared<TextsForm>(); }

}  // namespace stage
