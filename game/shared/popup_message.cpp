/*
 * Gives each kind of notice its bar and draws what stands on it. RegistKinds enters the kinds;
 * OnPreDraw then fits the notices into the free part of the screen or hides them, and DrawText
 * fills a bar according to the kind in the message. Most kinds keep the text of the base class and
 * at most add a picture or an amount, while the repeater and job master lines are composed here
 * from the speaker and the option.
 */
#include "game/shared/popup_message.h"

#include <algorithm>

#include "framework/ui/vf_data_pack.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/macro.h"
#include "game/state/screens.h"
#include "library/app/touch/surface_base.h"

namespace game {

using library::Graphics;
using library::Rect;

namespace {

using PopupEntry = framework::VfPopupMessageComponent::Message;

// The number of a notice is the first entry of its option, so the kinds that read it rely on the
// option being set.
int32_t GetOption(const PopupEntry& message) { return library::At(message.Option.value(), 0); }

std::string GetSpeakerName(const PopupEntry& message) { return message.Chara ? message.Chara->Name() : ""; }

void DrawGain(Graphics& g, int32_t amount, float x, float y, int32_t anchor) {
    GUtil::DrawNumImage(g, R::Com::Num18(), {.header = "b", .value = amount}, x, y, anchor);
}

// A line of several parts, which shrinks as a whole where the bar is narrow.
class PopupLine {
public:
    // An area 198 wide or more gives 100 percent, so wide bars don't enlarge the line. At 99 it is
    // 50 percent: the font becomes 5, and the line moves down by (10 - 5) / 2 = 2 to stay in the
    // middle.
    PopupLine(Graphics& g, const Rect& area)
        : percent_(std::min(area.Width * 100 / FULL_WIDTH, 100)),
          y_(area.Y + (FULL_FONT - Scaled(FULL_FONT)) / 2),
          font_(g, Scaled(FULL_FONT)) {}

    int32_t Scaled(int32_t length) const { return length * percent_ / 100; }
    float Scale() const { return static_cast<float>(percent_) / 100; }
    int32_t Y() const { return y_; }

private:
    static constexpr int32_t FULL_WIDTH = 198, FULL_FONT = 10;

    // percent_ has to be declared before font_: members are set up in this order, and both y_ and
    // font_ are worked out through Scaled(), which reads it.
    int32_t percent_, y_;
    // Holds the smaller font for as long as the line object lives, so the object has to outlive
    // the drawing of its texts.
    FontScope font_;
};

void DrawRepeater(Graphics& g, const Rect& area, const PopupEntry& message) {
    const PopupLine line(g, area);
    // The name's column and the gap come first: at 50 percent 30 + 2, so the label starts 32 from
    // the left.
    const int32_t label = area.X + line.Scaled(60) + line.Scaled(5);
    g.SetColor(Ink::BODY);
    g.DrawText(GetSpeakerName(message), area.X, line.Y(), line.Scaled(60), Graphics::ANCHOR_CENTER);
    g.SetColor(Ink::HEADING);
    g.DrawText("常連度", label, line.Y(), line.Scaled(30), Graphics::ANCHOR_RIGHT);
    // Set only after the texts, which the font has already shrunk; the scale is for the digits,
    // which are pictures and take no size from the font.
    const ScaleScope scaled(g, line.Scale());
    DrawGain(g, GetOption(message), label + line.Scaled(30) + 3, line.Y() - (line.Scale() < 1 ? 0 : 0.5f), 0);
}

void DrawJobMaster(Graphics& g, const Rect& area, const PopupEntry& message) {
    const PopupLine line(g, area);
    const JobData& job = JobData::Get(GetOption(message));
    g.SetColor(Ink::BODY);
    g.DrawText(Macro::LT("<0>が<co=60,100,200><1></co>を極めました!!", GetSpeakerName(message) + "\t" + job.name_),
               area.X, line.Y(), line.Scaled(160), Graphics::ANCHOR_LEFT);
    // A bonus is a pair of status and amount: {2, 5} writes the name of status 2, ending 18 before
    // the right edge, and 5 at the edge.
    for (const IntList& bonus : job.statusBonus_) {
        g.DrawString(library::At(Character::STATUSNAMES, library::At(bonus, 0)), area.Right() - 18, line.Y(),
                     Graphics::ANCHOR_RIGHT, Ink::HEADING);
        DrawGain(g, library::At(bonus, 1), area.Right(), line.Y(), Graphics::ANCHOR_RIGHT);
    }
}

}  // namespace

void PopupMessage::RegistKinds() {
    constexpr int32_t PLAIN_BAR = 0, PRIZE_BAR = 1;
    // Regist is told only the bar, not the kind, so the numbers are gone through in order and
    // without a gap. A new kind has to lie within this range to be entered.
    for (int32_t kind = ID_LVUP; kind <= ID_PRIZE; ++kind) Regist(kind == ID_PRIZE ? PRIZE_BAR : PLAIN_BAR);
}

// The bars rise from above whatever the play screen shows at its lower edge.
void PopupMessage::OnPreDraw(Graphics& g, library::SurfaceBase* surface) {
    VfPopupMessageComponent::OnPreDraw(g, surface);
    const std::optional<int32_t> covered = screens::GetTickerFloor();
    SetVisible(covered.has_value());
    // A screen 320 high with 40 covered leaves the bars 280. The fallback of 0 only counts while
    // the notices are hidden.
    if (surface) SetPosition(0, 0, surface->GetGameWidth(), surface->GetGameHeight() - covered.value_or(0));
}

void PopupMessage::DrawChara(Graphics& g, int32_t x, int32_t y, framework::VfDataPack& chara,
                             const Message* /*message*/) {
    // The pack may yield no Character, and then nothing is drawn.
    if (const Character* const speaker = chara.Get<Character>())
        AppDraw::DrawChara(g, x, y, R::Body::BUSTUP, 0, speaker);
}

void PopupMessage::DrawText(Graphics& g, std::string_view text, const Rect& textArea, const Message* message) {
    const int32_t kind = message ? message->Id : -1;
    // These two kinds write the whole line themselves, so the base's text would lie under it.
    if (kind != ID_REPEATER && kind != ID_JOBMASTER) VfPopupMessageComponent::DrawText(g, text, textArea, message);
    switch (kind) {
    case ID_LVUP:
        R::Com::Level().DrawAnchor(g, textArea.Right() - 15, textArea.Y - 1, 0, Graphics::ANCHOR_RIGHT);
        break;
    case ID_MONEYUP: DrawGain(g, GetOption(*message), textArea.Right(), textArea.Y, Graphics::ANCHOR_RIGHT); break;
    case ID_REPEATER: DrawRepeater(g, textArea, *message); break;
    case ID_JOBMASTER: DrawJobMaster(g, textArea, *message); break;
    case ID_HAPPINESS: break;
    // Prizes and calls without a message end here with the text alone. This return also keeps the
    // null message away from the arrow below, which reads its frame.
    default: return;
    }
    constexpr int32_t BEFORE_THE_SPEAKER = 6;
    // The arrow hops by one unit: frames 0 to 13 give 0, 14 to 27 give 1, then it starts over.
    R::Com::Up().Draw(g, textArea.Right() + BEFORE_THE_SPEAKER, textArea.Y - 1 - message->Frame / 14 % 2);
}

}  // namespace game
