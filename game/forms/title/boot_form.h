// The first screen. While the game loads, two courtiers keep a ball in the air above the progress bar; when all is
// there, the next kick sends it out of the picture and the title follows.
#pragma once

#include <array>
#include <cstdint>

#include "game/forms/parts/my_form_base.h"

namespace game {

class BootForm : public MyFormBase {
public:
    static constexpr Setting STATE_LOAD{0, "STATE_LOAD", framework::VfSoftLabel::NONE, framework::VfSoftLabel::NONE};

    BootForm() : MyFormBase(framework::FormStyles::Boot) {}
    const char* ClassName() const override { return "BootForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    bool Finish() override;
    void OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR,
                           framework::SoftButton& softM) override;

private:
    enum Side : int32_t { LEFT, RIGHT };

    // Places count from the middle of the ground between the two.
    struct Rally {
        bool inPlay = false;                  // else the left one still holds the ball
        int32_t frame = 0;                    // updates since it is so
        std::array<int32_t, 2> charaFrame{};  // by side: above 0 while he kicks
        library::PointF ballPos, ballSpeed;
    };

    void Serve();
    void MoveBall(float part);  // of an update
    void ReturnBall();
    void Kick(Side to);
    void DrawRally(library::Graphics& g, float x, float y) const;
    void DrawProgress(library::Graphics& g, int32_t center, int32_t y) const;

    Rally rally_;
    bool loadFinish_ = false;
    int32_t finishFrame_ = 0;    // counts from the last kick on
    int64_t firstDrawTime_ = 0;  // milliseconds; 0: it has not been drawn
};

}  // namespace game
