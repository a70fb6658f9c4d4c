// The game's own chips, people and music on the framework's map: content/maps/capital.txt.
#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "framework/map/vf_map.h"
#include "game/people/figure_draw.h"
#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "library/media/sound_ogg.h"
#include "library/media/sound_player.h"
#include "examples/showroom/town/capital_chips.h"
#include "examples/showroom/forms/kit_page.h"
#include "examples/showroom/forms/loading_form.h"
#include "examples/showroom/town/map_form.h"

namespace showroom {

using framework::DepthLayer;
using framework::FormManager;
using framework::ModelCore;
using framework::VfBootFormEngine;
using framework::VfMapChip;
using library::At;
using library::Deref;
using library::Graphics;
using library::Point;
using library::ResourceManager;
using library::Seb;
using library::SoundBase;
using library::SoundOGG;
using library::SoundPlayer;
using library::Sprite;

namespace {

// Figures whose look is below RIDERS ride or drive; DrawFigure tests for this.
constexpr int32_t PEOPLE = 130, RIDERS = 8;

// Sprite sets. Those of "body" are the first of four, one for each direction.
constexpr int32_t STAND = 2, WALK = 6, SIT = 43, HORSE = 49, OX = 57, CART = 108;
constexpr int32_t SKY = 0, CLIFF = 62, DUST = 5, GLOW = 3;
constexpr int32_t LAMP_POINT = -20;  // in place of a sprite's picture
constexpr int32_t BRIDGE_DECK = 5;   // pixels

// Models, as tools/art/town/chips/models.cpp lists them.
constexpr std::array HOMES = {6, 13, 15, 16, 17, 97, 44, 87};
constexpr std::array GATES = {90, 91, 92};
constexpr std::array INDOORS = {41, 46, 47, 54, 55, 56, 57, 59, 74, 75, 78, 80, 83, 85, 88};
constexpr std::array STALLS = {8, 21, 34, 45, 84};
constexpr std::array EATERIES = {11, 14, 40, 58, 62};
constexpr std::array COUNTERS = {60, 61, 63};

// What a visitor does there, in place of standing.
struct Pastime {
    int32_t model, set, frames;
};
// Model, sprite set and number of frames: at model 38, a visitor is drawn from set 77 in a loop of
// 4 frames.
constexpr Pastime PASTIMES[] = {{7, 10, 3}, {26, 10, 3}, {38, 77, 4}, {48, 73, 2}, {69, 75, 3}, {82, 1, 1}};

bool Has(const auto& models, int32_t model) { return std::ranges::count(models, model) > 0; }

// Townspeople of all trades, and every sixth a traveller (content/pictures/body/README.md).
game::Figure Dress(int32_t look) {
    // One row for each job, with the man's hat first and the woman's second.
    constexpr std::array<std::array<int32_t, 2>, 20> HATS = {{
        {-1, -1}, {5, -1},  {1, 1},  {13, 2}, {9, 9},   {11, 11}, {12, 12}, {13, 13}, {14, -1}, {-1, -1},
        {1, 11},  {15, 18}, {10, 1}, {5, -1}, {14, -1}, {-1, 23}, {4, -1},  {17, 17}, {19, 19}, {16, 20},
    }};
    // Odd looks are women. A man and the woman after him share n and so the same job: looks 14 and
    // 15 both have n = 7.
    const bool woman = look % 2 == 1;
    const int32_t n = look / 2;
    if (n % 6 == 5) {
        // The heads are 201 to 211 for women and 220 to 230 for men, and the clothes always 200
        // higher. Look 11 has n = 5 and gets head 201 with clothes 401.
        const int32_t head = (woman ? 201 : 220) + n / 6 % 11;
        return {.head = head, .clothes = head + 200, .is_female = woman, .face = game::FaceFlag::Box};
    }
    // As 3 and 20 have no common divisor, steps of 3 pass through all 20 jobs before one returns.
    // Look 14 has n = 7: 21 % 20 = 1, so job 18, clothes 136 and hat 19.
    const int32_t job = 19 - n * 3 % 20;
    return {.head = woman ? 100 + n % 21 : n % 26,
            .clothes = 100 + 2 * job + woman,
            .hat = At(At(HATS, job), woman),
            .is_female = woman};
}

// What is loaded behind the progress bar.
struct Art {
    std::shared_ptr<ResourceManager> background, game, lamp, body, head, cap, bag, gadget;
    std::unique_ptr<CapitalChips> chips;
};

// The drawing side of the scene: it keeps the loaded art alive and plays the music for as long as
// it exists. MapScene reaches it through bound methods.
class Capital {
public:
    explicit Capital(std::shared_ptr<const Art> art) : art_(std::move(art)) {
        music_->SetSoundType(SoundBase::TYPE_BGM);
        music_->SetLoop(SoundBase::LOOP_INFINITY);
        SoundPlayer::GetInstance().Play(music_.get());
    }
    // Stopped here because music_ is released right after, and the player was given only a plain
    // pointer.
    ~Capital() { SoundPlayer::GetInstance().Stop(music_.get()); }

