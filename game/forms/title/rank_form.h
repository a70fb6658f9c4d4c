// The high scores of all plays: a page for the clear points and one for the money.
#pragma once

#include <cstdint>

#include "game/forms/parts/my_form_base.h"

namespace framework {
struct WindowInfo;
}

namespace game {

class Character;

class RankForm : public MyFormBase {
public:
    static constexpr Setting STATE_TOP{0, "STATE_TOP", framework::VfSoftLabel::NONE, framework::VfSoftLabel::MODORU};

    RankForm() : MyFormBase(framework::FormStyles::Dialog) {}
    const char* ClassName() const override { return "RankForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    int32_t GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return 0; }
    void SetTouchValue(int32_t /*type*/, int32_t /*value*/) override {}

private:
    enum : int32_t { PAGE_POINTS, PAGE_MONEY, PAGE_END };

    void DrawPicture(library::Graphics& g, const framework::WindowInfo& window, bool has_score) const;

    int32_t frame_ = 0;
    int32_t page_ = PAGE_POINTS;
    const Character* chara_ = nullptr;  // who rejoices; null: nobody is known yet
};

}  // namespace game
