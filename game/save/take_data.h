// What the player has reached in all plays on this device. It only grows. A new play may take some of it over, and the
// title shows whom the player has met.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

class Character;
class ChipModel;
class GameMap;
class MonsterData;

class TakeData {
public:
    using Lists = std::map<int32_t, std::vector<int32_t>>;

    TakeData();                               // empty; the tables must be loaded
    static std::shared_ptr<TakeData> Load();  // that of the system save

    void Update(const GameMap& map);  // adds what the play in progress has reached
    void Apply(GameMap& map) const;   // to a play that is being made

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    // By the ids of the rows.
    std::vector<bool> models_;           // were owned
    std::vector<int32_t> takeModelNum_;  // heirlooms: 0 or 1
    std::vector<bool> items_;
    std::vector<int32_t> takeItemNum_;
    std::vector<bool> charas_;        // travellers who came, residents who moved in
    std::vector<bool> combinations_;  // specialty towns
    std::vector<int32_t> bestFans_;   // the highest repeater level of each traveller
    std::vector<bool> monsters_;
    std::vector<int32_t> monsterLevel_;  // of a shikigami when it was first seen
    std::vector<bool> vehicles_, jobs_;
    std::vector<bool> takeBosatsu_;  // by land: its statue was won
    Lists residentsJobs_;            // by character: the jobs mastered
    Lists useItemCheck_;             // by model: the items tried on it
    Lists buildLevels_;              // by model: the best levels of its buildings, the highest first

private:
    void UpdateModel(const ChipModel& model, const GameMap& map);
    void UpdateCharacter(const Character& chara);
    void UpdateMonster(const MonsterData& monster);
    void ApplyModels() const;
    void ApplyCharacters() const;
    void ApplyDiscoveries() const;
    void ApplyBuildLevels(GameMap& map) const;
    void ApplyStatues() const;
};

}  // namespace game
