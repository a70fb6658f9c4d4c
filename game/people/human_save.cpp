// A walker in a saved game. One list of fields serves writing and reading, so that the two cannot drift apart.
#include <algorithm>
#include <limits>

#include "framework/world/world_component.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/town/map/game_map.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::At;
using library::Deref;
using library::InputStream;
using library::OutputStream;
using library::PointF;
using library::StreamUtil;

namespace {

// In a save older than version 21 the traveller's list ends after inviteSatisfaction_, so the
// reader must stop there or it would take the next data for gauge fields.
constexpr int32_t VERSION_WITH_REPEATER_GAUGE = 21;
// Writer and reader must pass the same width, or the counts of the small records are misread.
constexpr int32_t COUNT_BYTES = 4;

// The small records are stored as arrays of numbers, with a count of −1 where there is none.
using StoredInts = std::optional<std::vector<int32_t>>;

// An empty list is stored as no record at all. Reading clears the target first, so it comes back
// empty.
StoredInts ToStored(const std::vector<int32_t>& gadget) { return gadget.empty() ? StoredInts() : gadget; }
// The value goes second, after a fixed 0, and FromStored takes it from index 1. A harvest of 7 is
// stored as {0, 7}, and one of 0 as {0, 0}, which stays distinct from having none.
StoredInts ToStored(const std::optional<int32_t>& harvest) {
    return harvest ? StoredInts({0, *harvest}) : StoredInts();
}
StoredInts ToStored(const std::optional<Human::MassPurchase>& purchase) {
    return purchase ? StoredInts({purchase->frame, purchase->charge}) : StoredInts();
}
// Here too a fixed 0 leads, so the four real values sit at indices 1 to 4. Both functions must
// keep that order.
StoredInts ToStored(const std::optional<Human::DelayedPayment>& due) {
    return due ? StoredInts({0, due->wait, due->modelId, due->xi, due->yi}) : StoredInts();
}

void FromStored(const std::vector<int32_t>& ints, std::vector<int32_t>& gadget) { gadget = ints; }
void FromStored(const std::vector<int32_t>& ints, std::optional<int32_t>& harvest) { harvest = At(ints, 1); }
void FromStored(const std::vector<int32_t>& ints, std::optional<Human::MassPurchase>& purchase) {
    purchase = {At(ints, 0), At(ints, 1)};
}
void FromStored(const std::vector<int32_t>& ints, std::optional<Human::DelayedPayment>& due) {
    due = {At(ints, 1), At(ints, 2), At(ints, 3), At(ints, 4)};
}

// Writer and reader offer the same calls under the same names, so the field lists below can be
// templates that take either. A new kind of field needs a Write here and a matching Read there.
class WalkerWriter {
public:
    WalkerWriter(OutputStream& stream, const GameMap& map) : stream_(stream), map_(map) {}

    bool HasRepeaterGauge() const { return true; }
    void Byte(int32_t value) { StreamUtil::WriteByte(stream_, value); }
    // The field has 32 bits but the file keeps 16. Clamping stores 40000 as 32767, where plain
    // truncation would turn it into a negative number.
    void Short(int32_t value) {
        using Limits = std::numeric_limits<int16_t>;
        StreamUtil::WriteShort(stream_, std::clamp<int32_t>(value, Limits::min(), Limits::max()));
    }
    void Ints(const auto& record) { StreamUtil::WriteArray(stream_, ToStored(record), COUNT_BYTES); }
    // A fold over the comma operator runs strictly from left to right, so the fields reach the
    // stream in the order of the arguments.
    void operator()(const auto&... fields) { (Write(fields), ...); }

private:
    // Numbers, flags and enums come through here by their own type, and the reader asks for the
    // same type back. Changing the type of a field in Human can therefore change the format.
    template <class T>
    requires std::is_scalar_v<T>
    void Write(T value) { StreamUtil::WriteObject(stream_, value); }
    void Write(const PointF& point) { StreamUtil::WritePointF(stream_, point); }
    void Write(const PositionTrail& trail) { trail.Serialize(stream_); }
    // A pointer means nothing in the next session, so the building's index on the map is stored,
    // with −1 for none.
    void Write(const Human::BuildingRef& building) { Write(building ? map_.IndexOf(building.get()) : -1); }
    void Write(const std::vector<Human::VisitLog>& log) {
        Write(static_cast<int32_t>(log.size()));
        for (const Human::VisitLog& visit : log) (*this)(visit.modelId_, visit.time_);
    }
    // Empty references are skipped, and the count must skip them too: for {A, none, B} it is 2,
    // followed by two ids. A count of 3 would make the reader swallow whatever comes next.
    void Write(const std::vector<Human::HumanRef>& passengers) {
        Write(static_cast<int32_t>(std::ranges::count_if(passengers, &Human::HumanRef::get)));
        for (const Human* const passenger : passengers) {
            if (passenger) Write(passenger->Id);
        }
    }

    OutputStream& stream_;
    const GameMap& map_;
};

// Links to buildings and people are made when the whole world has been read.
class WalkerReader {
public:
    WalkerReader(InputStream& stream, Human& human) : stream_(stream), human_(human) {}

