// The window in which an event is told: a picture, perhaps with people in it, above pages of text. The first page is
// uncovered from the top. The owner asks IsFinished.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "framework/ui/window.h"
#include "library/types/geometry/padding.h"

namespace library {
class Seb;
class SoundBase;
}  // namespace library

namespace framework {

class EventDialogComponent : public ComponentBase {
public:
    enum class CharaStyles : int32_t {
        LargeHappy,  // each frame of the set is somebody; they rise and hop
        LargeSad,    // they sink
        Play         // the set is an animation
    };
    static inline library::Size DefaultWindowSize{202, 163};

    explicit EventDialogComponent(std::string name);
    EventDialogComponent(std::string name, std::shared_ptr<library::Seb> bg, int32_t bgFrame,
                         std::shared_ptr<library::SoundBase> jingle);
    const char* ClassName() const override { return "EventDialogComponent"; }

    // Both may be null. With the same as before, the dialog goes on and the jingle is not played again.
    void Init(std::shared_ptr<library::Seb> bg, int32_t bgFrame, std::shared_ptr<library::SoundBase> jingle);
    void SetText(std::string text, int32_t lines = -1);
    void SetText(std::vector<std::string> textList, int32_t lines = -1);
    void SetChara(std::shared_ptr<library::Seb> seb, CharaStyles style);
    bool IsFinished() const;  // the player has gone past the last page
    void Flush();             // uncovers the first lines at once

    std::string Title = "イベント";
    std::string Text;  // of the page that is shown
    int32_t TextIndex = 0;
    int32_t HeaderSize = 2, FooterSize = 8;
    int32_t TextExpand = 0;  // more height
    library::Padding TextPadding{5, 7, 5, 7};
    library::Point BackGroundOffset;
    library::Point PushOffset;  // of the mark; empty: there is none, and the player cannot go on
    bool IsPlaying = true;      // else it stands still

    // As it was drawn last.
    framework::WindowInfo WindowInfo;
    library::Rect BackGroundArea;  // the picture within its border
    library::Rect TextArea;

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    void OnDispose() override;

private:
    int32_t GetPageCount() const { return textList_ ? static_cast<int32_t>(textList_->size()) : 0; }
    void DrawPicture(library::Graphics& g, const library::Rect& picture);
    void DrawPage(library::Graphics& g, int32_t top);
    void DrawCharas(library::Graphics& g, const library::Rect& picture) const;

    std::shared_ptr<library::Seb> backgroundSeb_;
    int32_t backgroundFrame_ = 0;
    int32_t padding_ = 0;  // the picture's border
    std::shared_ptr<library::SoundBase> argJingle_;
    std::shared_ptr<library::SoundBase> jingle_;  // until it is played
    std::shared_ptr<library::Seb> charaSeb_;
    CharaStyles charaStyle_ = CharaStyles::LargeHappy;
    std::optional<std::vector<std::string>> textList_;
    int32_t frame_ = 0, textFrame_ = 0;
    bool switch_ = false;  // the page is uncovered
};

}  // namespace framework
