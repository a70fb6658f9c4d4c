// What the player has been promised: the goods of each purchase, and gifts. A promise stands in the system save and
// names the play that it is for. Each game keeps which promises it has had, together with what they have brought. So
// each is kept once in that play, from whichever of its records the player goes on, and in no other one. Main thread.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

struct Purchase;

struct Promise {
    static constexpr int32_t ANY_PLAY = -1;  // the first that asks
    static constexpr int32_t NO_PLAY = -2;   // it belongs to the program, as advertisements do
    static constexpr int32_t SHOP = -1;      // a giver; others are a Gift::Creators

    std::string id;  // of the purchase or the gift
    int32_t giver = SHOP;
    std::string goods;  // a product, or the text of a gift
    int32_t play = ANY_PLAY;
    bool kept = false;  // somebody has had it

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

class Ledger {
public:
    void Add(Promise promise);                         // one that is known already stays as it is
    const Promise* Find(const std::string& id) const;  // null: it is not known
    bool Knows(const std::string& id) const { return Find(id); }
    std::vector<Promise> GetDue() const;  // now, to the present game
    bool IsDue(const std::string& id) const;
    void Keep(const std::string& id);  // in the same step in which the game gets the goods
    // Promises to no play in particular, or to one that is gone, become the present one's. True: there were some, and
    // the system save is to know that before they are kept.
    bool Claim();

    // Who buys. An attempt names its play from before the player pays. The purchase takes its place as soon as one is
    // known, and stays until its goods are promised or the money is back.
    void BeginPurchase(const std::string& productId);
    void LeaveOpen(const std::string& productId);  // the latest attempt: he has cancelled, or pays later
    void KeepBuyer(const Purchase& purchase);
    int32_t TakeBuyer(const Purchase& purchase);
    void ForgetBuyer(const Purchase& purchase);  // he has his money back
    static std::string GetBuyerNote();           // the present play, for a store that keeps a note with each order
    static int32_t GetPresentPlay();

    bool IsEmpty() const { return promises_.empty() && buyers_.empty(); }
    // Takes over promises and buyers that are not known. What somebody has had is still due to older records of that
    // play, but not to the plays of another player.
    void Join(const Ledger& other, bool isSamePlayer);

    // An id for what waits in the preferences until it is promised. It stays under its own key there and is to be deleted
    // together with what waits: a program that is killed before that finds the same id, and promises nothing twice.
    static std::string GetBatchId(std::string_view preference);

    void Save(library::OutputStream& stream) const;
    void Load(library::InputStream& stream);
    void NewGame();  // it takes the place of the play that was in its slot
    void SaveGame(library::OutputStream& stream) const;
    void LoadGame(library::InputStream& stream);

private:
    using Buyer = std::pair<std::string, int32_t>;

    bool IsDue(const Promise& promise) const;

    std::vector<Promise> promises_;  // the oldest first
    // A purchase, or the product of an attempt, and the play. A purchase without a note belongs to the first attempt:
    // before all others are those that the store has not answered, the latest first.
    std::vector<Buyer> buyers_;
    std::vector<std::string> had_;  // by the present game
};

}  // namespace framework
