#pragma once

#include "boosts/CardUpgradeAtrribute.h"
#include "core/screens/UGuiForm.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Button.h"
#include "runes/Rune.h"

namespace Corvane
{

// A rune and what its next level brings. It is opened with the rune's id.
class RuneUpgradeForm : public UGuiForm
{
public:
    static inline engine::Event<int> OnRuneUpgradeSuccess; // with the rune's id

    void Upgrade();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowRune();

    int m_Id = 0;
    engine::Ref<Rune> runeObject;
    engine::Ref<engine::Text> title, description;
    engine::Ref<CardUpgradeAtrribute> attrOne;
    engine::Ref<engine::SceneObject> m_Closed; // how a closed rune is opened
    engine::Ref<engine::Button> upgradeButton;
    engine::Ref<engine::SceneObject> upgradeButtonObject, upgradeMaxButtonObject; // its two faces
    engine::Ref<engine::Skeleton> levelUpSkeleton;
};

} // namespace Corvane
