// The engine of play screens: what came with notifications while the game was closed becomes gifts, and the player gets
// what a game that was loaded still owes him.
#pragma once

#include "framework/core/forms/form_engine.h"

namespace framework {

class VfGameFormEngine : public FormEngine {
public:
    void PostUpdate() override;
    void PostDraw(library::Graphics& g) override;
    virtual bool IsEventExecutable() const { return true; }  // gifts may come now

private:
    bool hasUpdated_ = false;
};

class VfActionFormEngine : public FormEngine {};
class VfDialogFormEngine : public FormEngine {};

}  // namespace framework
