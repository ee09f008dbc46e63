/*
 * Shows the saved progress of this device beside the cloud copy and lets the player choose which
 * one stays. Keeping the local one starts an upload that first reads the cloud again and goes
 * ahead only if it still matches what is on screen. Taking the remote one leads to a separate
 * confirmation. One flag bars both choices while an upload runs.
 */
#include "shell/account/AccountDataCompareForm.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "shell/account/AccountWait.h"
#include "state/SavedEntries.h"

#include <algorithm>
#include <utility>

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
    f("Words", m_Words);
    f("UseLocalData", &AccountDataCompareForm::UseLocalData);
    f("UseRemoteDataPrecheck", &AccountDataCompareForm::UseRemoteDataPrecheck);
}

void AccountDataCompareForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Hidden until an upload fails: up to then the player is meant to choose.
    closeButton->SetActive(false);
    // The form may have been left with the words about newer data, so they are set back to their
    // pattern.
    m_Words->SetContent(m_Words->Pattern());
    m_IsUploading = false;
    Show(userData.Or(Pairs()));
}

void AccountDataCompareForm::Show(Pairs pairs)
{
    // Kept beyond the display, because Replace compares the cloud with what was shown last.
    m_Pairs = std::move(pairs);
    // The pairs must hold each key read below, as at() puts in no default.
    const auto valueOf = [this](const auto& entry) { return m_Pairs.at(entry.key); };
    const Values king = valueOf(Saved::KingLev), diamonds = valueOf(Saved::Diamonds);
    const Values coins = valueOf(Saved::Coins);
    const Values chapter = valueOf(Saved::EnemyChapter), building = valueOf(Saved::EnemyBuilding);
    kingLevelLocal->SetContent(king.Local);
    kingLevelRemote->SetContent(king.Cloud);
    diamondNumLocal->SetContent(diamonds.Local);
    diamondNumRemote->SetContent(diamonds.Cloud);
    coinNumLocal->SetContent(coins.Local);
    coinNumRemote->SetContent(coins.Cloud);
    // Chapter 3 with building 2 reads "3-2".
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
    // Set before the first wait, so a second tap finds it and does nothing.
    self->m_IsUploading = true;
    const Result result = co_await Replace(self);
    engine::Log::Info(result == Result::Done ? "同步成功" : "同步失败");
    // The form may have gone during the wait, so nothing above this check touches it once Replace
    // has returned.
    if (!self)
        co_return;
    self->m_IsUploading = false;
    // An outdated result matches neither case: the form stays open with the new numbers, and the
    // player chooses again.
    if (result == Result::Done)
        self->Close();
    if (result == Result::Failed) {
        TellOfFailure();
        self->closeButton->SetActive(true);
    }
}

// The other device may still be playing. What he gives up must be what he sees here; the server refuses a copy whose
// last change nobody has read, so that is read just before.
engine::Task<AccountDataCompareForm::Result> AccountDataCompareForm::Replace(engine::Ref<AccountDataCompareForm> self)
{
    // Only a failed upload is tried again, each time after a fresh read. A failed read ends it at
    // once.
    constexpr int Tries = 3;
    for (int i = 0; i < Tries; ++i) {
        const FirebaseDatabaseManager::DataComparisonResult now =
            co_await FirebaseDatabaseManager::CompareLocalAndFirebaseData();
        if (!self || !now.Success)
            co_return Result::Failed;
        // Only the cloud side counts. If its coins went from 100 to 120 since they were shown,
        // nothing is uploaded.
        const auto isSame = [&](const auto& pair) { return self->m_Pairs.at(pair.first).Cloud == pair.second.Cloud; };
        if (!std::ranges::all_of(now.Pairs, isSame)) {
            self->Show(now.Pairs);
            self->m_Words->SetContent(GameEntry::Localization->GetString("Sync.News"));
            co_return Result::Outdated;
        }
        // The form may vanish here too; it is not used again before the check after the next read.
        const bool isThere = co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
        if (isThere)
            co_return Result::Done;
    }
    co_return Result::Failed;
}

// While this device's copy is on its way, it can't be replaced.
void AccountDataCompareForm::UseRemoteDataPrecheck()
{
    // Nothing is replaced yet, the tap only opens the confirmation.
    if (!m_IsUploading)
        UIExtension::OpenUIForm(UIFormId::AccountLoginConfirmForm);
}

} // namespace Corvane
