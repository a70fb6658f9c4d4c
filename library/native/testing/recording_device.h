// A device's side that writes down what it was asked and answers as a test has laid out.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "library/native/device_side.h"

namespace library {

class RecordingDevice : public IDeviceSide {
public:
    struct Call {
        std::string method;  // or field
        JValues arguments;
        bool operator==(const Call&) const = default;
    };
    using Answer = std::function<JValue(const JValues& arguments)>;

    // Is the device until its end.
    static std::shared_ptr<RecordingDevice> Install() {
        auto device = std::make_shared<RecordingDevice>();
        SetDeviceSide(device);
        return device;
    }

    // Without an answer there is none: std::monostate.
    void SetAnswer(const std::string& method, JValue answer) {
        answers_[method] = [answer = std::move(answer)](const JValues&) { return answer; };
    }
    void SetAction(const std::string& method, Answer action) { answers_[method] = std::move(action); }

    std::vector<Call> TakeCalls() {
        const std::lock_guard lock(mutex_);
        return std::exchange(calls_, {});
    }

    JValue CallStatic(JavaClassRef, std::string_view method, const JValues& arguments) override {
        {
            const std::lock_guard lock(mutex_);
            calls_.push_back({std::string(method), arguments});
        }
        const auto found = answers_.find(std::string(method));
        return found == answers_.end() ? JValue() : found->second(arguments);
    }
    JValue GetStatic(JavaClassRef javaClass, std::string_view field) override {
        return CallStatic(javaClass, field, {});
    }

private:
    std::mutex mutex_;
    std::vector<Call> calls_;
    std::map<std::string, Answer> answers_;
};

// An object with fields and fixed answers, by name.
class RecordingObject : public JavaObject {
public:
    explicit RecordingObject(std::map<std::string, JValue> values) : values_(std::move(values)) {}
    JValue Call(std::string_view method, const JValues&) override { return values_.at(std::string(method)); }
    JValue Get(std::string_view field) override { return values_.at(std::string(field)); }

private:
    std::map<std::string, JValue> values_;
};

}  // namespace library
