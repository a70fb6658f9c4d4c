// The framework's own classes in the places where a game may put its own.
#include "framework/core/data/data_manager.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/boot/velmo_interfaces.h"
#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/screens/vf_debug_form_engine.h"
#include "framework/core/screens/vf_game_form_engine.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/screens/vf_talk_form_engine.h"
#include "framework/core/screens/vf_title_form_engine.h"
#include "framework/core/forms/wait_form.h"
#include "framework/map/model_core.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_coin.h"
#include "framework/service/vf_notify.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/widgets/popup_button_component.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/widgets/swipe_component.h"
#include "framework/ui/vf_common_control.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/ui/vf_fukidashi.h"
#include "framework/ui/view/vf_game_banner.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/view/vf_touch_effect.h"
#include "framework/ui/widgets/vf_menu_component.h"
#include "framework/ui/widgets/vf_popup_message_component.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "framework/world/world_component.h"

namespace framework {

// Set up in two stages: class-level registration of controls and widgets first, then the classes
// that fill the slots in Types. The order keeps VfFukidashi, VfTouchGuide and the menu and popup
// components initialised before they are named in a slot.
void InitFramework() {
    VfCommonControl::RegistEvents();
    VfDataPack::RegistType<int32_t>("int");
    SwipeComponent::InitClass();
    ScrollComponent::InitClass();
    PopupButtonComponent::InitClass();
    VfMenuComponent::InitClass();
    VfPopupMessageComponent::InitClass();
    VfFukidashi::InitClass();
    VfTouchGuide::InitClass();

    // Set receives a class as its template argument and no object, so these lines choose types and
    // hand over no instance.
    Types::SaveManager.Set<VfSaveManager>();
    Types::GameBanner.Set<VfGameBanner>();
    Types::TouchEffect.Set<VfTouchEffect>();
    Types::GamePad.Set<VfGamePad>();
    Types::GameView.Set<VfGameView>();
    Types::VelmoService.Set<VfVelmoService>();
    Types::Notify.Set<VfNotify>();
    Types::Billing.Set<VfBilling>();
    Types::Coin.Set<VfCoin>();
    Types::DataPack.Set<VfDataPack>();
    // VfCommonControl fills two slots, this one and CommonControl further down. Changing one of
    // them leaves the other as it is.
    Types::EventProcedure.Set<VfCommonControl>();
    Types::Fukidashi.Set<VfFukidashi>();
    Types::TouchGuide.Set<VfTouchGuide>();
    Types::PopupMessageComponent.Set<VfPopupMessageComponent>();
    Types::MenuComponent.Set<VfMenuComponent>();
    Types::CommonControl.Set<VfCommonControl>();

    // LoadAll is handed over as a function and not called here, so no model is loaded by this
    // line.
    DataManager::SetOnTableLoaded(ModelCore::LoadAll);
    // An address is stored and not a value worked out at startup, so whoever goes through
    // WorldDensity reaches DefaultDensity itself.
    VelmoGameInterface::WorldDensity = &WorldComponent::DefaultDensity;

    // The form is found by its style and not through a slot of Types, so another wait form has to
    // be set under the same Dialog style.
    VelmoEngine::GetFormType(FormStyles::Dialog).Set<WaitForm>();

    // One engine for each kind of form. The dialog and action engines have no header of their own
    // name among the includes above and arrive through another one, so take care when removing an
    // include that looks unneeded.
    Types::FormEngine::Boot.Set<VfBootFormEngine>();
    Types::FormEngine::Dialog.Set<VfDialogFormEngine>();
    Types::FormEngine::Game.Set<VfGameFormEngine>();
    Types::FormEngine::Title.Set<VfTitleFormEngine>();
    Types::FormEngine::Action.Set<VfActionFormEngine>();
    Types::FormEngine::Sp.Set<VfSpFormEngine>();
    Types::FormEngine::Talk.Set<VfTalkFormEngine>();
    Types::FormEngine::Notice.Set<VfNoticeFormEngine>();
    Types::FormEngine::Debug.Set<VfDebugFormEngine>();
    Types::FormEngine::Billing.Set<VfBillingFormEngine>();
}

}  // namespace framework
