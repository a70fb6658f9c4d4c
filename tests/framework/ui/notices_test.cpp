// What the game tells in passing: popup messages, toasts, balloons and guides.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/script/formula_base.h"
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "framework/ui/widgets/toast_component.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/ui/vf_fukidashi.h"
#include "framework/ui/widgets/vf_popup_message_component.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "framework/world/world_component.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/exceptions.h"
#include "tests/framework/ui/widget_screen.h"

namespace framework {
namespace {

using library::Bytes;
using testing::ElementsAre;
using Popup = VfPopupMessageComponent;

Bytes Save(library::ISerializable& object) {
    library::ByteArrayOutputStream stream;
    object.Serialize(stream);
    return stream.ToByteArray();
}

void Load(library::ISerializable& object, Bytes bytes) {
    library::ByteArrayInputStream stream(std::move(bytes));
    object.Deserialize(stream);
}

// Its one call notes a number.
class NoteFormula : public FormulaFront<NoteFormula, FormulaArgs> {
public:
    NoteFormula() { AddProperty(0, "note", "i", nullptr); }
    std::function<void(int32_t)> note;

protected:
    void CallProperty(int32_t /*id*/, Values value, FormulaArgs* /*args*/) override { note(value[0].ToInt()); }
};

class Notices : public testing::Test, public WidgetScreen {
protected:
    Notices() {
        ScriptEngine::SetFormulaEngine(NoteFormula::instance());
        NoteFormula::instance().note = [this](int32_t number) { notes.push_back(number); };
    }
    static std::shared_ptr<ScriptData> Note(int32_t number) {
        return std::make_shared<ScriptData>(std::vector{0, number});
    }
    void Start(Popup::PopupStyles style) {
        popup = Add<Popup>("popup", style);
        popup->SetSize({240, 200});
        Frames(2);
    }
    float Top(std::string_view text) const { return FindText(text) ? FindText(text)->y / 2 : -1; }

