#pragma once

#include "core/entities/Entity.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "guides/GuideArrow.h"
#include "runes/Rune.h"
#include "runes/RuneLine.h"

#include <vector>

namespace Corvane
{

// The runes' page of the card tab: the tree, as the table has it, which grows from below. The tab shows the page once,
// and from then on only switches it on and off.
class RunePanel : public Entity
{
public:
    void ResetSetting(); // asks first

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnShow(const framework::UserData& userData) override;

private:
    // A rune, and the lines that come in from below.
    struct RuneConnetion
    {
        int id;
        engine::Ref<Rune> rune;
        std::vector<engine::Ref<RuneLine>> runeLines;
    };

    void GrowTree();
    void ShowWhatCanGrow();
    void RefreshForm();
    void ShowReset(bool hasAny);
    engine::Routine OpenFurtherRunes();
    void UpdateRedBottleNum();
    void ShowGuideArrow();
    void HideGuideArrow();

    std::vector<RuneConnetion> runeList;             // in the order of the table, from the root up
    engine::Ref<engine::SceneObject> m_Line, m_Rune; // all others are copies of them
    engine::Ref<engine::ScrollView> scrollRectObject;
    engine::Ref<engine::Text> redBottleNum;
    engine::Ref<engine::SceneObject> resetButton, m_Words;

    engine::RoutineHandle m_Opening;
    GuideArrowLoan guideArrow;
};

} // namespace Corvane
