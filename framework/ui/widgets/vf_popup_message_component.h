// The notices that pass at the bottom of the play screen. All components share one queue, which outlives them. A
// message may carry a script, which runs when its turn has come; only such messages are saved.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "library/io/streams/stream.h"
#include "library/types/geometry/rect.h"

namespace framework {

class ScriptData;
class VfDataPack;

class VfPopupMessageComponent : public ComponentBase, public library::ISerializable {
public:
    enum class PopupStyles : int32_t {
        Float,    // one at a time fades in, above the fixed ones
        BottomUp  // each rises from the edge and lifts the others
    };
    using OptionalText = std::optional<std::string>;
    using Numbers = std::optional<std::vector<int32_t>>;

    struct Message : library::ISerializable {
        int32_t Id = -1;    // its kind
        int32_t Image = 0;  // its bar
        int32_t Frame = 0;  // updates since it began; negative while it waits
        OptionalText Key;
        std::shared_ptr<VfDataPack> Chara;  // who says it
        std::shared_ptr<ScriptData> Script;
        OptionalText Text;      // none: it ends as soon as its script has run
        Numbers Option;         // for the game's drawing
        bool Reserve = false;   // BottomUp: it waits until no other passes
        bool Fixed = false;     // it stays until it is removed
        int32_t ShowTime = -1;  // −1: the component's; not saved

        void Serialize(library::OutputStream& stream) override;
        void Deserialize(library::InputStream& stream) override;

    private:
        friend VfPopupMessageComponent;
        int64_t pass_ = 0;  // in which it last advanced
    };

    static void InitClass();               // no kinds and no messages yet
    static int32_t Regist(int32_t image);  // a kind; their ids count from 0

    explicit VfPopupMessageComponent(std::string name = "", PopupStyles type = PopupStyles::BottomUp);
    const char* ClassName() const override { return "VfPopupMessageComponent"; }

    // --- The queue. The caller may still change the message that he has added ---------------------------------

    Message& Add(int32_t id, OptionalText text, std::shared_ptr<VfDataPack> chara = nullptr,
                 std::shared_ptr<ScriptData> script = nullptr, Numbers option = {}, OptionalText key = {},
                 int32_t delay = 0);
    Message& Add(OptionalText text, std::shared_ptr<VfDataPack> chara = nullptr,
                 std::shared_ptr<ScriptData> script = nullptr, Numbers option = {}, OptionalText key = {},
                 int32_t delay = 0);
    Message& Add(std::shared_ptr<ScriptData> script);
    Message& AddFixedMessage(int32_t id, OptionalText text, std::shared_ptr<VfDataPack> chara,
                             std::shared_ptr<ScriptData> script, Numbers option, OptionalText key);
    Message& AddFixedMessage(OptionalText text, std::shared_ptr<VfDataPack> chara, std::shared_ptr<ScriptData> script,
                             Numbers option, OptionalText key);

    static Message* Get(std::string_view key);  // null: there is none
    static void Remove(std::string_view key);
    static void Clear();          // but for those with a script
    static void ClearMessages();  // all: their game is over
    static int32_t Count();       // without the fixed ones

    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    // --- Bars outside the queue -------------------------------------------------------------------------------

    static void Show(library::Graphics& g, int32_t x, int32_t bottom, int32_t width, PopupStyles style, int32_t image,
                     std::string_view text, VfDataPack* chara = nullptr);
    static void DrawPopupBar(library::Graphics& g, int32_t x, int32_t y, int32_t width, PopupStyles type, float scale,
                             int32_t image);

    int32_t MoveTime = 8;   // updates in which a message comes, and goes
    int32_t ShowTime = 44;  // and those between

protected:
    // --- What a game's class does. For Show there is no message -----------------------------------------------

    virtual void OnUpdateMessage(Message& /*message*/) {}  // BottomUp: it has advanced
    virtual void DrawChara(library::Graphics& /*g*/, int32_t /*x*/, int32_t /*y*/, VfDataPack& /*chara*/,
                           const Message* /*message*/) {}
    virtual void DrawText(library::Graphics& g, std::string_view text, const library::Rect& textArea,
                          const Message* message);

    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;

private:
    int32_t GetLeavingFrame(const Message& message) const;
    int32_t GetPresence(const Message& message, int32_t full) const;
    std::shared_ptr<Message> TakeNext(int64_t pass) const;
    bool Advance(const std::shared_ptr<Message>& message);

    void DrawRising(library::Graphics& g, int32_t x, int32_t bottom, int32_t width);
    void DrawFloating(library::Graphics& g, int32_t x, int32_t bottom, int32_t width);
    void DrawMessage(library::Graphics& g, int32_t x, int32_t top, int32_t width, const Message& message);

    PopupStyles style_;
    int32_t wait_ = 0;  // updates between two floating messages
    int32_t lastAppFrame_ = 0;
};

}  // namespace framework
