/*
 * Checks the life of UI components inside a running application: when they are updated and drawn,
 * which form they belong to, how they are found and when they are disposed of. Parts write their
 * name and hook into a list, and the fixture lets the first form pass its own Update and Draw on
 * to its components. A test changes the tree, runs a frame and compares the list, so the order of
 * hooks is part of what is checked. Weak pointers and IsDispose show whether a component has
 * really ended.
 */
#include "library/app/forms/ui_component.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/library/app/test_application.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A component that writes down its hooks. It is enabled and given a size of 64 by 64 at once,
// which the picture tests count on.
class Part : public UIComponent {
public:
    Part(std::string name, Calls& calls) : UIComponent(std::move(name)), calls_(calls) {
        SetEnable(true);
        SetSize(SizeF(64, 64));
        ++living;
    }
    ~Part() override { --living; }
    const char* ClassName() const override { return "Part"; }

    void OnDraw(Graphics&, float, float, float, float) override {
        // While a hook runs, the component it belongs to is the current one. OnUpdate checks the
        // same.
        EXPECT_EQ(Current(), this);
        // The surface returns null for an area it does not take, and this is how "Draw disabled"
        // comes about: the component is drawn but cannot be touched.
        const bool touched = SurfaceManagerBase::CurrentSurface()->AddTouchComponent(1, 0, 0, 9, 9, 0) != nullptr;
        Write(touched ? "Draw" : "Draw disabled");
    }
    void OnUpdate() override {
        EXPECT_EQ(Current(), this);
        Write("Update");
        if (on_update) on_update();
    }
    void OnDispose() override { Write("Dispose"); }
    void OnStaticRender(Graphics&, library::Offscreen&) override { Write("Static"); }
    void OnDynamicRender(Graphics&, library::Offscreen&) override { Write("Dynamic"); }

    std::function<void()> on_update;
    static inline int living = 0;

private:
    void Write(const char* hook) { calls_.push_back(Name() + ' ' + hook); }

    Calls& calls_;
};
// Adds nothing to Part but a class of its own, so that searches by base class and by exact class
// give different results.
class LargePart : public Part {
    using Part::Part;
};

class Components : public testing::Test {
protected:
    Components() {
        // The comma operator runs the components and then yields true, the answer that lets the
        // hook of the form succeed.
        app.first->on["Update"] = [this] { return app.first->UpdateComponents(), true; };
        app.first->on["Draw"] = [this] {
            return app.first->DrawComponents(*Canvas::GetInstance().GetGraphicsInstance()), true;
        };
    }
    // Whatever a test did, no component may be left as the current one, or the next test would
    // start with it.
    ~Components() override { EXPECT_EQ(UIComponent::Current(), nullptr); }

    std::shared_ptr<Part> Make(const std::string& name) { return std::make_shared<Part>(name, calls); }
    // What the components do in a frame. Off-screen pictures are drawn behind the update.
    Calls Frame() {
        // This list holds the hooks of components only. Those of forms go to the separate list in
        // app.
        calls.clear();
        app.Frame();
        return calls;
    }

    // Declared before app, so it is destroyed after it: components disposed of while the
    // application shuts down still write here.
    Calls calls;
    TestApplication app;
};

TEST_F(Components, AreUpToDateWhenTheyAreFirstShown) {
    const auto box = app.first->AddComponent(Make("box"));
    box->AddComponent(Make("lid"));
    app.first->AddComponent(Make("last"));
    // In its first frame a component is updated right before it is drawn, one after the other down
    // the tree.
    EXPECT_THAT(Frame(), ElementsAre("box Update", "box Draw", "lid Update", "lid Draw", "last Update", "last Draw"));
    // From the second frame on, the updates come first. They run from the last component of the
    // form to the first, with a parent before its child, while drawing keeps the order of adding.
    EXPECT_THAT(Frame(), ElementsAre("last Update", "box Update", "lid Update", "box Draw", "lid Draw", "last Draw"));

    // Disabling the box stops the updates of the lid as well and takes touches from both, but both
    // are still drawn.
    box->SetEnable(false);
    EXPECT_THAT(Frame(), ElementsAre("last Update", "box Draw disabled", "lid Draw disabled", "last Draw"));
    // With an alpha of 0 the box and its lid are updated but not drawn. Hidden, they get neither.
    box->SetAlpha(0);
    box->SetEnable(true);
    EXPECT_THAT(Frame(), ElementsAre("last Update", "box Update", "lid Update", "last Draw"));
    box->SetVisible(false);
    EXPECT_THAT(Frame(), ElementsAre("last Update", "last Draw"));
}

