// An X server may end before the game. Its library then leaves by exit(), which tears down what other threads still use, or
// notices nothing. A game that goes on unseen keeps the saves locked, so it ends: all that the player did is on the disk.
#pragma once

namespace engine {

class DisplayEnd {
public:
    DisplayEnd();  // when SDL has opened its window
    ~DisplayEnd();
    DisplayEnd(const DisplayEnd&) = delete;
    DisplayEnd& operator=(const DisplayEnd&) = delete;

    void Check() const;

private:
    void* const library_;         // null: it is no X server
    void* const own_connection_;  // by which the server's end is seen
    int socket_ = -1;             // of that
};

}  // namespace engine
