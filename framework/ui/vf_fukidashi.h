// Speech balloons: the kinds that a game has, and the making of one, for this frame or for a while in the world. A
// game registers its kinds at its start, and derives a class to decorate them (Types::Fukidashi).
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "framework/world/balloon_object.h"
#include "library/media/balloon.h"

namespace framework {

class WorldComponent;

class VfFukidashi {
public:
    using Colors = library::Balloon::Colors;
    using Styles = BalloonObject::Styles;

    // A kind: a text, a picture, or neither, and then the hook fills it.
    struct FukidashiData {
        int32_t Id = 0;
        std::optional<std::string> Text;
        Colors Color = library::Balloon::Blue;
        std::shared_ptr<library::Seb> Seb;
        int32_t Frame = 0;
        int32_t Priority = 0;  // it takes the place of a speaker's balloon whose priority is no higher
        Styles Style = Styles::Normal;
    };

    virtual ~VfFukidashi() = default;
    static void InitClass();  // no kinds yet
    static VfFukidashi& GetInstance();

    // --- Kinds; their ids count from 0 ------------------------------------------------------------------------

    static int32_t Regist(std::string_view text, Colors color, Styles style, int32_t priority);
    static int32_t Regist(std::shared_ptr<library::Seb> seb, int32_t frame, Styles style, int32_t priority);
    static int32_t Regist(Styles style, int32_t priority);
    static int32_t GetSize();
    static const FukidashiData& GetData(int32_t id);        // a RangeError: there is no such kind
    static std::optional<std::string> GetText(int32_t id);  // none: the same, or it has no text

    // --- Balloons; `arg` goes to the hook ---------------------------------------------------------------------

    // Draws one now, above the point and its H. `time` is the frame of its style's movement.
    static library::Balloon Show(library::Graphics& g, const library::Point& at, std::string_view text, Colors color,
                                 Styles style, int32_t time = 0, const std::any& arg = {});
    static library::Balloon Show(library::Graphics& g, const library::Point& at, std::shared_ptr<library::Seb> seb,
                                 int32_t sebFrame, Styles style, int32_t time = 0, const std::any& arg = {});
    static library::Balloon Show(library::Graphics& g, const library::Point& at, int32_t id, int32_t time = 0,
                                 const std::any& arg = {});

    // Gives one to the world, which shows it for `length` frames (−1: until it is disposed) after `delay` frames.
    static std::shared_ptr<BalloonObject> Add(WorldComponent& world, std::string_view text, int32_t length,
                                              int32_t delay, Colors color, Styles style, const std::any& arg = {});
    static std::shared_ptr<BalloonObject> Add(WorldComponent& world, std::shared_ptr<library::Seb> seb,
                                              int32_t sebFrame, int32_t length, int32_t delay, Styles style,
                                              const std::any& arg = {});
    static std::shared_ptr<BalloonObject> Add(WorldComponent& world, int32_t id, int32_t length, int32_t delay,
                                              const std::any& arg = {});

    // A strip beside a speaker, for one line.
    static void ShowSideFukidashi(library::Graphics& g, int32_t x, int32_t y, int32_t width, std::string_view text);
    static void SetBorder(float left, float right, float top, float bottom);  // of the screen; NaN: none

    // For every balloon, before it is shown. `id` is −1 unless a kind is added to the world.
    virtual void OnMakeBalloon(library::Balloon& /*balloon*/, int32_t /*id*/, const std::any& /*arg*/) {}
};

}  // namespace framework
