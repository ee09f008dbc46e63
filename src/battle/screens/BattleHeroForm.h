#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The bar with a button for each equipped hero.
class BattleHeroForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void InitHeroIcon();
    void ResetHero();

    std::vector<engine::Ref<engine::SceneObject>> m_Heros, m_ObjSun; // slots and their costs
    std::vector<engine::Ref<engine::Text>> m_TxtSun;
};

} // namespace Corvane
