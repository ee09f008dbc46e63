// Merge: one super soldier in place of all.

#include "battle/skills/NewSkillsBattleSkill.h"

#include "battle/entities/EntityExtension.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/entities/Entity.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "state/BattleState.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int SuperSoldierRow = 100098, BuffSuperSoldierRow = 100096;
constexpr float SuperSoldierForwardOffset = 2.8f; // from his base
constexpr int LongestEntrance = 30;               // frames, until he appears

constexpr float BallFlyDuration = 0.55f, BallKeepTime = BallFlyDuration + 1;
constexpr float BallArcMinHeight = 0.65f, BallArcDistanceScale = 0.42f;
constexpr double BallStaggerSeconds = 0.04;

struct AbsorbSource
{
    int id;
    Vec3 place; // at the cast
};

Vec3 GetSuperSoldierSpawnPosition()
{
    const Vec3 home = NewSkillsBattleSkill::GetPlayerSidePosition();
    const Vec3 way = NewSkillsBattleSkill::GetEnemySidePosition() - home;
    // Bases less than 0.1 apart give no usable direction, so he then steps to the right. With
    // bases at x = -8 and x = 8 he appears at -5.2.
    const Vec3 direction = way.SquaredLength() < 0.01f ? Vec3(1, 0) : way.Normalized();
    return home + Vec3(direction.XY() * SuperSoldierForwardOffset);
}

// The super soldier is on his way already, and the ball follows him.
Routine FlyBall(int ballId, Vec3 from, int superSoldierId)
{
    for (float elapsed = 0; elapsed < BallFlyDuration;) {
        const Entity* target = Entity::GetGameEntity(superSoldierId);
        // If the super soldier is gone or the battle is over, the ball stops where it is, and its
        // KeepTime ends it.
        if (!target || BattleState::IsBattleEnd())
            co_return;
        // Time moves on before the ball is placed, so the last step reaches progress 1 and the
        // ball arrives exactly, however long the frame was.
        elapsed += Clock::Delta();
        // The ball may not be there yet. Its time runs all the same, and it joins the arc at the
        // point it would have reached.
        if (const Entity* ball = Entity::GetGameEntity(ballId))
            ball->Object().SetPosition(NewSkillsBattleSkill::EvaluateMergeBallArcPosition(
                from, target->Object().Position(), Clamp01(elapsed / BallFlyDuration)));
        co_await NextFrame();
    }
}

void SendBall(int effectId, Vec3 from, int superSoldierId)
{
    auto ball = std::make_shared<EffectData>(Entity::GenerateSerialId(), effectId);
    ball->Position = from;
    ball->KeepTime = BallKeepTime;
    ball->UseTemplateLocalScale = true;
    // The id is read here, before the data is moved away below.
    NewSkillsBattleSkill::GetRunner().StartRoutine(FlyBall(ball->Id, from, superSoldierId));
    EntityExtension::ShowEffect(std::move(ball));
}

// They leave one after the other. Whoever falls before his turn has lent his strength all the same.
Routine AbsorbSoldiers(std::vector<AbsorbSource> sources, std::shared_ptr<const GFPlayerData> superSoldier,
                       SkillCast cast)
{
    // FlyBall gives up at once without its target, so the balls wait until the super soldier
    // exists. After 30 frames the soldiers are absorbed anyway, so that they don't stay beside him
    // for good.
    for (int frame = 0; frame < LongestEntrance && !GameEntry::Entity->HasEntity(superSoldier->Id); ++frame)
        co_await NextFrame();
    int absorbed = 0;
    for (const AbsorbSource& source : sources) {
        // Soldiers whose turn hasn't come stay on the field.
        if (BattleState::IsBattleEnd())
            break;
        // Skipped without the pause, so those who are gone leave no gap in the row.
        if (!GameEntry::Entity->HasEntity(source.id))
            continue;
        // The ball starts from the place noted at the cast, even if the soldier has walked on
        // since.
        SendBall(cast.effect, source.place, superSoldier->Id);
        SoundExtension::PlaySound(cast.sound);
        GameEntry::Entity->HideEntity(source.id);
        ++absorbed;
        co_await Seconds(BallStaggerSeconds);
    }
    Log::Info("[Merge] absorbed={0} mergedAtk={1} mergedHp={2} row={3}", absorbed, superSoldier->Atk,
              superSoldier->MaxHP, superSoldier->ID);
}

} // namespace

void NewSkillsBattleSkill::CastMerge(const SkillCast& cast)
{
    if (cast.strength == 0)
        return;
    SoundExtension::PlaySound(cast.sound);

    double attack = 0, health = 0;
    std::vector<AbsorbSource> sources;
    // The sums are fixed now, before anybody is hidden. Health is what each has left, not his
    // maximum: soldiers with 40 and 60 left and a strength of 1.5 make a super soldier with 150.
    for (const Player* soldier : CollectSoldiers()) {
        attack += soldier->playerHealth->atk;
        health += soldier->playerHealth->currentHealth;
        sources.push_back({soldier->gfPlayer->Id(), soldier->Object().Position()});
    }
    if (sources.empty())
        return;

    const int rowId = cast.IsByCard() ? BuffSuperSoldierRow : SuperSoldierRow;
    const auto* row = GameEntry::DataTable->GetDataRow<DRPlayer>(rowId);
    // Up to here no soldier has been touched, so a missing row leaves the army as it was.
    if (!row) {
        Log::Warning("[Merge] missing DRPlayer row id={0}", rowId);
        return;
    }
    auto superSoldier =
        std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row->AssetName, *row, attack * cast.strength,
                                       health * cast.strength, row->MeatRequirement);
    superSoldier->Position = GetSuperSoldierSpawnPosition();
    superSoldier->UseExactCombatStats = superSoldier->IsSkillSummonedUnit = true;
    // Passed as a copy of the pointer, because the routine below still needs his id and his values
    // for the log.
    EntityExtension::ShowGFPlayer(superSoldier);
    Restart(s_mergeCoroutine, AbsorbSoldiers(std::move(sources), superSoldier, cast));
}

// Leaves quickly and lands slowly, over an arc that is highest in the middle.
Vec3 NewSkillsBattleSkill::EvaluateMergeBallArcPosition(Vec3 from, Vec3 to, float progress)
{
    const float rest = 1 - progress;
    // Over a distance of 10 the arc is 4.2 high. Below about 1.55 the minimum of 0.65 takes over,
    // so that a ball from close by still rises visibly.
    const float height = std::max((to - from).XY().Length() * BallArcDistanceScale, BallArcMinHeight);
    // The factor 4 makes progress * rest peak at 1. Halfway in time the ball has covered 75% of
    // the way and is at full height; at 0 and 1 the arc adds nothing, so both ends are exact.
    return Lerp(from, to, 1 - rest * rest) + Vec3(0, 4 * height * progress * rest);
}

} // namespace Corvane
