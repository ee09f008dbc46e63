#pragma once

#include "battle/entities/EntityData.h"
#include "engine/anim/Skeleton.h"

namespace Corvane
{

// A mine on the field. It falls, digs itself in, and blows up under the first enemy.
class BattleMine : public Entity
{
public:
    void HideSelf();

    void OnInit(const framework::UserData& userData) override;
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

private:
    engine::Routine Lie(std::shared_ptr<const BattleMineData> data);
    std::shared_ptr<engine::SkeletonTrack> PlaySpineAnimation(const char* name, bool loop);
    bool IsEnemyInTriggerRange() const;
    void ApplyBlastDamage(const BattleMineData& data);

    engine::Ref<engine::Skeleton> m_SkeletonAnimation;
    engine::Ref<engine::SceneObject> m_BlastPoint;
};

} // namespace Corvane
