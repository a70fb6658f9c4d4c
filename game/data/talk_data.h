// What one speaker says in a conversation.
#pragma once

#include "framework/core/data/i_talk_data.h"
#include "game/data/row.h"

namespace game {

class TalkData : public Row<TalkData, framework::ITalkData> {
public:
    static constexpr int32_t CHARA_MONSTER = 10000;  // added to the id of a monster that speaks
    static constexpr int32_t CAST_END = 10;          // each character below it says who he is in the row of his own id

    int32_t chara_ = -1;             // −1: S::TalkChara
    int32_t next_ = -1;              // −1: the end
    int32_t again_ = -1;             // told in its place while the player remembers it; −1: it may come again
    std::vector<std::string> text_;  // its pages

    int64_t heard_ = 0;  // when it was told last; 0: never

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override { heard_ = 0; }
    void OnJoinPlay() override;
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;

    ITalkData* GetNext() const override;
    const std::vector<std::string>& GetText() const override { return text_; }
    std::shared_ptr<framework::VfDataPack> GetChara() const override;  // null: nobody

    // This one, or another wording that the player has not heard within the year; null: he remembers all of them.
    TalkData* FindFresh();
    TalkData* FindIntroduction() const;  // of its speaker, to whom the player has not spoken yet; else null
};

}  // namespace game
