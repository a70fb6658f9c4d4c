// A small moving part of a building's picture: a flag, a sign, somebody at the counter. The frame sets of a model
// hold the templates, and each building has copies of its own.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "framework/map/depth_layer.h"
#include "library/types/geometry/point.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

class VfBuilding;

class ChipObject {
public:
    enum class Layers : uint8_t { Normal, Back, Front };

    // One step of what an object does. An `index` is a place in the building's Objects.
    class Task {
    public:
        enum : int32_t {
            ID_WAIT,
            ID_SEB,
            ID_FRAME,
            ID_SHOW,
            ID_RESET,
            ID_ALPHA,
            ID_RESET_ALL,
            ID_PARAMETER,
            ID_OBJECT_SEB,
            ID_OBJECT_FRAME,
            ID_OBJECT_SHOW,
            ID_OBJECT_RESET,
            ID_OBJECT_ALPHA,
            ID_OFFSET,
            ID_OBJECT_OFFSET,
        };

        explicit Task(std::vector<int32_t> param) : param_(std::move(param)) {}

        static Task Wait(int32_t wait);
        static Task SetSeb(int32_t seb);
        static Task SetFrame(int32_t frame);
        static Task SetShow(bool show);
        static Task Reset();  // drops the tasks behind it
        static Task SetAlpha(int32_t alpha, int32_t length);
        static Task ResetAll();
        static Task SetParameter(std::string key, int32_t value);
        static Task SetObjectSeb(int32_t index, int32_t seb);
        static Task SetObjectFrame(int32_t index, int32_t frame);
        static Task SetObjectShow(int32_t index, bool show);
        static Task ObjectReset(int32_t index);
        static Task SetObjectAlpha(int32_t index, int32_t alpha, int32_t length);
        static Task SetOffset(int32_t x, int32_t y, int32_t h);
        static Task SetObjectOffset(int32_t index, int32_t x, int32_t y, int32_t h);

        std::optional<std::string> key_;
        int32_t frame_ = 0;           // updates spent on it
        std::vector<int32_t> param_;  // its id, then its arguments
    };

    const ChipObject* original_ = nullptr;  // the template, which lives as long as its model
    VfBuilding* building_ = nullptr;

    int32_t Id = 0;
    int32_t Seb = -1;    // the number of its sprite set; −1: that of the model
    int32_t Frame = -1;  // while it does not play
    bool Show = true;
    Layers Layer = Layers::Normal;
    bool Play = false;
    int32_t PlayEnd = -1;  // −1: the last frame of the set
    int32_t PlayWait = 0;  // each frame stays this much longer
    int32_t Alpha = 255;
    library::Point Offset;
    bool KeepFlip = false;

    int32_t InitialSeb() const { return original_ ? original_->Seb : -1; }
    int32_t InitialFrame() const { return original_ ? original_->Frame : -1; }
    int32_t PlayFrame() const;  // all objects play in step with the application's frames
    DepthLayer GetDepthLayer() const { return Layer == Layers::Front ? DepthLayer::Top : DepthLayer::Normal; }
    float GetDepthOffset() const { return Layer == Layers::Back ? -0.2f : 0; }

    ChipObject Clone() const;  // its look alone
    void Reset();              // as the template, without tasks

    void AddTask(Task task) { task_.push_back(std::move(task)); }
    int32_t GetTaskCount() const { return static_cast<int32_t>(task_.size()); }
    void Update() {
        if (!task_.empty()) RunTasks();
    }

    void Load(library::InputStream& stream);  // a template in "chip.sys"
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

private:
    void RunTasks();
    std::optional<int32_t> Run(Task& task);

    std::vector<Task> task_;
};

}  // namespace framework
