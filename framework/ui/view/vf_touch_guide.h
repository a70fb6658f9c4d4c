// The finger that shows a new player where to touch. The game adds guides, each of a kind and with numbers that name its
// target; one of them is shown, and whoever draws that target draws the finger:
//
//     if (guide.IsShow(ID_BUILD, model.id_)) guide.DrawTouchGuide(g, x, y);
#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "library/io/streams/stream.h"

namespace library {
class Graphics;
}

namespace framework {

struct TouchGuideItem : library::ISerializable {
    int32_t id_ = -1;
    bool show_ = false;
    int32_t count_ = 0;  // larger is newer
    std::vector<int32_t> args_;
    bool prioritize_ = false;

    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;
};

class VfTouchGuide : public library::ISerializable {
public:
    using Args = std::vector<int32_t>;

    // Which guides are meant: those that have a number among their own, or exactly a list of them.
    class Target {
    public:
        Target(std::nullopt_t) {}  // all
        Target(int32_t arg) : arg_(arg) {}
        Target(Args args) : args_(std::move(args)) {}
        Target(std::initializer_list<int32_t> args) : args_(args) {}
        bool Matches(const Args& args) const;

    private:
        std::optional<int32_t> arg_;
        std::optional<Args> args_;
    };

    // A kind, with bits by which a screen asks for several at once.
    struct Data {
        int32_t Id, Flag;
    };
    static void InitClass();  // no kinds yet
    static int32_t Regist(int32_t id, int32_t flag);
    static std::optional<Data> GetData(int32_t id);

    // A guide keeps its turn until it is removed; only a prioritised one takes that of a plain one.
    void Add(int32_t id, Args args = {}, bool prioritize = false);  // unless it is there
    void Remove(int32_t id, const Target& target = std::nullopt);
    void UpdateVisibility();  // drops those that are not alive, and chooses the one to show

    bool IsExist(int32_t id, const Target& target = std::nullopt) const;
    bool IsExist(std::span<const int32_t> ids) const;
    bool IsShow(int32_t id, const Target& target = std::nullopt) const;
    bool IsShow(std::span<const int32_t> ids) const;
    bool IsShowFlag(int32_t flag, const Target& target = std::nullopt) const;
    int32_t GetShowId() const;  // −1: none
    std::optional<Args> GetShowArgs() const;
    std::optional<Args> GetArgs(int32_t id) const;  // of the oldest of that kind
    std::vector<int32_t> GetList() const;           // the kinds of all

    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;
    virtual bool IsAlive(int32_t /*id*/, const Args& /*args*/) { return true; }
    virtual void DrawTouchGuide(library::Graphics& g, int32_t x, int32_t y);

private:
    const TouchGuideItem* FindShown() const;

    int32_t makeCount_ = 0;
    int32_t showFrames_ = 0;  // of the application, when the finger was last drawn
    std::vector<TouchGuideItem> items_;
};

}  // namespace framework
