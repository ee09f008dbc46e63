#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A soldier beside the enemy of the same place, with what is multiplied on both sides. Opened with the soldier's place,
// 1 to 3; arrows lead to the others.
class PlayerCompareForm : public UGuiForm
{
public:
    void LeftButtonClick() { Show(playerIndex - 1); }
    void RightButtonClick() { Show(playerIndex + 1); }

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void Show(int index);

    int playerIndex = 1;
    engine::Ref<engine::Text> timeline, playerName, playAttak, playHealth, enemyAttak, enemyHealth;
    engine::Ref<engine::Skeleton> playerObj, enemyObj;
    engine::Ref<engine::SceneObject> leftButton, rightButton;
};

} // namespace Corvane
