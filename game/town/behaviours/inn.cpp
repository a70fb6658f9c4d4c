/*
 * Keeps the list of guests and counts the rooms they take, together with one for an invited guest.
 * The list holds references that can become null when a person is gone, so each count and copy
 * skips the empty ones. Saves hold the guests' ids, which are turned back into people at the end
 * of loading.
 */
#include "game/town/behaviours/inn.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"

namespace game {

Inn::Definition Inn::GetDefinition() const { return Models({ChipModel::ID_INN1, ChipModel::ID_INN2}); }

std::vector<Human*> Inn::GetGuests() const {
    std::vector<Human*> guests;
    for (Human* const guest : humans_) {
        if (guest) guests.push_back(guest);
    }
    return guests;
}

void Inn::AddGuest(Human& guest) {
    // Taking the guest out first prevents a double entry; somebody added again moves to the end of
    // the order.
    RemoveGuest(guest);
    humans_.emplace_back(&guest);
}

void Inn::RemoveGuest(const Human& guest) {
    // Empty references are swept out on this occasion too.
    std::erase_if(humans_, [&](const Human* h) { return !h || h == &guest; });
}

int32_t Inn::GetStayNum() const {
    const auto guests = std::ranges::count_if(humans_, [](const Human* h) { return h != nullptr; });
    // The expected guest counts as one room: two guests and an open invitation make 3.
    return static_cast<int32_t>(guests) + (inviteQuestId_ != -1);
}

int32_t Inn::GetStayMax() const { return library::At(GetBuilding().Model()->data_, 0); }

void Inn::Reset() {
    humans_.clear();
    inviteQuestId_ = -1;
    reserveFrame_ = 0;
}

// A lantern hangs out for each guest who has checked in.
void Inn::Render(library::Graphics& g, framework::VfMapChip& mc, library::Point /*pos*/, int32_t /*frame*/) {
    if (AppData::GetInstance().IsBattleScene()) return;
    const auto lanterns = std::ranges::count_if(
        humans_, [](const Human* h) { return h && h->checkIn_ && h->Check(Human::FLAG_CHECKIN); });
    const library::PointF center = mc.GetCenter();
    g.SetDepth(mc.GetDepth(framework::DepthLayer::Top));
    // The number of lanterns serves as the frame of the picture, so the picture set needs one for
    // each possible count, 0 included.
    R::Game::InnMark().Draw(g, center.X, center.Y - 18, static_cast<int32_t>(lanterns), -1);
}

void Inn::Serialize(library::OutputStream& stream) {
    const std::vector<Human*> guests = GetGuests();
    // The count comes from the filtered list, not from humans_, so it matches the ids that follow
    // even if some references are empty.
    WriteInts(stream, {static_cast<int32_t>(guests.size())});
    for (const Human* const guest : guests) library::StreamUtil::WriteLong(stream, guest->Id);
    WriteInts(stream, {inviteQuestId_});
}

void Inn::Deserialize(library::InputStream& stream) {
    using library::StreamUtil;
    std::vector<int64_t> ids(StreamUtil::ReadCount(stream, sizeof(int64_t)));
    for (int64_t& id : ids) id = StreamUtil::ReadLong(stream);
    ReadInts(stream, {&inviteQuestId_});
    // The ids wait here until the people can be looked up in the world. The step holds a live
    // reference to the building and fetches the Inn anew, so it does not depend on this object
    // still being there.
    StreamUtil::AddFinalDeserialize([building = framework::LiveRef(&GetBuilding()), ids = std::move(ids)] {
        if (!building) return;  // the load has failed
        for (const int64_t id : ids) {
            Human* const guest = library::Deref(building->Map()->World).GetObject<Human>(id);
            // An id without a person is passed over; the rest come back in their saved order.
            if (guest) building->GetExtension<Inn>()->AddGuest(*guest);
        }
    });
}

}  // namespace game
