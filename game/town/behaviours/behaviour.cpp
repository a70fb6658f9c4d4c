/*
 * Helpers that the concrete behaviours share: the way back to their own building and map, lists of
 * numbers for the save, a ball drawn over its shadow, and the freeing of places held by people who
 * no longer come. The save helpers put bare numbers in the stream, so the lists a behaviour writes
 * and reads must agree in order and length.
 */
#include "game/town/behaviours/behaviour.h"

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/shared/draw_scopes.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

Building& Behaviour::GetBuilding() const { return static_cast<game::Building&>(library::Deref(Building())); }

GameMap& Behaviour::GetMap() const { return library::Deref(GetBuilding().Map()); }

Behaviour::Definition Behaviour::Models(std::initializer_list<int32_t> modelIds) {
    return {ChipModel::MAPFOLDER, std::vector(modelIds)};
}

void Behaviour::WriteInts(library::OutputStream& stream, std::initializer_list<int32_t> numbers) {
    for (const int32_t number : numbers) library::StreamUtil::WriteInt(stream, number);
}

void Behaviour::ReadInts(library::InputStream& stream, std::initializer_list<int32_t*> numbers) {
    for (int32_t* const number : numbers) *number = library::StreamUtil::ReadInt(stream);
}

void Behaviour::DrawBall(library::Graphics& g, const library::PointF& pos, float depth, const BallLook& look) {
    g.SetDepth(depth);
    {
        // The block closes this scope before the ball is drawn, so the fading touches the shadow
        // alone.
        const OpacityScope faint(g, library::Graph::Easing(128, 0, look.shadowlessHeight, library::ToInt(pos.H), 0));
        look.shadow.Draw(g, pos.X, pos.Y, 0, -1);
    }
    // Height lifts the ball on the screen while its shadow stays on the ground: at Y 50 and H 20
    // it is drawn at Y 30.
    look.ball.Draw(g, pos.X, pos.Y - pos.H, look.ballFrame, -1);
}

void Behaviour::DropAbsent(std::span<int64_t> humanIds) const {
    for (int64_t& id : humanIds) {
        if (id == NOBODY) continue;
        const Human* const h = library::Deref(GetMap().World).GetObject<Human>(id);
        // The null test has to come first, since a kept id may outlast its person.
        if (!h || h->state_ == Human::STATE_COMPETITION || h->TargetBuild() != &GetBuilding()) id = NOBODY;
    }
}

bool Behaviour::IsTimeToDropAbsent() { return library::IApplication::TotalFrames() % 20 == 0; }

}  // namespace game
