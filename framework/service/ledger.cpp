/*
 * Keeps account of what purchases and gifts owe, and to which play. An attempt enters buyers_
 * before payment, the purchase later finds its play there, and the promise made from it stays in
 * promises_. Whether it is due follows from that list together with had_, which belongs to the
 * loaded game. Save and Load handle the first two lists, SaveGame and LoadGame the third, so the
 * present play must be set before a game is started or loaded.
 */
#include "framework/service/ledger.h"

#include <algorithm>
#include <optional>

#include "framework/core/save/vf_save_manager.h"
#include "framework/service/billing/store.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/streams/stream_util.h"
#include "library/online/random_id.h"
#include "library/types/jnumbers.h"

namespace framework {

using library::StreamUtil;

namespace {

// GetBuyerNote writes this prefix and ReadBuyerNote requires it: "play 7" reads as 7, while a note
// that begins otherwise counts as none. Changing it would make notes on existing orders
// unreadable.
constexpr std::string_view BUYER_NOTE = "play ";

std::optional<int32_t> ReadBuyerNote(std::string_view note) {
    if (!note.starts_with(BUYER_NOTE)) return std::nullopt;
    return library::JInteger::TryParseInt(std::string(note.substr(BUYER_NOTE.size())));
}

// A promise to any play has no owner and counts as gone. Without a save manager a numbered play
// does not, since nothing can be looked up. Claim sorts out NO_PLAY before it asks.
bool IsGone(int32_t play) {
    const VfSaveManager* const saves = VfSaveManager::GetInstance();
    return play == Promise::ANY_PLAY || (saves && !saves->ExistsPlay(play));
}

}  // namespace

// Deserialize reads the fields in this same order; changing one side alone makes stored saves
// unreadable.
void Promise::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteString(stream, std::string_view(id));
    StreamUtil::WriteInt(stream, giver);
    StreamUtil::WriteString(stream, std::string_view(goods));
    StreamUtil::WriteInt(stream, play);
    StreamUtil::WriteBoolean(stream, kept);
}

void Promise::Deserialize(library::InputStream& stream) {
    id = StreamUtil::ReadString(stream).value_or("");
    giver = StreamUtil::ReadInt(stream);
    goods = StreamUtil::ReadString(stream).value_or("");
    play = StreamUtil::ReadInt(stream);
    kept = StreamUtil::ReadBoolean(stream);
}

int32_t Ledger::GetPresentPlay() {
    const VfSaveManager* const saves = VfSaveManager::GetInstance();
    // Without a save manager there is no present play; IsDue and Claim then leave the promises to
    // plays alone.
    return saves ? saves->GetPlay() : Promise::ANY_PLAY;
}

std::string Ledger::GetBatchId(std::string_view preference) {
    constexpr std::size_t ID_DIGITS = 16;
    if (!library::PlayerPrefs::HasKey(preference)) {
        library::PlayerPrefs::SetString(preference, library::MakeRandomId(ID_DIGITS));
        library::PlayerPrefs::Save();
    }
    return library::PlayerPrefs::GetString(preference);
}

// --- Promises -----------------------------------------------------------------------------------------------

void Ledger::Add(Promise promise) {
    if (!Knows(promise.id)) promises_.push_back(std::move(promise));
}

// The pointer leads into promises_, so a later Add, Join or Load may invalidate it.
const Promise* Ledger::Find(const std::string& id) const {
    const auto promise = std::ranges::find(promises_, id, &Promise::id);
    return promise == promises_.end() ? nullptr : &*promise;
}

// For NO_PLAY the kept flag decides alone. Otherwise had_ decides and kept is ignored: a promise
// kept in play 3 is due again when an older record of play 3, without its id, is loaded.
bool Ledger::IsDue(const Promise& promise) const {
    if (promise.play == Promise::NO_PLAY) return !promise.kept;
    const int32_t play = GetPresentPlay();
    return play != Promise::ANY_PLAY && promise.play == play && std::ranges::count(had_, promise.id) == 0;
}

bool Ledger::IsDue(const std::string& id) const {
    return std::ranges::any_of(promises_, [&](const Promise& each) { return each.id == id && IsDue(each); });
}

std::vector<Promise> Ledger::GetDue() const {
    // Works on a copy, so the caller may call Keep while going through the result.
    std::vector<Promise> due = promises_;
    std::erase_if(due, [this](const Promise& promise) { return !IsDue(promise); });
    return due;
}

void Ledger::Keep(const std::string& id) {
    const auto promise = std::ranges::find(promises_, id, &Promise::id);
    if (promise == promises_.end()) return;
    promise->kept = true;
    // Promises to no play stay out of had_, since they are settled for all games at once.
    if (promise->play != Promise::NO_PLAY) had_.push_back(id);
}

