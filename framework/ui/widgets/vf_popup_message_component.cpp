#include "framework/ui/widgets/vf_popup_message_component.h"

#include <algorithm>
#include <utility>

#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "framework/ui/r.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/io/streams/stream_util.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graph;
using library::Graphics;
using library::Rect;
using library::ScopeExit;
using library::StreamUtil;
using library::ToInt;
using Message = VfPopupMessageComponent::Message;
using PopupStyles = VfPopupMessageComponent::PopupStyles;

namespace {

constexpr int32_t WAIT = 3;
constexpr float SCALE = 0.6F;  // of the bars
constexpr int32_t POPUP_FONT_SIZE = 10;
constexpr uint32_t POPUP_INK = 0xFF1E1E1E;
constexpr int32_t POPUP_GAP = 2;  // between floating bars; rising ones overlap by as much

struct Shared {
    std::vector<std::shared_ptr<Message>> messages;
    std::vector<int32_t> images;                       // of the kinds
    std::shared_ptr<VfPopupMessageComponent> painter;  // of the game's class, for Show
    int64_t passes = 0;
};

Shared& GetShared() {
    static Shared& shared = *new Shared;  // no component ends after the program
    return shared;
}

std::vector<std::shared_ptr<Message>>& Messages() { return GetShared().messages; }

int32_t GetBarFrame(PopupStyles style, int32_t image) { return style == PopupStyles::BottomUp ? image + 10 : image; }

int32_t GetBarHeight(PopupStyles style, int32_t image) {
    return ToInt(SCALE * R::Component::PopupMsg().GetBRect(GetBarFrame(style, image)).Height);
}

// A bar on the screen, and where its contents go.
struct Bar {
    Rect text;
    library::Point feet;

    Bar(PopupStyles style, int32_t image, int32_t x, int32_t top, int32_t width) {
        const library::Seb& seb = R::Component::PopupMsg();
        const int32_t frame = GetBarFrame(style, image);
        const int32_t left = seb.GetSprite(frame, 0).W, right = seb.GetSprite(frame, 2).W;
        const bool rises = style == PopupStyles::BottomUp;
        text = {x + ToInt(SCALE * left), top + (rises ? 7 : 5), width - ToInt(SCALE * (left + right)), POPUP_FONT_SIZE};
        feet = {x + width - 12, top + GetBarHeight(style, image) - (rises ? 0 : 3)};
    }
};

}  // namespace

void VfPopupMessageComponent::InitClass() { GetShared() = {}; }

int32_t VfPopupMessageComponent::Regist(int32_t image) {
    GetShared().images.push_back(image);
    return static_cast<int32_t>(GetShared().images.size()) - 1;
}

VfPopupMessageComponent::VfPopupMessageComponent(std::string name, PopupStyles type)
    : ComponentBase(std::move(name)), style_(type) {
    SetSize({0, 0});
    SetForeColor(Graphics::BLACK);
}

// --- The queue ----------------------------------------------------------------------------------------------

// In both styles the fixed messages lie lowest: they are the first that float and the last that rise.
Message& VfPopupMessageComponent::Add(int32_t id, OptionalText text, std::shared_ptr<VfDataPack> chara,
                                      std::shared_ptr<ScriptData> script, Numbers option, OptionalText key,
                                      int32_t delay) {
    const auto message = std::make_shared<Message>();
    if (const auto& images = GetShared().images; id >= 0 && id < std::ssize(images)) {
        message->Id = id;
        message->Image = library::At(images, id);
    }
    message->Frame = -delay;
    message->Key = std::move(key);
    message->Chara = std::move(chara);
    message->Script = std::move(script);
    message->Text = std::move(text);
    message->Option = std::move(option);
    message->Reserve = message->Script != nullptr;
    auto& queue = Messages();
    queue.insert(style_ == PopupStyles::BottomUp ? std::ranges::find_if(queue, &Message::Fixed) : queue.end(), message);
    return *message;
}

