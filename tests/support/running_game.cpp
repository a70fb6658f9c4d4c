/*
 * Runs the whole program inside a test and plays it. The constructor fits out a host, starts the
 * program on it and lets frames pass until the title is reached; after that, tests begin or load
 * plays, let time pass and act as the player. Frames runs complete frames of the host's loop,
 * while Ticks updates the play screen directly and closes whatever opens over it. Input goes
 * through frames, so its effect can be looked at when the call returns. A crash or a dead end is
 * thrown as an exception, and Quit clears static state so that another game can start in the same
 * process.
 */
#include "tests/support/running_game.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/dialogs/panel_dialogs.h"
#include "engine/gpu/gl_gpu.h"
#include "engine/headless_screen.h"
#include "engine/sound/unheard_sound.h"
#include "engine/system/lockstep.h"
#include "engine/system/swallowed_errors.h"
#include "engine/text/freetype_fonts.h"
#include "framework/core/boot/vf_main.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_util.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/forms/title/title_form.h"
#include "game/program.h"
#include "game/save/new_play.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/language/language.h"
#include "library/types/text/jlocale.h"
#include "tests/folders.h"

namespace game {

using framework::FormManager;

namespace {

std::string GetSetting(const char* name, std::string otherwise = "") {
    const char* const value = std::getenv(name);
    // A variable that is set but empty counts as set, and the other value is not used.
    return value ? value : otherwise;
}

// Processor time of this thread alone, so that other programs and waiting do not spoil the
// measurement. One second and 500,000,000 nanoseconds give 1500.
double GetThreadMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// A game in that state would only bury the first failure under others.
[[noreturn]] void GiveUp(std::string reason) {
    for (const std::string& error : engine::SwallowedErrors::Take()) reason += "\nSwallowed: " + error;
    throw std::runtime_error(reason);
}

// Writes down where on the screen each text stands. With the device's fonts it is painted too.
class ScreenFonts : public engine::RecordingFonts {
public:
    explicit ScreenFonts(std::unique_ptr<engine::Fonts> real) : real_(std::move(real)) { real_widths.emplace(); }

    engine::FaceId Find(std::string_view name) override {
        // The id has to come from the real fonts if there are any, because Draw passes it on to
        // them.
        return real_ ? real_->Find(name) : RecordingFonts::Find(name);
    }
    void Draw(engine::FaceId face, std::string_view text, int size, int style, float x, float y,
              uint32_t argb) override {
        const engine::Gui& gui = engine::GetHost().gui;
        // The origin is added for the record only, which makes it a place on the screen. The real
        // fonts get the place as it came.
        RecordingFonts::Draw(face, text, size, style, gui.OriginX() + x, gui.OriginY() + y, argb);
        if (real_) real_->Draw(face, text, size, style, x, y, argb);
    }

private:
    std::unique_ptr<engine::Fonts> real_;
};

// The clips are read once for all games of a test program, whatever assets a game has.
class KeptSounds : public engine::UnheardSound {
public:
    using UnheardSound::UnheardSound;

