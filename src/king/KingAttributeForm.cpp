/*
 * Runs the king's screen: his level and progress, the diamonds for levels reached, his name, and
 * the heroes he has equipped. OnInit connects the events and buttons, and OnOpen fills every
 * section from the stores. Rewards and names are drawn again when their events fire, so changes
 * made on another form show up here. The hero buttons are battle entities that report taps through
 * the static BattleHero::HeroIconClickAction, which ShowHeroes sets and OnClose clears.
 */
#include "king/KingAttributeForm.h"

#include "battle/entities/EntityExtension.h"
#include "battle/screens/BattleHero.h"
#include "battle/screens/BattleSlots.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"
#include "king/KingName.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(KingAttributeForm);

namespace
{

constexpr double BubbleSeconds = 1.5;
// Hero 7, for example, uses entity 90207.
constexpr int FirstHeroButton = 90200; // entity of a hero's button, plus his number

} // namespace

void KingAttributeForm::Describe(engine::Fields& f)
{
    f("m_LevText", m_LevText);
    f("m_ProgressBar", m_ProgressBar);
    f("m_ProgressText", m_ProgressText);
    f("m_LevelGiftBox1", m_LevelGiftBox1);
    f("m_AwardNumText", m_AwardNumText);
    f("m_AwardRed", m_AwardRed);
    f("m_KingNameText", m_KingNameText);
    f("m_KingNameBtn", m_KingNameBtn);
    f("m_EditNameButton", m_EditNameButton);
    f("m_KingNameInput", m_KingNameInput);
    f("m_NameLengthHintText", m_NameLengthHintText);
    f("NameAdvice", m_NameAdvice);
    f("m_HeroIcon", m_HeroIcon);
    f("Heroes", m_HeroesTitle);
    f("heroAttriAndSkillsObject", heroAttriAndSkillsObject);
    f("m_BubbleTail", m_BubbleTail);
    f("adsCard", adsCard);
}

void KingAttributeForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    m_Events += CurrencyManager::OnKingLevelAward.Subscribe(this, &KingAttributeForm::ShowReward);
    // The name can also change in NameForm, which the two buttons below open. This keeps the label
    // and the input field in step with it.
    m_Events += ChageNameAction.Subscribe(this, &KingAttributeForm::ShowName);
    m_LevelGiftBox1->OnClick.Add(this, &KingAttributeForm::TakeReward);
    for (const auto& button : {m_KingNameBtn, m_EditNameButton})
        button->OnClick.Add(this, [] { UIExtension::OpenUIForm(UIFormId::NameForm); });
    KingName::Watch(*m_KingNameInput, *m_NameLengthHintText, *m_NameAdvice);
    m_KingNameInput->OnEndEdit.Add(this, &KingAttributeForm::EndNameEdit);
}

void KingAttributeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Advice left from an earlier opening would otherwise still be there.
    m_NameAdvice->Object().SetActive(false);
    CurrencyManager& store = CurrencyManager::Instance();
    ShowLevel();
    ShowReward();
    ShowName(KingName::Own());
    ShowHeroes();
    adsCard->SetContent(std::to_string(store.GetAdsCard()));
}

void KingAttributeForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    if (isShutdown)
        m_KingNameInput->OnEndEdit.Clear(); // nobody wants half a name for a week because the game ends
    else {
        // Losing the focus ends the edit and so leads to EndNameEdit. It has to happen while the
        // form is still open.
        m_KingNameInput->Unfocus(); // what has been typed so far counts
        HideHeroes();
    }
    // The action holds a pointer to this form, so a tap elsewhere must not find it once the form
    // is closed.
    BattleHero::HeroIconClickAction = nullptr;
    UGuiForm::OnClose(isShutdown, userData);
}

// --- levels ---------------------------------------------------------------------------------------------------------

void KingAttributeForm::ShowLevel()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // The goal is the experience for the next level: a king of level 4 is measured against level
    // 5.
    const int exp = store.GetExp(), need = store.GetLevelExp(store.GetKingLev() + 1);
    const auto format = [](int number) { return NumberUtility::SimplifyAndRoundNumber(static_cast<int64_t>(number)); };
    m_LevText->SetContent(std::to_string(store.GetKingLev()));
    m_ProgressText->SetContent(format(exp) + "/" + format(need));
    // Divided as floats, since 30 / 120 in whole numbers would be 0 and not 0.25.
    m_ProgressBar->SetFillAmount(static_cast<float>(exp) / static_cast<float>(need));
}

