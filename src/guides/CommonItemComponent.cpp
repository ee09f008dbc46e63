/*
 * Lends arrows and shop bubbles from two pools and puts up the masked guide of the tutorial. A
 * pooled instance is free as soon as it is inactive, so hiding one is what gives it back. While
 * lent it may hang below an object of some screen; when that object is destroyed, TakeBackFrom
 * moves the instance back to its root. Masked guides must pass MayShow, and arrows for an owner
 * wait for the intro comic.
 */
#include "guides/CommonItemComponent.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "guides/GuideTargetUtility.h"
#include "guides/IntroComicComponent.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(CommonItemComponent);

using engine::Log;
using engine::SceneObject;

namespace
{

constexpr int LoneArrowOrder = 102; // above the main screen

// One that nobody sees now, or a new one.
SceneObject& Lend(std::vector<engine::Ref<SceneObject>>& made, const SceneObject& original, SceneObject& root)
{
    // Instances that were destroyed with something else leave empty references, which must go
    // before the loop looks into them.
    std::erase_if(made, [](const auto& object) { return !object; });
    // The instance is handed out still inactive. Until someone activates it, the next call may
    // hand out the same one.
    for (const auto& object : made)
        if (!object->IsActive())
            return *object;
    made.push_back(&original.Copy(&root));
    return *made.back();
}

} // namespace

void CommonItemComponent::Describe(engine::Fields& f)
{
    f("m_GuideArrowTemplate", m_GuideArrowTemplate);
    f("m_GuideArrowInstanceRoot", m_GuideArrowInstanceRoot);
    f("m_GuideDialogueTemplate", m_GuideDialogueTemplate);
    f("m_ShopTipsTemplate", m_ShopTipsTemplate);
    f("m_ShopTipsInstanceRoot", m_ShopTipsInstanceRoot);
}

void CommonItemComponent::OnCreated()
{
    Service::OnCreated();
    GameEntry::CommonItem = this;
    m_Events += SceneObject::OnDestroying.Subscribe([this](const SceneObject& owner) { TakeBackFrom(owner); });
}

// Whoever goes may have something on him that was only lent.
void CommonItemComponent::TakeBackFrom(const SceneObject& owner)
{
    // Climbs the parents until it meets the owner or runs out of them. An object counts as below
    // itself, which is why the loop rules out the owner separately.
    const auto isBelow = [&](const SceneObject* object) {
        while (object && object != &owner)
            object = object->Parent();
        return object != nullptr;
    };
    // Each pool is paired with its root. Nothing is moved when the root goes down with the owner,
    // as there is no home left then, nor when the owner is the lent instance itself.
    for (const auto& [lent, root] :
         {std::pair(&m_GuideArrows, m_GuideArrowInstanceRoot), std::pair(&m_ShopTips, m_ShopTipsInstanceRoot)})
        for (const auto& object : *lent)
            if (root && !isBelow(root.Get()) && object && object.Get() != &owner && isBelow(object.Get())) {
                // Inactive marks it as free for Lend; the new parent takes it out from under the
                // object that is being destroyed.
                object->SetActive(false);
                object->SetParent(root.Get());
            }
}

bool CommonItemComponent::ShouldBlockGuideForIntroComic()
{
    return GameEntry::IntroComic && GameEntry::IntroComic->ShouldBlockGuide();
}

// Screens ask again until they may; the log hears of it once.
bool CommonItemComponent::MayShow(const SceneObject& target)
{
    // The comic is asked first, so its reason is the one logged when both apply.
    const char* reason = ShouldBlockGuideForIntroComic()                         ? "intro comic is not finished yet."
                         : !GuideTargetUtility::IsTargetVisibleForGuide(&target) ? "target is not visible or clickable."
                                                                                 : nullptr;
    if (!reason)
        return true;
    // Path and reason together make the key: the same target is logged again once it is refused
    // for another reason.
    if (const std::string refused = target.Path() + reason; refused != m_Refused) {
        m_Refused = refused;
        Log::Info("ShowGuideWithMask blocked: {0}", reason);
    }
    return false;
}

