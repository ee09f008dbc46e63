/*
 * Turns the equipment pieces it is opened with into draw prizes, so that the award cells of the
 * draws can reveal them too.
 */
#include "heroes/equipment/HeroEquipmentAwardForm.h"

#include "heroes/equipment/DrawItemAwardInfo.h"
#include "heroes/equipment/HeroEquipmentQuality.h"
#include "state/PlayerRecords.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEquipmentAwardForm);

void HeroEquipmentAwardForm::OnOpen(const framework::UserData& userData)
{
    RevealForm::OnOpen(userData);
    std::vector<DrawCenterManager::DrawRandomItemStruct> prizes;
    for (const HeroEquipmentDO& piece : userData.Or(std::vector<HeroEquipmentDO>())) {
        const auto quality = static_cast<HeroEquipmentQuality>(piece.rarity);
        // Each piece is a prize of its own, so two equal ones are shown twice.
        prizes.push_back({.Type = DrawItemType::HeroEquipment,
                          .Id = piece.id,
                          .Count = 1,
                          .Rarity = HeroEquipmentQualityHelper::GetName(quality)});
    }
    // Without pieces there is nothing to reveal, so the form closes at once.
    if (prizes.empty())
        Close();
    else
        Reveal<DrawItemAwardInfo>(prizes, DrawItemAwardInfo::IsLegendary);
}

} // namespace Corvane