void KingAttributeForm::ShowReward()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    m_GetDiamonds = 0;
    // Adds up every level reached but not yet awarded: with 3 awarded and level 5 reached, those
    // are 4 and 5. When both are equal the loop doesn't run, and the sum of 0 disables the box.
    for (int level = store.GetKingLevAwarded() + 1; level <= store.GetKingLev(); ++level)
        m_GetDiamonds += store.GetLevelDiamonds(level);
    m_AwardNumText->SetContent(NumberUtility::SimplifyAndRoundNumber(static_cast<int64_t>(m_GetDiamonds)));
    m_AwardRed->SetActive(m_GetDiamonds > 0);
    m_LevelGiftBox1->SetInteractable(m_GetDiamonds > 0);
    ColorUtils::SetButtonColorState(*m_LevelGiftBox1, m_GetDiamonds > 0);
}

void KingAttributeForm::TakeReward()
{
    // A copy, because ShowReward recalculates m_GetDiamonds when the award event fires, and the
    // effect at the end still needs the amount paid.
    const int diamonds = m_GetDiamonds;
    if (diamonds <= 0)
        return;
    {
        // Lasts to the end of the block and spans both the payment and the mark that it was made.
        // If only the first were saved, the same levels would pay again.
        const framework::HoldSaves together;
        CurrencyManager& store = CurrencyManager::Instance();
        store.AddDiamonds(diamonds, false); // the counter follows when they arrive there
        store.SetKingLevAwarded(store.GetKingLev());
    }
    RewardEffectManager::Instance()->AddDiamondsEffect(&m_LevelGiftBox1->Object(), diamonds,
                                                       static_cast<int>(FlyType::DiamondsUi));
}

// --- name -----------------------------------------------------------------------------------------------------------

void KingAttributeForm::ShowName(const std::string& name)
{
    m_KingNameText->SetContent(name);
    m_KingNameInput->SetContent(name);
}

// Whatever is no name, or comes too early, leaves the old one.
void KingAttributeForm::EndNameEdit()
{
    const auto name = KingName::Accept(m_KingNameInput->Content());
    // Leaving the field with the name unchanged saves nothing.
    if (name && *name != KingName::Own())
        CurrencyManager::Instance().SavePlayerName(*name);
    // Reads the stored name again, so a rejected text disappears from the input field as well.
    ShowName(KingName::Own());
}

// --- heroes ---------------------------------------------------------------------------------------------------------

void KingAttributeForm::ShowHeroes()
{
    // Must start hidden, because OnHeroIconClick toggles it: a bubble left open would be closed by
    // the first tap.
    heroAttriAndSkillsObject->Object().SetActive(false);
    const CurrencyManager& store = CurrencyManager::Instance();
    m_HeroesTitle->SetKey(store.IsBattleHeroOpen()  ? "King.Heroes"
                          : store.IsEvolutionOpen() ? "King.HeroesAt" // who has heard of other homes can count them
                                                    : "King.HeroesLater");
    BattleHero::HeroIconClickAction = [this](int index) { OnHeroIconClick(index); };
    const std::vector<HeroBO> heroes = HeroManager::GetEquippedHeroes();
    // Stops at the shorter of the two lists, so heroes beyond the last icon place are not shown.
    for (size_t i = 0; i < std::min(heroes.size(), m_HeroIcon.size()); ++i) {
        m_HeroIcon[i]->SetActive(true);
        const auto icon = std::make_shared<BattleHeroData>(Entity::GenerateSerialId(), FirstHeroButton + heroes[i].id);
        icon->ParentTransform = m_HeroIcon[i];
        // This index comes back in OnHeroIconClick, where it picks both the hero and the icon that
        // the tail points at.
        icon->Index = static_cast<int>(i);
        EntityExtension::ShowBattleHero(icon);
    }
}

void KingAttributeForm::HideHeroes()
{
    // Goes through all places, including those that got no hero, so the next opening starts from
    // hidden ones.
    for (const auto& slot : m_HeroIcon) {
        HideButtonsIn<BattleHero>(*slot);
        slot->SetActive(false);
    }
}

// A second tap closes the bubble, whomever it meets.
void KingAttributeForm::OnHeroIconClick(int index)
{
    // Fetched at the time of the tap, so the bubble shows the hero as he is now and not as he was
    // when the form opened.
    const std::vector<HeroBO> heroes = HeroManager::GetEquippedHeroes();
    if (index < static_cast<int>(heroes.size()))
        heroAttriAndSkillsObject->Show(heroes[index]);
    engine::SceneObject& bubble = heroAttriAndSkillsObject->Object();
    // A timer left from an earlier tap would cut the next bubble short: opened, closed and opened
    // again within 1 second, it would vanish after half a second.
    StopRoutine(m_BubbleTimer);
    bubble.SetActive(!bubble.IsActiveSelf());
    if (!bubble.IsActiveSelf())
        return;
    // Only x follows the tapped icon, and the tail keeps its height.
    m_BubbleTail->SetLocalPosition({m_HeroIcon[index]->LocalPosition().x, m_BubbleTail->LocalPosition().y, 0});
    m_BubbleTimer = CallAfter(BubbleSeconds, [&bubble] { bubble.SetActive(false); });
}

} // namespace Corvane
