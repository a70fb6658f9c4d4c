/*
 * Shows the moored boat by day and gives the points of its route. Drawing and hit testing share
 * the mooring, the picture and the conditions for being visible, so a click meets what is on the
 * screen.
 */
#include "game/town/behaviours/hunaasobi.h"

#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/game_calender.h"
#include "game/town/map/game_map.h"
#include "game/town/save_versions.h"
#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"

namespace game {

Hunaasobi::Definition Hunaasobi::GetDefinition() const { return Models({ChipModel::ID_HUNAASOBI}); }

std::array<library::Point, 3> Hunaasobi::GetShipPoints() const {
    const library::Point center = GetBuilding().GetCenter();
    // Turning swaps the two ends of the route: with the centre at X 100 the mooring is at 80, or
    // at 120 when turned.
    const library::Point across(GetBuilding().IsTurned() ? -20 : 20, 0);  // from the jetty
    return {center - across, center + library::Point(0, 10), center + across};
}

void Hunaasobi::Render(library::Graphics& g, framework::VfMapChip& /*mc*/, library::Point /*pos*/, int32_t /*frame*/) {
    if (!showShip_ || HotelTime::IsNight()) return;
    const library::PointF mooring = GetShipPoints()[0];
    const Character* const nobody = nullptr;
    g.SetDepth(GetMap().GetDepthPosition(mooring));
    AppDraw::DrawChara(g, mooring.X, mooring.Y, R::Body::HUNAASOBI, GetPicture(), nobody);
}

bool Hunaasobi::IsSeenAt(const library::Point& place) const {
    // These conditions must stay the same as in Render, or a boat that is not drawn could still be
    // picked.
    return showShip_ && !HotelTime::IsNight() && R::Body::Hunaasobi().Covers(GetPicture(), place - GetShipPoints()[0]);
}

int32_t Hunaasobi::GetPicture() const {
    // The two pictures change every 10 frames: 0 to 9 show the first, 10 to 19 the second.
    return library::Seb::GetFlipFrame(library::IApplication::TotalFrames() / 10 % 2, GetBuilding().IsTurned());
}

void Hunaasobi::Serialize(library::OutputStream& stream) { library::StreamUtil::WriteBoolean(stream, showShip_); }

void Hunaasobi::Deserialize(library::InputStream& stream) {
    // A save without this record holds no such byte. Reading one anyway would shift everything
    // that follows in the stream.
    if (SaveHas(TownRecord::Boat)) showShip_ = library::StreamUtil::ReadBoolean(stream);
}

}  // namespace game
