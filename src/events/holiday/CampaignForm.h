#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

#include <string>

namespace Corvane
{

// The feast's pack. It can be taken once, and holds what its rows name.
class CampaignForm : public engine::Component
{
public:
    void Take();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    void SetBuyStatus();
    void GetPayItems();

    engine::Ref<engine::Button> buyButton;
    engine::Ref<engine::SceneObject> buyObject, itemList;
};

// One thing in the pack.
class CampaignItem : public engine::Component
{
public:
    const std::string& Kind() const { return rewardName; }
    int Amount() const { return count; }

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    std::string rewardName;
    int count = 0;
    engine::Ref<engine::Text> itemCount;
};

} // namespace Corvane
