#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "guides/GuideArrow.h"
#include "heroes/equipment/EquipmentFacts.h"
#include "heroes/equipment/HeroEuipmentInfo.h"

#include <vector>

namespace Corvane
{

// All that fits one place of a hero, and above it what he wears there. It is opened with an EquipmentPlace.
class HeroEquipmentListForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void RefreshForm();
    HeroEuipmentInfo& Cell(size_t index);
    void AddCell(HeroEuipmentInfo& cell);
    void HideGuideArrow();

    EquipmentPlace m_Place;
    engine::Ref<HeroEuipmentInfo> equipmentObject, theGuideEquipment; // the latter is the first cell
    std::vector<engine::Ref<HeroEuipmentInfo>> equipmentList;
    engine::Ref<EquipmentFacts> m_Facts;
    engine::Ref<engine::Text> m_Nothing; // in place of the facts
    engine::Ref<engine::ScrollView> scrollRectObject;
    GuideArrowLoan guideArrow;
};

} // namespace Corvane
