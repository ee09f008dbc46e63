#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "guides/GuideArrow.h"
#include "heroes/equipment/EquipmentFacts.h"
#include "heroes/equipment/HeroEuipmentInfo.h"

namespace Corvane
{

// A piece of equipment: put on, take off, raise. It is opened with an EquipmentPlace.
class HeroEquipmentUpgradeForm : public UGuiForm
{
public:
    void OnUpgradeButtonClicked();
    void OnEquipButtonClicked();
    void OnUnequipButtonClicked();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void refreshForm();

    EquipmentPlace m_Place;
    engine::Ref<HeroEuipmentInfo> equipmentObject;
    engine::Ref<EquipmentFacts> m_Facts;
    engine::Ref<engine::Button> upgradeButton, equipButton, unequipButton;
    GuideArrowLoan guideArrow;
};

} // namespace Corvane
