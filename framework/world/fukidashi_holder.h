// Somebody who speaks in balloons ("fukidashi"), one at a time: an object of the world, or a building. A new balloon
// takes the place of the old one unless that has a higher priority; only registered kinds have one other than 0.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string_view>

#include "library/types/geometry/point.h"

namespace library {
class Seb;
}

namespace framework {

class BalloonObject;
class WorldComponent;

enum class BalloonStyles : int32_t { Normal, Up, Down, Shake };  // how a balloon moves as it appears

class FukidashiHolder {
public:
    FukidashiHolder() = default;
    virtual ~FukidashiHolder() = default;
    FukidashiHolder(const FukidashiHolder&) = delete;
    FukidashiHolder& operator=(const FukidashiHolder&) = delete;

    // A text, a picture, or a kind of VfFukidashi. It shows after `delay` frames for `length` frames, −1: for ever.
    // `color` is ARGB, and `arg` goes to the game's VfFukidashi. False: it was refused. The kind −1 ends the balloon.
    bool SetFukidashi(std::string_view text, int32_t length, int32_t delay, uint32_t color, BalloonStyles style,
                      const std::any& arg = {});
    bool SetFukidashi(const std::shared_ptr<library::Seb>& seb, int32_t sebFrame, int32_t length, int32_t delay,
                      BalloonStyles style, const std::any& arg = {});
    bool SetFukidashi(int32_t id, int32_t length, int32_t delay, const std::any& arg = {});
    bool SetFukidashi(const library::Point& offset, std::string_view text, int32_t length, int32_t delay,
                      uint32_t color, BalloonStyles style, const std::any& arg = {});
    bool SetFukidashi(const library::Point& offset, const std::shared_ptr<library::Seb>& seb, int32_t sebFrame,
                      int32_t length, int32_t delay, BalloonStyles style, const std::any& arg = {});
    bool SetFukidashi(const library::Point& offset, int32_t id, int32_t length, int32_t delay,
                      const std::any& arg = {});

    BalloonObject* FukidashiObject() const;                           // null: none, or it has ended
    void SetFukidashiObject(std::shared_ptr<BalloonObject> balloon);  // null ends the present one
    int32_t GetFukidashiId() const;                                   // −1: none; −2: it is of no kind
    bool CheckFukidashiPriority(int32_t priority) const;              // whether such a one would be shown
    void CheckFukidashiError() const;                                 // a StateError outside of a world
    virtual library::PointF GetFukidashiPosition() const = 0;         // of the balloon's tip

protected:
    virtual WorldComponent* GetFukidashiWorld() const = 0;
    virtual void OnFukidashi() {}                              // a new one
    virtual bool IsFukidashiIgnored() const { return false; }  // then all are refused
    virtual bool OnFukidashiError() { return false; }          // true: the error becomes a refusal

    bool HasFukidashi() const { return fukidashi_ != nullptr; }
    void PlaceFukidashi();  // where it belongs now

private:
    template <class Add>
    bool Replace(const library::Point& offset, int32_t id, Add add);

    std::shared_ptr<BalloonObject> fukidashi_;
    library::Point fukidashiOffset_;
};

}  // namespace framework
