/*
 * Loads what the game needs before the title, in two stages. LoadBootPictures runs at once and
 * prepares what the loading screen draws, along with the lettering. QueueBootTasks hands the rest
 * to the engine: tables, packages, season pictures, the atlas and last FinishBoot, which needs
 * some of the earlier results. The order in which the tasks are added therefore matters.
 */
#include "game/forms/title/boot_tasks.h"

#include <utility>

#include "framework/core/data/data_manager.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "game/forms/title/atlases.h"
#include "game/forms/title/my_config.h"
#include "game/resources/r.h"
#include "game/save/take_data.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/graphics/graphics_font.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

// An empty record is treated as a failure and thrown, so that LoadAllData is not given an archive
// without contents.
void LoadTables() {
    library::Bytes archive = library::RecordStore::ReadRecord(AppData::RS_RESOURCE, Resource::RSRES_XLS);
    if (archive.empty()) throw library::IoError("the tables are missing");
    framework::DataManager::LoadAllData(std::move(archive));
}

// The pictures that texts may show with "<pic=…>".
void RegistPictographs() {
    constexpr int32_t ALL = -1;  // frames, in turn
    struct Entry {
        const char* key;
        // A reference, so that the package is looked at when it is used below. Both com and num
        // must be loaded by then, which is why FinishBoot calls this and not LoadBootPictures.
        const Resource::Package& package;
        int32_t set, frame, wait;
        int32_t y = 0, margin = 0, scale = 100;
    };
    // After the wait come y, margin and scale, each with a default. "pt" thus has y 0, margin 2
    // and 75 percent, while "num18" stays at 0, 0 and 100. "num18" and "num18_2" use the same set,
    // but the second holds still on frame 0 and is larger.
    const Entry entries[] = {
        {"get", Resource::com, R::Com::GET, ALL, 1},
        {"num18", Resource::com, R::Com::NUM18, ALL, 1},
        {"num18_2", Resource::com, R::Com::NUM18, 0, 1, 0, 0, 120},
        {"pt", Resource::com, R::Com::POINT, 0, 1, 0, 2, 75},
        {"icon", Resource::com, R::Com::ICON, ALL, 1, 0, 0, 86},
        {"num_pt", Resource::num, R::Num::POINT, ALL, -1},
        {"num_ptr", Resource::num, R::Num::POINT_RED, ALL, -1},
        {"num_color", Resource::com, R::Com::NUM_COLOR, ALL, -1, 1},
        {"level", Resource::com, R::Com::LEVEL, ALL, -1, 1},
        {"space", Resource::com, R::Com::SPACE, ALL, 1},
    };
    for (const Entry& entry : entries) {
        // Deref and GetSeb are called here for each entry, so a key is tied to the set as it is
        // loaded at this moment.
        library::TextLayout::AddPictograph({.Key = entry.key,
                                            .Seb = library::Deref(entry.package).GetSeb(entry.set),
                                            .Frame = entry.frame,
                                            .Wait = entry.wait,
                                            .Y = entry.y,
                                            .Margin = entry.margin,
                                            .Scale = entry.scale});
    }
}

// The painted words of raids and contests, for the editor that makes their pictures.
void DeclareLettering() {
    // Colors are written as "red,green,blue", and a bar separates several of them in one string.
    struct Look {
        int32_t size, width;
        const char *colors, *shadow, *outlines;
    };
    constexpr Look WAVE{30, 2, "255,255,255|255,0,0", "30,30,30", "30,30,30|255,255,255"};
    constexpr Look DEFEAT{32, 1, "64,69,136|120,123,158", "", "45,48,97|255,255,255"};
    constexpr Look VICTORY{32, 1, "255,166,0|248,100,0", "", "121,41,55|255,255,255"};
    // The first argument names the picture and the second is the text painted on it. For the
    // digits both are the same string.
    const auto declare = [](std::string_view file, std::string_view text, const Look& look) {
        using library::GraphicsFont;
        GraphicsFont::Create(std::make_shared<GraphicsFont::Data>(file, text, look.size, look.width, look.colors, "",
                                                                  look.shadow, look.outlines),
                             false);
    };
    declare("dai", "第", WAVE);
    for (const char* const digit : {"1", "2", "3", "4", "5"}) declare(digit, digit, WAVE);
    declare("slash", "/", WAVE);
    declare("ha", "波", WAVE);
    // The number in the name counts the wins, from none of three to all three.
    declare("0syou", "全敗", DEFEAT);
    declare("1syou", "１勝", VICTORY);
    declare("2syou", "２勝", VICTORY);
    declare("3syou", "全勝", VICTORY);
}

