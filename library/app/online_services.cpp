/*
 * Holds one pointer that is never null, because Set(nullptr) brings back the object whose methods
 * do nothing.
 */
#include "library/app/online_services.h"

namespace library {

namespace {
OnlineServices no_services;
OnlineServices* the_services = &no_services;
}  // namespace

OnlineServices& OnlineServices::Get() { return *the_services; }

void OnlineServices::Set(OnlineServices* services) { the_services = services ? services : &no_services; }

}  // namespace library
