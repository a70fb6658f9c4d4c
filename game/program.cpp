/*
 * Sets up the framework and then the game, registers the application under its name, and hands the
 * host a program that creates it through the same factory. When the application ends, its base
 * classes are torn down in an order that frees the loaded pictures last.
 */
#include "game/program.h"

#include <utility>

#include "framework/core/boot/vf_main.h"
#include "framework/core/types.h"
#include "game/forms/title/my_config.h"
#include "game/registration.h"
#include "game/resources/resource.h"
#include "game/state/app_com.h"
#include "library/app/application_manager.h"
#include "library/app/application_program.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

// What the boot has loaded goes while the GPU is still there, and after the forms that draw with it.
struct LoadedPictures {
    ~LoadedPictures() {
        library::TextLayout::ClearPictographs();
        Resource::DisposeAll();
        library::ImageAtlasManager::GetInstance().Dispose();
    }
};

// Bases are destroyed in reverse order, so VfMain goes first and LoadedPictures after it. Swapping
// the two would free pictures while forms still exist.
class Application final : LoadedPictures, public framework::VfMain {
    bool MayEnd() override { return AppCom::MayEnd(); }
};

std::unique_ptr<library::IApplication> MakeApplication() { return std::make_unique<Application>(); }

}  // namespace

std::unique_ptr<engine::Program> MakeProgram() {
    constexpr const char* NAME = "miyako";
    framework::InitFramework();
    InitGame();
    // A second program in the same process finds the module already there and does not register it
    // again.
    if (!library::ApplicationManager::FindModule(NAME)) {
        library::ApplicationModule module;
        module.name = NAME;
        module.create = MakeApplication;
        module.config = MyConfig::GetValues();
        library::ApplicationManager::Regist(std::move(module));
    }
    return std::make_unique<library::ApplicationProgram>(MakeApplication);
}

}  // namespace game
