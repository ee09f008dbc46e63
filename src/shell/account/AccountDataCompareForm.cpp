#include "shell/account/AccountDataCompareForm.h"

#include "core/screens/UIExtension.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "state/SavedEntries.h"

#include <map>

namespace Corvane
{

REGISTER_COMPONENT(AccountDataCompareForm);

void AccountDataCompareForm::Describe(engine::Fields& f)
{
    f("kingLevelLocal", kingLevelLocal);
    f("battleLevelLocal", battleLevelLocal);
    f("diamondNumLocal", diamondNumLocal);
    f("coinNumLocal", coinNumLocal);
    f("kingLevelRemote", kingLevelRemote);
    f("battleLevelRemote", battleLevelRemote);
    f("diamondNumRemote", diamondNumRemote);
    f("coinNumRemote", coinNumRemote);
    f("closeButton", closeButton);
    f("UseLocalData", &AccountDataCompareForm::UseLocalData);
    f("UseRemoteDataPrecheck", &AccountDataCompareForm::UseRemoteDataPrecheck);
}

void AccountDataCompareForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    closeButton->SetActive(false);
    m_IsUploading = false;

    using Values = FirebaseDatabaseManager::Values;
    const auto pairs = userData.Or(std::map<std::string, Values>());
    const auto valueOf = [&](const auto& entry) { return pairs.at(entry.key); };
    const Values king = valueOf(Saved::KingLev), diamonds = valueOf(Saved::Diamonds);
    const Values coins = valueOf(Saved::Coins);
    const Values chapter = valueOf(Saved::EnemyChapter), building = valueOf(Saved::EnemyBuilding);
    kingLevelLocal->SetContent(king.Local);
    kingLevelRemote->SetContent(king.Cloud);
    diamondNumLocal->SetContent(diamonds.Local);
    diamondNumRemote->SetContent(diamonds.Cloud);
    coinNumLocal->SetContent(coins.Local);
    coinNumRemote->SetContent(coins.Cloud);
    battleLevelLocal->SetContent(chapter.Local + "-" + building.Local);
    battleLevelRemote->SetContent(chapter.Cloud + "-" + building.Cloud);
}

void AccountDataCompareForm::UseLocalData()
{
    if (!m_IsUploading)
        Upload(engine::Ref<AccountDataCompareForm>(this));
}

engine::Task<> AccountDataCompareForm::Upload(engine::Ref<AccountDataCompareForm> self)
{
    engine::Log::Info("使用本地数据覆盖 Firebase 数据...");
    self->m_IsUploading = true;
    const bool isThere = co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
    engine::Log::Info(isThere ? "同步成功" : "同步失败");
    if (!self)
        co_return;
    self->m_IsUploading = false;
    if (isThere) {
        self->Close();
        co_return;
    }
    UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm);
    self->closeButton->SetActive(true);
}

// While this device's copy is on its way, it can't be replaced.
void AccountDataCompareForm::UseRemoteDataPrecheck()
{
    if (!m_IsUploading)
        UIExtension::OpenUIForm(UIFormId::AccountLoginConfirmForm);
}

} // namespace Corvane