TEST_F(Components, ThatGoOnInAnotherFormBelongToIt) {
    const auto world = app.first->AddComponent(Make("world"));
    auto above = app.Push("above");
    // The world is now held by both forms, and the one it was added to last counts as its form.
    // Removing it there gives it back to the first form instead of disposing of it.
    above->AddComponent(world);
    EXPECT_EQ(world->Form(), above.get());
    above->RemoveComponent(*world);
    EXPECT_THAT(above->Components(), IsEmpty());
    EXPECT_EQ(world->Form(), app.first.get()) << "which still holds it";

    above->AddComponent(world);
    app.Manager().Pop(app.first.get());
    // The fixture's own reference has to go too, or the popped form would live on. The frame then
    // lets the form end.
    app.first.reset();
    app.Frame();
    EXPECT_EQ(world->Form(), above.get()) << "the form before has ended";
    EXPECT_FALSE(world->IsDispose());
    // This time no other form holds the world, so removing it disposes of it, even though the test
    // still has a pointer.
    above->RemoveComponent(*world);
    EXPECT_TRUE(world->IsDispose());
}

TEST_F(Components, BelowAnotherFormTakeNoTouches) {
    const auto box = app.first->AddComponent(Make("box"));
    const auto badge = app.first->AddComponent(Make("badge"), DisplayModes::Float);
    Frame();
    app.Push("menu")->shows_lower = true;
    // Neither is updated under the menu. The floating badge still takes touches, while the box
    // loses them without its own Enable changing.
    EXPECT_THAT(Frame(), ElementsAre("box Draw disabled", "badge Draw"));
    EXPECT_TRUE(box->Enable());
}

TEST_F(Components, GoWithWhatHoldsThem) {
    const auto box = app.first->AddComponent(Make("box"));
    // Weak pointers, so that the test itself does not keep the two alive and expired() tells the
    // truth.
    const std::weak_ptr<Part> lid = box->AddComponent(Make("lid")),
                              badge = box->AddComponent(Make("badge"), DisplayModes::Float);
    EXPECT_EQ(lid.lock()->Form(), app.first.get());
    EXPECT_EQ(badge.lock()->Parent(), nullptr) << "floating ones belong to the form";
    calls.clear();
    app.first->RemoveComponent(*box);
    // The child is disposed of before its parent. The badge is missing here because it hangs on
    // the form, although it was added through the box.
    EXPECT_THAT(calls, ElementsAre("lid Dispose", "box Dispose"));
    EXPECT_TRUE(lid.expired());
    EXPECT_THAT(app.first->Components(), ElementsAre(badge.lock()));

    // One that ends itself while it is updated.
    badge.lock()->SetDisplayMode(DisplayModes::Form);
    // Gets the first showing over with, so that the next frame updates the badge in the ordinary
    // pass before drawing.
    Frame();
    badge.lock()->on_update = [&] { badge.lock()->Dispose(); };
    // No draw follows the disposal within the same frame, and nothing holds the badge afterwards.
    EXPECT_THAT(Frame(), ElementsAre("badge Update", "badge Dispose"));
    EXPECT_TRUE(badge.expired());
}

TEST_F(Components, AreFoundByClassAndName) {
    app.first->AddComponent(std::make_shared<LargePart>("a", calls));
    const auto b = app.first->AddComponent(Make("b"));
    // The template also accepts derived classes and so finds the LargePart "a", which was added
    // first. The search by typeid passes over it and gives "b".
    EXPECT_EQ(app.first->GetComponent<Part>()->Name(), "a");
    EXPECT_EQ(app.first->GetComponent(typeid(Part)), b.get()) << "of exactly this class";
    // Name and class must both fit: "b" exists but is a plain Part.
    EXPECT_EQ(app.first->GetComponent<LargePart>("b"), nullptr);
    EXPECT_EQ(app.first->GetComponents<Part>().size(), 2u);
}

