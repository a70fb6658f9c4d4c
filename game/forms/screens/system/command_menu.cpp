// What can be looked up about the model under the build menu's cursor, where there are too few soft keys for it.
#include "game/data/chip_model.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/system/small_menu.h"
#include "library/types/errors.h"

namespace game {

using library::Deref;

namespace {

class CommandMenu final : public SmallMenu {
public:
    explicit CommandMenu(ChipModel* model)
        : SmallMenu(TYPE_COMMAND_MENU, MenuComponent::Styles::Command), model_(model) {
        menu_->AddMenu(MenuComponent::ID_BUILD_INFO, model && model->Check(ChipModel::FLAG_SELECT));
        menu_->AddMenu(MenuComponent::ID_BUILD_DICTIONARY);
    }

private:
    void OnDecide(library::Id entry) override {
        ReplaceWith(entry == MenuComponent::ID_BUILD_INFO ? screens::MakeModelInfo(Deref(model_))
                                                          : screens::MakeSpecialtyDictionaryFor(model_));
    }

    ChipModel* const model_;
};

}  // namespace

screens::ScreenPtr screens::MakeCommandMenu(ChipModel* model) { return std::make_shared<CommandMenu>(model); }

}  // namespace game