    void DrawSky(Graphics& g, float width, float height, bool night) const {
        // The flag serves as the frame number: 0 by day and 1 by night.
        art_->background->GetSeb(SKY)->DrawRect(g, 0, 0, width, height, night, Seb::WrapModes::Repeat,
                                                Seb::WrapModes::Magnify);
    }

    void DrawEdge(Graphics& g, const VfMapChip& chip) const {
        // Frame 0 is for the last row, 2 for the last column and 1 for the corner where they meet.
        // A chip at neither edge would get 0 as well, so this is meant for edge chips only.
        const bool left = chip.Yi() == chip.Map()->Height() - 1, right = chip.Xi() == chip.Map()->Width() - 1;
        art_->game->GetSeb(CLIFF)->Render(g, Point(chip.X(), chip.Y()), chip.GetDepth(DepthLayer::Back),
                                          !right ? 0
                                          : left ? 1
                                                 : 2);
    }

    // Lamps have frames in which they burn; windows and lanterns are marked in the building's own.
    void DrawGlow(Graphics& g, const VfMapChip& chip, int32_t ticks) const {
        const ModelCore& core = Deref(chip.Core());
        Seb& seb = Deref(core.GetSeb());
        if (core.Id() == CapitalChips::STREET_LAMP || core.Id() == CapitalChips::STONE_LANTERN) {
            // Three burning frames, each for two ticks: 10 to 12 for the street lamp and 1 to 3
            // for the stone lantern.
            const int32_t frame = (core.Id() == CapitalChips::STREET_LAMP ? 10 : 1) + ticks / 2 % 3;
            return core.RenderSeb(g, {chip.X(), chip.Y()}, chip.Frame(), seb, frame, *chip.Map(), DepthLayer::Normal,
                                  0);
        }
        // In a flipped frame the marks are counted from a point one cell width further right.
        const int32_t left = chip.X() + (Seb::IsFlipFrame(chip.Frame()) ? chip.Map()->SIZE_W() : 0);
        for (int32_t layer = 0; layer < seb.GetLayersNum(); ++layer) {
            const Sprite point = seb.GetSprite(chip.Frame(), layer);
            // Such a sprite has no picture and only marks a place. Its X and Y say where the glow
            // goes, so a building can have as many lights as it has marked layers.
            if (point.TexId != LAMP_POINT) continue;
            // Just above the chip's own top layer, so that the building does not cover its lights.
            g.SetDepth(chip.GetDepth(DepthLayer::Top) + 2);
            for (int32_t pass = 0; pass < 2; ++pass) {  // it is painted for both of the map's passes
                art_->lamp->DrawSeb(g, static_cast<float>(left + point.X), static_cast<float>(chip.Y() + point.Y), GLOW,
                                    0);
            }
        }
    }

    void DrawFigure(Graphics& g, float x, float y, const MapScene::Figure& who) const {
        // Whoever is inside a house or hall is not drawn at all. Visitors of the other places stay
        // visible and are dealt with below.
        if (Has(INDOORS, who.visits) || Has(HOMES, who.visits)) return;
        // The direction is added to the first set of four. A walker changes frame every three
        // steps, and one who stands has frame 0.
        int32_t set = (who.steps > 0 ? WALK : STAND) + who.dir, frame = who.steps / 3;
        const auto pastime = std::ranges::find(PASTIMES, who.visits, &Pastime::model);
        if (who.look < RIDERS) {
            // Exchanges the base but keeps the direction and the 4 between STAND and WALK, so each
            // mount needs its four walking sets right after its four standing ones. A horse
            // walking in direction 1 gets 6 + 1 + 49 - 2 = 54. Riders are tested first and so
            // never sit down or join a pastime.
            set += At(std::array{HORSE, HORSE, OX, HORSE, CART}, who.look % 5) - STAND;
        } else if (Has(EATERIES, who.visits) || (Has(COUNTERS, who.visits) && who.group == 1)) {
            // At the eateries everyone sits, at the counters only those of group 1. The direction
            // still counts.
            set = SIT + who.dir;
        } else if (pastime != std::end(PASTIMES)) {
            // A pastime has a single set, so the direction is dropped. Its frames follow the
            // ticks, six for each, and not the steps, as the visitor does not walk.
            set = pastime->set;
            frame = who.ticks / 6 % pastime->frames;
        }
        const game::Figure figure = Dress(who.look);
        // On a bridge the figure is raised by the height of the deck.
        figures_.Draw(g, x, who.on == CapitalChips::BRIDGE ? y - BRIDGE_DECK : y, set, frame, &figure);
    }

