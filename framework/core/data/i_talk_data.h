#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/data/base_data.h"

namespace framework {

class VfDataPack;

// A line of a conversation, as the talk window shows it: class TalkData : public BaseData<TalkData, ITalkData>.
class ITalkData : public IBaseData {
public:
    virtual ITalkData* GetNext() const = 0;                       // null at the end
    virtual const std::vector<std::string>& GetText() const = 0;  // its pages
    virtual std::shared_ptr<VfDataPack> GetChara() const = 0;     // who speaks
};

}  // namespace framework
