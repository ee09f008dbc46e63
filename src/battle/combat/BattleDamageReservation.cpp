/*
 * Keeps a list of bookings beside the pending total that each target holds itself. Reserve adds to
 * both; Release and the expiry in Tick take the same amount out of both, and the dead mark is
 * refreshed after each change. An entry leaves the list once, so its damage is given back at most
 * once.
 */
#include "battle/combat/BattleDamageReservation.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <vector>

namespace Corvane
{
namespace
{

struct Reservation
{
    IDamageable* target;
    engine::Ref<engine::SceneObject> object; // tells whether the target still exists
    int id;
    double damage;
    double expireTime;

    void GiveBack() const
    {
        // The object is tested first, because the bare target pointer may be used only while it
        // exists.
        if (!object || target->IsDead())
            return;
        target->AddPendingDamage(-damage);
        target->RefreshDeadMark();
    }
};

std::vector<Reservation> s_Reservations;
int s_NextReservationId = 1;

} // namespace

double BattleDamageReservation::ComputeProjectileExpireTime(float attackTime, float flyTime, float buffer)
{
    // The first two terms make the longer of both times: attack 0.5 and flight 0.3 with buffer 0.2
    // expire 0.7 seconds from now.
    return engine::Clock::GameTime() + std::max(0.0f, attackTime - flyTime) + flyTime + buffer;
}

int BattleDamageReservation::Reserve(IDamageable& target, double damage, double expireTime)
{
    const double free = target.GetCurHealth() - target.GetPendingDamage();
    if (target.IsDead() || target.IsBuilding() || damage <= 0 || target.GetCurHealth() <= 0 || free <= 0)
        return 0;
    // With health 100 and 70 pending, a shot of 50 books 30; the next one finds nothing free and
    // gets 0.
    damage = std::min(damage, free);
    target.AddPendingDamage(damage);
    target.RefreshDeadMark();
    s_Reservations.push_back({&target, &target.GetTransform(), s_NextReservationId, damage, expireTime});
    return s_NextReservationId++;
}

void BattleDamageReservation::Release(IDamageable& target, int reservationId)
{
    const auto found = std::ranges::find(s_Reservations, reservationId, &Reservation::id);
    // A booking that has already expired is no longer found, so a late release changes nothing.
    if (found == s_Reservations.end() || found->target != &target)
        return;
    // Copied, since erasing invalidates the iterator.
    const Reservation reservation = *found;
    s_Reservations.erase(found);
    reservation.GiveBack();
}

void BattleDamageReservation::ClearAll(IDamageable& target)
{
    // Dropped without giving back, as the whole total is set to zero below; an entry left here
    // would later be subtracted from it.
    std::erase_if(s_Reservations, [&](const Reservation& reservation) { return reservation.target == &target; });
    target.RestPendingDamage();
    target.SetDeadMark(false);
}

void BattleDamageReservation::Tick()
{
    std::erase_if(s_Reservations, [now = engine::Clock::GameTime()](const Reservation& reservation) {
        if (!reservation.object)
            return true;
        if (now >= reservation.expireTime) {
            reservation.GiveBack();
            return true;
        }
        if (!reservation.target->IsDead())
            reservation.target->RefreshDeadMark(); // others have hit it meanwhile
        return false;
    });
}

void BattleDamageReservation::Reset()
{
    s_Reservations.clear();
    s_NextReservationId = 1;
}

} // namespace Corvane
