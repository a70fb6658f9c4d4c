/*
 * Keeps one set of tables for all threads and, for a thread that is making a draft, a pointer to
 * its copy, which hides the shared set from that thread alone. Apply swaps a finished copy in
 * under the mutex; a draft that ends without Apply leaves nothing behind. Priority and code are
 * also kept as atomics, so reading them outside a draft takes no lock.
 */
#include "library/language/language_tables.h"

#include <atomic>
#include <mutex>
#include <set>

#include "library/language/language.h"

namespace library {

namespace {

struct InForce {
    std::mutex mutex;
    std::shared_ptr<const LanguageTables> tables = std::make_shared<LanguageTables>();
    std::set<std::string> codes;  // all that there were
    // What is asked for all the time.
    std::atomic<int32_t> priority = -1;
    std::atomic<const std::string*> code = nullptr;
};

InForce& TheTables() {
    static InForce* const tables = new InForce;  // workers may outlive the statics
    return *tables;
}

constinit thread_local LanguageTables* draft = nullptr;  // of this thread

const std::string* KeepCode(const std::string& code) {
    if (code.empty()) return nullptr;
    InForce& in_force = TheTables();
    const std::lock_guard lock(in_force.mutex);
    // Elements of a std::set don't move and no code is erased here, so the pointer outlasts the
    // lock.
    return &*in_force.codes.insert(code).first;
}

}  // namespace

std::shared_ptr<const LanguageTables> GetLanguageTables() {
    // Owns nothing: the pointer is good only while the draft lives.
    if (draft) return {std::shared_ptr<void>(), draft};
    InForce& in_force = TheTables();
    const std::lock_guard lock(in_force.mutex);
    return in_force.tables;
}

int32_t GetPriorityLanguage() { return draft ? draft->priorityLanguage : TheTables().priority.load(); }

const std::string* GetPackCode() { return draft ? KeepCode(draft->code) : TheTables().code.load(); }

// tables_ is declared before outer_, so the copy is complete before draft points at it.
LanguageDraft::LanguageDraft() : tables_(*GetLanguageTables()), outer_(std::exchange(draft, &tables_)) {}

LanguageDraft::~LanguageDraft() {
    draft = outer_;
    if (!outer_) Language::ClearCache();  // also of what was translated meanwhile
}

void LanguageDraft::Apply() {
    if (outer_) {
        *outer_ = tables_;
        return;
    }
    // KeepCode locks the same mutex, which a thread can't take twice, so this comes before the
    // lock.
    const std::string* const code = KeepCode(tables_.code);
    InForce& in_force = TheTables();
    auto tables = std::make_shared<const LanguageTables>(tables_);
    const std::lock_guard lock(in_force.mutex);
    // The old tables are released by the local pointer, which is destroyed after the lock.
    in_force.tables.swap(tables);
    in_force.priority = tables_.priorityLanguage;
    in_force.code = code;
}

}  // namespace library
