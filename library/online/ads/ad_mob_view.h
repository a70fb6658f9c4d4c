// The banner of an advertising service at the edge of the screen. The device makes and shows it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "library/native/device_side.h"

namespace library {

class AdMobView {
public:
    static constexpr int32_t SIZE_ADAPTIVE = 4;  // the banner chooses its own height

    static std::unique_ptr<AdMobView> Create(int32_t adSize, const std::string& adUnitId,
                                             int32_t location);  // null: none here
    explicit AdMobView(JavaObjectRef admob) : admob_(std::move(admob)) {}
    ~AdMobView();
    AdMobView(const AdMobView&) = delete;
    AdMobView& operator=(const AdMobView&) = delete;

    void Start();
    bool IsStart() const;
    bool IsLoad() const;

    static int32_t GetAdHeight(const AdMobView* banner);  // pixels that are kept free, also while there is none
    static void SetAdmobPosition(int32_t pos);            // the banner is made anew there

private:
    JavaObjectRef admob_;
};

// A build may have one id for all languages, or "@ja ID @en ID".
std::string ChooseAdUnitId(const std::string& units);

}  // namespace library
