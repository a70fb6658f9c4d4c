// The four contests. Their scenes and everybody in them are drawn half as large again.
#pragma once
#include "tools/packer/package.h"

namespace art::content {

inline constexpr int WIDTH = 160, HEIGHT = 140;  // of a scene

art::Picture SumoRing();
art::Picture SumoRoof();  // and the rails before the audience
art::Picture KemariCourt();
art::Picture KemariBoughs();
art::Picture PoetryHall();
enum class Stretch { Start, Middle, Goal };
art::Picture RaceCourse(Stretch);  // any may follow any other

void PaintOfficials(pack::Package&);

}  // namespace art::content
