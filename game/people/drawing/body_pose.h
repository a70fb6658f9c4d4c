// How a walker looks in this frame, and the pieces that its picture is drawn with.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"

namespace library {
class Graphics;
class Task;
}  // namespace library

namespace game {

class Human;
class VehicleData;

struct BodyPose {
    static BodyPose Of(const Human& human);

    float Row() const { return at.Y - at.H - floor; }  // of its feet, in the picture of the world

    library::PointF at;  // with what its task and blows shift it by
    float floor = 0;     // height of what it stands or flies on
    int32_t seb = 0;     // of R::Body, or of R::Monster for those without a character
    int32_t frame = 0;
    int32_t face = 0;  // of FaceFlag
};

// --- mount_scenes.cpp ---------------------------------------------------------------------------------------

int32_t GetWingFrame(const VehicleData& mount, int32_t seb, int32_t ticks);
void DrawFlyersShadow(library::Graphics& g, const VehicleData& mount, float x, float y, int32_t height);
// Buying a mount, getting on or getting off. False: the task is none of these.
bool DrawMountScene(library::Graphics& g, const Human& rider, const BodyPose& pose, const library::Task& task);

}  // namespace game
