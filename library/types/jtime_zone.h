// A time zone by its id ("Asia/Tokyo"), with the offset that it had when this was made. Daylight saving
// is never applied.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace library {

class JTimeZone {
public:
    // An offset beyond 14 hours, or not in whole minutes, is a RangeError.
    explicit JTimeZone(std::string id);
    static JTimeZone GetDefault();  // the device's
    static std::optional<JTimeZone> GetTimeZone(const std::string& id);

    int64_t UtcOffset() const { return utcOffset_; }  // milliseconds
    const std::string& GetID() const { return id_; }
    const std::string& ToString() const { return id_; }
    JTimeZone Clone() const { return JTimeZone(id_); }

private:
    std::string id_;
    int64_t utcOffset_ = 0;
};

}  // namespace library
