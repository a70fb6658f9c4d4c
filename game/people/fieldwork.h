// What farmers and shikigami both do to a paddy or a dry field, and who works where.
#pragma once

namespace game {

class Building;
class Human;

bool WorksAt(const Human& worker, const Building& building);  // by its job

bool IsField(const Building& building);
bool IsRipe(const Building& building);  // false for what is no field
void GrowCrop(Building& field);         // by a tick of work

}  // namespace game
