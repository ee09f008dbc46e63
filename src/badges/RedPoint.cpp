/*
 * Turns the picture of a badge on or off by the state that RedPointManager keeps; the component
 * stores no visibility itself. When it starts, it finds its picture, subscribes to changes and
 * reads the state once. Later events for its own id make it read again.
 */
#include "badges/RedPoint.h"

#include "badges/RedPointManager.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(FirstLevelRedPoint);
REGISTER_COMPONENT(SecondLevelRedPoint);

void FirstLevelRedPoint::Describe(engine::Fields& f)
{
    std::string name(engine::EnumNames::Of(redPointId));
    f("redPointId", name);
    // The id travels as text. A name that is no badge leaves the former id in place and logs an
    // error.
    if (const auto id = engine::EnumNames::Find<RedPointId>(name))
        redPointId = *id;
    else
        engine::Log::Error("There is no badge '{0}'.", name);
    f.Optional("redPointImage", redPointImage);
    f("IsIndependent", IsIndependent);
    f("SetRedPointVisible", &FirstLevelRedPoint::SetRedPointVisible);
}

void FirstLevelRedPoint::OnStarted()
{
    if (!redPointImage)
        redPointImage = Object().Get<engine::Image>();
    m_Events += RedPointManager::OnRedPointChanged.Subscribe([this](RedPointId id, bool) {
        if (id == redPointId)
            Update();
    });
    Update();
}

void SecondLevelRedPoint::OnStarted()
{
    FirstLevelRedPoint::OnStarted();
    Show(RedPointManager::GetRedPointVisible(redPointId));
}

void FirstLevelRedPoint::SetRedPointVisible(int visible)
{
    RedPointManager::SetRedPointVisible(redPointId, visible != 0);
    // The manager may ignore the call and raise no event, so the picture is brought up to date
    // here as well.
    Update();
}

void FirstLevelRedPoint::Update()
{
    Show(IsIndependent
             ? RedPointManager::GetRedPointVisible(redPointId)
             : std::ranges::any_of(RedPointManager::GetSubRedPoints(redPointId), &RedPointManager::GetRedPointVisible));
}

void FirstLevelRedPoint::Show(bool visible)
{
    redPointImage->SetEnabled(visible);
}

} // namespace Corvane
