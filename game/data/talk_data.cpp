/*
 * Supplies the lines of a conversation as a chain of rows, where each names its follower and its
 * speaker.
 */
#include "game/data/talk_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/character.h"
#include "game/data/monster_data.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"

namespace game {

const framework::DataFormat& TalkData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(TalkData, chara_, next_, text_), "talk.txt"};
    return format;
}

framework::ITalkData* TalkData::GetNext() const { return FromId(next_); }

std::shared_ptr<framework::VfDataPack> TalkData::GetChara() const {
    // A speaker may be left open until the talk starts. 42 picks character 42, 10003 monster 3,
    // since ids from 10000 up lose that offset.
    const int32_t chara = chara_ != -1 ? chara_ : S::TalkChara.Value();
    if (chara == -1) return nullptr;
    if (chara < CHARA_MONSTER) return DataPack::Make(&Character::Get(chara));
    return DataPack::Make(&MonsterData::Get(chara % CHARA_MONSTER));
}

}  // namespace game
