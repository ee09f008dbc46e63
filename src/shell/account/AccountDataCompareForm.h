#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Task.h"
#include "engine/ui/Text.h"
#include "online/cloud/FirebaseDatabaseManager.h"

#include <map>
#include <string>

namespace Corvane
{

// The progress on this device beside that in the cloud: the player chooses which one goes on. He can only leave without
// a choice when it could not be carried out.
class AccountDataCompareForm : public UGuiForm
{
public:
    void UseLocalData();
    void UseRemoteDataPrecheck(); // asks before

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    using Values = FirebaseDatabaseManager::Values;
    using Pairs = std::map<std::string, Values>;
    void Show(Pairs pairs);

    enum class Result
    {
        Done,
        Outdated, // the other camp is no longer the one that he has seen; now he sees it
        Failed,
    };
    static engine::Task<> Upload(engine::Ref<AccountDataCompareForm> self);
    static engine::Task<Result> Replace(engine::Ref<AccountDataCompareForm> self);

    engine::Ref<engine::Text> kingLevelLocal, battleLevelLocal, diamondNumLocal, coinNumLocal;
    engine::Ref<engine::Text> kingLevelRemote, battleLevelRemote, diamondNumRemote, coinNumRemote;
    engine::Ref<engine::Text> m_Words;
    engine::Ref<engine::SceneObject> closeButton;
    Pairs m_Pairs;
    bool m_IsUploading = false;
};

} // namespace Corvane
