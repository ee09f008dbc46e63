#include "films/AdsCardManager.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "framework/Framework.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

int s_Question = 0; // the dialog that is open or on its way
const auto s_ForgetWithRun = framework::Framework::OnShutdown.Subscribe([] { s_Question = 0; });

// Two questions would spend two cards out of one.
bool IsAsking()
{
    return s_Question && (GameEntry::UI->GetUIForm(s_Question) ||
                          GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("DialogForm")));
}

void Spend(const std::function<void()>& onReward)
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.GetAdsCard() <= 0)
        return;
    const framework::HoldSaves together; // the card and what it pays for
    store.AddAdsCard(-1);
    if (onReward)
        onReward();
}

} // namespace

bool AdsCardManager::UseAdsCard(std::function<void()> onReward, std::function<void()> onShowAd)
{
    const int cards = CurrencyManager::Instance().GetAdsCard();
    if (cards <= 0)
        return false;
    if (IsAsking())
        return true;

    const auto text = [](const char* key) { return GameEntry::Localization->GetString(key); };
    DialogParams question;
    question.Mode = 2;
    question.Title = text("networkTitle");
    question.Message = LocalStringUtils::ReplaceContent4BracketedOrNum(text("UseAdsCard"), std::to_string(cards));
    question.PauseGame = true; // or a battle could end behind it, and the card would be spent on nothing
    question.ConfirmText = text("Film.UseTicket");
    question.OnClickConfirm = [onReward = std::move(onReward)](const framework::UserData&) { Spend(onReward); };
    question.CancelText = text("Film.Watch");
    question.OnClickCancel = [onShowAd = std::move(onShowAd)](const framework::UserData&) {
        if (onShowAd)
            onShowAd();
    };
    question.HasCross = true; // he may want neither
    s_Question = UIExtension::OpenUIForm(UIFormId::DialogForm, std::move(question));
    return true;
}

void AdsCardManager::Withdraw()
{
    GameEntry::UI->CloseUIForm(std::exchange(s_Question, 0));
}

} // namespace Corvane
