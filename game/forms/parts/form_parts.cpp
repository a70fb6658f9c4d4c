/*
 * Fills the framework's type slots with the game's classes, then registers the labels, guides and
 * kinds that those classes work with.
 */
#include "game/forms/parts/form_parts.h"

#include "framework/core/types.h"
#include "game/forms/parts/engines/form_engines.h"
#include "game/forms/parts/engines/talk_form_engine.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/parts/soft.h"
#include "game/forms/parts/touch_effect.h"
#include "game/shared/data_pack.h"
#include "game/shared/fukidashi.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"

namespace game {

void InitFormParts() {
    using framework::Types;
    // A class that is not set here leaves its slot as it was, so a new part of the game needs its
    // own line.
    Types::GameView.Set<GameView>();
    Types::GamePad.Set<GamePad>();
    Types::TouchEffect.Set<TouchEffect>();
    Types::TouchGuide.Set<TouchGuide>();
    Types::DataPack.Set<DataPack>();
    Types::Fukidashi.Set<Fukidashi>();
    Types::MenuComponent.Set<MenuComponent>();
    Types::PopupMessageComponent.Set<PopupMessage>();

    Types::FormEngine::Game.Set<GameFormEngine>();
    Types::FormEngine::Talk.Set<TalkFormEngine>();
    Types::FormEngine::Notice.Set<NoticeFormEngine>();
    Types::FormEngine::Billing.Set<BillingFormEngine>();
    Types::FormEngine::Sp.Set<SpFormEngine>();

    // Throws a StateError if touch values were created before this call, because the game's three
    // must get fixed numbers. A second call of this one returns early.
    GameView::RegistTouchKinds();
    Soft::RegistLabels();
    MenuComponent::RegistGuides();
    Fukidashi::RegistKinds();
    MenuComponent::RegistEntries();
    PopupMessage::RegistKinds();
}

}  // namespace game
