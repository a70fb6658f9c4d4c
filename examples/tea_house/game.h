#pragma once

#include <memory>
#include <string>

#include "framework/core/data/base_data.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/forms/vf_form_base.h"
#include "library/media/resource_manager.h"

namespace tea_house {

class Tea : public framework::BaseData<Tea> {
public:
    int32_t price_ = 0;
    int32_t colour_ = 0;  // RGB
    static const framework::DataFormat& GetFormat();
};

class AppData : public framework::VfAppData {
public:
    void Init() override;
    static AppData& GetInstance() { return static_cast<AppData&>(*VfAppData::GetInstance()); }

    int32_t sum_ = 0;  // of all orders
    std::shared_ptr<library::ResourceManager> bowls_;
};

class BootForm : public framework::VfFormBase {
public:
    BootForm() : VfFormBase(framework::FormStyles::Boot) {}
    const char* ClassName() const override { return "BootForm"; }
    bool Init() override;
    void Draw(library::Graphics& g) override;
};

// The teas, a line each. A touch orders one.
class MenuForm : public framework::VfFormBase {
public:
    static constexpr int32_t ID_TEA = 201;
    static constexpr int32_t ID_EVENING = 203;  // the tales after the teas

    MenuForm() : VfFormBase(framework::FormStyles::Title) {}
    const char* ClassName() const override { return "MenuForm"; }
    void Draw(library::Graphics& g) override;
    bool OnTouchEvent(const library::TouchEvent& event) override;
};

// Boils water on a worker, then serves the tea. Its result is the price.
class OrderForm : public framework::VfFormBase, public framework::ThreadInterface {
public:
    static constexpr Setting STATE_BOIL{0, "STATE_BOIL", framework::VfSoftLabel::NONE, framework::VfSoftLabel::NONE};
    static constexpr Setting STATE_SERVE{1, "STATE_SERVE", framework::VfSoftLabel::KETTEI,
                                         framework::VfSoftLabel::MODORU};
    static constexpr framework::ModeSetting BOIL{0, "BOIL", framework::ModeSetting::DRAW};
    static constexpr int32_t ID_DRINK = 202;

    explicit OrderForm(const Tea& tea) : VfFormBase(framework::FormStyles::Dialog), tea_(tea) {}
    const char* ClassName() const override { return "OrderForm"; }
    bool Init() override;
    void Draw(library::Graphics& g) override;
    bool OnTouchEvent(const library::TouchEvent& event) override;

    std::any OnThreadExecute(const framework::ModeSetting& mode, const ThreadArgs& args) override;
    void OnThreadSuccess(const framework::ModeSetting& mode, const ThreadArgs& args, const std::any& result) override;
    bool OnThreadFailure(const framework::ModeSetting& mode, const ThreadArgs& args,
                         const std::exception_ptr& error) override;

private:
    const Tea& tea_;
    int32_t degrees_ = 20;
};

}  // namespace tea_house
