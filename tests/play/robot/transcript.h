// All that a player is told, in the order in which it comes: each page of each talk and notice, with its date and with
// what he had done until then.
#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace game {
class SubForm;
class TalkData;
}  // namespace game

namespace robot {

class Transcript {
public:
    std::function<void(const std::string& line)> on_line;  // as a reader would have it

    void Watch();  // after each frame of a play

    // What a player should never meet, a line each: a lesson in what he has done already, a resident who speaks before he
    // has moved in, and windows that open too soon after one another.
    const std::vector<std::string>& Faults() const { return faults_; }

private:
    void Tell(const std::string& speaker, const std::string& words);
    void NoteDeeds();
    void CheckTalk(const game::TalkData& talk);
    void CountInterruption();
    void Blame(const std::string& fault);

    const game::SubForm* screen_ = nullptr;  // on top; null: the town
    std::string page_;                       // that it showed last
    const game::TalkData* talk_ = nullptr;
    std::set<std::string> deeds_;
    std::vector<int64_t> interruptions_;  // of this week, the time of each
    std::vector<std::string> faults_;
};

}  // namespace robot
