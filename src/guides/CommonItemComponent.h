#pragma once

#include "framework/run/Service.h"
#include "guides/GuideMaskController.h"
#include "guides/ShopTips.h"

#include <string>

namespace Corvane
{

// What all screens share: the steps of the tutorial, of which one at a time is shown, its arrows, and the bubbles of
// the shop. All of it waits until the comic of a new player is over.
class CommonItemComponent : public framework::Service
{
public:
    // Takes the place of the step before. None while the target can't be seen.
    GuideMaskController* ShowGuideWithMask(const GuideWithMaskParams& params);
    void HideGuideWithMask(GuideMaskController& guide); // calls none of its callbacks
    const GuideMaskController* ActiveGuide() const { return m_ActiveGuideMask.Get(); }

    // An arrow without the darkness, at a place of its owner's own space. It lies above the owner's screen.
    GuideArrowLoan ShowGuideArrow(engine::SceneObject& owner, float x, float y, float scaleY);
    GuideArrowLoan ShowGuideArrow(engine::SceneObject& parent, float x, float y, float scaleY, int sortOrder);

    // For as long as there is its owner.
    void ShowGuideDialogue(engine::SceneObject& owner, const std::string& textKey);

    ShopTips* ShowShopTips(engine::SceneObject& owner, float x, float y);
    void HideShopTips(ShopTips* bubble);

    static bool ShouldBlockGuideForIntroComic();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

private:
    bool MayShow(const engine::SceneObject& target);
    void TakeBackFrom(const engine::SceneObject& owner);

    engine::Ref<engine::SceneObject> m_GuideArrowTemplate, m_GuideArrowInstanceRoot;
    engine::Ref<engine::SceneObject> m_GuideDialogueTemplate;
    engine::Ref<engine::SceneObject> m_ShopTipsTemplate, m_ShopTipsInstanceRoot;

    // All that were made. Those that are hidden are free.
    std::vector<engine::Ref<engine::SceneObject>> m_GuideArrows, m_ShopTips;
    engine::Ref<GuideMaskController> m_ActiveGuideMask;
    std::string m_Refused; // what the log was told last
};

} // namespace Corvane