    std::shared_ptr<Seb> Dust() const { return art_->game->GetSeb(DUST); }

    void NextSeason() const { art_->chips->NextSeason(); }

private:
    const std::shared_ptr<const Art> art_;
    // Made from the packages in art_, so art_ must be declared before it and all five packages
    // must be loaded by then.
    const game::FigureDraw figures_{{*art_->body, *art_->head, *art_->cap, *art_->bag, *art_->gadget}};
    const std::shared_ptr<SoundBase> music_ = SoundOGG::Load("Data/sound/18_main1.ogg");
};

MapScene MakeCapitalScene(std::shared_ptr<const Art> art) {
    using enum CapitalChips::Id;
    const auto holder = std::make_shared<Capital>(std::move(art));
    Capital* const capital = holder.get();
    MapScene scene;
    // The callbacks bound below hold a plain pointer to the Capital. This shared one keeps it
    // alive, so it must last as long as they are used.
    scene.holder = holder;
    scene.folder = CapitalChips::FOLDER;
    scene.file = "capital.mab";
    scene.ground = GROUND;
    scene.middle = {18, 13};
    scene.standsBack = true;
    scene.sky = scene.nightSky = 0;
    scene.moonlight = 0x404E85;
    scene.tools = {{"道", ROAD},        {"川", RIVER},     {"桜", CHERRY}, {"灯", STREET_LAMP},
                   {"家", TILED_HOUSE}, {"茶", TEA_HOUSE}, {"塔", PAGODA}};

    // The same list from which the chips get their underlayer flag, so that the map and the models
    // agree on what is flat.
    scene.flat.assign(CapitalChips::FLAT.begin(), CapitalChips::FLAT.end());
    // Model, colour and radius of each light. This assignment replaces the whole list, so it must
    // come before the calls of light, which append to it.
    scene.lamps = {{STREET_LAMP, 0x906018, 60}, {STONE_LANTERN, 0x805818, 60}, {HALL_OF_STATE, 0x905A18, 120}};
    const auto light = [&](const auto& models, int32_t color, int32_t radius) {
        for (const int32_t model : models) scene.lamps.push_back({model, color, radius});
    };
    light(HOMES, 0x301E07, 60), light(GATES, 0x603C0E, 90), light(INDOORS, 0x604414, 70);
    light(STALLS, 0x483010, 45), light(EATERIES, 0x684010, 45), light(COUNTERS, 0x684010, 50);
    scene.dust = capital->Dust();

    scene.words = {"ごきげんよう", "よい日和", "お団子たべたい", "都はにぎやか", "お茶にしよう"};
    scene.people = PEOPLE;
    scene.riders = RIDERS;
    scene.headStart = 100;
    // Gathers the models that people visit. HOMES and GATES have lights but are not among them. A
    // model added here without a case in DrawFigure has its visitors simply stand or walk there.
    const auto visit = [&](const auto& models) { scene.shops.insert(scene.shops.end(), models.begin(), models.end()); };
    visit(INDOORS), visit(STALLS), visit(EATERIES), visit(COUNTERS);
    for (const Pastime& pastime : PASTIMES) scene.shops.push_back(pastime.model);

    scene.nextSeason = std::bind_front(&Capital::NextSeason, capital);
    scene.drawSky = std::bind_front(&Capital::DrawSky, capital);
    scene.drawEdge = std::bind_front(&Capital::DrawEdge, capital);
    scene.drawGlow = std::bind_front(&Capital::DrawGlow, capital);
    scene.drawFigure = std::bind_front(&Capital::DrawFigure, capital);
    return scene;
}

void QueueLoading(VfBootFormEngine& engine) {
    // Shared by the loading steps and the final callback, whose copies keep it alive after this
    // function has returned.
    const auto art = std::make_shared<Art>();
    // The chips are a step of their own, since their constructor does the loading itself. The
    // other packages are loaded into the fields of art by name.
    engine.AddLoading([art](const std::string&) { art->chips = std::make_unique<CapitalChips>(); }, "chips", 0);
    for (const auto& [package, name] : {std::pair{&art->background, "background"},
                                        {&art->game, "game"},
                                        {&art->lamp, "lamp"},
                                        {&art->body, "body"},
                                        {&art->head, "head"},
                                        {&art->cap, "cap"},
                                        {&art->bag, "bag"},
                                        {&art->gadget, "gadget"}}) {
        engine.AddLoading(*package, name, 0);
    }
    engine.SetOnLoadComplete(
        [art] { FormManager::GetInstance().ChangeCurrentForm(MakeSceneForm(MakeCapitalScene(art))); });
}

}  // namespace

std::unique_ptr<Page> MakeCapitalPage() {
    // Passes a function and not a form, so the loading form is made only when the page calls for
    // it.
    return MakeMainKitPage([] { return std::make_shared<LoadingForm>(QueueLoading); });
}

}  // namespace showroom
