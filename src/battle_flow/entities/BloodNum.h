#pragma once

#include "battle_flow/entities/TimedEntity.h"

namespace Corvane
{

// The number that a hit leaves in the air, coloured by how it turned out.
class BloodNum : public TimedEntity
{
public:
    static int ForceCleanupAll() { return HideAll<BloodNum>(); }

    void Describe(engine::Fields& f) override;
    void OnShow(const framework::UserData& userData) override;

private:
    void ShowNumber(const BloodNumData& data);

    int m_TxtSize = 20, m_TxtSizeMax = 32;
};

} // namespace Corvane
