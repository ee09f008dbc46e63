/*
 * Draws one building and the bar that leads on from it. Init puts everything into its final state
 * at once, while FillWay and LightUp animate the same bar and picture for a player on the move.
 * Both animations run on unscaled time, as do the waits of the form that starts them.
 */
#include "upgrades/CivilizationIcon.h"

#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Tween.h"
#include "upgrades/Civilization.h"

namespace Corvane
{

REGISTER_COMPONENT(CivilizationIcon);

namespace
{

constexpr engine::Color Daylight{1, 1, 1, 1}, Dark{0.28f, 0.2f, 0.42f, 1};
constexpr float ArrivalSeconds = 0.4f, ArrivalScale = 0.8f;

} // namespace

void CivilizationIcon::Describe(engine::Fields& f)
{
    f("_cIcon", _cIcon);
    f("_cNameText", _cNameText);
    f("_cTimeText", _cTimeText);
    f("_cInfoText", _cInfoText);
    f("_bar", _bar);
    f("_greenDot", _greenDot);
    f("_light", _light);
}

void CivilizationIcon::Init(const DRBuilding& building, bool isReached, bool isLeft)
{
    _cNameText->SetKey(Civilization::TextKey("CivName", building));
    _cTimeText->SetKey(Civilization::TextKey("CivTime", building));
    _cInfoText->SetKey(Civilization::TextKey("CivInfo", building));
    AssetUtility::SetAttributeIcon(Civilization::PictureAsset(building), _cIcon.Get());
    // A running FillWay or LightUp would go on writing over the bar and the scale that are set
    // below, so it has to end first.
    engine::Tweens::KillBelow(Object());
    _cIcon->Object().SetLocalScale({1, 1, 1});
    _bar->SetValue(isLeft ? 1 : 0);
    SetReached(isReached);
}

void CivilizationIcon::SetReached(bool reached)
{
    _greenDot->SetActive(reached);
    _light->SetActive(reached);
    _cIcon->SetColor(reached ? Daylight : Dark);
}

void CivilizationIcon::FillWay(float seconds)
{
    engine::Tweens::Value(_bar->Object(), 0, 1, seconds, [this](float share) { _bar->SetValue(share); })
        .Ease(engine::Easing::Linear)
        .Unscaled();
}

void CivilizationIcon::LightUp()
{
    SetReached(true);
    engine::SceneObject& picture = _cIcon->Object();
    // Lit at once, the picture drops to 0.8 of its size and grows back to 1; OutBack carries it
    // slightly past 1 before it settles.
    picture.SetLocalScale({ArrivalScale, ArrivalScale, 1});
    engine::Tweens::Scale(picture, {1, 1}, ArrivalSeconds).Ease(engine::Easing::OutBack).Unscaled();
}

} // namespace Corvane