TEST_F(Components, MayOutliveTheirForm) {
    const std::weak_ptr<Part> world = app.first->AddComponent(Make("world"));
    world.lock()->SetKeep(true);
    const auto next = app.Make("next");
    // Only drawing is passed on here. The update seen below comes from the first showing, which
    // brings a component up to date before it is drawn.
    next->on["Draw"] = [&] { return next->DrawComponents(*Canvas::GetInstance().GetGraphicsInstance()), true; };
    app.Manager().ChangeCurrentForm(next);
    app.first = nullptr;
    app.Frame();
    ASSERT_FALSE(world.expired());
    next->AddComponent(world.lock());
    EXPECT_THAT(Frame(), ElementsAre("world Update", "world Draw"));
    // Ends kept components even while a form holds them, and takes them out of that form. The list
    // was not cleared since the last frame, so its two entries are still in front.
    UIComponent::RemoveKeepComponents();
    EXPECT_THAT(calls, ElementsAre("world Update", "world Draw", "world Dispose"));
    EXPECT_TRUE(world.expired());
    EXPECT_THAT(next->Components(), IsEmpty());
}

TEST_F(Components, EndWhenTheyAreKeptNoLonger) {
    const std::weak_ptr<Part> world = app.first->AddComponent(Make("world"));
    world.lock()->SetKeep(true);
    // No form holds the world after this. Being kept is all that saves it, so switching that off
    // ends it at once.
    app.first->RemoveComponent(*world.lock());
    ASSERT_FALSE(world.expired());
    world.lock()->SetKeep(false);
    EXPECT_TRUE(world.expired());
}

TEST_F(Components, LeaveNoTraceWhenTheyFail) {
    const auto box = app.first->AddComponent(Make("box"));
    Frame();
    box->on_update = [] { throw StateError("no way"); };
    // Update is called directly, so that the exception reaches the test. The current component
    // must be reset even on this way out.
    EXPECT_THROW(box->Update(), StateError);
    EXPECT_EQ(UIComponent::Current(), nullptr);
}

// --- Pictures of their own ----------------------------------------------------------------------------------

TEST_F(Components, DrawIntoAPictureOfTheirOwn) {
    const auto map = Make("map");
    map->Offscreen().SetEnable(true);
    EXPECT_EQ(map->Offscreen().Image(), nullptr) << "nothing holds it yet";
    app.first->AddComponent(map);
    // The first frame draws the static part and then the dynamic part of the picture. The next one
    // reuses the static part and renews only the dynamic one.
    EXPECT_THAT(Frame(), ElementsAre("map Static", "map Update", "map Dynamic", "map Draw"));
    EXPECT_THAT(Frame(), ElementsAre("map Update", "map Dynamic", "map Draw"));
    map->Refresh();
    // The weaker request does not cancel the full one before it, so the static part is still drawn
    // again. Alone, as further down, it renews only the dynamic part.
    map->Refresh(true);  // asks for less
    EXPECT_THAT(Frame(), ElementsAre("map Update", "map Static", "map Dynamic", "map Draw"));

    const auto menu = app.Push("menu");
    menu->shows_lower = true;
    // Below the menu the map is not updated and its picture stays as it is until a refresh is
    // asked for.
    EXPECT_THAT(Frame(), ElementsAre("map Draw disabled"));
    map->Refresh(true);
    EXPECT_THAT(Frame(), ElementsAre("map Dynamic", "map Draw disabled"));

    EXPECT_EQ(map->Offscreen().Image()->width_, 64);
    // The density multiplies the size of the picture, 64 * 2 = 128 pixels. The new picture is
    // empty, so both parts are drawn without a refresh.
    map->Offscreen().SetDensity(2);
    EXPECT_EQ(map->Offscreen().Image()->width_, 128);
    EXPECT_THAT(Frame(), ElementsAre("map Static", "map Dynamic", "map Draw disabled")) << "a new picture";
    // Removal frees the picture and takes it off the list, although the test still holds the map.
    app.first->RemoveComponent(*map);
    EXPECT_EQ(map->Offscreen().Image(), nullptr);
    EXPECT_THAT(Offscreen::GetList(), IsEmpty());
}

}  // namespace
}  // namespace library