Message& VfPopupMessageComponent::Add(OptionalText text, std::shared_ptr<VfDataPack> chara,
                                      std::shared_ptr<ScriptData> script, Numbers option, OptionalText key,
                                      int32_t delay) {
    return Add(-1, std::move(text), std::move(chara), std::move(script), std::move(option), std::move(key), delay);
}

Message& VfPopupMessageComponent::Add(std::shared_ptr<ScriptData> script) {
    return Add(-1, std::nullopt, nullptr, std::move(script));
}

Message& VfPopupMessageComponent::AddFixedMessage(int32_t id, OptionalText text, std::shared_ptr<VfDataPack> chara,
                                                  std::shared_ptr<ScriptData> script, Numbers option,
                                                  OptionalText key) {
    Message& message = Add(id, std::move(text), std::move(chara), std::move(script), std::move(option), std::move(key));
    message.Fixed = true;
    if (style_ == PopupStyles::Float) std::rotate(Messages().begin(), Messages().end() - 1, Messages().end());
    return message;
}

Message& VfPopupMessageComponent::AddFixedMessage(OptionalText text, std::shared_ptr<VfDataPack> chara,
                                                  std::shared_ptr<ScriptData> script, Numbers option,
                                                  OptionalText key) {
    return AddFixedMessage(-1, std::move(text), std::move(chara), std::move(script), std::move(option), std::move(key));
}

Message* VfPopupMessageComponent::Get(std::string_view key) {
    const auto found = std::ranges::find_if(Messages(), [&](const auto& message) { return message->Key == key; });
    return found == Messages().end() ? nullptr : found->get();
}

void VfPopupMessageComponent::Remove(std::string_view key) {
    std::erase_if(Messages(), [own = std::string(key)](const auto& message) { return message->Key == own; });
}

void VfPopupMessageComponent::Clear() {
    std::erase_if(Messages(), [](const auto& message) { return !message->Script; });
}

void VfPopupMessageComponent::ClearMessages() { Messages().clear(); }

int32_t VfPopupMessageComponent::Count() {
    return static_cast<int32_t>(std::ranges::count(Messages(), false, &Message::Fixed));
}

// --- Time ---------------------------------------------------------------------------------------------------

int32_t VfPopupMessageComponent::GetLeavingFrame(const Message& message) const {
    return MoveTime + (message.ShowTime == -1 ? ShowTime : message.ShowTime);
}

// From 0 up to `full` while it comes, and down again while it goes.
int32_t VfPopupMessageComponent::GetPresence(const Message& message, int32_t full) const {
    const int32_t leaving = message.Frame - GetLeavingFrame(message);
    if (leaving < 0 || message.Fixed) return Graph::Easing(0, full, MoveTime, message.Frame, 0);
    return Graph::Easing(full, 0, MoveTime, leaving, 0);
}

// Once a frame, however fast the game runs.
void VfPopupMessageComponent::OnUpdate() {
    const int32_t frame = library::IApplication::TotalFrames();
    if (std::exchange(lastAppFrame_, frame) == frame && !library::Canvas::GetInstance().IsGameSkip()) return;
    if (wait_ > 0) {
        --wait_;
        return;
    }
    const bool floats = style_ == PopupStyles::Float;
    const auto is_passing = [](const auto& message) {
        return !message->Fixed && !message->Reserve && message->Frame >= 0;
    };
    if (!floats && std::ranges::none_of(Messages(), is_passing)) {
        const auto first = std::ranges::find_if(Messages(), &Message::Reserve);
        if (first != Messages().end()) (*first)->Reserve = false;
    }

    const int64_t pass = ++GetShared().passes;
    while (const std::shared_ptr<Message> message = TakeNext(pass)) {
        if (!Advance(message)) {
            std::erase(Messages(), message);
            if (floats) wait_ = WAIT;
        }
        if (floats && !message->Fixed) break;
    }
}

// Searched anew each time, since a script may do anything to the queue.
std::shared_ptr<Message> VfPopupMessageComponent::TakeNext(int64_t pass) const {
    for (const auto& message : Messages()) {
        if (message->Reserve && style_ == PopupStyles::BottomUp) continue;
        if (std::exchange(message->pass_, pass) != pass) return message;
    }
    return nullptr;
}

