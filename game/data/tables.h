#pragma once

namespace game {

// Gives the DataManager all tables. InitGame does this; the table compiler needs nothing else of the game but its
// script language.
void RegistTables();

}  // namespace game
