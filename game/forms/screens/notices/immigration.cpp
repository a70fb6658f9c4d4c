// A newcomer walks in with a pack horse, moves onto a vacant plot and pays for it.
#include <algorithm>
#include <optional>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"

namespace game {

using library::Rect;

namespace {

// Takes two reads: the first moves the newcomer in and learns the fee, the second collects it.
// Whether fee_ is set tells the two apart, for the drawing as well.
class Immigration final : public Notice {
public:
    explicit Immigration(Character& newcomer)
        : Notice(TYPE_IMMIGRATION, EventKind::Immigrant, "イベント"), newcomer_(newcomer) {}

private:
    static constexpr int32_t STEPS_PER_PIXEL = 100;

    void OnInit() override {
        page_box_->SetText(LT("<co=3c64c8><0></co>さんが入居<br>住民数が <1>人になりました!!",
                              Words(newcomer_.name_, CountResidents())));
        newcomer_.payImmigrant_ = true;  // nobody pays twice
    }

    // With him. Who came by a request may have lived here without a home.
    int32_t CountResidents() const {
        // The page is worded before the move, so 12 residents and a newcomer read as 13. Somebody
        // already counted as immigrated adds nobody.
        return apdat_->GetResidentsNum() + (newcomer_.state_ == Character::STATE_IMMIGRATED ? 0 : 1);
    }

    // way_ is in hundredths of a pixel. The walk covers a full pixel a frame until 500 are left,
    // then slows: 400 left gives a step of 80, and below 50 the step stays at 10. It stops at
    // exactly 0.
    void Animate() override { way_ = std::max(way_ - std::clamp(way_ / 5, 10, 100), 0); }

    void OnRead() override { fee_ ? Pay(*fee_) : MoveIn(); }

    // Without a vacant plot the base ends the page, and no fee is set or paid.
    void MoveIn() {
        // An earlier notice may have taken the last plot.
        if (apdat_->Map().BuildingsOf(ChipModel::ID_IMMIGRANT).empty()) return Notice::OnRead();
        // The fee comes from the home, so it is known only after the newcomer has been given one.
        fee_ = library::Deref(apdat_->ImmigrationResidents(newcomer_)->home_.get()).GetImmigrantFee();
        // A read during the walk puts the newcomer at the goal at once.
        way_ = frame_ = 0;
        // DrawFee() writes into this area from now on, so the old text has to go.
        page_box_->SetText("");
        apdat_->PlaySe(R::Sound::MONEY_NYUUKIN);
    }

    void Pay(int32_t fee) {
        apdat_->AddMoney(fee, AppData::REPORT_ETC);
        apdat_->TryExecEvent(EventData::ID_FIRST_IMMIGRATION, newcomer_.name_);
        // The record is raised only as the notice closes. DrawFee() therefore still compares with
        // the old one and can show the mark as long as the page is up.
        if (fee > S::ImmigrantBest) S::ImmigrantBest = fee;
        if (newcomer_.Check(Character::FLAG_VELMO)) apdat_->TryExecEvent(EventData::ID_ENDING);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        DrawArrival(g);
        if (fee_) DrawFee(g, *fee_);
    }

    void DrawArrival(Graphics& g) const {
        const Rect stage = Stage();
        const ClipScope clip(g, stage.X, stage.Y, stage.Width, stage.Height);
        // Starts 70 pixels right of the middle and ends 10 right of it. The horse keeps 32 pixels
        // behind.
        const int32_t x = stage.Center().X + 10 + way_ / STEPS_PER_PIXEL, y = stage.Bottom() - 6;
        DrawSprite(g, R::Event::Daba(), x + 32, y, way_ > 0 ? loopCounter_ / 4 : 0);
        DrawPerson(g, newcomer_, way_ > 0 ? Pose::Walking : Pose::Standing, x, y);
        DrawPerson(g, Character::Advisor(), Pose::FacingRight, stage.Center().X - 40, y);
        if (fee_) {
            DrawSprite(g, R::Com::GoldBag(), x - 18, y);
            DrawSpeech(g, "どうぞ", x, y, 32);
        } else if (frame_ > 10 && frame_ < 40) {
            DrawSpeech(g, "よろしく", x, y, 32);
        }
    }

    void DrawFee(Graphics& g, int32_t fee) const {
        const Rect area = page_box_->TextArea;
        const int32_t middle = area.Center().X, half = 64, y = area.Center().Y - 9;
        R::Com::Fukidashi2().DrawHorizontalLayer(g, middle - half, y - 9, 2 * half, 0, 0);
        const Pen pen(g, STORY_INK);
        pen.Left("入居金", middle - half + 10, y - 6, half - 10);
        pen.Money(fee, middle + half - 10, y - 6, half - 14);
        // The first fee ever has no record to beat, so it gets no mark.
        if (S::ImmigrantBest > 0 && fee > S::ImmigrantBest) R::Com::Best().Draw(g, middle + half - 6, y - 12);
        pen.Center("を受け取りました!!", middle, y + 14, area.Width);
    }

    Character& newcomer_;
    int32_t way_ = 60 * STEPS_PER_PIXEL;  // that is left to walk
    std::optional<int32_t> fee_;          // once the house stands
};

}  // namespace

void screens::ShowImmigration(Character& newcomer) { Notice::Show<Immigration>(newcomer); }

}  // namespace game
