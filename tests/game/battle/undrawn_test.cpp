// The rules do not depend on the frames that are drawn: a slow device, or a hidden window, plays the same game.
#include <sstream>

#include "engine/host.h"
#include "framework/core/vf_util.h"
#include "tests/game/battle/raided_town.h"
#include "tests/support/kept_saves.h"

namespace game {
namespace {

class Undrawn : public RaidedTown {
protected:
    // Everybody's place and doing, what stands, and the next draw of chance.
    static std::string DescribeTown() {
        std::ostringstream text;
        for (const Human* const h : AllWalkers()) {
            text << h->Position.X << ',' << h->Position.Y << ' ' << h->state_ << ' '
                 << (h->task_->First() ? h->task_->FirstId().Name() : "") << ' '
                 << (h->fighter_ ? h->fighter_->life_ : 0) << '\n';
        }
        for (const Building* const b : Map().AllBuildings()) text << b->life_ << ' ' << b->WorkingTime << '\n';
        text << S::Money << ' ' << S::Point << ' ' << S::MagicPoint << ' ' << S::MagicPointGague << ' '
             << HotelTime::Time() << ' ' << framework::VfUtil::Random(1'000'000) << '\n';
        return text.str();
    }

    // `draws`: each tick, else none.
    std::string Run(int32_t ticks, bool draws, const std::function<void()>& begin) {
        begin();
        RaidDefender defender;
        for (int32_t i = 0; i < ticks; ++i) {
            if (App().IsBattleScene()) defender.Act();
            Ticks();
            if (draws) Draw();
        }
        return DescribeTown();
    }
};

TEST_F(Undrawn, ARaidIsTheSame) {
    const auto begin = [this] {
        Found();
        engine::GetHost().chance_sources = 0;  // those who defend shuffle their places with one each
        RaidDefender::TrainFor(6);
        StartTraining(6);
    };
    const std::string drawn = Run(1500, true, begin);
    EXPECT_EQ(Run(1500, false, begin), drawn);
}

TEST_F(Undrawn, SoIsTheLifeOfALargeTown) {
    const auto begin = [this] {
        LoadKeptSave(*this, KeptSave::TwelfthYear);
        framework::VfUtil::SetRandomSeed(1);
        BuildNear(ChipModel::ID_CHAYA);
    };
    const std::string drawn = Run(500, true, begin);
    EXPECT_EQ(Run(500, false, begin), drawn);
}

}  // namespace
}  // namespace game
