// Other players: finding them, becoming friends, and the minutes that friends have played. No screen asks for any of it
// yet. What is named Cgi…, Refresh… or Update… waits for the game service and belongs on a worker; its failures are thrown.
#pragma once

#include <cstdint>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/bytes.h"
#include "library/types/geometry/rect.h"
#include "library/types/masked/x_int.h"
#include "library/types/masked/x_string.h"

namespace library {
class Graphics;
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

struct Friend {
    static constexpr int32_t STATE_ENDED = -1;
    static constexpr int32_t STATE_APPLY = 1;       // he has asked this player
    static constexpr int32_t STATE_APPLY_WAIT = 2;  // this player has asked him
    static constexpr int32_t STATE_FRIEND = 3;

    Friend() = default;
    explicit Friend(std::string_view src);  // "id|name|state|minute|updated", which may end early

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    library::XString friendId_;
    library::XString name_;  // ends in a backspace, which keeps it from being translated
    library::XInt state_{STATE_APPLY}, minute_, updated_;
};

struct FriendPlayTimeData {  // as he was last seen
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    library::XString friendId_;
    library::XInt minute_, state_;
};

class FriendData {
public:
    using Friends = std::vector<Friend>;
    static constexpr int32_t FRIEND_MAX = 5;
    static constexpr int32_t PLAY_BONUS_INTERVAL_MINUTE = 40, PLAY_BONUS_MAX = 20;

    static FriendData& GetInstance();

    std::string GetFriendName() const;  // the player's own
    bool CheckRegistFriend() const { return !GetFriendName().empty(); }

    Friends CgiGetFriendList();
    // These need a friend name.
    void CgiApplyFriend(const std::string& friendId) const { Ask("apply", friendId, true); }
    std::optional<Friend> CgiRandomFriend() const;

    struct Lists {
        Friends friendList_, applyList_;
        Friends newFriendList_;  // whom a refresh has seen for the first time
        std::vector<FriendPlayTimeData> friendHistory_;
        std::optional<Friend> randomFriend_;
        bool friendDataUpdated_ = false;  // the last refresh has found somebody new
    };

    void Load(std::span<const uint8_t> data);  // of the system save
    library::Bytes Write() const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static bool IsEffectiveRegistName(std::string_view name, int32_t max = -1);
    static std::string GetFriendID();
    static void CgiRegistFriend(const std::string& name, int64_t minute = -1);
    // These three need a friend name.
    std::optional<Friend> CgiSearchFriend(std::string_view friendId) const;
    void CgiApproveFriend(const std::string& friendId) const { Ask("approve", friendId, true); }
    void CgiRefuseFriend(const std::string& friendId) const { Ask("refuse", friendId, false); }
    bool UpdateRandomFriend();  // false: nobody was found, for whatever reason
    // Of the player's mails. "<0>" stands for his friend id.
    static std::string INTRODUCTION_SUBJECT();
    static std::string INTRODUCTION_TEXT();
    static std::string INTRODUCTION_APPLY_TEXT();
    static void ActionSendMail(const std::string& subject, const std::string& text);
    void SetFriendName(const std::string& name);
    void RefreshFriendList();  // counts what the friends have played since the last time, and saves
    Lists GetLists() const;
    int32_t GetPlayBonus() const;

private:
    enum : std::size_t {
        FRISAVEI_FLAG,
        FRISAVEI_MINUTE_MY,
        FRISAVEI_MINUTE_PREVIOUS,
        FRISAVEI_MINUTE_DIFF,
        FRISAVEI_MINUTE_TOTAL,
        FRISAVEI_SAVE_VERSION,
        FRISAVEI_END
    };

    library::Bytes Ask(const std::string& what, std::string_view friendId, bool with_limit) const;
    int64_t Remember(const Friend& other);  // the minutes that he has added

    mutable std::mutex mutex_;  // never held during a request or a save
    Lists lists_;
    library::XString name_;
    std::vector<library::XInt> ints_ = std::vector<library::XInt>(FRISAVEI_END);
};

// From one colour at the top towards another, in bands. `scroll` shifts the bands and their colours.
void DrawGradation(library::Graphics& g, const library::Rect& area, int32_t scroll, uint32_t from, uint32_t to);

}  // namespace game