    std::shared_ptr<Popup> popup;
    std::vector<int32_t> notes;
};

// --- Popup messages -----------------------------------------------------------------------------------------

TEST_F(Notices, FloatingMessagesComeOneByOneAboveThoseThatStay) {
    Start(Popup::PopupStyles::Float);
    popup->Add("一");
    popup->Add("二");
    popup->AddFixedMessage("常", nullptr, nullptr, {}, "key");
    Frames(59);
    EXPECT_EQ(Top("常") - Top("一"), 20 + 2);
    EXPECT_FALSE(FindText("二"));
    Frames();
    EXPECT_FALSE(FindText("一"));
    EXPECT_EQ(Popup::Count(), 2);
    Frames(4);
    EXPECT_EQ(Popup::Count(), 1);
    EXPECT_FALSE(FindText("二"));
    Frames();
    EXPECT_TRUE(FindText("二"));
    Frames(100);
    EXPECT_TRUE(FindText("常"));
    Popup::Remove("key");
    Frames();
    EXPECT_FALSE(FindText("常"));
}

TEST_F(Notices, RisingMessagesLiftEachOtherAndScriptsWaitForTheirTurn) {
    Start(Popup::PopupStyles::BottomUp);
    popup->AddFixedMessage("常", nullptr, nullptr, {}, "key");
    popup->Add("一");
    popup->Add(Note(1));
    popup->Add("語", nullptr, Note(2));
    popup->Add("二", nullptr, nullptr, {}, {}, 10);
    Frames(9);
    EXPECT_EQ(Top("常") - Top("一"), 23 - 2);
    EXPECT_FALSE(FindText("二"));
    Frames(9);
    EXPECT_EQ(Top("常") - Top("一"), 2 * 21);
    EXPECT_EQ(Top("常") - Top("二"), 21);
    Frames(71 - 18);
    EXPECT_TRUE(notes.empty());
    Frames();
    EXPECT_THAT(notes, ElementsAre(1));
    Frames(100);
    EXPECT_THAT(notes, ElementsAre(1, 2));
    EXPECT_EQ(Popup::Count(), 0);
}

// It writes where the speaker's feet are.
class SpeakerPopup : public Popup {
public:
    using Popup::Popup;

private:
    void DrawChara(library::Graphics& g, int32_t x, int32_t y, VfDataPack& chara, const Message* message) override {
        g.DrawString((message ? "列" : "単") + std::to_string(*chara.Get<int32_t>()), x, y);
    }
};

TEST_F(Notices, ABarOutsideTheQueueLooksLikeOneInItAndTheGameDrawsBothSpeakers) {
    Types::PopupMessageComponent.Set<SpeakerPopup>();
    const auto speaker = std::make_shared<VfDataPack>();
    speaker->Init(7);
    for (const auto style : {Popup::PopupStyles::BottomUp, Popup::PopupStyles::Float}) {
        Popup::ClearMessages();
        popup = Add<SpeakerPopup>("popup", style);
        popup->SetSize({240, 200});
        popup->Add("一", speaker);
        form->draw = [&](library::Graphics& g) { Popup::Show(g, 0, 100, 240, style, 0, "二", speaker.get()); };
        Frames(12);
        EXPECT_EQ(library::Deref(FindText("列7")).x, 2 * (240 - 12));
        for (const auto& [queued, alone] : {std::pair("一", "二"), std::pair("列7", "単7")}) {
            EXPECT_EQ(library::Deref(FindText(queued)).x, library::Deref(FindText(alone)).x);
            EXPECT_EQ(Top(queued) - Top(alone), 100);
        }
        EXPECT_EQ(FindText("二")->size, FindText("一")->size);
        EXPECT_EQ(FindText("二")->argb, FindText("一")->argb);
        popup->Dispose();
    }
}

TEST_F(Notices, AScriptMayDoAnythingToTheQueue) {
    Start(Popup::PopupStyles::BottomUp);
    popup->Add("消", nullptr, nullptr, {}, {}, 50);
    popup->Add("語", nullptr, Note(1), {}, "own");
    NoteFormula::instance().note = [this](int32_t) {
        Popup::Clear();
        Popup::Remove("own");
        popup->Add("新", nullptr, nullptr, {}, "new");
    };
    Frames(3);
    EXPECT_EQ(Popup::Count(), 1);
    EXPECT_EQ(Popup::Get("new")->Frame, 3);
}

TEST_F(Notices, OnlyMessagesWithAScriptAreSaved) {
    Start(Popup::PopupStyles::BottomUp);
    popup->Add("消");
    const auto speaker = std::make_shared<VfDataPack>();
    speaker->Init(7);
    popup->Add(Popup::Regist(1), "語", speaker, Note(5), std::vector{3, 4}, "key", 2).ShowTime = 9;
    VfDataPack::BeginSerialize();
    Bytes saved = Save(*popup);
    VfDataPack::BeginDeserialize(VfDataPack::EndSerialize());
    Popup::Clear();
    EXPECT_EQ(Popup::Count(), 1);
    Popup::ClearMessages();
    EXPECT_EQ(Popup::Count(), 0);

    Load(*popup, saved);
    EXPECT_EQ(Popup::Count(), 1);
    const Popup::Message& message = library::Deref(Popup::Get("key"));
    EXPECT_EQ(std::tuple(message.Id, message.Image, message.Frame, message.ShowTime), std::tuple(0, 1, -2, -1));
    EXPECT_EQ(message.Option, (std::vector{3, 4}));
    EXPECT_TRUE(*message.Chara == 7);
    Frames(4);
    EXPECT_THAT(notes, ElementsAre(5));
    EXPECT_TRUE(FindText("語"));

    saved.pop_back();
    EXPECT_THROW(Load(*popup, saved), library::EOFException);
    EXPECT_EQ(Popup::Count(), 0);
    EXPECT_ANY_THROW(Load(*popup, {0x7F, 0xFF, 0xFF, 0xFF}));
}

// --- Toasts -------------------------------------------------------------------------------------------------

TEST_F(Notices, AToastThatIsTooLongForTheViewShrinks) {
    std::string text;
    for (int i = 0; i < 3; ++i) text += "お金が足りませんでした";
    ToastComponent::Add(text, ToastComponent::Red);
    ToastComponent::Add("短い", ToastComponent::Red);
    Frames();
    EXPECT_GE(library::Deref(FindText(text)).x, 0);
    EXPECT_EQ(FindText(text)->size, 2 * 7);
    EXPECT_EQ(library::Deref(FindText("短い")).size, 2 * 10);
}

TEST_F(Notices, ToastsStackDownwardsAndPass) {
    const auto toasts = [this] { return form->GetComponents<ToastComponent>(); };
    const int32_t height = View().GetGameHeight();
    for (int i = 0; i < 50; ++i) ToastComponent::Add("足りません", ToastComponent::Red);
    EXPECT_EQ(toasts()[1]->Position(), library::PointF(120, height / 2 + 12));
    EXPECT_EQ(std::ssize(toasts()), (height - 30 - height / 2) / 12 + 1);
    EXPECT_FALSE(ToastComponent::TryAdd("足りません", ToastComponent::Red));
    EXPECT_TRUE(ToastComponent::TryAdd("別", ToastComponent::Blue));
    EXPECT_GT(toasts().back()->Position().Y, height - 30);
    Frames(21);
    EXPECT_NEAR(toasts()[0]->Position().Y, height / 2 - 10, 0.6);
    Frames(21);
    EXPECT_TRUE(toasts().empty());

    ToastComponent::Add("足りません", ToastComponent::Red);
    host.clock.Advance(-3'600'000);
    Frames();
    EXPECT_TRUE(toasts().empty()) << "the clock was set back";

    for (const char* text : {"一", "二", "三"}) ToastComponent::Add(text, ToastComponent::Red);
    ToastComponent::Clear();
    EXPECT_TRUE(toasts().empty());
}

TEST_F(Notices, AToastBelongsToTheFormThatStays) {
    ToastComponent::Add("下", ToastComponent::Red);
    const auto above = std::make_shared<WidgetForm>(FormStyles::Popup);
    form->Push(above);
    Frames(2);
    EXPECT_FALSE(FindText("下"));
    above->update = [&] {
        above->Pop();
        ToastComponent::Add("後", ToastComponent::Red);
    };
    Frames(4);
    EXPECT_TRUE(FindText("後"));
}

// --- Balloons -----------------------------------------------------------------------------------------------

struct Decorator : VfFukidashi {
    void OnMakeBalloon(library::Balloon& balloon, int32_t id, const std::any& arg) override {
        balloon.SetText(balloon.Text() + std::to_string(id) + std::any_cast<const char*>(arg));
    }
};

TEST_F(Notices, TheHookHearsTheKindOnlyOfBalloonsInTheWorld) {
    Types::Fukidashi.Set<Decorator>();
    VfFukidashi::InitClass();
    const int32_t blank = VfFukidashi::Regist(BalloonStyles::Up, 0);
    const int32_t hello = VfFukidashi::Regist("やあ", library::Balloon::Red, BalloonStyles::Shake, 3);
    EXPECT_EQ(VfFukidashi::GetText(hello), "やあ");
    for (const int32_t id : {-1, blank, VfFukidashi::GetSize()}) EXPECT_FALSE(VfFukidashi::GetText(id));

    form->draw = [&](library::Graphics& g) { VfFukidashi::Show(g, {100, 100}, hello, 0, "!"); };
    Frames();
    EXPECT_TRUE(FindText("やあ-1!"));
    const auto world = Add<WorldComponent>("world");
    world->IsPlaying = false;
    const auto added = VfFukidashi::Add(*world, hello, 10, 0, "?");
    EXPECT_EQ(added->balloon_.Text(), "やあ1?");
    EXPECT_EQ(added->balloon_.TextColor(), library::Balloon::COLOR_RED);
    EXPECT_FALSE(added->playingOnly_);
    EXPECT_THROW(VfFukidashi::Add(*world, 2, 10, 0), library::RangeError);
}

// --- Guides -------------------------------------------------------------------------------------------------

TEST(TouchGuide, OneIsShownUntilItIsDoneOrAnUrgentOneComes) {
    VfTouchGuide guide;
    EXPECT_EQ(guide.GetShowId(), -1);
    guide.Add(1, {5, 6});
    guide.Add(1, {5, 6});
    guide.Add(2);
    guide.Add(3);
    EXPECT_THAT(guide.GetList(), ElementsAre(1, 2, 3));
    EXPECT_TRUE(guide.IsShow(1, 6) && guide.IsShow(1, {5, 6}) && guide.IsExist(2, {}));
    EXPECT_FALSE(guide.IsShow(1, {6}) || guide.IsShow(2) || guide.IsShow(-1));
    for (const int32_t id : {7, 8, 9}) guide.Add(id, {}, true);

    std::vector<int32_t> shown;
    for (; guide.GetShowId() != -1; guide.Remove(shown.back())) shown.push_back(guide.GetShowId());
    EXPECT_THAT(shown, ElementsAre(7, 9, 8, 3, 2, 1));
}

TEST(TouchGuide, FlagsAreThoseOfTheShownOneAndTheDeadAreDropped) {
    struct Guide : VfTouchGuide {
        bool IsAlive(int32_t id, const Args& /*args*/) override { return id != dead; }
        int32_t dead = -1;
    } guide;
    VfTouchGuide::InitClass();
    guide.Add(VfTouchGuide::Regist(1, 0b01), {4});
    guide.Add(VfTouchGuide::Regist(2, 0b10));
    EXPECT_TRUE(guide.IsShowFlag(0b11) && guide.IsShowFlag(0b01, 4));
    EXPECT_FALSE(guide.IsShowFlag(0b10) || guide.IsShowFlag(0b01, 5));
    guide.dead = 1;
    guide.UpdateVisibility();
    EXPECT_TRUE(guide.IsShowFlag(0b10));
    EXPECT_FALSE(guide.GetArgs(1));
}

TEST(TouchGuide, ItsSaveKeepsWhichIsShown) {
    VfTouchGuide guide, loaded;
    guide.Add(1, {7});
    guide.Add(2);
    Bytes saved = Save(guide);
    EXPECT_EQ(saved, (Bytes{0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 2,                    //
                            0, 0, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 7, 0,  //
                            0, 0, 0, 2, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0}));
    Load(loaded, saved);
    EXPECT_EQ(Save(loaded), saved);
    EXPECT_THAT(*loaded.GetShowArgs(), ElementsAre(7));
    saved.pop_back();
    EXPECT_THROW(Load(loaded, saved), library::EOFException);
}

}  // namespace
}  // namespace framework
