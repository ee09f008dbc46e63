#pragma once

#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shop/packs/BuildingPackManager.h"

namespace Corvane
{

// One of the stage's boxes on the map. A tap shows for a moment what it holds, and opens it when it is unlocked.
class BuildingPackBox : public engine::Component
{
public:
    void GetReward();
    void HideBubble();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { HideBubble(); }

private:
    void refreshUI();
    void BubbleStatus();
    void ShowContents(const BuildingPackManager::Box& box);

    struct Slot
    {
        engine::Ref<engine::Image> icon;
        engine::Ref<engine::Text> num, name;
    };

    int boxNum = 1;
    engine::Ref<engine::SceneObject> activeObject, unOpenStatusObject, openStatusObject;
    engine::Ref<engine::SceneObject> popObject;
    engine::Ref<engine::Text> stageProgress;
    std::array<Slot, 2> m_Slots;
    engine::RoutineHandle m_Closing;
};

// The boxes together: only one of them speaks at a time.
class BuildingPackForm : public engine::Component
{
public:
    void HideOthers(const BuildingPackBox& speaking);
};

} // namespace Corvane
