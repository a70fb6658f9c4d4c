/*
 * Holds the fixed table of showroom pages and hands it out as a span. Each row joins a name, a
 * title and a subtitle to a factory function, and these factories are declared here because the
 * pages live in source files of their own. Reading the table makes no page: the showroom calls
 * make() on a row when that page is wanted. The place of a row is also its number on the tabs, so
 * the order here is the order the player sees.
 */
#include <array>

#include "examples/showroom/page.h"

namespace showroom {

// Each of these is defined in namespace showroom, outside the unnamed namespace that hides the
// page class itself. The declaration and the definition must agree in name and namespace, or the
// program does not link.
std::unique_ptr<Page> MakeCapitalPage();
std::unique_ptr<Page> MakePicturesPage();
std::unique_ptr<Page> MakeBlendingPage();
std::unique_ptr<Page> MakeShapesPage();
std::unique_ptr<Page> MakeModesPage();
std::unique_ptr<Page> MakeClipsPage();
std::unique_ptr<Page> MakeScalesPage();
std::unique_ptr<Page> MakeTextPage();
std::unique_ptr<Page> MakeMarkupPage();
std::unique_ptr<Page> MakeLinesPage();
std::unique_ptr<Page> MakeTalkPage();
std::unique_ptr<Page> MakeLetteringPage();
std::unique_ptr<Page> MakeSoundPage();
std::unique_ptr<Page> MakeTouchPage();
std::unique_ptr<Page> MakeDevicePage();
std::unique_ptr<Page> MakeSpritesPage();
std::unique_ptr<Page> MakeWindowsPage();
std::unique_ptr<Page> MakeOffscreenPage();
std::unique_ptr<Page> MakeHandsPage();
std::unique_ptr<Page> MakeFormsPage();
std::unique_ptr<Page> MakeWidgetsPage();
std::unique_ptr<Page> MakePadPage();
std::unique_ptr<Page> MakeDebugPadPage();
std::unique_ptr<Page> MakeMarkedListPage();
std::unique_ptr<Page> MakeControlsPage();
std::unique_ptr<Page> MakeNumbersPage();
std::unique_ptr<Page> MakeMapPage();

std::span<const PageEntry> Pages() {
    // Static, because the span that is returned only points at the rows and must stay valid after
    // the call. The length follows from the rows, so a new one reaches the tabs and the arrow keys
    // with no other change. Keys 1 to 9 reach the first nine rows; a row put in among them shifts
    // the keys of those after it.
    static constexpr std::array PAGES = {
        PageEntry{"capital", "都", "The capital", MakeCapitalPage},
        PageEntry{"pictures", "絵と形", "Pictures and shapes", MakePicturesPage},
        PageEntry{"blending", "重ね色", "Blending and stencil", MakeBlendingPage},
        PageEntry{"shapes", "図形", "Shapes, flips and anchors", MakeShapesPage},
        PageEntry{"modes", "色合い", "Render and blend modes", MakeModesPage},
        PageEntry{"clips", "切り抜き", "Clips and matrices", MakeClipsPage},
        PageEntry{"scales", "倍率", "Scales", MakeScalesPage},
        PageEntry{"text", "文字", "Text", MakeTextPage},
        PageEntry{"markup", "組み文字", "Inline markup", MakeMarkupPage},
        PageEntry{"lines", "行と箱", "Lines and boxes", MakeLinesPage},
        PageEntry{"talk", "話", "Speech and balloons", MakeTalkPage},
        PageEntry{"lettering", "文字の倍率", "Lettering at every scale", MakeLetteringPage},
        PageEntry{"sound", "音", "Sound", MakeSoundPage},
        PageEntry{"touch", "手ざわり", "Touch and keys", MakeTouchPage},
        PageEntry{"device", "端末", "What the device does", MakeDevicePage},
        PageEntry{"sprites", "動く絵", "Sprite sets", MakeSpritesPage},
        PageEntry{"windows", "枠と帯", "Windows, bars and gauges", MakeWindowsPage},
        PageEntry{"offscreen", "別紙", "Off-screen targets", MakeOffscreenPage},
        PageEntry{"hands", "手と面", "Areas for fingers, mouse, wheel and keys", MakeHandsPage},
        PageEntry{"forms", "画面の山", "Forms on their stack", MakeFormsPage},
        PageEntry{"widgets", "部品", "Windows, menus, lists and dialogs", MakeWidgetsPage},
        PageEntry{"pad", "ソフトキー", "The pad and its styles", MakePadPage},
        PageEntry{"debug_pad", "開発キー", "The developer's keys", MakeDebugPadPage},
        PageEntry{"marked_list", "一覧と印", "A list with its bar and marker", MakeMarkedListPage},
        PageEntry{"controls", "つまみ", "Track bars, plus and minus", MakeControlsPage},
        PageEntry{"numbers", "数と光", "Numbers, shine and cues", MakeNumbersPage},
        PageEntry{"map", "地図", "A village to build in", MakeMapPage},
    };
    return PAGES;
}

}  // namespace showroom
