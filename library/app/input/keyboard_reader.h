// Makes key events of the keyboard, of a controller, and of the wheel where it scrolls.
#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/input/input.h"

namespace library {

class Canvas;
class FormBase;

class KeyboardReader {
public:
    explicit KeyboardReader(Canvas& canvas);

    // Once a frame. `asked_up_down`: somebody wanted to know whether these keys are pressed.
    void Read(int32_t wheelMode, bool asked_up_down);

    bool HasKeyboard() const { return pressKeyboardCount_ > 0; }  // something was pressed

private:
    // Keys that are one to the program. The first one is told.
    struct Row {
        std::array<int32_t, 4> codes;  // engine::Key; 0: no more
        bool is_down = false;
    };
    static std::vector<Row> MakeRows();
    void LoadEditorPad();
    void ReadPad();
    int32_t GetRightTriggerKey() const;
    void ReadEditorPad();
    void ReleaseWheelLock();
    static bool IsChord();
    bool IsDown(const Row& row);
    bool IsKeyDown(int32_t code);
    bool IsTurned(int32_t code);
    void Tell(Row& row, bool is_down);

    Canvas& canvas_;
    std::vector<Row> rows_;  // VALID_KEYS
    int32_t pressKeyboardCount_ = 0;

    // For the developer, who may choose what the controller's buttons press.
    struct EditorButton {
        std::size_t button;  // engine::PadButton
        int32_t code;
    };
    std::vector<EditorButton> editorPad_;

    // Of this frame
    std::bitset<engine::KEY_COUNT> padKeys_;
    bool scrolls_ = false, turns_up_down_ = false;

    std::weak_ptr<FormBase> verticalWheelScrollDialog_;  // while it is on top, the wheel turns left and right
};

}  // namespace library
