/*
 * Gives tests a battle without opponents and the means to fill it. The constructor waits for the
 * main screen and then sets the kind and state of the battle directly, without starting a level.
 * Soldiers go from a copied table row to a record and from there to Send, which returns once the
 * entrance is over. A Dummy is built from a small template of its own and writes down each hit, so
 * tests can check both time and damage.
 */
#include "battle/units/Battle.h"

#include "battle/GameManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(Dummy);

namespace
{

constexpr std::string_view DummyTemplate = R"({"name": "Dummy", "components": [
    ["EnemyAnimation", {"_animator": "Renderer"}], ["Body", {}], ["CircleCollider", {"layer": "Enemy"}], ["Dummy", {}]],
    "children": [{"name": "Renderer", "scale": [-1, 1], "components": [
        ["Skeleton", {"figure": "10101", "layer": "Units"}], ["Animator", {}]]}]})";

} // namespace

Dummy& Dummy::Place(Vec2 at, double health)
{
    // Parsed once for the whole program. The number below also goes on from test to test, so no
    // two dummies share a name.
    static const Template s_Template = ParseTemplate(DummyTemplate, "Dummy");
    static int s_Number = 0;
    SceneObject& object = Instantiate(s_Template);
    object.SetName("Dummy " + std::to_string(++s_Number));
    // Depth follows height: at {8, 0} he gets z = -11.
    object.SetLocalPosition({at, at.y - 11});
    // So heavy that soldiers who run into him hardly move him.
    object.Get<Body>()->SetMass(1e6f);
    auto& dummy = *object.Get<Dummy>();
    dummy.Revive(0, health, 1.6f);
    return dummy;
}

void Dummy::OnHurt(double damage)
{
    hits.push_back({Clock::GameTime(), damage});
}

void Dummy::Die()
{
    // Set before the news goes out, so that a listener who looks at him finds him dead. He is
    // switched off and not destroyed, which lets a test still read his hits.
    isDead = true;
    BattleState::SendPlayerDeath(Object().Name(), AtkName);
    Object().SetActive(false);
}

Battle::Battle()
{
    // The manager must exist before it can be used below, and the start form must have gone as
    // well.
    driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
    driver.Gone("StartForm", 20);
    GameManager& game = *GameManager::Instance();
    game.SetCurLevelType(LevelType::MainLevel);
    game.CurBattleType = BattleType::BattleStart;
}

Battle::~Battle()
{
    for (SceneObject* dummy = nullptr; (dummy = World::Find("Dummy"));)
        dummy->Destroy();
}

double Battle::Now()
{
    return Clock::GameTime();
}

DRPlayer& Battle::Row(int id)
{
    // A copy, so a test can change its values without touching the table. A deque does not move
    // its elements when it grows at the end, so rows handed out earlier stay valid.
    return m_Rows.emplace_back(*GameEntry::DataTable->GetDataRow<DRPlayer>(id));
}

std::shared_ptr<GFPlayerData> Battle::Data(const DRPlayer& row, Vec2 at, double attack, double health)
{
    auto data = std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row.AssetName, row, attack, health, 3);
    data->Position = {at, at.y - 11.7f};
    return data;
}

Player& Battle::Send(std::shared_ptr<GFPlayerData> data)
{
    // Read before the record is moved away; afterwards `data` is empty.
    const int id = data->Id;
    EntityExtension::ShowGFPlayer(std::move(data));
    driver.Until([id] { return GameEntry::Entity->HasEntity(id); }, 1, "the soldier did not appear");
    // The length of the entrance, so that a test meets a soldier who is ready to act.
    driver.Wait(1.05);
    return *Entity::GetGameEntity(id)->Object().Get<Player>();
}

Player& Battle::Send(const DRPlayer& row, Vec2 at, double attack, double health)
{
    return Send(Data(row, at, attack, health));
}

} // namespace Corvane
