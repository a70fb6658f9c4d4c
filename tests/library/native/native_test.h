// A host of doubles and a device that writes down its calls, with the configuration as it is by default.
#pragma once

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/native/testing/recording_device.h"
#include "library/native/velmo_plugin.h"

namespace library {

class NativeTest : public testing::Test {
protected:
    NativeTest() {
        Restore();
        device->SetAnswer("SDK_INT", 30);
    }
    ~NativeTest() override {
        Restore();
        VelmoPlugin::Init(nullptr, 0, false);
        SetDeviceSide(nullptr);
    }

    // From now on calls come from this application, and the device is asked anew.
    void Init(BridgeApplication* application = nullptr) {
        VelmoPlugin::Init(application, 0, false);
        device->TakeCalls();
    }

    engine::TestHost host;
    std::shared_ptr<RecordingDevice> device = RecordingDevice::Install();

private:
    static void Restore() {
        Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
        Config::PRINT = Config::NEXA_EDITOR = Config::GUI_DIALOG = Config::GUI_INPUTPANEL = false;
        Config::FORM_LANGUAGESELECT = Config::LANDSCAPE_GAME = Config::FULLSCREEN = false;
        Config::ROOT_FOLDER = "";
    }
};

}  // namespace library
