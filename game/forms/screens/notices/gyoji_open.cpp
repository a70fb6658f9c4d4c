// The town holds an annual rite for the first time: its picture is uncovered, and its effect begins.
#include "game/data/event_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/gyoji_effect_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"

namespace game {

using framework::Window;
using library::Graph;
using library::Rect;
using library::Seb;
using library::TextLayout;

namespace {

// Runs through three stages: the picture is uncovered, the text is told, and the window fades
// while the rite takes effect. OnUpdate() moves between them through Enter(), and OnDraw() reads
// the same stage and frame.
class GyojiOpen final : public Screen {
public:
    explicit GyojiOpen(GyojiData& rite) : Screen(TYPE_GYOJI_OPEN), rite_(rite) {}

private:
    enum class Stage { Uncover, Tell, Fade };
    // The first two are counted within Uncover and EFFECT_FRAME within Fade. FADE_FRAMES is the
    // length of both fades.
    static constexpr int32_t UNCOVER_FRAME = 10, TELL_FRAME = 20, EFFECT_FRAME = 10, FADE_FRAMES = 5;
    static constexpr int32_t TEXT_WIDTH = 140, TEXT_HEIGHT = 24;

    void OnInit() override {
        text_.SetSize(TEXT_WIDTH, TEXT_HEIGHT);
        text_.SetFontSize(SMALL_FONT);
        text_.SetColor(STORY_INK);
        text_.SetLineSpace(4);
        text_.SetAnchor(anchor::CENTER);
    }

    void Enter(Stage stage) {
        stage_ = stage;
        // Each stage counts from zero. Without this, Fade would begin past EFFECT_FRAME and skip
        // TakeEffect().
        frame_ = 0;
    }

    void OnUpdate() override {
        switch (stage_) {
        case Stage::Uncover:
            if (frame_ < TELL_FRAME) break;
            apdat_->PlayJingle(R::Sound::HELD);
            text_.SetText(LT("行事の開催効果により、<br><0>", LT(rite_.Effect().text_, rite_.GetValueText())));
            Enter(Stage::Tell);
            break;
        case Stage::Tell:
            text_.Frame();
            // The first tap completes text that is still running; a tap on finished text goes on
            // to Fade.
            if (Decided()) text_.IsEnd() ? Enter(Stage::Fade) : text_.Flush();
            break;
        case Stage::Fade:
            // The window has faded by frame 5, so the effect falls on an invisible window at frame
            // 10. The event follows a frame later.
            if (frame_ == EFFECT_FRAME) TakeEffect();
            if (frame_ <= EFFECT_FRAME) break;
            // TakeEffect() must have run, as it sets findNo_. Number 0 passes 1000 and number 3
            // passes 2500.
            apdat_->ExecEvent(EventData::ID_GYOJI_FINISH, rite_.name_, {rite_.findNo_ * 500 + 1000});
            Pop();
            break;
        }
    }

    // The rite gets its number and its new state before the land values are updated, so the update
    // works with the rite already held. The development points follow while the land value pass is
    // still open.
    void TakeEffect() {
        GameMap& map = apdat_->Map();
        map.BeginLandValue();
        // The rite takes the current number and leaves the next one for the rite after it.
        rite_.findNo_ = S::GyojiFindNo++;
        rite_.ChangeState(GyojiData::STATE_FINDED);
        ++S::TownDevupValue;
        S::TownDevupWait = 30;
        map.UpdateLandValue();
        apdat_->town_->UpdateDevelopPoints();
        map.EndLandValue(false);
    }

    void OnDraw(Graphics& g) override {
        DecideByAnyTap();
        const OpacityScope fade(g, stage_ == Stage::Fade ? Graph::Easing(255, 0, FADE_FRAMES, frame_, 0) : 255);
        const WindowInfo window =
            Window::Draw(g, LT(rite_.name_), {.width = 206, .height = 134, .side = 8, .header = 4, .footer = 6});
        const Rect box = window.Box;
        Seb& picture = R::Gyoji::Bg();
        Rect area = picture.GetBRect(rite_.image_);
        area.X = box.Center().X - area.Width / 2;
        area.Y = box.Y + 5;
        picture.DrawAnchor(g, area.X, area.Y, rite_.image_, BlinkFrame(), Graphics::ANCHOR_DEFAULT);

        // Enter() doesn't reset loopCounter_, so the two cheering sprites run on from Tell into
        // Fade without starting over.
        const int32_t cheer = stage_ == Stage::Uncover ? 0 : loopCounter_ - TELL_FRAME;
        DrawSprite(g, R::Event::MiniHappy2(), box.X + 12, box.Bottom() - 4, cheer);
        DrawSprite(g, R::Event::MiniHappy3(), box.Right() - 13, box.Bottom() - 4, cheer);
        if (stage_ == Stage::Uncover) {
            // The black cover clears over frames 10 to 15, which leaves the picture in plain view
            // for five frames before the text starts. Returning here keeps the text off the screen
            // until then.
            const auto cover = static_cast<uint32_t>(Graph::Easing(255, 0, FADE_FRAMES, frame_ - UNCOVER_FRAME, 0));
            return g.FillRect(area.X, area.Y, area.Width, area.Height, Rgb(0, 0, 0, cover));
        }
        // Centres the text between picture and box bottom. With those at 80 and 120, it starts at
        // 88 and has 8 pixels free on both sides.
        text_.Draw(g, box.Center().X - TEXT_WIDTH / 2, (area.Bottom() + box.Bottom() - TEXT_HEIGHT) / 2);
        if (stage_ == Stage::Tell && text_.IsEnd()) DrawPushMark(g, window);
    }

    GyojiData& rite_;
    Stage stage_ = Stage::Uncover;
    TextLayout text_{true, false};
};

}  // namespace

void screens::ShowGyojiOpen(GyojiData& rite) { AppData::GetInstance().Push(std::make_shared<GyojiOpen>(rite)); }

}  // namespace game
