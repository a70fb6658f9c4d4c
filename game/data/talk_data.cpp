#include "game/data/talk_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/character.h"
#include "game/data/monster_data.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/state/game_calender.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

const framework::DataFormat& TalkData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(TalkData, chara_, next_, again_, text_), "talk.txt",
                                              framework::DataLoad::FieldOrder, SaveData::SAVEB_TALKS};
    return format;
}

void TalkData::OnSerialize(library::OutputStream& stream) { StreamUtil::WriteLong(stream, heard_); }
void TalkData::OnDeserialize(library::InputStream& stream) { heard_ = StreamUtil::ReadLong(stream); }

// In the town of an older program, which kept no talks, the player knows everybody.
void TalkData::OnJoinPlay() {
    if (id_ < CAST_END) heard_ = S::Gametime;
}

framework::ITalkData* TalkData::GetNext() const { return FromId(next_); }

std::shared_ptr<framework::VfDataPack> TalkData::GetChara() const {
    const int32_t chara = chara_ != -1 ? chara_ : S::TalkChara.Value();
    if (chara == -1) return nullptr;
    if (chara < CHARA_MONSTER) return DataPack::Make(&Character::Get(chara));
    return DataPack::Make(&MonsterData::Get(chara % CHARA_MONSTER));
}

// The wordings of a talk name one another in a ring, or lead to one that may always come again.
TalkData* TalkData::FindFresh() {
    constexpr int32_t WORDINGS_MAX = 8;
    TalkData* talk = this;
    for (int32_t i = 0; i < WORDINGS_MAX; ++i) {
        const bool is_remembered = talk->heard_ != 0 && S::Gametime - talk->heard_ < GameCalender::TIME_YEAR;
        if (!is_remembered || talk->again_ == -1) return talk;
        talk = &Get(talk->again_);
    }
    return nullptr;
}

TalkData* TalkData::FindIntroduction() const {
    const int32_t chara = chara_ != -1 ? chara_ : S::TalkChara.Value();
    TalkData* const introduction = chara < CAST_END ? FromId(chara) : nullptr;
    return introduction && introduction->heard_ == 0 ? introduction : nullptr;
}

}  // namespace game
