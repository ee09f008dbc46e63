#pragma once

#include <vector>

namespace Corvane
{

// One kind of attack, as the tables Player, Enemy and EnemyBoss describe it alike.
struct AttackValues
{
    float attackTime = 0.5f;                 // seconds from its start to its hit
    float attackActionTime = 1;              // seconds until the next one can begin
    int doubleHit = 1;                       // hits of one attack
    std::vector<float> doubleHitTime;        // pauses between them
    int blastEffectId = 0, blastSoundId = 0; // where it lands; 0 = none
    int atkSoundId = 0;
    float atkSoundDelay = 0;

    AttackValues() = default;

    template <class Row>
    explicit AttackValues(const Row& row)
        : attackTime(row.AttackPoint), attackActionTime(row.ActionDuration), doubleHit(row.DoubleHit),
          doubleHitTime(row.DoubleHitTime), blastEffectId(row.EffectBlast), blastSoundId(row.SoundBlast),
          atkSoundId(row.SoundAtk), atkSoundDelay(row.SoundAtkDelay)
    {
    }
};

} // namespace Corvane
