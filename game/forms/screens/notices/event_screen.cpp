// Something has happened in the capital. Each page has a kind of its own.
#include <algorithm>
#include <utility>

#include "game/data/event_message_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

using library::At;

namespace {

// One screen serves all the pages of an event, changing its kind and text in place instead of
// opening a notice for each page.
class EventScreen final : public Notice {
public:
    struct Page {
        EventKind kind;
        std::string text;
    };

    // Needs at least one page. The base is built before pages_, so it reads the first page while
    // the argument still holds it; the move comes after.
    explicit EventScreen(std::vector<Page> pages)
        : Notice(TYPE_EVENT, At(pages, 0).kind, "イベント", At(pages, 0).text), pages_(std::move(pages)) {}

private:
    void OnRead() override {
        // With two pages, the first read moves to index 1 and the second hands over to the base.
        if (++page_ >= Count(pages_)) return Notice::OnRead();
        SetEvent(At(pages_, page_).kind, At(pages_, page_).text);
    }

    const std::vector<Page> pages_;
};

}  // namespace

SubForm::Ptr SubForm::MakeEvent(EventKind kind, const std::string& text) {
    return std::make_shared<EventScreen>(std::vector<EventScreen::Page>{{kind, text}});
}

// Pages pair a type with a text, so the shorter list sets their number: three types and two texts
// make two pages. Without pages the result is null.
SubForm::Ptr SubForm::MakeEvent(const EventMessageData& message, const std::string& arg) {
    std::vector<EventScreen::Page> pages;
    for (std::size_t i = 0; i < std::min(message.type_.size(), message.text_.size()); ++i) {
        pages.push_back({static_cast<EventKind>(message.type_[i]), LT(message.text_[i], arg)});
    }
    return pages.empty() ? nullptr : std::make_shared<EventScreen>(std::move(pages));
}

void screens::ShowEvent(const EventMessageData& message, const std::string& args) {
    // A message without pages opens nothing.
    if (const SubForm::Ptr screen = SubForm::MakeEvent(message, args)) AppData::GetInstance().Push(screen);
}

}  // namespace game
