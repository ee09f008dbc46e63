#pragma once

#include "battle/entities/EntityData.h"
#include "engine/draw/SpriteRenderer.h"

namespace Corvane
{

constexpr float HouseScale = 1.5f;
constexpr float MeleeReach = 2; // of soldiers at its door; who reaches further shoots

// The house of a base. The base keeps its health, and the house shows the blows.
class Building : public Entity
{
public:
    // Mixes the house toward a colour, for the flash of a hit.
    void SetFill(engine::Color color, float phase);

    // The middle of its walls; it stands on the spot beside its door.
    engine::Vec3 Middle() const;

    void OnShow(const framework::UserData& userData) override;

    // For houses that stand for themselves; there are none yet.
    bool IsDead() const;
    void ApplyDamage(int damageHP);
    void SetSkin(const std::string& skinName);
    void PlayAnimation(const std::string& animationName);

private:
    engine::Ref<engine::SpriteRenderer> m_Renderer;
};

} // namespace Corvane
