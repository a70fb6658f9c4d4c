#include "game/state/app_com.h"

#include "game/forms/parts/touch_guide.h"
#include "game/save/s.h"
#include "game/state/app_data.h"

namespace game {

void AppCom::OnEvent(const library::Id& event, int32_t value, const library::EventParams& /*params*/) {
    if (!S::Current()) return;
    if (event == EVT_BUILD_START) AppData::GetInstance().TouchGuide()->Remove(TouchGuide::ID_BUILD, value);
    if (event == EVT_RESUME) S::WakeupNow = 1;
}

}  // namespace game
