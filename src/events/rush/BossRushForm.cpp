/*
 * Runs the boss mode on top of RushForm: it reads the level's row, shows the boss and turns won
 * boxes into equipment. ReadLevel has to run first, because the health given to the battle's
 * overlay, the boxes of an automatic win and the row given to the store all come from it. A won
 * battle and an automatic win both leave boxes in the store's battle count, and CreditReward
 * empties that count.
 */
#include "events/rush/BossRushForm.h"

#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/EventTables.h"
#include "datatables/WavePlan.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "heroes/equipment/HeroEquipmentDropManager.h"
#include "state/RushLevels.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(BossRushForm);

void BossRushForm::Describe(engine::Fields& f)
{
    RushForm::Describe(f);
    f("Boss", m_Boss);
    f("ShowDropOdds", &BossRushForm::ShowDropOdds);
}

RushForm::Level BossRushForm::ReadLevel(int level)
{
    drBossRush = FindRushLevel<DRBossRush>(level);
    const std::vector<double> boss = ParseEnemyList(drBossRush->EnemyList, [](std::string_view) {});
    // The first number picks the figure and the third scales the health, so a shorter list is
    // refused. With a Difficulty of 2 and a third number of 500 the health is 1000.
    if (boss.size() >= 3) {
        m_BossHealth = drBossRush->Difficulty * boss[2];
        engine::Log::Info("Boss血量：{0}", m_BossHealth);
        m_Boss->SetFigure(std::to_string(static_cast<int>(boss[0])));
        m_Boss->Play("idle", true);
    } else
        engine::Log::Error("EnemyList格式不正确");

    const auto word = [](const char* key) { return GameEntry::Localization->GetString(key); };
    const int boxes = drBossRush->AwardEquip;
    return {drBossRush->LevelTitle, fmt::format("{} {} {}", word("Drop"), boxes, word(boxes == 1 ? "item" : "items")),
            drBossRush->MapId, drBossRush->BuildId};
}

void BossRushForm::ShowProgress() const
{
    UIExtension::OpenUIForm(UIFormId::BossHealthForm, m_BossHealth);
}

void BossRushForm::ShowDropOdds()
{
    UIExtension::OpenUIForm(UIFormId::BossSummoningForm, m_LevelText->Content());
}

void BossRushForm::CreditReward()
{
    CreditRedBottles(); // of a legion whose own screen has not opened since
    CurrencyManager& store = CurrencyManager::Instance();
    const int boxes = store.GetBattleEqBox();
    if (boxes <= 0)
        return;
    // Taken off before the pieces are rolled, so that a later call finds none. Each box gives one
    // piece, rolled for the title on the label, which UpdateInfo has filled before OnOpen credits
    // anything.
    store.AddBattleEqBox(-boxes);
    std::vector<HeroEquipmentDO> pieces;
    for (int i = 0; i < boxes; ++i)
        pieces.push_back(HeroEquipmentDropManager::DropEquipment(m_LevelText->Content()));
    UIExtension::OpenUIForm(UIFormId::HeroEquipmentAwardForm, std::move(pieces));
}

bool BossRushForm::CanAutoComplete() const
{
    return PlayerAttributeManager::IsAutoCompleteBoss();
}

void BossRushForm::AutoComplete()
{
    // Only books the win; UseKey calls CreditReward right after, which opens the boxes.
    CurrencyManager::Instance().AddBossRushKeys(-1);
    CurrencyManager::Instance().AddBattleEqBox(drBossRush->AwardEquip);
}

} // namespace Corvane
