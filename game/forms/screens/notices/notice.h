// The base of the screens that tell of something in the event dialog: a picture above a page of text.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/widgets/event_dialog_component.h"
#include "game/forms/screens/shared/screen.h"
#include "game/state/screens.h"

namespace game {

class Notice : public Screen {
public:
    // Makes one and puts it above the form that is running.
    template <std::derived_from<Notice> T, class... Args>
    static void Show(Args&&... args) {
        Raise(std::make_shared<T>(std::forward<Args>(args)...));
    }

protected:
    Notice(ScreenType type, EventKind kind, std::string_view title, std::string text = "");

    virtual void Animate() {}                     // in each update
    virtual void DrawPicture(Graphics& /*g*/) {}  // over the dialog
    virtual void OnRead() { Pop(); }              // the player has gone past the page

    void SetEvent(EventKind kind, std::string text);  // the jingle plays again only when it or the picture is another
    void Hold(bool hold);                             // meanwhile the player cannot go on

    const library::Rect& Stage() const { return page_box_->BackGroundArea; }
    library::Rect DrawShowcase(Graphics& g) const;  // a glittering box in its middle; the answer is its inside

    const std::shared_ptr<framework::EventDialogComponent> page_box_;

private:
    static void Raise(Ptr notice);

    void OnUpdate() final;
    void OnDraw(Graphics& g) final { DrawPicture(g); }
};

}  // namespace game