// Runs as the last queued task, when the packages are in. It leaves take_ filled, which
// RankForm::Init dereferences without a test of its own.
void FinishBoot() {
    // A missing dedazive package is only logged, and the start goes on without it.
    if (!library::Dedazive::resource) library::Log::Swallowed("The package dedazive cannot be read");
    AppData::GetInstance().take_ = TakeData::Load();
    RegistPictographs();
}

}  // namespace

void LoadBootPictures() {
    // LOAD_ATLAS picks one of two ways: the ready atlas is read here, before the pictures, or
    // OpenAtlas is queued below, after them.
    if (MyConfig::LOAD_ATLAS) LoadPackedAtlas();
    R::Com::Load();
    R::Load::LoadResource();
    DeclareLettering();
}

void QueueBootTasks(framework::VfBootFormEngine& engine) {
    constexpr int32_t ORDER = 0;  // before the framework's own
    // The order of this table is the order in which the packages are added. Resource::com is not
    // in it, because R::Com::Load has been called in LoadBootPictures. A package that OpenAtlas or
    // a pictograph uses has to be loaded by one of these two ways.
    const std::pair<Resource::Package&, int32_t> packages[] = {
        {Resource::title, Resource::RSRES_TITLE},
        {Resource::game, Resource::RSRES_GAME},
        {Resource::chip, Resource::RSRES_CHIP},
        {Resource::build, Resource::RSRES_BUILD},
        {Resource::buildUI, Resource::RSRES_BUILDUI},
        {Resource::head, Resource::RSRES_HEAD},
        {Resource::resident, Resource::RSRES_RESIDENT},
        {Resource::body, Resource::RSRES_BODY},
        {Resource::cap, Resource::RSRES_CAP},
        {Resource::monster, Resource::RSRES_MONSTER},
        {Resource::background, Resource::RSRES_BACKGROUND},
        {Resource::effect, Resource::RSRES_EFFECT},
        {Resource::event, Resource::RSRES_EVENT},
        {Resource::lamp, Resource::RSRES_LAMP},
        {Resource::competition, Resource::RSRES_COMPETITION},
        {Resource::gyoji, Resource::RSRES_GYOJI},
        {Resource::bag, Resource::RSRES_BAG},
        {Resource::battle, Resource::RSRES_BATTLE},
        {Resource::bullet, Resource::RSRES_BULLET},
        {Resource::ranking, Resource::RSRES_RANKING},
        {Resource::num, Resource::RSRES_NUM},
        {Resource::gadget, Resource::RSRES_GADGET},
        {Resource::sound, Resource::RSRES_SOUND},
    };
    engine.AddLoading([](const std::string&) { LoadTables(); }, "xls", ORDER);
    // This overload takes the package and its record number, while the tasks around it pass a
    // function and a name.
    for (const auto& [package, record] : packages) engine.AddLoading(package, record, ORDER);
    engine.AddLoading([](const std::string&) { Resource::LoadSeasons(); }, "season_chip", ORDER);
    // Has to come after the packages, since OpenAtlas walks the pictures of chip, body, head and
    // others that are loaded above.
    if (!MyConfig::LOAD_ATLAS) engine.AddLoading([](const std::string&) { OpenAtlas(); }, "atlas", ORDER);
    // The task itself only passes FinishBoot on to the UI thread. It is added last so that the
    // number pictures for RegistPictographs are there.
    engine.AddLoading([](const std::string&) { library::IApplication::RunOnUiThread(FinishBoot); }, "end", ORDER);
}

}  // namespace game