// False: it is over.
bool VfPopupMessageComponent::Advance(const std::shared_ptr<Message>& message) {
    if (message->Frame++ == 0 && message->Script) ScriptEngine::Execute(message->Script);
    if (style_ == PopupStyles::BottomUp) OnUpdateMessage(*message);
    return message->Text && (message->Fixed || message->Frame <= GetLeavingFrame(*message) + MoveTime);
}

// --- Drawing ------------------------------------------------------------------------------------------------

void VfPopupMessageComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    if (Messages().empty()) return;
    VfGameView::GetInstance().AdjustBottomSize(x, width);
    if (style_ == PopupStyles::BottomUp) return DrawRising(g, ToInt(x), ToInt(y + height), ToInt(width));
    DrawFloating(g, ToInt(x), ToInt(y + height), ToInt(width));
}

// From the highest down, so that each covers what the one above has not yet drawn out of the edge.
void VfPopupMessageComponent::DrawRising(Graphics& g, int32_t x, int32_t bottom, int32_t width) {
    const auto is_shown = [](const Message& message) { return !message.Reserve && message.Frame >= 0; };
    const auto get_step = [this](const Message& message) {
        const int32_t height = GetBarHeight(style_, message.Image);
        return (message.Fixed ? height : GetPresence(message, height)) - POPUP_GAP;
    };
    int32_t top = bottom - POPUP_GAP;
    for (const auto& message : Messages()) top -= is_shown(*message) ? get_step(*message) : 0;
    for (std::size_t i = 0; i < Messages().size(); ++i) {
        const std::shared_ptr<Message> message = Messages()[i];
        if (!is_shown(*message)) continue;
        DrawMessage(g, x, top, width, *message);
        top += get_step(*message);
    }
}

void VfPopupMessageComponent::DrawFloating(Graphics& g, int32_t x, int32_t bottom, int32_t width) {
    for (std::size_t i = 0; i < Messages().size(); ++i) {
        const std::shared_ptr<Message> message = Messages()[i];
        const int32_t alpha = GetPresence(*message, 255);
        if (message->Frame < 1 || alpha < 1) return;
        alpha < 255 ? g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha) : g.PushRenderMode();
        const ScopeExit plain([&g] { g.PopRenderMode(); });
        const int32_t top = bottom - GetBarHeight(style_, message->Image);
        DrawMessage(g, x, top, width, *message);
        if (!message->Fixed) return;
        bottom = top - POPUP_GAP;
    }
}

void VfPopupMessageComponent::DrawMessage(Graphics& g, int32_t x, int32_t top, int32_t width, const Message& message) {
    const Bar bar(style_, message.Image, x, top, width);
    DrawPopupBar(g, x, top, width, style_, SCALE, message.Image);
    if (message.Chara) DrawChara(g, bar.feet.X, bar.feet.Y, *message.Chara, &message);
    g.SetColor(POPUP_INK);
    g.PushFont(POPUP_FONT_SIZE);
    const ScopeExit restore([&g] { g.PopFont(); });
    if (message.Text) DrawText(g, *message.Text, bar.text, &message);
}

void VfPopupMessageComponent::DrawText(Graphics& g, std::string_view text, const Rect& textArea,
                                       const Message* /*message*/) {
    g.DrawText(text, textArea.X, textArea.Y, textArea.Width, Graphics::ANCHOR_LEFT);
}

