// Split: two smaller soldiers in place of each.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/entities/EntityExtension.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr double EffectDelayBeforeSpawn = 0.5;
constexpr int UnitsPerFrame = 8; // a crowd splits within a few frames, and nothing jerks
constexpr float VisualScale = 0.75f;
// The two offsets cancel each other out, so the pair stands centred on the place of the soldier it
// replaces.
constexpr Vec3 CloneOffsets[] = {{-0.65f, 0.4f}, {0.65f, -0.4f}};

// A soldier about to split, as he was at the cast.
struct SplitPendingUnit
{
    // An id and not a pointer, because the soldier may be gone by the time the delay is over.
    int id;
    const DRPlayer* row;
    Vec3 place;
    double attack, health; // of each clone
};

// Attack and health arrive already multiplied by the strength of the cast, so nothing is scaled
// again here.
void SpawnBattleSplitClone(const SplitPendingUnit& unit, Vec3 offset, bool isBuffSplit)
{
    const DRPlayer& row = *unit.row;
    auto clone = std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row.AssetName, row, unit.attack,
                                                unit.health, row.MeatRequirement);
    clone->Position = unit.place + offset;
    clone->UseExactCombatStats = clone->IsSkillSummonedUnit = clone->SkipInitialSpawn = true;
    // Clones from a card keep their full size, the others are drawn at three quarters.
    clone->ApplySplitClonePresentation(isBuffSplit ? 1 : VisualScale, isBuffSplit);
    EntityExtension::ShowGFPlayer(std::move(clone));
}

// Whoever has fallen meanwhile leaves no clones.
Routine SplitSoldiers(std::vector<SplitPendingUnit> pending, SkillCast cast)
{
    // The values were taken before this wait, so damage suffered during it does not make the
    // clones weaker.
    co_await Seconds(EffectDelayBeforeSpawn);
    int units = 0;
    for (const SplitPendingUnit& unit : pending) {
        if (!GameEntry::Entity->HasEntity(unit.id))
            continue;
        GameEntry::Entity->HideEntity(unit.id);
        for (const Vec3 offset : CloneOffsets)
            SpawnBattleSplitClone(unit, offset, cast.IsByCard());
        // Only those who really split are counted: 20 of them are spread over three frames, as 8,
        // 8 and 4.
        if (++units % UnitsPerFrame == 0)
            co_await NextFrame();
    }
    Log::Info("[Split] units={0} statRatio={1} buffSplit={2} scale={3} clonesPerUnit={4}", units, cast.strength,
              cast.IsByCard(), cast.IsByCard() ? 1 : VisualScale, std::size(CloneOffsets));
}

} // namespace

void NewSkillsBattleSkill::CastSplit(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    std::vector<SplitPendingUnit> pending;
    for (const Player* soldier : CollectSoldiers()) {
        const auto data = soldier->gfPlayer->GetPlayerData();
        const PlayerHealth& health = *soldier->playerHealth;
        if (data->IsClone || health.atk <= 0) // straw has nothing to share
            continue;
        const Vec3 place = soldier->Object().Position();
        // Each clone gets the full product, not half of it: attack 20 and health 90 at strength
        // 0.5 give two clones with 10 and 45. It is the current health that counts, so a wounded
        // soldier leaves weaker clones.
        pending.push_back({soldier->gfPlayer->Id(), data->DrPlayer, place, health.atk * cast.strength,
                           health.currentHealth * cast.strength});
        EntityExtension::ShowEffect(cast.effect, place);
    }
    // With nobody to split there is no sound, and a split that is still running goes on
    // undisturbed.
    if (pending.empty())
        return;
    SoundExtension::PlaySound(cast.sound);
    // This may stop an earlier split half way. Those it had not reached yet still stand in the
    // field, so they could be collected again above.
    Restart(s_splitCoroutine, SplitSoldiers(std::move(pending), cast));
}

} // namespace Corvane