GuideMaskController* CommonItemComponent::ShowGuideWithMask(const GuideWithMaskParams& params)
{
    if (!params.Target) {
        Log::Warning("GuideWithMaskParams or Target is invalid.");
        return nullptr;
    }
    // A refused guide leaves the one shown before in place.
    if (!MayShow(*params.Target))
        return nullptr;
    // Forgotten after a success, so that a later refusal of the same target reaches the log again.
    m_Refused.clear();
    if (m_ActiveGuideMask)
        HideGuideWithMask(*m_ActiveGuideMask);
    m_ActiveGuideMask = &SceneObject::Create("GuideMaskController", &engine::World::Top()).Add<GuideMaskController>();
    m_ActiveGuideMask->Init(params);
    return m_ActiveGuideMask.Get();
}

void CommonItemComponent::HideGuideWithMask(GuideMaskController& guide)
{
    // A late call for a guide that was already replaced must not clear the reference to its
    // successor.
    if (m_ActiveGuideMask == &guide)
        m_ActiveGuideMask = nullptr;
    guide.Object().Destroy(); // its arrow comes back
}

GuideArrowLoan CommonItemComponent::ShowGuideArrow(SceneObject& owner, float x, float y, float scaleY)
{
    if (ShouldBlockGuideForIntroComic()) {
        Log::Info("ShowGuideArrow blocked: intro comic is not finished yet.");
        return {};
    }
    const engine::Canvas* canvas = engine::Canvas::Of(owner);
    // Climbs to the canvas that is sorted alone, or to the last one found, because its order is
    // the one to beat. An order of 40 leaves the arrow at 102, an order of 150 lifts it to 151,
    // and without a canvas it is 102.
    while (canvas && !canvas->IsSortedAlone() && canvas->Object().Parent())
        canvas = engine::Canvas::Of(*canvas->Object().Parent());
    const GuideArrowLoan arrow =
        ShowGuideArrow(owner, x, y, scaleY, canvas ? std::max(LoneArrowOrder, canvas->Order() + 1) : LoneArrowOrder);
    // Get needs no check, as the overload with a sort order lends an arrow unconditionally.
    arrow.Get()->HideWhileCovered();
    return arrow;
}

GuideArrowLoan CommonItemComponent::ShowGuideArrow(SceneObject& parent, float x, float y, float scaleY, int sortOrder)
{
    // Does not ask about the comic, so callers who choose their own order must do that themselves.
    // The template and its root have to be set. A reused arrow may come from another owner, so
    // Init gives it parent, place, scale and order anew.
    GuideArrow& arrow = *Lend(m_GuideArrows, *m_GuideArrowTemplate, *m_GuideArrowInstanceRoot).Get<GuideArrow>();
    arrow.Init(parent, x, y, scaleY, sortOrder);
    return GuideArrowLoan(arrow);
}

void CommonItemComponent::ShowGuideDialogue(SceneObject& owner, const std::string& textKey)
{
    // Not pooled: each call adds another copy below the owner. The key is set before the copy
    // becomes active.
    SceneObject& dialogue = m_GuideDialogueTemplate->Copy(&owner);
    dialogue.GetBelow<engine::Text>()->SetKey(textKey);
    dialogue.SetActive(true);
}

ShopTips* CommonItemComponent::ShowShopTips(SceneObject& owner, float x, float y)
{
    // The pointer leads into the pool. Once the bubble is hidden it may be lent to another owner,
    // so callers should drop the pointer then.
    ShopTips* bubble = Lend(m_ShopTips, *m_ShopTipsTemplate, *m_ShopTipsInstanceRoot).Get<ShopTips>();
    bubble->Init(owner, x, y);
    return bubble;
}

void CommonItemComponent::HideShopTips(ShopTips* bubble)
{
    if (bubble && bubble->Object().IsActiveSelf())
        bubble->Reset();
    else
        Log::Warning("ShopTips instance is invalid or already hidden.");
}

} // namespace Corvane
