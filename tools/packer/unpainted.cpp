// The painter of a package that has none yet: all of it becomes placeholders.
#include "tools/packer/package.h"

void art::content::Paint(pack::Package& /*package*/) {}
