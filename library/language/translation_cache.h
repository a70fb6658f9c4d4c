// The translations of the texts that the present frames show. Any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace library {

class TranslationCache {
public:
    static constexpr int32_t FRAMES = 20;  // that a translation stays without being asked for

    struct Key {
        std::string_view text;
        std::string_view args;
        bool filled;     // with the arguments, even if there are none
        int32_t device;  // with which the player plays: wordings differ
        bool operator==(const Key&) const = default;
    };

    // What is kept under the key, or else what `translate` makes of it. Stands until the end of the frame on the
    // main thread, and for the next 64 texts on another one.
    template <class Translate>
    const std::string& Get(const Key& key, Translate translate) {
        std::size_t clears = 0;
        if (const std::string* const known = Find(key, clears)) return *known;
        return Add(key, translate(), clears);
    }

    void EndFrame();  // removes what nobody asks for any more; main thread
    void Clear();
    std::size_t Size();

private:
    struct OwnKey {
        explicit OwnKey(const Key& key) : text(key.text), args(key.args), filled(key.filled), device(key.device) {}
        Key View() const { return {text, args, filled, device}; }

        std::string text;
        std::string args;
        bool filled;
        int32_t device;
    };
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(const Key& key) const;
        std::size_t operator()(const OwnKey& key) const { return (*this)(key.View()); }
    };
    struct Equal {
        using is_transparent = void;
        static Key View(const Key& key) { return key; }
        static Key View(const OwnKey& key) { return key.View(); }
        template <class A, class B>
        bool operator()(const A& a, const B& b) const {
            return View(a) == View(b);
        }
    };
    struct Translation {
        std::string text;
        int32_t frame;  // in which it was last asked for
    };
    using Translations = std::unordered_map<OwnKey, Translation, Hash, Equal>;

    const std::string* Find(const Key& key, std::size_t& clears);
    const std::string& Add(const Key& key, std::string text, std::size_t clears);

    std::mutex mutex_;
    Translations translations_;
    std::vector<Translations> cleared_;  // somebody may still read them in this frame
    std::size_t clears_ = 0;
    int32_t frame_ = 0;
};

}  // namespace library
