/*
 * Looks up shared art by number, with a fallback while no package is loaded.
 */
#include "library/media/dedazive.h"

namespace library {

Seb& Dedazive::Get(SebIndex index) { return resource ? *resource->GetSeb(index) : *Seb::Empty(); }

Image* Dedazive::GetImage(int32_t index) { return resource ? resource->GetImage(index).get() : nullptr; }

}  // namespace library
