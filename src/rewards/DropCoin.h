#pragma once

#include "core/entities/TimedEntity.h"

namespace Corvane
{

struct DropCoinData : EntityData
{
    DropCoinData(int entityId, int typeId, int dir, int dropCoin, float range)
        : EntityData(entityId, typeId), Dir(dir), DropCoin(dropCoin), Range(range)
    {
    }

    const int Dir; // a FlyType
    const int DropCoin;
    const float Range; // of the scatter at the start
    int DropExp = 0;
    float Size = 1, Alpha = 1; // of a battle coin
};

// A reward on its way to its counter: the coins of a battle, what flies home after it, and the icons of every gift on a
// screen. Its kind is a FlyType. Battle coins and food are credited as they arrive; all else has been credited before.
class DropCoin : public TimedEntity
{
public:
    static void Show(std::shared_ptr<DropCoinData> data) { Entity::Show("Effect", 80, std::move(data)); }

    // Hides all drops without crediting them, and counts them.
    static int ForceCleanupAll() { return HideAll<DropCoin>(); }
    void ForceHideWithoutReward() { ForceHide(); }

    static void CollectBattleCoins(); // those that still lie in the field, at once

    void OnShow(const framework::UserData& userData) override;

protected:
    bool IsBelowParent() const override;

private:
    void HideDropCoin();     // flies over the map
    void HideDropCoinByUi(); // flies over the screens
    void FlyTo(engine::Vec3 counter, float seconds);
    void AddCoin(); // once a show

    std::shared_ptr<const DropCoinData> m_DropCoinData;
};

} // namespace Corvane