bool Ledger::Claim() {
    const int32_t play = GetPresentPlay();
    bool has_changed = false;
    for (Promise& promise : promises_) {
        // With play 5 present, an open promise to play 3 moves to 5 if 3 no longer exists, and
        // stays if it does.
        if (play == Promise::ANY_PLAY || promise.kept || promise.play == play || promise.play == Promise::NO_PLAY ||
            !IsGone(promise.play))
            continue;
        promise.play = play;
        has_changed = true;
    }
    return has_changed;
}

// --- Purchases that are under way ---------------------------------------------------------------------------

void Ledger::BeginPurchase(const std::string& productId) {
    // Goes to the front, so that searches by product find the latest attempt first.
    buyers_.emplace(buyers_.begin(), productId, GetPresentPlay());
}

void Ledger::LeaveOpen(const std::string& productId) {
    const auto attempt = std::ranges::find(buyers_, productId, &Buyer::first);
    if (attempt == buyers_.end()) return;
    // Copied before erase invalidates the iterator. The attempt then moves behind the unanswered
    // ones: A, B becomes B, A when A is left open.
    const Buyer buyer = *attempt;
    buyers_.erase(attempt);
    if (std::ranges::count(buyers_, buyer) == 0) buyers_.push_back(buyer);
}

void Ledger::KeepBuyer(const Purchase& purchase) {
    // Replaces the attempt by an entry under the purchase's own id. Calling it again for the same
    // purchase takes that entry out and puts it back.
    const int32_t play = TakeBuyer(purchase);
    buyers_.emplace_back(purchase.Id(), play);
}

// Looks first for the purchase's own entry, then for an attempt at its product, then falls back on
// the note, and last on the present play.
int32_t Ledger::TakeBuyer(const Purchase& purchase) {
    const std::optional<int32_t> noted = ReadBuyerNote(purchase.mDeveloperPayload);
    auto buyer = std::ranges::find(buyers_, purchase.Id(), &Buyer::first);
    if (buyer == buyers_.end()) {
        buyer = std::ranges::find_if(buyers_, [&](const Buyer& attempt) {
            // Without a note the play is compared with itself and always fits, so the first
            // attempt wins. With "play 4", attempts by plays 2 and 4 yield the second.
            return attempt.first == purchase.mSku && attempt.second == noted.value_or(attempt.second);
        });
    }
    if (buyer == buyers_.end()) return noted.value_or(GetPresentPlay());
    const int32_t play = buyer->second;
    buyers_.erase(buyer);
    return play;
}

void Ledger::ForgetBuyer(const Purchase& purchase) {
    // Only entries under the purchase's id go; attempts stored under the product's name stay.
    std::erase_if(buyers_, [&](const Buyer& buyer) { return buyer.first == purchase.Id(); });
}

std::string Ledger::GetBuyerNote() { return std::string(BUYER_NOTE) + std::to_string(GetPresentPlay()); }

// --- Saves --------------------------------------------------------------------------------------------------

void Ledger::Save(library::OutputStream& stream) const {
    StreamUtil::WriteArray(stream, promises_, 4);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(buyers_.size()));
    for (const auto& [bought, play] : buyers_) {
        StreamUtil::WriteString(stream, std::string_view(bought));
        StreamUtil::WriteInt(stream, play);
    }
}

void Ledger::Load(library::InputStream& stream) {
    promises_ = StreamUtil::ReadArray<std::vector<Promise>>(stream, 4);
    buyers_.clear();
    for (int32_t left = StreamUtil::ReadCount(stream, 8); left > 0; --left) {
        // Read in a statement of its own, because the order in which arguments are evaluated is
        // not fixed and the play could be read before the name.
        std::string bought = StreamUtil::ReadString(stream).value_or("");
        buyers_.emplace_back(std::move(bought), StreamUtil::ReadInt(stream));
    }
}

void Ledger::Join(const Ledger& other, bool isSamePlayer) {
    for (Promise promise : other.promises_) {
        // Kept and without a play, it is never due here, yet its id stays known, so the same
        // purchase cannot be added again as new.
        if (promise.kept && !isSamePlayer) promise.play = Promise::NO_PLAY;
        Add(std::move(promise));
    }
    for (const Buyer& buyer : other.buyers_) {
        if (std::ranges::count(buyers_, buyer) == 0) buyers_.push_back(buyer);
    }
}

void Ledger::NewGame() {
    had_.clear();
    for (const Promise& promise : promises_) {
        // What was kept for this play counts as had from the start, so the new game does not
        // receive it a second time; open promises remain due.
        if (promise.kept && promise.play == GetPresentPlay()) had_.push_back(promise.id);
    }
    Claim();
}

void Ledger::SaveGame(library::OutputStream& stream) const { StreamUtil::WriteArray(stream, had_, 4); }

void Ledger::LoadGame(library::InputStream& stream) {
    had_ = StreamUtil::ReadArray<std::vector<std::string>>(stream, 4);
    Claim();
}

}  // namespace framework
