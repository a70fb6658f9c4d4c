// The mounts that the town has seen, and who can buy them where.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// Residents and mounts are gathered once, when the screen is made. The rows read the objects
// behind the pointers at each draw, but a mount found later would not join the list.
class VehicleList final : public Screen {
public:
    // The members are filled before this body runs, so the sort finds the whole list. It is
    // stable: mounts with an equal sort_ keep the order in which Select gave them.
    VehicleList() : Screen(TYPE_VEHICLE_LIST) { std::ranges::stable_sort(vehicles_, {}, &VehicleData::sort_); }

private:
    static constexpr int32_t SHOW_VEHICLE_H = 5;

    void OnUpdate() override { ScrollControl(Count(vehicles_), SHOW_VEHICLE_H); }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "乗り物一覧", {.height = WindowSize::WINDOW10_HEIGHT});
        const Rect inside = window.Area;
        const Pen label(g, Ink::HEADING);
        label.Right("所有者", inside.Right() - 84, window.Header.Y, 50);
        label.Right("距離", inside.Right() - 46, window.Header.Y, 34);
        label.Right("価格", inside.Right(), window.Header.Y, 40);
        DrawList(g, window,
                 {.count = Count(vehicles_), .rows = SHOW_VEHICLE_H, .top = 11, .pitch = 18, .empty = "無し"},
                 [&](int32_t row, int32_t y) { DrawRow(g, inside, *At(vehicles_, row), y); });
        // Without a selection the pointer is null and the hint is left out.
        if (const VehicleData* const vehicle = Selected(vehicles_))
            DrawHint(g, window, TellSeller(*vehicle), Ink::BODY);
    }

    void DrawRow(Graphics& g, const Rect& inside, VehicleData& vehicle, int32_t y) const {
        // An owner is a resident whose count for this mount is anything but -1. A count of 0 makes
        // him an owner too, so a test for more than 0 would lose people.
        const auto owners = std::ranges::count_if(
            residents_, [&](const Character* resident) { return At(resident->vehicleRideCount_, vehicle.id_) != -1; });
        const Pen pen(g);
        AppDraw::DrawIcon(g, inside.X, y - 3, vehicle.icon_);
        pen.Left(vehicle.name_, inside.X + 20, y, 50);
        pen.Right(LT("<0>人", owners), inside.Right() - 86, y, 24);
        pen.Right("+" + std::to_string(vehicle.moveRange_), inside.Right() - 52, y, 28);
        pen.Money(vehicle.price_, inside.Right(), y, 48);
        DrawNewMark(g, vehicle, inside.X - 6, y - 3);
    }

    static std::string TellSeller(const VehicleData& vehicle) {
        const std::string& seller = ChipModel::Get(vehicle.build_).name_;
        const JobData* const job = JobData::FromId(vehicle.job_);
        // If job_ leads to no JobData, the text offers the mount to the residents at large and
        // names the building alone. Otherwise Words must give the job first and the building
        // second, as the text numbers them.
        if (!job) return LT("住民が<co=60,100,200><0></co>で購入可能", seller);
        return LT("<co=60,100,200><0></co>が<co=60,100,200><1></co>で購入可能", Words(job->name_, seller));
    }

    const std::vector<Character*> residents_ = AppData::GetInstance().GetResidentsList();
    std::vector<VehicleData*> vehicles_ =
        VehicleData::Select([](const VehicleData& vehicle) { return vehicle.state_ == VehicleData::STATE_FINDED; });
};

}  // namespace

screens::ScreenPtr screens::MakeVehicleList() { return std::make_shared<VehicleList>(); }

}  // namespace game
