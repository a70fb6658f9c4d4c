// What the ticker says for as long as settlers find no plot.
#pragma once

namespace game::settlers {

void ShowLack();
void HideLack();

}  // namespace game::settlers
