#pragma once

#include "core/reports/SysLogEnum.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Corvane
{

// One report of what a player has done. An object has its id, a price its quantity, and a gain its quantity and source.
struct SysLogEvent
{
    SysLogEnum::FunctionNameFirst Function; // the feature that reports
    SysLogEnum::ActionType Action;
    std::optional<SysLogEnum::FunctionNameSecond> FunctionSecond = {};
    std::optional<SysLogEnum::ActionObject> ActionObject = {}; // on what, with its id
    std::optional<int64_t> ActionObjectId = {};
    std::optional<SysLogEnum::ConsumeType> ConsumeType = {}; // what it has cost, or
    std::optional<SysLogEnum::GainType> GainType = {};       // what it has brought
    std::optional<int64_t> GainId = {};
    std::optional<int64_t> Quantity = {};
    std::optional<SysLogEnum::ChangeType> Source = {}; // how a gain came about

    std::string ToString() const; // "Card|Buy|Card:1003|Consume_Diamond|100|-"
};

// One report of what has become of a film.
struct AdLogEvent
{
    SysLogEnum::FunctionNameFirst Function;
    std::string AdType; // the reward for which it was asked
    SysLogEnum::AdActionType AdAction;
};

} // namespace Corvane
