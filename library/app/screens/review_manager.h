// Decides when to ask the player for a review in the shop, and remembers that it did:
//
//     ReviewManager::Start(20 * 60);  // in a minute, unless it was started before
//     ReviewManager::Update();        // once a frame
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

namespace library {

class ReviewForm;

class ReviewManager {
public:
    ReviewManager() = delete;

    static constexpr int32_t STATE_NONE = 0;
    static constexpr int32_t STATE_START = 1;  // waits
    static constexpr int32_t STATE_SHOW = 2;
    static constexpr int32_t STATE_FINISH = 3;

    static void Initialize();         // reads what it remembers; the others do so at their first call
    static void Start(int32_t wait);  // frames; −1 asks at once
    static bool Update();             // true in the frame in which it asks
    static void Reset();              // it may ask again
    static void ChangeState(int32_t state, int32_t frame);
    static bool IsFinish();

private:
    static void InitializeOnce();
    static void Save();
    static void Show();

    static inline int32_t state_ = STATE_NONE;
    static inline int32_t frame_ = 0;                 // that it has waited
    static inline std::optional<int32_t> wait_;       // none: nobody has started it in this run
    static inline std::shared_ptr<ReviewForm> form_;  // that it showed in this run
    static inline bool initialized_ = false;
};

}  // namespace library
