// The client of the maker's game service. There is no service yet: signing in succeeds at once, and every answer
// is empty. The state that the saves keep for it stays as it is.
#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <span>
#include <string>

#include "library/types/bytes.h"

namespace library {

class Progress;

class VelmoBase {
public:
    static constexpr int32_t NETLEVEL_LOW = 0;  // goes on without a network
    static constexpr int32_t NETLEVEL_MIDDLE = 1;
    static constexpr int32_t NETLEVEL_HIGH = 2;

    VelmoBase() = default;
    virtual ~VelmoBase() = default;
    VelmoBase(const VelmoBase&) = delete;
    VelmoBase& operator=(const VelmoBase&) = delete;

    // Once; later calls do nothing. `data` is what Write returned in an earlier run.
    void Init(int32_t ver, const std::string& devHost, const std::string& pubHost, Bytes data, int32_t networkLevel);
    bool IsInit() const { return init_; }
    void Start();  // on a worker: it may wait for the server
    int32_t GetStartProgress() const { return start_ ? 100 : 0; }

    Bytes Write() const { return data_; }          // for the system save
    Bytes WriteGame() const { return gameData_; }  // for the save of a game
    void LoadGame(std::span<const uint8_t> data) { gameData_.assign(data.begin(), data.end()); }
    void NewGame(bool /*take*/) { gameData_.clear(); }
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}

    // The saves of a player for the maker's support, and those that the support has made ready under a code; empty:
    // there are none. On a worker; errors are thrown. Without a service nothing can be sent.
    virtual void SpOut(Progress& progress, std::span<const uint8_t> data, const std::string& name,
                       const std::string& information, const std::exception_ptr& error);
    virtual Bytes SpIn(Progress& progress, const std::string& code);

    static inline bool offlineMode_ = true;
    static inline bool IsUpdateAppList = true;
    static inline bool IsUpdateLineup = true;

private:
    bool init_ = false;
    std::atomic<bool> start_ = false;
    Bytes data_, gameData_;
};

}  // namespace library
