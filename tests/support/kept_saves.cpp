/*
 * Loads save files from the source tree through the game's own path: their stored bytes are put in
 * place of the record of the first save slot, and then the record store or the load reads that
 * record as it would any other.
 */
#include "tests/support/kept_saves.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "framework/core/forms/form_manager.h"
#include "game/forms/title/title_form.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "library/io/storage/record_store.h"
#include "tests/folders.h"
#include "tests/support/running_game.h"

namespace game {

using library::RecordStore;

library::Bytes ReadKeptSave(RunningGame& game, KeptSave save) {
    const std::string name = save == KeptSave::SecondYear ? "year-02" : "year-12";
    return ReadSaveFile(game, tests::SourcePath("tests/support/saves/" + name));
}

library::Bytes ReadSaveFile(RunningGame& game, const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("There is no save " + path);
    const library::Bytes stored(std::istreambuf_iterator<char>(file), {});
    // The bytes go in just as they were stored, so that ReadRecord has to undo the cipher and the
    // check value itself. Whatever the first slot held is lost.
    game.Host().host.files->Write("rs/" + RecordStore::GetFileName(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1), stored);
    return RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1);
}

void LoadKeptSave(RunningGame& game, KeptSave save) {
    // The returned record is dropped here. The call matters because it leaves the save in the slot
    // that LoadGame reads next.
    ReadKeptSave(game, save);
    game.LoadGame(SaveManager::SLOT_SAVE1);
    game.CloseScreens();
}

void ReturnToTitle(RunningGame& game) {
    framework::FormManager::GetInstance().ChangeCurrentForm(game.App().frmTitle_);
    game.Frames();
}

}  // namespace game
