// The screen on which a player sends all saves to the maker's support, after an error with a report, or takes those
// that the support has made ready under a code.
#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <span>
#include <string>

#include "framework/core/forms/form_engine.h"
#include "library/io/system/progress.h"
#include "library/types/bytes.h"
#include "library/types/geometry/rect.h"

namespace framework {

class VfSpFormEngine : public FormEngine, public ThreadInterface {
public:
    static constexpr ModeSetting THMODE_SEND{0, "THMODE_SEND", 0};
    static constexpr ModeSetting THMODE_RECV{1, "THMODE_RECV", 0};
    static constexpr ModeSetting THMODE_DELETE{2, "THMODE_DELETE", 0};  // what was received, on the server

    static void Show(const std::exception_ptr& error = nullptr);  // which the player may report

    // All saves in one piece.
    static library::Bytes SendSave();
    // Puts them in place of those on the device; what they lack stays, and what the device owes the player. Nothing for
    // what is no such piece. After an error all are as they were.
    static void RecvData(std::span<const uint8_t> data);

    void ThreadStart(const ModeSetting& mode, ThreadArgs args = {});

    void PostInit() override;
    bool PreUpdate() override;
    void PostDraw(library::Graphics& g) override;
    library::TouchValue GetTouchValue(int32_t type, int32_t index) override;
    bool SetTouchValue(int32_t type, int32_t value) override;
    SoftLabels GetSoftLabels() override;

    std::any OnThreadExecute(const ModeSetting& mode, const ThreadArgs& args) override;
    void OnThreadSuccess(const ModeSetting& mode, const ThreadArgs& args, const std::any& result) override;
    bool OnThreadFailure(const ModeSetting& mode, const ThreadArgs& args, const std::exception_ptr& error) override;

    // --- What the game adds -------------------------------------------------------------------------------------

    virtual std::string GetInfomation() { return ""; }  // for the report
    virtual std::string GetName() { return ""; }        // of the player
    virtual void OnReceived() {}                        // other saves are in place: the game must begin anew

private:
    void Choose();
    void AskForCode(const std::string& text);
    bool StoreReceived(const library::Bytes& data);
    void DrawRow(library::Graphics& g, int32_t row, const library::Rect& area, const std::string& text);
    void DrawProgress(library::Graphics& g, const library::Rect& box);
    bool IsChoice(int32_t row) const { return row == 0 || !error_; }

    std::exception_ptr error_;  // null: the player has come by himself
    int32_t select_ = 0;        // the row
    int32_t dataSize_ = 0;      // bytes of all saves
    std::string recvId_;        // the last code
    std::shared_ptr<library::Progress> progress_ = std::make_shared<library::Progress>();
    int32_t connectFrame_ = 0;
};

}  // namespace framework
