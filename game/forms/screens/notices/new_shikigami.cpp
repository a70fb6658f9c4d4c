// A shikigami joins the player: first its shadow rises, then it shows itself.
#include <algorithm>

#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/app/application.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::IApplication;
using library::Rect;

namespace {

// Two phases share frame_: the shadow first, then the revealed shikigami. Animate moves between
// them and lets the player go on, DrawPicture reads is_shadow_ and frame_, and OnRead makes the
// new state take effect once the page is read.
class NewShikigami final : public Notice {
public:
    explicit NewShikigami(MonsterData& shikigami)
        : Notice(TYPE_NEW_SHIKIGAMI, EventKind::Shikigami, "新しい式神"), shikigami_(shikigami) {
        // The base got no text, so the player is held at an empty page until Animate fills it and
        // releases the hold.
        Hold(true);
    }

private:
    static constexpr int32_t SHADOW_FRAMES = 40, CHEER_FRAME = 10;

    void Animate() override {
        if (is_shadow_ && (frame_ >= SHADOW_FRAMES || Decided())) {
            is_shadow_ = false;
            // The second phase counts from zero again. Without this, frame_ could already be 40,
            // the test for exactly CHEER_FRAME would not be met, and the page would stay held.
            frame_ = 0;
        } else if (!is_shadow_ && frame_ == CHEER_FRAME) {
            apdat_->PlayJingle(R::Sound::HAPPY);
            page_box_->SetText(LT("新しい式神<br><co=3c64c8><0></co>を<br>使役可能になりました!!", shikigami_.name_));
            Hold(false);
        }
    }

    void OnRead() override {
        // The state has to change before the list is checked, or the newcomer itself would make
        // the test for a full set fail.
        shikigami_.ChangeState(MonsterData::STATE_OPEN);
        const auto is_open = [](const MonsterData* other) { return other->state_ == MonsterData::STATE_OPEN; };
        if (std::ranges::all_of(MonsterData::GetList(MonsterData::Types::Shikigami), is_open)) {
            apdat_->ExecEvent(EventData::ID_ALL_SHIKIGAMI_GET);
        }
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect stage = Stage();
        const int32_t x = stage.Center().X, y = stage.Center().Y + 22;
        // The picture changes every second frame and runs through three: a total of 9 gives 4 % 3
        // = 1, which is picture 1 behind the shadow and 4 after the reveal.
        const int32_t glitter = IApplication::TotalFrames() / 2 % 3;
        R::Event::ShikigamiBox().DrawAnchor(g, x, stage.Center().Y, (is_shadow_ ? 0 : 3) + glitter, anchor::MIDDLE);
        if (!is_shadow_ && frame_ >= CHEER_FRAME) DrawSprite(g, R::Event::MiniHappy(), stage.X, stage.Y, frame_);

        // Clipping and scale hold until the function ends, so the box and the cheering figures are
        // drawn before them at normal size.
        const ClipScope clip(g, stage.X, stage.Y, stage.Width, stage.Height);
        const ScaleScope scale(g, 2);
        if (is_shadow_) {
            DrawMonsterBlack(g, x, y + Graph::Easing(8, 0, 35, frame_, 0), R::Monster::STAND_R, 0, shikigami_);
            DecideByAnyTap();
        } else {
            AppDraw::DrawMonster(g, x, y - Graph::Easing(6, 0, 3, frame_, 0), R::Monster::STAND_R, BlinkFrame(),
                                 &shikigami_);
        }
    }

    MonsterData& shikigami_;
    bool is_shadow_ = true;
};

}  // namespace

void screens::ShowNewShikigami(MonsterData& shikigami) { Notice::Show<NewShikigami>(shikigami); }

}  // namespace game
