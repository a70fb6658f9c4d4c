// What a game knows about the sprite sets of one package: how fast each plays, which way it faces, and which others
// show the same facing another way.
//
//     class BodySet : public SebSetOf<BodySet> {
//     public:
//         BodySet() {
//             BeginGroup();
//             Add(WALK_UP, 4, Dir::UP);
//             …
//             EndGroup();
//         }
//         library::ResourceManager* GetResource() const override { … }
//     };
//     const int32_t seb = BodySet::GetSeb(WALK_UP, dir), frame = BodySet::GetFrame(seb, steps, true);
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace library {
class ResourceManager;
}

namespace framework {

class SebSet {
public:
    virtual ~SebSet() = default;
    virtual library::ResourceManager* GetResource() const = 0;  // null while it is not loaded

protected:
    // In the constructor. Sets that are added in between show one thing.
    void BeginGroup() { group_ = groupCount_++; }
    void EndGroup() { group_ = NONE; }
    void Add(int32_t seb, int32_t speed, int32_t dir, std::vector<int32_t> option = {});

private:
    template <class T>
    friend class SebSetOf;

    static constexpr int32_t NONE = -1;

    struct Record {
        int32_t speed_ = 1;  // frames of the game for one of the set
        int32_t dir_ = NONE;
        int32_t group_ = NONE;
        std::vector<int32_t> option_;
    };

    const Record* Find(int32_t seb) const;
    int32_t FindFacing(int32_t seb, int32_t dir) const;
    int32_t FindFrame(int32_t seb, int32_t frame, bool loop) const;
    int32_t FindSpeed(int32_t seb) const;
    int32_t FindLength(int32_t seb) const;
    int32_t FindOption(int32_t seb, int32_t index) const;
    int32_t FindDir(int32_t seb, int32_t frame) const;
    bool AreOfOneGroup(int32_t seb1, int32_t seb2) const;

    std::vector<std::optional<Record>> records_;  // by the index of the set
    int32_t groupCount_ = 0;
    int32_t group_ = NONE;
};

// The base of the game's class T. A set that was never added plays frame by frame and faces no way.
template <class T>
class SebSetOf : public SebSet {
public:
    static const SebSet& GetInstance() {
        static const T instance;
        return instance;
    }

    // The set of its group that faces that way; without one, itself.
    static int32_t GetSeb(int32_t seb, int32_t dir) { return GetInstance().FindFacing(seb, dir); }
    static void GetSeb(int32_t seb, int32_t frame, int32_t& dstSeb, int32_t& dstFrame, int32_t dir, bool loop) {
        dstSeb = GetSeb(seb, dir);
        dstFrame = GetFrame(seb, frame, loop);
    }
    // What it shows after so many frames of the game. Without `loop` it stays at its last frame.
    static int32_t GetFrame(int32_t seb, int32_t frame, bool loop) { return GetInstance().FindFrame(seb, frame, loop); }
    static int32_t GetSpeed(int32_t seb) { return GetInstance().FindSpeed(seb); }
    static int32_t GetLength(int32_t seb) { return GetInstance().FindLength(seb); }  // in frames of the game
    static int32_t GetOption(int32_t seb, int32_t index) { return GetInstance().FindOption(seb, index); }
    static bool CheckGroup(int32_t seb1, int32_t seb2) { return GetInstance().AreOfOneGroup(seb1, seb2); }
    static int32_t GetDir(int32_t seb, int32_t frame = 0) { return GetInstance().FindDir(seb, frame); }  // as mirrored
};

}  // namespace framework
