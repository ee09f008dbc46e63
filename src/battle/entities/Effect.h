#pragma once

#include "battle/entities/EntityData.h"
#include "core/entities/TimedEntity.h"

namespace Corvane
{

// A visual effect. Its template plays by itself whenever it is shown.
class Effect : public TimedEntity
{
public:
    static int ForceCleanupAll() { return HideAll<Effect>(); }

    int CurrentEffectTypeId() const { return m_EntityData ? m_EntityData->TypeId : 0; }

    void OnInit(const framework::UserData& userData) override;
    void OnShow(const framework::UserData& userData) override;

private:
    engine::Vec3 m_TemplateLocalScale{1, 1, 1};
};

} // namespace Corvane
