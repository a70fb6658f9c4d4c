// The developer's recorder of what the player does, and its playing back. While it is at work, nothing
// is stored and the development servers are used.
#pragma once

#include <cstdint>

namespace library {

class FormBase;

class ActionReplay {
public:
    ActionReplay() = delete;

    enum class Modes : int32_t { None, Record, Play };
    static Modes Mode() { return mode_; }
    static void SetMode(Modes mode) { mode_ = mode; }

    static void Start(FormBase& /*form*/) {}  // a form becomes the current one

private:
    static inline Modes mode_ = Modes::None;
};

}  // namespace library
