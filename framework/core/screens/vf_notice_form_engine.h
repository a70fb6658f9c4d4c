// Tells the player what has come: something bought, a bonus, or the gifts that wait, one after the other. The select
// key or a touch first ends the animation, then accepts; only then the player has it. A gift that is an event script
// is run instead.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "framework/core/forms/form_engine.h"
#include "library/types/geometry/rect.h"

namespace framework {

struct ApplyTask;
struct Gift;

class VfNoticeFormEngine : public FormEngine {
public:
    enum class Modes : int32_t { Billing, Push, Compensation, Gift };

    VfNoticeFormEngine() = default;
    explicit VfNoticeFormEngine(Modes mode) : Mode(mode) {}

    Modes Mode = Modes::Billing;  // Gift: all that wait

    void SetItem(std::string item, int32_t num) {
        item_ = std::move(item);
        num_ = num;
    }
    void SetApplyTask(std::shared_ptr<const ApplyTask> task) { applyTask_ = std::move(task); }  // ends when accepted

    void PostInit() override;
    bool PreUpdate() override;
    bool PreDraw(library::Graphics& g) override;

protected:
    // --- What the game brings ---------------------------------------------------------------------------------

    virtual void DrawChara(library::Graphics& g, int32_t x, int32_t y, int32_t frame);  // jumps for joy
    virtual void DrawIcon(library::Graphics& /*g*/, int32_t /*x*/, int32_t /*y*/, const std::string& /*item*/) {}
    virtual void PlaySe() {}
    virtual bool IsKnown(const std::string& /*item*/) const { return true; }  // or nothing is said of it
    virtual std::string GetItemName(const std::string& item, int32_t num) const;
    virtual std::string GetText(const std::string& item, int32_t num) const;
    virtual void OnReceived(const std::string& /*item*/, int32_t /*num*/) {}  // the player has accepted it

private:
    void Accept();
    bool ShowNextGift();
    void RunScript(const std::string& text) const;
    void DrawText(library::Graphics& g, const library::Rect& area, int32_t shift);
    void DrawCoins(library::Graphics& g, float x, float y) const;

    Modes noticeMode_ = Modes::Billing;  // of the present item
    std::optional<std::string> item_;    // none: nothing is shown
    int32_t num_ = 0;
    std::shared_ptr<const ApplyTask> applyTask_;
    bool next_ = false;        // the item is done with
    bool continuous_ = false;  // a gift was there before this one
};

}  // namespace framework
