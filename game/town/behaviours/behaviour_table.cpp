// Every behaviour of the game. Each says itself which models it serves.
#include "game/town/behaviours/amulet.h"
#include "game/town/behaviours/archer.h"
#include "game/town/behaviours/farm.h"
#include "game/town/behaviours/gicchouba.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/hunaasobi.h"
#include "game/town/behaviours/inn.h"
#include "game/town/behaviours/kagura.h"
#include "game/town/behaviours/kemari.h"
#include "game/town/behaviours/onsen.h"
#include "game/town/behaviours/park.h"
#include "game/town/behaviours/ranch.h"
#include "game/town/behaviours/sangaku.h"
#include "game/town/behaviours/sumogoya.h"
#include "game/town/behaviours/toukei.h"
#include "game/town/behaviours/velmobosatsu.h"

namespace game {

void RegisterBehaviours() {
    // The classes are passed as template arguments, so each needs its full type from the includes
    // above. A new behaviour has to be entered here as well as naming its models in GetDefinition;
    // an entry without its header does not compile. The order of the names follows the alphabet.
    Behaviour::SetClasses<Amulet, Archer, Farm, Gicchouba, House, Hunaasobi, Inn, Kagura, Kemari, Onsen, Park, Ranch,
                          Sangaku, Sumogoya, Toukei, Velmobosatsu>();
}

}  // namespace game
