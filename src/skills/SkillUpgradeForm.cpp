/*
 * Shows one owned skill and turns clicks into calls of SkillUpgradeManager, for the group chosen
 * in CurrencyManager. OnOpen puts the id and the read-only flag into m_Shown, and ShowSkill draws
 * texts, numbers and buttons from the player's record of that skill. It draws again after an
 * upgrade made here and after an ascension reported by SkillAscendConfirmForm. Upgrading keeps the
 * form open, while equipping and removing close it. Listeners learn of a change through the two
 * static events, raised once the manager has been called.
 */
#include "skills/SkillUpgradeForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"
#include "skills/SkillAscendConfirmForm.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillEffectText.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(SkillUpgradeForm);

namespace
{

constexpr double BubbleSeconds = 1.2;

bool IsFull(const SkillBO& skill)
{
    return skill.Level >= SkillUpgradeManager::LastLevel;
}

// Level 20 with 0 to 2 ascensions behind it. After the third, a full skill has nowhere to go and
// ShowSkill hides the upgrade button.
bool CanAscend(const SkillBO& skill)
{
    return IsFull(skill) && skill.AscendCount < SkillUpgradeManager::MostAscensions;
}

// Asked anew at each use, so the form holds no copy of the group that could go stale.
int ChosenGroup()
{
    return CurrencyManager::Instance().GetSelectedSkillGroup();
}

} // namespace

void SkillUpgradeForm::Describe(engine::Fields& f)
{
    f("Skill", m_Skill);
    f("title", title);
    f("description", description);
    f("passive", passive);
    f("attrOne", attrOne);
    f("upgradeButton", upgradeButton);
    f("upgradeButtonText", upgradeButtonText);
    f("equipButton", equipButton);
    f("removeButton", removeButton);
    f("bubbleObject", bubbleObject);
    f("OnUpgradeButtonClicked", &SkillUpgradeForm::OnUpgradeButtonClicked);
    f("OnEquipButtonClicked", &SkillUpgradeForm::OnEquipButtonClicked);
    f("OnRemoveButtonClicked", &SkillUpgradeForm::OnRemoveButtonClicked);
    f("OnBubbleButtonClicked", &SkillUpgradeForm::OnBubbleButtonClicked);
}

void SkillUpgradeForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // The ascension is carried out by another form, so this one redraws on its event. The id is
    // ignored: ShowSkill goes by m_Shown.
    m_Events += SkillAscendConfirmForm::OnSkillAscendSuccess.Subscribe([this](int) { ShowSkill(); });
}

void SkillUpgradeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Shown = userData.Or(SkillToShow());
    bubbleObject->SetActive(false);
    ShowSkill();
    UISoundManager::PlayButtonClickSound();
    // Read after ShowSkill, which decides whether the equip button is active. FreeSlot returns an
    // optional, so slot 0 counts as room too.
    engine::SceneObject& takeAlong = equipButton->Object();
    if (takeAlong.IsActive() && SkillUpgradeManager::FreeSlot(ChosenGroup()))
        m_Arrow = GameEntry::CommonItem->ShowGuideArrow(takeAlong, 0, GuideArrow::Below(takeAlong), 1);
}

void SkillUpgradeForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Arrow.Reset();
    UGuiForm::OnClose(isShutdown, userData);
}

