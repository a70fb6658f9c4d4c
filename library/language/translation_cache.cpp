/*
 * Keeps translations in a map that one mutex guards. Find marks an entry as used in the present
 * frame and reports the count of clears, which Add compares before it stores a new text. The main
 * thread gets references into the map, while another thread gets a copy in its own ring of 64
 * strings. EndFrame drops what has not been asked for lately and frees the maps that Clear has put
 * aside.
 */
#include "library/language/translation_cache.h"

#include <array>
#include <utility>

#include "engine/system/main_thread.h"

namespace library {

namespace {

// Another thread has no frames that a text could stand for.
const std::string& Keep(std::string text) {
    thread_local std::array<std::string, 64> kept;
    thread_local std::size_t next = 0;
    return kept[next++ % kept.size()] = std::move(text);
}

}  // namespace

std::size_t TranslationCache::Hash::operator()(const Key& key) const {
    const std::hash<std::string_view> hash;
    const std::size_t args = key.args.empty() ? 0 : hash(key.args) * 31;
    // The shift binds before ^, so the device starts at bit 1 and leaves bit 0 to the flag.
    return hash(key.text) ^ args ^ (key.filled ? 1 : 0) ^ static_cast<std::size_t>(key.device) << 1;
}

const std::string* TranslationCache::Find(const Key& key, std::size_t& clears) {
    const bool is_main_thread = engine::MainThread::IsCurrent();
    const std::lock_guard lock(mutex_);
    clears = clears_;
    const auto found = translations_.find(key);
    if (found == translations_.end()) return nullptr;
    found->second.frame = frame_;
    return is_main_thread ? &found->second.text : &Keep(found->second.text);
}

const std::string& TranslationCache::Add(const Key& key, std::string text, std::size_t clears) {
    const bool is_main_thread = engine::MainThread::IsCurrent();
    const std::lock_guard lock(mutex_);
    // The text was translated without the lock, so a Clear may have come in between; such a text
    // is returned but not stored.
    if (clears != clears_) return Keep(std::move(text));  // may be in the language before
    const auto added = translations_.try_emplace(OwnKey(key), Translation{std::move(text), frame_}).first;
    return is_main_thread ? added->second.text : Keep(added->second.text);
}

void TranslationCache::EndFrame() {
    // Stands before the lock, so the old maps are destroyed after the mutex is released.
    std::vector<Translations> cleared;
    const std::lock_guard lock(mutex_);
    cleared.swap(cleared_);
    // A text last asked for in frame 5 goes when the frame that ends is 25.
    std::erase_if(translations_, [this](const auto& entry) { return frame_ - entry.second.frame >= FRAMES; });
    ++frame_;
}

void TranslationCache::Clear() {
    const std::lock_guard lock(mutex_);
    ++clears_;
    // Moved as a whole, so that references on the main thread hold until EndFrame.
    if (!translations_.empty()) cleared_.push_back(std::exchange(translations_, {}));
}

std::size_t TranslationCache::Size() {
    const std::lock_guard lock(mutex_);
    return translations_.size();
}

}  // namespace library
