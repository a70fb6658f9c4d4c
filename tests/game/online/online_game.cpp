/*
 * Sets the running game up against the test's own server and lets tests stop it and go on from
 * other files. Connect does its work before the game starts: it points the services at the server
 * by a settings file, and puts in a network that waits for replies and files in memory that report
 * writes. Tests copy the files map and hand a copy back through RestartWith or PutBack. Blocking
 * client calls go through OnWorker, while the frames run on.
 */
#include "tests/game/online/online_game.h"

#include <chrono>
#include <stdexcept>

#include "framework/service/billing/store_base.h"
#include "game/save/save_manager.h"
#include "library/io/system/jthread.h"
#include "library/online/service_settings.h"

namespace game {

namespace {

// The real one. Frames of a test take no time, so it waits for each reply, unless none is to come.
class PatientNetwork : public engine::Network {
public:
    PatientNetwork(Outside& outside, const std::string& certificate)
        : outside_(outside), real_(engine::CreateNetwork(certificate)) {}

    bool IsReachable() const override { return true; }
    std::unique_ptr<engine::Download> Get(const std::string& address) override { return Await(real_->Get(address)); }
    std::unique_ptr<engine::Download> Post(const std::string& address, const Form& form) override {
        return Await(real_->Post(address, form));
    }
    std::unique_ptr<engine::Download> PostBytes(const std::string& address, std::span<const uint8_t> body) override {
        return Await(real_->PostBytes(address, body));
    }
    bool OpenAddress(const std::string& address) override {
        outside_.browsed.push_back(address);
        return true;
    }

private:
    // Silence is looked at in each round, so the wait also ends when it sets in halfway; the
    // download then goes back unfinished.
    std::unique_ptr<engine::Download> Await(std::unique_ptr<engine::Download> download) const {
        while (!download->IsDone() && outside_.server.trouble != MakerServer::Trouble::Silence) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return download;
    }

    Outside& outside_;
    std::unique_ptr<engine::Network> real_;
};

class WatchedFiles : public engine::MemoryFiles {
public:
    explicit WatchedFiles(Outside& outside) : outside_(outside) {}
    void Write(std::string_view name, std::span<const uint8_t> bytes) override {
        // The base writes first, so the callback sees the files as a kill right after this write
        // would leave them.
        MemoryFiles::Write(name, bytes);
        if (outside_.after_each_write) outside_.after_each_write(files);
    }

private:
    Outside& outside_;
};

// Slot 0 has the record rs/0001.
std::string RecordOf(int32_t slot) { return "rs/000" + std::to_string(slot + 1); }

}  // namespace

// Both are global and would leak into the next test. Bases are destroyed in reverse order, so the
// game is gone by now.
Outside::~Outside() {
    library::ServiceSettings::Get() = {};
    framework::StoreBase::On = false;
}

void Outside::Connect(engine::TestHost& test_host, const std::string& certificate) {
    std::string settings;
    for (const char* const name :
         {"game", "common", "payment", "backup", "coin_log", "transfer", "account", "portal"}) {
        settings += name + (" = " + server.Address()) + "\n";
    }
    engine::Host& host = test_host.host;
    host.network = std::make_unique<PatientNetwork>(*this, certificate);
    // Preferences are built on a files object, so the old ones go before it is replaced.
    host.preferences = nullptr;
    host.files = std::make_unique<WatchedFiles>(*this);
    host.files->Write(VelmoService::SETTINGS_FILE, library::ToBytes(settings));
    host.preferences = std::make_unique<engine::Preferences>(*host.files, "preferences");
}

OnlineTest::OnlineTest()
    : RunningGame({.prepare = [this](engine::TestHost& host) { Connect(host, server.Certificate()); }}) {}

// The cast holds because Connect has put in WatchedFiles. A change made through this map passes by
// Write, so after_each_write does not hear of it.
Outside::Folder& OnlineTest::Files() { return static_cast<engine::MemoryFiles&>(*Host().host.files).files; }

void OnlineTest::RestartWith(const Folder& files) {
    Restart([&] {
        Files() = files;
        Host().host.preferences = std::make_unique<engine::Preferences>(*Host().host.files, "preferences");
    });
}

void OnlineTest::MakeOtherRecords() {
    SaveManager& saves = SaveManager::GetInstance();
    saves.AutoSave();
    Frames(2);
    saves.CancelAutoSave();
    Files()[RecordOf(SaveManager::SLOT_SAVE2)] = Files()[RecordOf(SaveManager::SLOT_SAVE1)];
}

void OnlineTest::PutBack(const Folder& files, int32_t slot) {
    SaveManager::GetInstance().CancelAutoSave();
    Files()[RecordOf(slot)] = files.at(RecordOf(slot));
}

// The error is read only once the worker has ended, so it needs no lock. Exceptions not derived
// from std::exception are not carried over.
void OnlineTest::OnWorker(std::function<void()> work) {
    std::exception_ptr error;
    library::JThread worker([&] {
        try {
            work();
        } catch (const std::exception&) { error = std::current_exception(); }
    });
    worker.Start();
    if (!RunUntil([&] { return !worker.IsAlive(); }, 5000)) throw std::runtime_error("The worker does not end.");
    if (error) std::rethrow_exception(error);
}

}  // namespace game
