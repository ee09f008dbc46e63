#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "events/rush/RushMode.h"
#include "films/VideoOffer.h"
#include "rewards/FlyType.h"

#include <vector>

namespace Corvane
{

// The screen of a rush mode. The player looks at the levels that he has reached, chooses the skills that go along, and
// enters with a key. Without one a film or a card brings it, and leads in at once. What the last battle has earned is
// credited when the screen opens.
class RushForm : public UGuiForm
{
public:
    void OnLeftClick() { Browse(-1); }
    void OnRightClick() { Browse(1); }
    void OnStartClick();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

protected:
    struct Level
    {
        std::string title, reward;
        int mapId, buildId;
    };

    RushForm(const RushMode& mode, const char* keysText, const char* rewardText)
        : m_Mode(mode), m_KeysField(keysText), m_RewardField(rewardText)
    {
    }

    // What differs between the modes: the row of a level, also for the battle, …
    virtual Level ReadLevel(int level) = 0;
    virtual void GiveRowTo(CurrencyManager& store) const = 0;
    virtual void ShowProgress() const = 0; // over the battle
    // … and what a won one brings. Who has the right card gets that of a passed level for its key alone.
    virtual void CreditReward() = 0;
    virtual bool CanAutoComplete() const { return false; }
    virtual void AutoComplete() {}

    virtual void UpdateInfo();
    void UpdateTimes();
    bool IsCurLevel() const { return m_Mode.Selected() == m_Mode.Highest(); }
    static int64_t CreditRedBottles();            // that the legions left; answers how many
    void Fly(int64_t amount, FlyType kind) const; // to its counter

    const RushMode& m_Mode;
    engine::Ref<engine::Text> m_LevelText;

private:
    void Browse(int levels);
    void CreditFinds();
    void AdsSuccess(const std::string& rewardType);
    void AdsLoaded(bool isLoaded);
    void UseKey();
    void EnterLevel();
    void InitSkillGroupToggles();

    const char *const m_KeysField, *const m_RewardField;
    std::vector<engine::Ref<engine::Toggle>> skillGroupToggles;
    engine::Ref<engine::SceneObject> skilltab, m_LeftBtn, m_RightBtn, m_EnterText, m_AutoText, m_LoadingTxt, m_KeysObj,
        m_VideoObj;
    engine::Ref<engine::Text> m_KeysText, m_VideoText, m_RewardText;
    engine::Ref<engine::Button> m_EnterButton;

    Level m_Level{};
    bool _isProcessingClick = false;
    VideoOffer m_Offer{m_Mode.film};
};

} // namespace Corvane
