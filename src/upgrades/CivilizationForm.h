#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "upgrades/CivilizationIcon.h"

#include <vector>

namespace Corvane
{

// The way through time: the six buildings of the player's chapter. Opened with 1, it leads the player to the next
// building, or from the last one to the next chapter, and lets him go when he has arrived.
class CivilizationForm : public UGuiForm
{
public:
    static constexpr int LevelUp = 1;

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void LoadCivilizations(); // the player's chapter, with his building in the middle of the view
    engine::Routine Advance();
    void TellWhereCoinsAre();
    engine::Routine Travel();
    void LetGo();

    engine::Ref<engine::ScrollView> _scrollRect;
    engine::Ref<engine::SceneObject> m_Content;
    std::vector<engine::Ref<CivilizationIcon>> _cIconList; // in the order of the buildings
    engine::Ref<engine::SceneObject> _btn, _commonEffect;
    engine::Ref<engine::CanvasGroup> _travelEffect;
    engine::Ref<engine::Skeleton> _skeletonEffect, _arrivalEffect;
    engine::Ref<engine::Text> _timeLine, _timeLineAdd, m_Words, m_Gain;
    bool m_IsLevelUp = false;
};

} // namespace Corvane
