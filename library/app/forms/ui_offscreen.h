// Lets a component draw into a picture of its own, which is drawn anew only when something changed. There is
// one while it is enabled and something holds the component; after a change of a setting it is another one.
#pragma once

#include <cstdint>
#include <memory>

namespace library {

class Image;
class Offscreen;
class UIComponent;

class UIOffscreen {
public:
    explicit UIOffscreen(UIComponent& component) : com_(component) {}
    ~UIOffscreen();
    UIOffscreen(const UIOffscreen&) = delete;
    UIOffscreen& operator=(const UIOffscreen&) = delete;

    bool Enable() const { return enable_; }
    void SetEnable(bool enable);
    int32_t Density() const { return density_; }  // pixels for one, each way
    void SetDensity(int32_t density);
    int32_t Order() const { return order_; }  // smaller ones are drawn earlier
    void SetOrder(int32_t order);

    const std::shared_ptr<Offscreen>& Object() const { return object_; }  // null: there is none now
    std::shared_ptr<library::Image> Image() const;
    void ResetOffscreen();  // after a change of what decides whether there is one

private:
    template <class T>
    void Set(T& field, T value);
    void Release();

    UIComponent& com_;
    int32_t order_ = 0, density_ = 1;
    bool enable_ = false;
    std::shared_ptr<Offscreen> object_;
};

}  // namespace library
