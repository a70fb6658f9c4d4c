// The classes of the framework that a game can replace by its own. The framework makes them only here, so one
// place in the game says what stands for what, before the program starts:
//
//     void InitGame() {
//         Types::SaveManager.Set<SaveManager>();
//         Types::FormEngine::Talk.Set<TalkFormEngine>();
//         …
#pragma once

#include <concepts>
#include <memory>

#include "framework/core/forms/form_styles.h"
#include "library/types/errors.h"

namespace framework {

class FormEngine;
class VfActionFormEngine;
class VfAppData;
class VfBilling;
class VfBillingFormEngine;
class VfBootFormEngine;
class VfCoin;
class VfCommonControl;
class VfDataPack;
class VfDebugFormEngine;
class VfDialogFormEngine;
class VfFormBase;
class VfFukidashi;
class VfGameBanner;
class VfGameFormEngine;
class VfGamePad;
class VfGameView;
class VfMenuComponent;
class VfNoticeFormEngine;
class VfNotify;
class VfPopupMessageComponent;
class VfSaveData;
class VfSaveManager;
class VfSpFormEngine;
class VfSystemData;
class VfTalkFormEngine;
class VfTitleFormEngine;
class VfTouchEffect;
class VfTouchGuide;
class VfVelmoService;

template <class T>
class TypeWrapper {
public:
    template <std::derived_from<T> Class>
    void Set() {
        create_ = []() -> std::shared_ptr<T> { return std::make_shared<Class>(); };
    }
    std::shared_ptr<T> Create() const { return library::Deref(create_)(); }

private:
    std::shared_ptr<T> (*create_)() = nullptr;
};

struct Types {
    static inline TypeWrapper<VfAppData> AppData;  // the game must have one
    static inline TypeWrapper<VfSaveManager> SaveManager;
    static inline TypeWrapper<VfSystemData> SystemData;  // of these two none is made here:
    static inline TypeWrapper<VfSaveData> SaveData;      // the save manager knows its own classes
    static inline TypeWrapper<VfGameBanner> GameBanner;
    static inline TypeWrapper<VfGamePad> GamePad;
    static inline TypeWrapper<VfGameView> GameView;
    static inline TypeWrapper<VfTouchEffect> TouchEffect;
    static inline TypeWrapper<VfDataPack> DataPack;
    static inline TypeWrapper<VfVelmoService> VelmoService;
    static inline TypeWrapper<VfBilling> Billing;
    static inline TypeWrapper<VfCoin> Coin;
    static inline TypeWrapper<VfNotify> Notify;
    static inline TypeWrapper<VfFukidashi> Fukidashi;
    static inline TypeWrapper<VfCommonControl> EventProcedure;
    static inline TypeWrapper<VfTouchGuide> TouchGuide;
    static inline TypeWrapper<VfPopupMessageComponent> PopupMessageComponent;
    static inline TypeWrapper<VfMenuComponent> MenuComponent;
    static inline TypeWrapper<VfCommonControl> CommonControl;

    struct FormEngine {
        static inline TypeWrapper<VfBootFormEngine> Boot;
        static inline TypeWrapper<VfDebugFormEngine> Debug;
        static inline TypeWrapper<VfDialogFormEngine> Dialog;
        static inline TypeWrapper<VfBillingFormEngine> Billing;
        static inline TypeWrapper<VfTalkFormEngine> Talk;
        static inline TypeWrapper<VfNoticeFormEngine> Notice;
        static inline TypeWrapper<VfGameFormEngine> Game;
        static inline TypeWrapper<VfTitleFormEngine> Title;
        static inline TypeWrapper<VfActionFormEngine> Action;
        static inline TypeWrapper<VfSpFormEngine> Sp;
    };
};

// Puts the framework's own classes in place. At the start of the program, before the game's.
void InitFramework();

}  // namespace framework
