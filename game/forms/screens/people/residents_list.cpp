// Everybody who lives in the capital.
#include "game/data/character.h"
#include "game/forms/screens/people/resident_table.h"

namespace game {

namespace {

// Has no page of its own, so its pages run from Main to Status.
class ResidentsList final : public ResidentTable {
public:
    ResidentsList() : ResidentTable(TYPE_RESIDENTS_LIST, false) {}

private:
    void OnChoose(Character& /*resident*/) override {
        // The callback lets the details screen move this table's cursor to another row; it
        // captures the table, which must outlive it.
        Push(screens::MakeCharaInfo(residents_, select_, [this](int32_t row) { MoveCursor(row); }));
    }

    void OnDraw(Graphics& g) override { DrawHint(g, DrawTable(g, "住民表"), "選択して詳細を見ます"); }
};

}  // namespace

screens::ScreenPtr screens::MakeResidentsList() { return std::make_shared<ResidentsList>(); }

}  // namespace game
