#pragma once

#include "boosts/RevealForm.h"

namespace Corvane
{

// Equipment out of boxes. It is opened with a list of HeroEquipmentDO.
class HeroEquipmentAwardForm : public RevealForm
{
public:
    void OnOpen(const framework::UserData& userData) override;
};

} // namespace Corvane
