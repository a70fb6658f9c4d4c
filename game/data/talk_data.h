// What one speaker says in a conversation.
#pragma once

#include "framework/core/data/i_talk_data.h"
#include "game/data/row.h"

namespace game {

class TalkData : public Row<TalkData, framework::ITalkData> {
public:
    static constexpr int32_t CHARA_MONSTER = 10000;  // added to the id of a monster that speaks

    int32_t chara_ = -1;             // −1: S::TalkChara
    int32_t next_ = -1;              // −1: the end
    std::vector<std::string> text_;  // its pages

    static const framework::DataFormat& GetFormat();

    ITalkData* GetNext() const override;
    const std::vector<std::string>& GetText() const override { return text_; }
    std::shared_ptr<framework::VfDataPack> GetChara() const override;  // null: nobody
};

}  // namespace game