    std::shared_ptr<const engine::Clip> Load(std::string_view name) override {
        // Both statics outlive the single game. The clips are therefore read from assets opened
        // here, not from those of the host, which go away with it.
        static const std::unique_ptr<engine::Assets> assets = engine::OpenAssets(tests::BuildPath("assets"));
        static std::map<std::string, std::shared_ptr<const engine::Clip>, std::less<>> clips;
        auto clip = clips.find(name);
        if (clip == clips.end()) clip = clips.emplace(name, engine::LoadClip(*assets, name)).first;
        return clip->second;
    }
};

}  // namespace

// --- The program --------------------------------------------------------------------------------------------

RunningGame::RunningGame(const Device& device)
    : shots_(device.shots.empty() ? GetSetting("MIYAKO_SHOTS") : device.shots) {
    int32_t width = device.width, height = device.height;
    // A width of 0 asks for the size from the environment: "800x600" gives 800 and 600.
    if (width == 0) std::sscanf(GetSetting("MIYAKO_SIZE", "1280x720").c_str(), "%dx%d", &width, &height);

    engine::Host& host = host_.host;
    host.locale = engine::Locale::Of(device.language.empty() ? GetSetting("MIYAKO_LANGUAGE", "ja") : device.language);
    host.assets = engine::OpenAssets(tests::BuildPath("assets"));
    // With a seed, the clock is fixed too, since a run that goes by the real time could not be
    // repeated. Without one, the host keeps its own.
    if (device.seed != 0) {
        host.seed = device.seed;
        host.clock = std::make_unique<engine::FixedClock>();
    }
    if (!device.data.empty()) {
        // The preferences are built on the files, so the old ones must go before the files are
        // replaced, and the new ones can only be made afterwards.
        host.preferences = nullptr;
        host.files = engine::OpenFiles(device.data);
        host.preferences = std::make_unique<engine::Preferences>(*host.files, "preferences");
    }
    // Made after the assets and the clock have been chosen, because it is given both by reference.
    host.sound = std::make_unique<KeptSounds>(*host.assets, *host.clock);
    host_.gpu.keep_calls = false;
    host_.gpu.keep_textures = device.has_pixels;
    host_.screen.SetSize(width, height);
    // Pictures need a real renderer, so the screen and the GPU are replaced. This has to happen
    // before the fonts are created, as they are made for the GPU in use.
    if (!shots_.empty()) {
        host.screen = std::make_unique<engine::HeadlessScreen>(width, height);
        host.gpu = std::make_unique<engine::GlGpu>(false);
    }
    host.fonts = std::make_unique<ScreenFonts>(shots_.empty() ? nullptr : engine::CreateFonts(*host.gpu));
    if (device.seed != 0) host.dialogs = engine::CreateDialogs(host);
    // The last step before the start, so that a test can still change anything set up above.
    if (device.prepare) device.prepare(host_);
    try {
        Start();
    } catch (...) {
        Quit();
        throw;
    }
}

RunningGame::~RunningGame() { Quit(); }

void RunningGame::Start() {
    engine::MainThread::Adopt();
    engine::Lockstep::Start();
    // Left over from an earlier run, this would keep Frames from running any frame after a
    // restart.
    host_.host.quit_requested = false;
    program_ = MakeProgram();
    program_->OnCreate();
    program_->OnStart();
    if (!RunUntil([] { return TopName() == "TitleForm"; })) GiveUp("The game does not reach its title.");
    Frames();
}

void RunningGame::Quit() {
    // The pointer is emptied before OnQuit is called, so a second Quit, such as the destructor's
    // after a failed restart, does not end the program twice.
    if (program_) std::exchange(program_, nullptr)->OnQuit();
    library::Language::InitStaticFields();
    library::JLocale::ForgetDefault();
}

void RunningGame::Restart(const std::function<void()>& meanwhile) {
    // The host stays, and with it the files that were saved. What runs in between finds them with
    // no program at work.
    Quit();
    if (meanwhile) meanwhile();
    Start();
}

// --- Plays --------------------------------------------------------------------------------------------------

AppData& RunningGame::App() { return AppData::GetInstance(); }

GameMap& RunningGame::Map() { return App().Map(); }

GameForm& RunningGame::Play() { return library::Deref(App().frmGame_); }

void RunningGame::NewGame(int32_t area, int64_t seed, bool takeOver) {
    framework::VfUtil::SetRandomSeed(seed);
    App().NewGame(SaveManager::SLOT_SAVE1, {NewPlay{"みやこ", area, takeOver}});
    S::RandomSeed = seed;
    // Set once more, so that the numbers drawn while the play was being made do not shift those
    // that the play screen starts with.
    framework::VfUtil::SetRandomSeed(seed);
    App().frmGame_ = std::make_shared<GameForm>();
    FormManager::GetInstance().ChangeCurrentForm(App().frmGame_);
    Frames();
    CloseScreens();
}

void RunningGame::LoadGame(int32_t slot) {
    TitleForm::ContinueGame(slot);
    Frames();
}

void RunningGame::SaveAndLoad() {
    // Asked for before the save and the change to the title, since it is needed to load the same
    // play again.
    const int32_t slot = SaveManager::GetInstance().GetSaveSlot(false);
    App().SaveGame(false);
    FormManager::GetInstance().ChangeCurrentForm(App().frmTitle_);
    Frames();
    LoadGame(slot);
}

// --- Time ---------------------------------------------------------------------------------------------------

void RunningGame::Frames(int32_t count) {
    for (int32_t i = 0; i < count && !host_.host.quit_requested; ++i) {
        // Cleared for each frame, so Texts() tells what the last one drew and not a mixture of
        // several.
        Fonts().texts.clear();
        const double begin = GetThreadMilliseconds();
        host_.loop.RunFrame(*program_);
        // Sleeping threads and work left for the main thread get their turn after each frame, in
        // step with it. Their share on this thread is part of the measured time.
        engine::Lockstep::WakeSleepers();
        engine::MainThread::RunPending();
        last_frame_ = GetThreadMilliseconds() - begin;
        // The program keeps a crash to itself and leaves a message in the preferences. Without
        // this question a test would go on with a dead game.
        if (const auto* const main = framework::VfMain::GetInstance(); main && main->HasCrashed()) {
            GiveUp("The game has crashed: " + host_.host.preferences->GetString("@VFW_ERROR", ""));
        }
    }
}

// Draws once more without an update. The recorded texts are not cleared here, so those of this
// drawing are added to them.
void RunningGame::Draw() {
    const int32_t width = host_.host.screen->Width(), height = host_.host.screen->Height();
    host_.host.gpu->BeginFrame(width, height);
    host_.host.gui.Begin(width, height);
    program_->OnDraw();
}

bool RunningGame::RunUntil(const std::function<bool()>& condition, int32_t most) {
    // The condition is asked before each frame, so no frame runs if it holds already. The last
    // question comes after the loop, for a condition that the final frame has fulfilled.
    for (int32_t i = 0; i < most && !host_.host.quit_requested && !condition(); ++i) Frames();
    return condition();
}

void RunningGame::Ticks(int32_t count) {
    TickUntil([] { return false; }, count);
}

bool RunningGame::TickUntil(const std::function<bool()>& condition, int32_t most) {
    for (int32_t i = 0; i < most; ++i) {
        // Asked before the screens are closed, so a condition can still see a screen that the last
        // tick has opened.
        if (condition()) return true;
        CloseScreens();
        Play().DoUpdate();
        framework::VfMain::GetInstance()->CountFrame();  // popups and some rules go by it
    }
    return condition();
}

// --- The player ---------------------------------------------------------------------------------------------

void RunningGame::Press(library::Keys key) {
    library::Canvas::GetInstance().KeyClick(key);
    Frames(2);
}

void RunningGame::Press(const framework::SoftButton& label) {
    // The failure is noted, but the test goes on and the key is pushed all the same.
    if (!label.IsShow()) ADD_FAILURE() << "No soft key of " << TopName() << " shows " << label.Name().value_or("");
    label.Push();
    Frames(2);
}

void RunningGame::Tap(int32_t x, int32_t y) {
    // Callers give a place in the game's view, while input steps go by pixels of the screen.
    const auto [pixel_x, pixel_y] = GameView::GetInstance().LocalTouchToScreen(x, y);
    Do("tap " + std::to_string(pixel_x) + " " + std::to_string(pixel_y));
}

void RunningGame::TapArea(int32_t id, int32_t value) {
    const library::TouchComponent* const area = GameView::GetInstance().GetComponent(id, value);
    if (area) return Tap(area->x + area->width / 2, area->y + area->height / 2);
    ADD_FAILURE() << TopName() << " has no touch area " << id << " with the value " << std::hex << value;
}

void RunningGame::Do(std::string_view steps) {
    // Frames is the step of the loop, so the game sees each part of the input before the next is
    // played.
    for (engine::InputSteps input(steps); !input.IsOver() && !host_.host.quit_requested; Frames()) {
        input.Play(host_.host.input, host_.host.screen->Height());
    }
    Frames(2);
}

void RunningGame::EnterText(const std::string& text) {
    // The answer is only put in once the entry is open, which may take up to 20 frames.
    if (!RunUntil([this] { return host_.dialogs.IsTextEntryOpen(); }, 20)) GiveUp("No text entry opens.");
    host_.dialogs.entry_result = engine::TextEntryResult{true, text};
    Frames(4);
}

// --- Screens ------------------------------------------------------------------------------------------------

void RunningGame::Open(std::shared_ptr<library::FormBase> form) {
    constexpr int32_t OPENING = 5;
    FormManager::GetInstance().Push(std::move(form));
    Frames(OPENING);
}

// Some questions take no going back for an answer, and a first choice may only lead in a circle. So the attempts vary,
// in an order that has no period.
RunningGame::Attempt RunningGame::GetAttempt(int32_t number) {
    // The number of set bits decides. With a back key shown, attempts 0 to 6 go back and 7, with
    // three bits, decides. Without one, 101 has four bits and is the first to move on to the next
    // choice.
    const int32_t turn = std::popcount(static_cast<uint32_t>(number));
    if (framework::VfSoftLabel::MODORU.IsShow()) return turn % 4 == 3 ? Attempt::Decide : Attempt::Back;
    return number > 100 && turn % 4 == 0 ? Attempt::Next : Attempt::Decide;
}

void RunningGame::CloseScreens() {
    constexpr int32_t PATIENCE = 3000;  // presses
    for (int32_t i = 0; !IsPlayOnTop(); ++i) {
        if (i == PATIENCE || host_.host.quit_requested) GiveUp("There is no way out of " + TopName() + ".");
        // The play screen is uppermost but not active yet, so a press would be of no use and only
        // time helps.
        if (Top() == &Play()) {
            Frames();  // it waits for something
        } else if (const Attempt attempt = GetAttempt(i); attempt == Attempt::Back) {
            Press(framework::VfSoftLabel::MODORU);
        } else {
            Press(attempt == Attempt::Next ? library::Keys::Right : library::Keys::Select);
        }
    }
}

library::FormBase* RunningGame::Top() { return FormManager::FindTopForm(); }

std::string RunningGame::TopName() {
    // Many screens share the class SubForm and are told apart by their type. If there is no form,
    // the cast gives null as well and the name is empty.
    if (const auto* const screen = dynamic_cast<const SubForm*>(Top())) return std::string(screen->type_.Name());
    return Top() ? Top()->ClassName() : "";
}

bool RunningGame::IsPlayOnTop() { return App().frmGame_ && Play().IsActive() && Play().IsAlive(); }

const std::vector<engine::DrawnText>& RunningGame::Texts() const { return Fonts().texts; }

bool RunningGame::Shows(std::string_view part) const {
    // The part must lie within one drawn text. Words that were drawn separately, such as the lines
    // of a paragraph, are not joined.
    return std::ranges::any_of(Texts(),
                               [&](const engine::DrawnText& drawn) { return drawn.text.find(part) != part.npos; });
}

void RunningGame::Shot(const std::string& name) {
    if (shots_.empty()) return;
    std::filesystem::create_directories(shots_);
    host_.loop.SaveShot(shots_ + "/" + name + ".png");
}

void RunningGame::SetPainting(bool paints) {
    // With another GPU than the real one the cast gives null, and nothing happens.
    if (auto* const gpu = dynamic_cast<engine::GlGpu*>(host_.host.gpu.get())) gpu->SetPainting(paints);
}

}  // namespace game
