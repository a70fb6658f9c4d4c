#include "framework/service/vf_coin.h"

#include "framework/service/vf_velmo_service.h"

namespace framework {

VfCoin& VfCoin::GetInstance() { return VfVelmoService::GetInstance().Coin(); }

int32_t VfCoin::Count(bool paid) const {
    int32_t sum = 0;
    for (const CoinSet& set : conList_) {
        if (!set.Expiration && (set.ItemId != -1) == paid) sum += set.Num;
    }
    return sum;
}

}  // namespace framework
