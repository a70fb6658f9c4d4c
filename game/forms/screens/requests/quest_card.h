// What both the list of requests and a request's own page show of it.
#pragma once

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace game {

class QuestData;

// With a red band across it while the request is the one that the player pursues.
void DrawQuestPicture(library::Graphics& g, const QuestData& quest, const library::Rect& area, float scale);
bool IsQuestMet(const QuestData& quest);
void DrawMetMark(library::Graphics& g, int32_t right, int32_t y);

}  // namespace game