void SkillUpgradeForm::ShowSkill()
{
    SkillBO* owned = SkillShop::GetBuyAllSkills().Find(m_Shown.Id);
    if (!owned)
        return;
    owned->FirstGet = false; // the player has looked at it
    m_Skill->Show(*owned);

    const SkillDO& skill = *SkillShop::GetSkillDO(owned->Id);
    const float strength = skill.StrengthAt(owned->Level);
    title->SetKey(skill.Name);
    description->SetKey(skill.Description);
    // StrengthAt stays at the last level beyond it, so a full skill shows a growth of 0.
    const float growth = RoundBoost(skill.StrengthAt(owned->Level + 1) - strength, 3);
    description->Fill(SkillEffectText(skill.Id, strength, growth));
    passive->SetActive(owned->AscendCount > 0);
    if (owned->AscendCount > 0)
        ShowBoost(*attrOne, owned->Id, owned->Level);

    // An ascension needs no copies, a level does: at level 3 the cost is 2, so with one copy left
    // the button is shown but cannot be pressed.
    const bool canRise =
        CanAscend(*owned) || owned->RemainBuyCount >= SkillUpgradeManager::GetUpgradeCost(owned->Level);
    upgradeButtonText->SetKey(CanAscend(*owned) ? "Ascend" : "Upgrade");
    upgradeButton->SetInteractable(canRise);
    ColorUtils::SetButtonColorState(*upgradeButton, canRise);
    upgradeButton->Object().SetActive(!m_Shown.IsReadOnlyMode && (!IsFull(*owned) || CanAscend(*owned)));

    const bool isEquipped = SkillUpgradeManager::IsEquipped(owned->Id, ChosenGroup());
    equipButton->Object().SetActive(!m_Shown.IsReadOnlyMode && !isEquipped);
    removeButton->Object().SetActive(!m_Shown.IsReadOnlyMode && isEquipped);
}

// Every attribute of the present level is looked up in the next one, so both must have the same
// attributes. A boost of 0 gives an empty text, 1.25 gives ×1.25.
void SkillUpgradeForm::ShowBoost(CardUpgradeAtrribute& row, int skillId, int level)
{
    const Boosts now = SkillAttributeManager::GetBoostsBySkillLevel(skillId, level);
    const Boosts next = SkillAttributeManager::GetBoostsBySkillLevel(skillId, level + 1);
    const auto write = [](float boost) { return boost == 0 ? "" : fmt::format("×{:.7g}", boost); }; // all decimals
    for (const auto& [attribute, boost] : now)
        row.Show(attribute, write(boost), write(next.at(attribute)));
}

void SkillUpgradeForm::OnUpgradeButtonClicked()
{
    const SkillBO* owned = SkillShop::GetBuyAllSkills().Find(m_Shown.Id);
    // A full skill uses the same button for its ascension. Nothing is changed here until the other
    // form reports success.
    if (owned && CanAscend(*owned)) {
        UIExtension::OpenUIForm(UIFormId::SkillAscendConfirmForm, m_Shown.Id);
        return;
    }
    if (!SkillUpgradeManager::UpgradeSkillById(m_Shown.Id))
        return;
    // The upgrade succeeds only for an owned skill, so the pointer is not null here. What the
    // stars are worth depends on the level, hence the recalculation before listeners hear of the
    // upgrade.
    if (owned->AscendCount > 0)
        SkillAttributeManager::refreshCalculateAttribute();
    ShowSkill();
    OnSkillUpgradeSuccess.Raise(m_Shown.Id);
    m_Skill->PlayLevelUp();
    UISoundManager::PlayCardUpgradeSound();
}

void SkillUpgradeForm::OnEquipButtonClicked()
{
    SkillUpgradeManager::EquipSkill(m_Shown.Id, ChosenGroup());
    OnSkillEquipSuccess.Raise(m_Shown.Id);
    UISoundManager::PlayButtonClickSound();
    Close();
}

void SkillUpgradeForm::OnRemoveButtonClicked()
{
    SkillUpgradeManager::RemoveSkill(m_Shown.Id, ChosenGroup());
    // The same event as for equipping: it carries only the id, so a listener has to look up
    // whether the skill is now in or out.
    OnSkillEquipSuccess.Raise(m_Shown.Id);
    UISoundManager::PlayButtonClickSound();
    Close();
}

void SkillUpgradeForm::OnBubbleButtonClicked()
{
    // The old timer has to go first. Opened at 0 s, closed at 0.5 s and opened again at 1 s, the
    // bubble would otherwise vanish at 1.2 s.
    StopRoutine(m_BubbleEnd);
    bubbleObject->SetActive(!bubbleObject->IsActiveSelf());
    if (bubbleObject->IsActiveSelf())
        m_BubbleEnd = CallAfter(BubbleSeconds, [this] { bubbleObject->SetActive(false); });
}

} // namespace Corvane