    bool HasRepeaterGauge() const { return S::SavedataVersion >= VERSION_WITH_REPEATER_GAUGE; }
    void Byte(int32_t& value) { value = StreamUtil::ReadByte(stream_); }
    void Short(int32_t& value) { value = StreamUtil::ReadShort(stream_); }
    // The record is reset first, so that one missing from the save also clears what the walker
    // held before.
    void Ints(auto& record) {
        record = {};
        if (const auto ints = StreamUtil::ReadArray<StoredInts>(stream_, COUNT_BYTES)) FromStored(*ints, record);
    }
    void operator()(auto&... fields) { (Read(fields), ...); }

private:
    template <class T>
    requires std::is_scalar_v<T>
    void Read(T& value) { value = StreamUtil::ReadObject<T>(stream_); }
    void Read(PointF& point) { point = StreamUtil::ReadPointF(stream_); }
    void Read(PositionTrail& trail) { trail.Deserialize(stream_); }
    // The index is read at once to keep the stream in step, but the pointer stays null until the
    // link runs. Code that runs during loading must not expect visit_ or home_ to be set.
    void Read(Human::BuildingRef& building) {
        const int32_t index = StreamUtil::ReadInt(stream_);
        building = nullptr;
        if (index == -1) return;
        AfterLoading([&building, index](const Human& human) { building = human.map_->GetBuilding(index).get(); });
    }
    void Read(std::vector<Human::VisitLog>& log) {
        log.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream_, sizeof(int32_t) + sizeof(int64_t))));
        for (Human::VisitLog& visit : log) (*this)(visit.modelId_, visit.time_);
    }
    // The id is read in the lambda's capture, that is now, while the search for the person waits
    // until later. An id that finds nobody is dropped, so the list may end up shorter than the
    // stored count.
    void Read(std::vector<Human::HumanRef>& passengers) {
        passengers.clear();
        for (int32_t left = StreamUtil::ReadCount(stream_, sizeof(int64_t)); left > 0; --left) {
            AfterLoading([&passengers, id = StreamUtil::ReadLong(stream_)](const Human& cart) {
                if (Human* const passenger = Deref(cart.World).GetObject<Human>(id)) passengers.emplace_back(passenger);
            });
        }
    }
    // The links hold references into the human's own fields. The captured shared pointer keeps the
    // human alive until they have run, and shared_from_this requires that a shared pointer already
    // owns it.
    void AfterLoading(auto link) {
        StreamUtil::AddFinalDeserialize([link, &human = human_, living = human_.shared_from_this()] { link(human); });
    }

    InputStream& stream_;
    Human& human_;
};

// Where the repeater fields are absent, the reader leaves them as they were, so they keep the
// values the object was built with.
void ListTravellerFields(auto& io, auto& h) {
    io(h.inviteQuestId_, h.showInviteGague_, h.addSatisfactionValue_, h.addSatisfactionFrame_);
    io.Ints(h.addSatisfactionDelay_);
    io(h.addSatisfactionBuild_, h.addSatisfactionNow_, h.addSatisfactionMax_, h.inviteSatisfaction_);
    if (!io.HasRepeaterGauge()) return;
    io(h.addSatisfactionFace_, h.addRepeaterNow_, h.addRepeaterUp_, h.addRepeaterFrame_, h.repeaterUpFrame_);
}

// The order of these calls is the file format: moving, adding or removing a field without a
// version check makes existing saves unreadable. When writing, h is a const Human; when reading,
// the same lines fill it.
void ListWalkerFields(auto& io, auto& h) {
    io.Short(h.charaId_);
    io.Byte(h.type_);
    io(h.vx_, h.vy_, h.frame_, h.moveFrame_, h.moveMotionFrame_, h.moveMotionWait_);
    io(h.flag_, h.costume_, h.customerType_, h.posture_, h.visit_, h.home_);
    io.Short(h.visitTime_);
    io.Byte(h.state_);
    io(h.stayPayFacility_, h.stayPaySatisfaction_, h.stayPayCharge_, h.stayPaySpecial_, h.stayPayStatus_);
    io(h.stayGetVehicle_, h.stayMassBuy_);
    io.Ints(h.massBuyCharge_);
    io(h.lastPosition_, h.positionRecord_);
    io(h.delaySleep_, h.freeCount_, h.lastStayModelId_, h.workWill_, h.interactWill_);
    io.Ints(h.payChargeDelay_);
    io.Ints(h.payStatusDelay_);
    io(h.money_);
    io.Ints(h.carry_);
    io(h.bag_, h.hat_, h.consumeMoney_, h.visitLog_, h.checkIn_, h.appearTime_, h.fade_, h.lastStayBuild_);
    io.Ints(h.gadget_);
    io(h.rideOnVehicle_, h.rideOnVehicleResearve_, h.flyRiseFrame_);
    // By now type_ has been read from the stream, so the reader takes the same branch as the
    // writer did. These lines must stay after the one for type_.
    if (h.type_ == Human::TYPE_TRAVELLER) ListTravellerFields(io, h);
    if (h.type_ == Human::TYPE_VEHICLE) io(h.passengers_);
}

}  // namespace

void Human::OnSerialize(OutputStream& stream) const {
    WalkerWriter writer(stream, *map_);
    ListWalkerFields(writer, *this);
}

// The map must be set beforehand, since it is used here directly. lastCell_ is not saved but
// worked out from the last position; otherwise the first step after loading could count as
// entering a new cell and cost stamina.
void Human::OnDeserialize(InputStream& stream) {
    WalkerReader reader(stream, *this);
    ListWalkerFields(reader, *this);
    FindCharacter();
    lastCell_ = map_->GetCellLocation(lastPosition_);
}

}  // namespace game
