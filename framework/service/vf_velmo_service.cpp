#include "framework/service/vf_velmo_service.h"

#include "framework/core/types.h"
#include "framework/service/vf_notify.h"

namespace framework {

namespace {
std::shared_ptr<VfVelmoService> the_service;
}

VfVelmoService::VfVelmoService() : notify_(Types::Notify.Create()) {}

VfVelmoService::~VfVelmoService() = default;

VfVelmoService& VfVelmoService::GetInstance() {
    if (!the_service) the_service = Types::VelmoService.Create();
    return *the_service;
}

void VfVelmoService::Release() { the_service.reset(); }

}  // namespace framework
