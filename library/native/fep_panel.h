// Asks the player for one line of text on the device's own panel: a title, a text box and two buttons. What
// an answer must look like is up to the panel's subclass. Main thread.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "library/native/velmo_plugin.h"

namespace library {

class FepPanel : public std::enable_shared_from_this<FepPanel> {
public:
    enum class InputMode : int32_t { Number, Alpha, Kana };

    virtual ~FepPanel() = default;

    // The panel that is up, or none. It stays alive until it has ended.
    static std::shared_ptr<FepPanel> Current();

    // Once a frame. True when the player has just closed the current panel.
    static bool Update();

    void Start();  // shows it and returns at once

    // Half-width characters count 1, others 2.
    static int32_t GetStringLength(std::string_view text);
    static bool IsSimpleChara(char32_t c);

protected:
    enum class PanelButton { First, Second };

    struct Labels {
        std::string title, first, second;
    };
    struct TextBox {
        std::string text;
        InputMode mode = InputMode::Kana;
        int32_t maxLength = 0;
    };

    virtual void OnButton(PanelButton button) = 0;

    void Show();  // shows it and waits for the player

    Labels labels;
    TextBox textBox;

private:
    void TakeResult(const VelmoPlugin::OptionalTexts& result);
};

}  // namespace library
