// The strip for advertisements. Until the device's own have started it shows the makers' pictures, one after another.
// Without advertisements it lies off the screen.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "library/app/touch/surface_base.h"
#include "library/types/jrandom.h"

namespace library {
class Image;
}

namespace framework {

class VfGameBanner : public library::SurfaceBase {
public:
    static constexpr int32_t NONE = -1;

    VfGameBanner();
    ~VfGameBanner() override;
    static VfGameBanner& GetInstance();  // a StateError before the screen is set up

    bool Visible() const;
    void Load();  // another picture; none when the archive cannot be read
    void Unload();
    int32_t Current() const { return current_; }
    const std::string& FriendBanner() const { return friendBanner_; }  // the text that goes with the first picture

    const char* ClassName() const override { return "VfGameBanner"; }
    void Draw(library::Graphics& g) override;
    void OnTouchEvent(const library::TouchEvent& event) override;
    bool IsGameSurface() const override { return false; }
    void RotateClear() override {}

protected:
    bool useAdmob_ = true;  // the device's advertisements are started when they are due

private:
    void LoadNext();

    static inline VfGameBanner* instance_ = nullptr;

    std::shared_ptr<library::Image> image_;
    int32_t current_ = NONE;
    int64_t currentBeginTime_ = 0, showBeginTime_;  // ms
    library::JRandom random_;
    std::string friendBanner_;
};

}  // namespace framework
