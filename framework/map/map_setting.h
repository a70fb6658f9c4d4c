// What all maps of a folder have in common: its file "setting.sys".
#pragma once

#include <cstdint>

#include "framework/map/depth_layer.h"
#include "framework/map/view_mode.h"

namespace library {
class InputStream;
class JarInflater;
class OutputStream;
}  // namespace library

namespace framework {

class MapSetting {
public:
    DepthModes DepthMode = DepthModes::Plain;
    framework::ViewMode ViewMode;  // without steps until it is loaded
    int32_t IgnoreDepth = 0;       // a depth marker of this value marks nothing
    int32_t QStriahgt = 4;         // steps between the places of a queue that names no distance
    int32_t QMeandering = 4;

    void Load(const library::JarInflater& jar);
    void Load(library::InputStream& stream);  // behind the file's version

    // In the save of a map; without the queues' distances.
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

}  // namespace framework
