// The smallest game that has the framework's screen: view, pad and pictures, and a bare floor as its only form. What is
// to be shown or tested is pushed upon that.
#pragma once

#include <memory>

#include "framework/core/types.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/core/boot/vf_main.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/graphics/graphics.h"
#include "library/language/language.h"
#include "tests/library/io/kept_config.h"

namespace showroom {

// Builds an application on the framework whose lowest form is a floor that only draws itself. The
// constructor sets up the framework and registers Data, whose Init makes the floor and starts the
// engine with it. Settings of the graphics are read when the application is made and put back when
// it is destroyed, so that one run does not colour the next.
class KitFloor : public framework::VfFormBase {
public:
    KitFloor() : VfFormBase(framework::FormStyles::Action) {}
    const char* ClassName() const override { return "KitFloor"; }

    // Mats, laid like bricks.
    void Draw(library::Graphics& g) override {
        constexpr float LENGTH = 80, WIDTH = 40;
        const framework::VfGameView& view = framework::VfGameView::GetInstance();
        const auto width = static_cast<float>(view.GetGameWidth() + 1),
                   height = static_cast<float>(view.GetGameHeight() + 1);
        g.FillRect(0, 0, width, height, 0xFFB9B878);
        float shift = 0;
        // The shift flips between 0 and 40, since 40 - 0 is 40 and 40 - 40 is 0. Upright joints
        // stand at 0, 80, 160 in one row and at 40, 120, 200 in the next.
        for (float y = 0; y < height; y += WIDTH, shift = LENGTH / 2 - shift) {
            g.FillRect(0, y, width, 2, 0xFF6F8555);
            for (float x = shift; x < width; x += LENGTH) g.FillRect(x, y + 2, 1, WIDTH - 2, 0xFF9FA168);
        }
    }
};

// Settings that it changes are as before when it has ended.
class KitApplication : private library::KeptConfig, public framework::VfMain {
public:
    explicit KitApplication(bool debug = false) : debug_(debug) {
        framework::InitFramework();
        framework::Types::AppData.Set<Data>();
    }
    ~KitApplication() override {
        library::Graphics::SetAutoTextLayout(autoTextLayout_);
        library::Graphics::SetOutlineWidth(outlineWidth_);
        // Set to a fixed style, unlike the two values above, which go back to what was found.
        framework::VfGamePad::DefaultStyle = framework::VfGamePad::Styles::Plain;
    }

protected:
    void OnCreate() override {
        // Set before the base method, so that it already runs with these values.
        library::Config::DEBUG = library::Config::SHOW_FPS = debug_;
        VfMain::OnCreate();
    }
    void OnDestroy() override {
        using library::Language;
        // The language pack is changed back only if another language is active, and before the
        // base class shuts down.
        if (!Language::Japanese()) Language::SetLanguagePack(std::string(Language::VELMO_JAPANESE), {}, false);
        VfMain::OnDestroy();
    }

private:
    class Data : public framework::VfAppData {
        void Init() override {
            const auto floor = std::make_shared<KitFloor>();
            framework::VelmoEngine::GetInstance().Start(floor);
            floor->SetBootForm(false);
        }
    };

    const bool debug_;
    // Read by the initialisers, thus before the constructor's body calls InitFramework; read
    // later, they could hold values already changed.
    const bool autoTextLayout_ = library::Graphics::IsAutoTextLayout();
    const float outlineWidth_ = library::Graphics::GetOutlineWidth();
};

}  // namespace showroom
