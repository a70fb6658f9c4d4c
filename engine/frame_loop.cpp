#include "engine/host.h"

namespace engine {

void PumpFrame() {
    Host& host = GetHost();
    MainThread::RunPending();
    host.dialogs->Update(host.input.State());
    host.gui.Begin(host.screen->Width(), host.screen->Height());
    host.dialogs->Draw(host.gui);
    MainThread::WaitForTask(1);
}

}  // namespace engine
