/*
 * Checks that rewards and purchases are neither lost nor given twice when the game is killed.
 * KilledShop supplies what KilledGame needs for that: a prepared state, the round of buttons that
 * takes everything, and a line of text that sums up what the player owns. That line is compared
 * with Everything.
 */
#include "core/screens/UIExtension.h"
#include "driver/KilledGame.h"
#include "engine/ui/Button.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/BuildingPackManager.h"

namespace Corvane
{
namespace
{

class KilledShop : public KilledGame
{
protected:
    KilledShop() { options.open = {8, 18, 29, 31, 32, 33, 55}; }

    // Raises the progress to the target of the third box, so that TakeAll finds the boxes ready to
    // open.
    void Prepare(Driver& game) override
    {
        Store().RestorePlayerBuild(4);
        BuildingPackManager::ProcessCount(BuildingPackManager::box3TargetNum);
        BuildingPackManager::CaculateProcessCount();
        game.Frames(1);
    }

    void TakeAll(Driver& game) override
    {
        // Passes over buttons that are not there, so the round can be made again when part of it
        // was already taken.
        const auto click = [&game](std::initializer_list<const char*> buttons) {
            for (const char* name : buttons)
                if (const auto* button = game.Find(name)) {
                    button->Get<engine::Button>()->Click();
                    game.Frames(1);
                }
        };
        click({"Box1", "Box2", "Box3"});
        game.Tap("_shopButton");
        game.Wait(1.3);
        click({"MonthCard/_buyButton", "MonthCard/monthDailyButton", "CoinsTwice/_buyButton", "Packs/Day/_buyButton"});
        UIExtension::OpenUIForm(UIFormId::FoudForm);
        game.Until("FoudForm/closeButton", 3);
        UIExtension::OpenUIForm(UIFormId::FoudActivate);
        game.Until("FoudActivate/activateButton", 3);
        click({"FoudActivate/activateButton", "Home12/freeButton", "Home12/payButton"});
        UIExtension::OpenUIForm(UIFormId::PayMoreForm);
        game.Until("PayMoreForm/closeButton", 3);
        click({"Tier1/cliamButton", "Tier2/cliamButton"});
    }

    std::string Belongings() override
    {
        return fmt::format("{} diamonds, {} coins, {} blue and {} yellow bottles, {} films saved, {} keys, {} medals",
                           Store().GetDiamonds(), Store().GetCoins(), Store().GetBottles(), Store().GetYellowBottles(),
                           Store().GetAdsCard(), Store().GetZombieRushKeys(), PayMoreManager::Medals.Get());
    }
};

// Has to match the text of Belongings word for word; whoever changes a reward taken above changes
// these sums too.
constexpr const char* Everything =
    "2120 diamonds, 60 coins, 68 blue and 10 yellow bottles, 15 films saved, 4 keys, 320 medals";

TEST_F(KilledShop, GivesEverythingOnce)
{
    ExpectEverythingOnce(Everything, 15);
}

TEST_F(KilledShop, GivesEverythingOnceWheneverItWasKilled)
{
    ExpectEverythingOnceWheneverKilled(Everything);
}

} // namespace
} // namespace Corvane
