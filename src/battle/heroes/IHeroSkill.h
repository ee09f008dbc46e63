#pragma once

namespace Corvane
{

class IDamageable;
class Player;

// Something that a hero can do by himself.
class IHeroSkill
{
public:
    virtual ~IHeroSkill() = default;

    virtual int UnlockStar() const = 0;      // the star from which he can
    virtual void OnUnlock(Player& hero) = 0; // as he is set up, before he takes his attack and health
    virtual void OnAttack(Player& hero, IDamageable& target, double& damage) = 0; // may change the damage
    virtual void OnUpdate(Player& hero, float deltaTime) = 0;
    virtual void OnBattleStart(Player& hero) = 0; // nobody calls it yet
};

} // namespace Corvane
