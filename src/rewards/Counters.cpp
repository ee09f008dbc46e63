#include "rewards/Counters.h"

#include <map>
#include <utility>

namespace Corvane
{
namespace
{

std::map<Counter, Counters::Place> s_Places;

} // namespace

Counters::Place Counters::Set(Counter counter, const Place& place)
{
    return std::exchange(s_Places[counter], place);
}

engine::SceneObject* Counters::Get(Counter counter)
{
    if (engine::SceneObject* place = s_Places[counter].Get())
        return place;
    switch (counter) {
    case Counter::QuestMedals:
    case Counter::OfferMedals:
        return Get(Counter::Exp);
    case Counter::Exp:
    case Counter::SeasonBottles:
    case Counter::Trophies:
    case Counter::Bells:
        return Get(Counter::Diamonds);
    default:
        return nullptr;
    }
}

} // namespace Corvane
