/*
 * Fills the bar with hero buttons when it opens. Each equipped hero gets a slot, and the entity
 * shown in it receives the slot's price label and icon through its data. Slots are emptied first,
 * so those without a hero stay hidden.
 */
#include "battle/screens/BattleHeroForm.h"

#include "battle/entities/EntityExtension.h"
#include "battle/screens/BattleHero.h"
#include "battle/screens/BattleSlots.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleHeroForm);

void BattleHeroForm::Describe(engine::Fields& f)
{
    f("m_Heros", m_Heros);
    f("m_ObjSun", m_ObjSun);
    f("m_TxtSun", m_TxtSun);
}

void BattleHeroForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    InitHeroIcon();
}

void BattleHeroForm::InitHeroIcon()
{
    ResetHero();
    const std::vector<HeroBO> heroes = HeroManager::GetEquippedHeroes();
    // Heroes beyond the number of slots are left out. The price lists are read with the same
    // index, so they must be at least as long as m_Heros.
    for (size_t slot = 0; slot < std::min(heroes.size(), m_Heros.size()); ++slot) {
        const HeroBO& hero = heroes[slot];
        m_Heros[slot]->SetActive(true);
        engine::Log::Info("heroID: {0} equipHero.EquipSlotIndex:{1}", hero.id, hero.equipSlotIndex);
        // Hero 4 becomes type 90204, from which BattleHero subtracts 90200 again to find his
        // number.
        const auto data = std::make_shared<BattleHeroData>(Entity::GenerateSerialId(), 90200 + hero.id);
        data->ParentTransform = m_Heros[slot];
        data->IconType = 1;
        data->TxtSun = m_TxtSun[slot];
        data->ObjSun = m_ObjSun[slot];
        data->Index = hero.equipSlotIndex;
        EntityExtension::ShowBattleHero(data);
    }
}

void BattleHeroForm::ResetHero()
{
    for (const auto& slot : m_Heros) {
        HideButtonsIn<BattleHero>(*slot);
        slot->SetActive(false);
    }
}

void BattleHeroForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    if (!isShutdown)
        ResetHero();
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
