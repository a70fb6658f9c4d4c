// The engine of play screens: what came with notifications while the game was closed becomes gifts.
#pragma once

#include "framework/core/forms/form_engine.h"

namespace framework {

class VfGameFormEngine : public FormEngine {
public:
    void PostUpdate() override;
    virtual bool IsEventExecutable() const { return true; }  // gifts may come now
};

class VfActionFormEngine : public FormEngine {};
class VfDialogFormEngine : public FormEngine {};

}  // namespace framework
