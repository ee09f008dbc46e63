/*
 * Runs one skill button in battle: a click casts the skill, after which the button stays locked
 * unless skills are unlimited. Necromancy and Chaos also need targets, so their number decides
 * whether they can be used and is shown on a badge. OnUpdate renews this number and the glow at
 * intervals, and a click renews them at once.
 */
#include "battle/screens/BattleSkill.h"

#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/UseBattleSkill.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"
#include "state/Deeds.h"

using engine::Log;

namespace Corvane
{

REGISTER_COMPONENT(BattleSkill);

namespace
{

constexpr float CountRefreshInterval = 0.25f;

constexpr size_t Crowd = 10;

} // namespace

bool BattleSkill::UsesCountBadge() const
{
    return m_Skill == SkillType::Necromancy || m_Skill == SkillType::Chaos;
}

int BattleSkill::GetBadgeCount() const
{
    switch (m_Skill) {
    case SkillType::Necromancy:
        return NecromancyBattleSkill::GetRevivableCount();
    case SkillType::Chaos:
        return NewSkillsBattleSkill::GetChaosControllableCount();
    default:
        return 0;
    }
}

void BattleSkill::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    const auto data = GetData<BattleSkillData>();
    if (!data) {
        Log::Error("Entity data is invalid.");
        return;
    }
    // Takes off the button number of the zero value to get back to the skill, which works only
    // while ButtonOf adds a fixed offset.
    m_Skill = SkillType{data->TypeId - ButtonOf(SkillType{})};
    m_SkillConsumed = false;
    m_CountRefreshTimer = 0;
    // Done at the first showing only; adding the click handler again would cast the skill twice.
    if (!m_SkillBtn) {
        m_SkillBtn = Object().Get<engine::Button>();
        m_SkillBtn->OnClick.Add(this, &BattleSkill::SkillBtnClick);
        m_Used = Object().Find("Used");
        m_CountBg = Object().Find("bg");
        if (const engine::SceneObject* count = Object().Find("Count"))
            m_CountText = count->Get<engine::Text>();
        if (UsesCountBadge() && !m_CountText)
            Log::Warning("[BattleSkill] skillId={0} 缺少 Count(TextMeshProUGUI) 节点。", RowOf(m_Skill));
    }
    RefreshSkillButtonInteractable();
}

void BattleSkill::OnHide(bool isShutdown, const framework::UserData& userData)
{
    HideEffect();
    Entity::OnHide(isShutdown, userData);
}

void BattleSkill::OnUpdate(float elapsed, float realElapsed)
{
    Entity::OnUpdate(elapsed, realElapsed);
    if ((m_CountRefreshTimer += elapsed) < CountRefreshInterval)
        return;
    m_CountRefreshTimer = 0;
    // The number of targets changes as the battle goes on, without a click, so it has to be asked
    // for regularly.
    if (UsesCountBadge())
        RefreshSkillButtonInteractable();
    RefreshGlow();
}

void BattleSkill::RefreshGlow()
{
    // The glow invites a cast once 10 enemies are there, but only while the button can be pressed.
    const bool isDue = m_SkillBtn->IsInteractable() && NewSkillsBattleSkill::CollectEnemies().size() >= Crowd;
    if (isDue && !m_Glow.IsSet())
        m_Glow.Show(Object(), AttachedEffect::ButtonGlow, AttachedEffect::ForTheWholeBattle);
    else if (!isDue && m_Glow.IsSet())
        m_Glow.Hide();
}

void BattleSkill::RefreshSkillButtonInteractable()
{
    const bool isLeft = !m_SkillConsumed || BattleState::unlimitedSkills == 1;
    m_Used->SetActive(!isLeft);
    if (!UsesCountBadge())
        return m_SkillBtn->SetInteractable(isLeft);
    const int count = GetBadgeCount();
    // With no targets the button is locked though the skill isn't spent, and the badge goes away
    // instead of showing 0.
    const bool usable = isLeft && count > 0;
    m_SkillBtn->SetInteractable(usable);
    if (m_CountText && usable)
        m_CountText->SetContent(std::to_string(count));
    SetCountBadgeVisible(usable);
}

void BattleSkill::SetCountBadgeVisible(bool visible)
{
    if (m_CountText)
        m_CountText->Object().SetActive(visible);
    if (m_CountBg)
        m_CountBg->SetActive(visible);
}

void BattleSkill::SkillBtnClick()
{
    // Marked as spent and locked before the cast, so that the button is already closed while the
    // skill runs.
    m_SkillConsumed = true;
    RefreshSkillButtonInteractable();
    UseBattleSkill(SkillCast::ByPlayer(m_Skill));
    Deeds::Tell(Deed::SkillUsed);
    // The cast can change how many targets are left, which matters with unlimited skills, where
    // the button may stay open.
    RefreshSkillButtonInteractable();
    RefreshGlow();
}

} // namespace Corvane
