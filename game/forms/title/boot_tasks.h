// What has to be loaded and set up before the title.
#pragma once

namespace framework {
class VfBootFormEngine;
}

namespace game {

void LoadBootPictures();  // at once: what the boot form itself draws
void QueueBootTasks(framework::VfBootFormEngine& engine);

}  // namespace game
