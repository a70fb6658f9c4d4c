// This game's client of the maker's service. Beside what every game has it keeps friends and the banners of other apps.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/service/vf_velmo_service.h"
#include "game/online/friend_data.h"
#include "game/online/install_manager.h"
#include "library/online/apps/lineup_manager.h"

namespace game {

class VelmoService : public framework::VfVelmoService {
public:
    static constexpr int32_t FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1;  // of the client's flags: the last block is there

    static VelmoService& GetInstance() { return dynamic_cast<VelmoService&>(VfVelmoService::GetInstance()); }

    FriendData& Friends() { return friend_; }
    InstallManager& Installs() { return install_; }

protected:
    void Connected() override;
    void OnLoad(library::InputStream& stream) override;
    void OnWrite(library::OutputStream& stream) override;
    void OnLoadGame(library::InputStream& stream) override;
    void OnWriteGame(library::OutputStream& stream) override;

private:
    FriendData friend_;
    InstallManager install_;
    library::LineupManager lineup_;
};

struct VelmoText {
    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text,
                          std::string_view arg);  // with tabs between the texts for "<0>", "<1>" …
};

}  // namespace game