void VfPopupMessageComponent::DrawPopupBar(Graphics& g, int32_t x, int32_t y, int32_t width, PopupStyles type,
                                           float scale, int32_t image) {
    const library::Seb& seb = R::Component::PopupMsg();
    const int32_t frame = GetBarFrame(type, image), length = ToInt(width / scale);
    const auto draw = [&](const library::Sprite& piece, int32_t from, int32_t to) {
        g.DrawScaledImage(seb.GetImage(piece.TexId).get(), Rect(x + from, y, to - from, piece.H),
                          {piece.U, piece.V, piece.W, piece.H});
    };
    const library::Sprite left = seb.GetSprite(frame, 0), right = seb.GetSprite(frame, 2);
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    g.BeginLocalCoordination(x, y);
    draw(left, 0, left.W);
    draw(right, length - right.W, length);
    draw(seb.GetSprite(frame, 1), left.W, length - right.W);
    g.EndLocalCoordination();
    g.PopMatrix();
}

void VfPopupMessageComponent::Show(Graphics& g, int32_t x, int32_t bottom, int32_t width, PopupStyles style,
                                   int32_t image, std::string_view text, VfDataPack* chara) {
    if (!g.IsStretchArea()) VfGameView::GetInstance().AdjustBottomSize(x, width);
    const int32_t top = bottom - GetBarHeight(style, image);
    const Bar bar(style, image, x, top, width);
    DrawPopupBar(g, x, top, width, style, SCALE, image);
    if (chara) {
        std::shared_ptr<VfPopupMessageComponent>& painter = GetShared().painter;
        if (!painter) painter = Types::PopupMessageComponent.Create();
        painter->DrawChara(g, bar.feet.X, bar.feet.Y, *chara, nullptr);
    }
    g.PushFont(POPUP_FONT_SIZE);
    const ScopeExit restore([&g] { g.PopFont(); });
    library::TextLayout::Draw(g, text, bar.text, POPUP_INK, Graphics::GetLineSpace(), Graphics::ANCHOR_DEFAULT);
}

// --- Saves --------------------------------------------------------------------------------------------------

void Message::Serialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, Id);
    StreamUtil::WriteInt(stream, Image);
    StreamUtil::WriteInt(stream, Frame);
    StreamUtil::WriteString(stream, Key);
    StreamUtil::WriteBoolean(stream, Chara != nullptr);
    if (Chara) Chara->Serialize(stream);
    StreamUtil::WriteBoolean(stream, Script != nullptr);
    if (Script) Script->Serialize(stream);
    StreamUtil::WriteString(stream, Text);
    StreamUtil::WriteArray(stream, Option, 4);
    StreamUtil::WriteBoolean(stream, Reserve);
    StreamUtil::WriteBoolean(stream, Fixed);
}

void Message::Deserialize(library::InputStream& stream) {
    Id = StreamUtil::ReadInt(stream);
    Image = StreamUtil::ReadInt(stream);
    Frame = StreamUtil::ReadInt(stream);
    Key = StreamUtil::ReadString(stream);
    Chara = StreamUtil::ReadBoolean(stream) ? Types::DataPack.Create() : nullptr;
    if (Chara) Chara->Deserialize(stream);
    Script = StreamUtil::ReadBoolean(stream) ? std::make_shared<ScriptData>() : nullptr;
    if (Script) Script->Deserialize(stream);
    Text = StreamUtil::ReadString(stream);
    Option = StreamUtil::ReadArray<Numbers>(stream, 4);
    Reserve = StreamUtil::ReadBoolean(stream);
    Fixed = StreamUtil::ReadBoolean(stream);
}

void VfPopupMessageComponent::Serialize(library::OutputStream& stream) {
    const auto has_script = [](const auto& message) { return message->Script != nullptr; };
    StreamUtil::WriteInt(stream, static_cast<int32_t>(std::ranges::count_if(Messages(), has_script)));
    for (const auto& message : Messages()) {
        if (has_script(message)) message->Serialize(stream);
    }
}

void VfPopupMessageComponent::Deserialize(library::InputStream& stream) {
    constexpr int32_t SMALLEST = 28;  // bytes of a message
    ClearMessages();
    std::vector<std::shared_ptr<Message>> read(static_cast<std::size_t>(StreamUtil::ReadCount(stream, SMALLEST)));
    for (auto& message : read) {
        message = std::make_shared<Message>();
        message->Deserialize(stream);
    }
    Messages() = std::move(read);
}

}  // namespace framework
