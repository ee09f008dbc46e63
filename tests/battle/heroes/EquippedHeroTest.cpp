// A hero fights with what the equipment screen promises.

#include "battle/enemies/Field.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "heroes/equipment/EquipmentPlace.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

// Sends the same hero twice, before and after equipping, and compares him with the percentages
// read from the screen.
class EquippedHero : public Field
{
protected:
    // Everything but the equipment is fixed here, star and position included, so two calls with
    // the same id differ only in what the hero wears. It waits until the entity exists and gives
    // it one more frame before its Player is handed out.
    Player& SendHero(int heroId)
    {
        const auto& row = *GameEntry::DataTable->GetDataRow<DRPlayer>(100000 + heroId);
        const int id = Entity::GenerateSerialId();
        auto data = std::make_shared<GFPlayerData>(id, row.AssetName, row, 100, 1000, 0);
        data->Position = {3, 0};
        data->HeroId = heroId;
        data->Star = 3;
        EntityExtension::ShowGFPlayer(std::move(data));
        driver.Until([id] { return GameEntry::Entity->HasEntity(id); }, 1, "the hero did not appear");
        driver.Frames(1);
        return *Entity::GetGameEntity(id)->Object().Get<Player>();
    }

    // "Attack +40%" is 1.4.
    double Promised(int slotNum, int equipmentId)
    {
        // The place always names hero 6, so the promise fits only him. Besides reading the text
        // this also equips the piece, which the test relies on.
        UIExtension::OpenUIForm(UIFormId::HeroEquipmentUpgradeForm, EquipmentPlace{6, slotNum, equipmentId});
        driver.Until("equipButton", 2);
        driver.Wait(0.5);
        const std::string text = driver.TextOf("equipAttrOne");
        driver.Tap("equipButton");
        driver.Tap("HeroEquipmentUpgradeForm/closeButton");
        driver.Gone("HeroEquipmentUpgradeForm", 2);
        // Reading starts at the plus sign and stops before the percent sign, so "+40%" gives 40
        // and the result is 1 + 40 / 100.
        return 1 + std::stod(text.substr(text.find('+'))) / 100;
    }
};

TEST_F(EquippedHero, HasWhatTheScreenPromises)
{
    driver.Allow("AttributeChangingForm");
    CurrencyManager::Instance().RestoreKingLev(HeroEquipmentManager::EquipmentOpenKingLv(1));
    HeroEquipmentManager::HandleNewHeroEquipment(101, 1); // health
    HeroEquipmentManager::HandleNewHeroEquipment(501, 1); // damage
    const Player& plain = SendHero(6);
    // Copied before anything is equipped, as the base for the comparison.
    const double attack = plain.playerHealth->atk, health = plain.playerHealth->maxHealth;
    const double moreHealth = Promised(1, 101), moreAttack = Promised(6, 501);
    // With a promise of 1, a hero without equipment would pass as well.
    ASSERT_TRUE(moreHealth > 1 && moreAttack > 1);

    const Player& equipped = SendHero(6);
    EXPECT_NEAR(equipped.playerHealth->atk, attack * moreAttack, 1e-3);
    EXPECT_NEAR(equipped.playerHealth->maxHealth, health * moreHealth, 1e-3);
}

} // namespace
} // namespace Corvane
