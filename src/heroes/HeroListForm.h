#pragma once

#include "core/screens/UGuiForm.h"
#include "guides/ArrowStep.h"
#include "heroes/Hero.h"

namespace Corvane
{

// All heroes of the player, and above them the first of those who come along.
class HeroListForm : public UGuiForm
{
public:
    void HideGuideArrow() { m_Arrow.Done(); } // the player has looked at one of them

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void RefreshForm();
    void ShowFirst(const HeroBO* hero);

    engine::Ref<Hero> heroEquippedObject;
    engine::Ref<engine::Text> heroEquippedName, attributeOne, attributeTwo;
    std::vector<engine::Ref<Hero>> heroList; // a cell for each hero there is
    engine::Ref<engine::SceneObject> m_Attributes;
    ArrowStep m_Arrow;
};

} // namespace Corvane
