// The world in a save: camera and border, then the objects class by class.
#include <algorithm>

#include "framework/core/class_table.h"
#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "framework/world/world_component.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::FormatError;
using library::InputStream;
using library::OutputStream;
using library::StateError;
using library::StreamUtil;

namespace {

using Objects = ClassTable<WorldObject>;
using Movers = ClassTable<MapObject, VfMap*>;

// Objects of exactly one dynamic class. A derived class gets a group of its own, because the name
// is written once for the group and has to recreate each object in it.
struct Group {
    const std::type_info* type;
    std::vector<const WorldObject*> objects;
};

// A save that could not be read again is not written.
std::string GetSavedName(const Group& group) {
    std::string name = Objects::GetName(*group.type);
    if (name.empty()) name = Movers::GetName(*group.type);
    if (name.empty()) throw StateError("no class for saves: " + group.objects.front()->ToString());
    return name;
}

// The object table is asked before the movers' one, in the same order as in GetSavedName. `map` is
// null until a map has been read, and only movers are given it.
std::shared_ptr<WorldObject> Create(const std::string& name, VfMap* map) {
    if (std::shared_ptr<WorldObject> obj = Objects::Create(name)) return obj;
    if (std::shared_ptr<WorldObject> mover = Movers::Create(name, map)) return mover;
    throw FormatError("unknown type: " + name);
}

}  // namespace

void WorldComponent::Serialize(OutputStream& stream) const {
    // A record holds no wake time, so sleepers are woken first and can settle their missed turns
    // in OnWake before their fields are written.
    WakeAll();
    Camera.Serialize(stream);
    StreamUtil::WriteLong(stream, nextObjectId_);
    for (const float side : {border_.left, border_.top, border_.right, border_.bottom})
        StreamUtil::WriteFloat(stream, side);
    StreamUtil::WriteInt(stream, ZScale);
    StreamUtil::WritePoint(stream, cursor_);

    // Groups stand in the order in which their classes first appear: objects of classes P, Q, P
    // give P with two and Q with one. A load therefore links P, P, Q, and the order across classes
    // is not kept.
    std::vector<Group> groups;
    for (const WorldObject* const obj : objects_) {
        if (!obj->Check(WorldObject::Flags::Serialize)) continue;
        const auto group = std::ranges::find_if(groups, [&](const Group& g) { return *g.type == typeid(*obj); });
        if (group == groups.end()) groups.push_back({&typeid(*obj), {obj}});
        else group->objects.push_back(obj);
    }
    StreamUtil::WriteInt(stream, static_cast<int32_t>(groups.size()));
    for (const Group& group : groups) {
        StreamUtil::WriteString(stream, GetSavedName(group));
        StreamUtil::WriteInt(stream, static_cast<int32_t>(group.objects.size()));
        for (const WorldObject* const obj : group.objects) obj->Serialize(stream);
    }
}

void WorldComponent::Deserialize(InputStream& stream) {
    Camera.Deserialize(stream);
    nextObjectId_ = StreamUtil::ReadLong(stream);
    for (float* const side : {&border_.left, &border_.top, &border_.right, &border_.bottom}) {
        *side = StreamUtil::ReadFloat(stream);
    }
    ZScale = StreamUtil::ReadInt(stream);
    cursor_ = StreamUtil::ReadPoint(stream);

    DropAll();
    VfMap* map = nullptr;
    for (int32_t groups = StreamUtil::ReadCount(stream, 8); groups > 0; --groups) {
        const std::string name = StreamUtil::ReadString(stream).value_or("");
        for (int32_t left = StreamUtil::ReadCount(stream, 1); left > 0; --left) {
            const std::shared_ptr<WorldObject> obj = Create(name, map);
            // The world is set before the record is read, so a class can reach it while loading.
            // Link comes after, since the id arrives only with the record.
            obj->World = this;
            obj->Deserialize(stream);
            Link(obj);
            if (auto* const read_map = dynamic_cast<VfMap*>(obj.get())) map = read_map;
        }
    }
    // The saved list may hold objects that were disposed in that tick, and their records carry the
    // mark.
    RemoveDisposedObjects();
}

}  // namespace framework
