#include "rewards/DropCoin.h"

#include "core/GameEntry.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/ui/Tween.h"
#include "rewards/AboveScreens.h"
#include "rewards/Counters.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <limits>

using namespace engine;

namespace Corvane
{

REGISTER_COMPONENT(DropCoin);

namespace
{

constexpr float PopTime = 0.5f;
constexpr float JumpHeight = 1;
constexpr int JumpCount = 2;
constexpr float LyingTime = 2; // of a battle coin
constexpr float UnitOnScreen = 24; // so that they stay together and hide little of what is to be read

bool IsBattleCoin(FlyType kind)
{
    return kind == FlyType::CoinBattleUp || kind == FlyType::CoinBattleDown;
}

// Coins and diamonds that fly home after a battle: large and slow.
bool IsLarge(FlyType kind)
{
    return kind == FlyType::CoinMap || kind == FlyType::DiamondsMap;
}

bool FliesOverMap(FlyType kind)
{
    return IsBattleCoin(kind) || IsLarge(kind) || kind == FlyType::DovelMap || kind == FlyType::Exp ||
           kind == FlyType::TrophyMap || kind == FlyType::BellMap;
}

// Cards, skills, heroes and the like start exactly where they were shown.
bool IsItem(FlyType kind)
{
    return (kind >= FlyType::Card3Ui && kind <= FlyType::AdsCardUi) || kind >= FlyType::HeroEquip101;
}

// Medals and tickets come in numbers, so they scatter like bottles.
bool StartsInPlace(FlyType kind)
{
    return IsItem(kind) && (kind < FlyType::QuestMedalUi || kind > FlyType::AdsCardUi);
}

SceneObject* CounterOf(FlyType kind)
{
    switch (kind) {
    case FlyType::CoinBattleUp:
    case FlyType::CoinBattleDown:
        return Counters::Get(Counter::BattleCoins);
    case FlyType::DiamondsMap:
    case FlyType::DiamondsUi:
        return Counters::Get(Counter::Diamonds);
    case FlyType::SunUi:
        return Counters::Get(Counter::BattleFood);
    case FlyType::KeyUi:
        return Counters::Get(Counter::Dungeons);
    case FlyType::DovelMap:
        return Counters::Get(Counter::Season);
    case FlyType::DovelBottlesUi:
        return Counters::Get(Counter::SeasonBottles);
    case FlyType::Exp:
    case FlyType::ExpUi:
    case FlyType::AdsCardUi:
        return Counters::Get(Counter::Exp);
    case FlyType::QuestMedalUi:
        return Counters::Get(Counter::QuestMedals);
    case FlyType::PayMoreMedalUi:
        return Counters::Get(Counter::OfferMedals);
    case FlyType::TrophyMap:
    case FlyType::TrophyUi:
        return Counters::Get(Counter::Trophies);
    case FlyType::BellMap:
    case FlyType::BellUi:
        return Counters::Get(Counter::Bells);
    default:
        return Counters::Get(kind == FlyType::SkillUi || IsItem(kind) ? Counter::Cards : Counter::Coins);
    }
}

Vec3 Middle(const SceneObject& object)
{
    return object.Rect() ? object.Rect()->WorldCenter() : object.Position();
}

} // namespace

void DropCoin::OnShow(const framework::UserData& userData)
{
    TimedEntity::OnShow(userData);
    StartTime(std::numeric_limits<float>::infinity()); // until it arrives
    m_DropCoinData = GetData<DropCoinData>();
    if (!m_DropCoinData) {
        Log::Error("Bullet data is invalid.");
        return;
    }

    const auto kind = static_cast<FlyType>(m_DropCoinData->Dir);
    const bool isOnScreen = !IsBelowParent();
    SceneObject& object = Object();
    if (isOnScreen) {
        const SceneObject* source = m_DropCoinData->ParentTransform.Get();
        const Vec3 start = source ? Middle(*source) : object.Position();
        object.SetParent(&AboveScreens::Canvas());
        object.SetPosition(start);
    }

    object.SetLocalScale({0.1f, 0.1f, 0.1f});
    if (auto* icon = object.GetBelow<SpriteRenderer>())
        icon->SetColor(Color().WithAlpha(m_DropCoinData->Alpha));
    const Vec3 scatter = Random::InsideSphere() * (m_DropCoinData->Range * (isOnScreen ? UnitOnScreen : 1));
    if (IsBattleCoin(kind)) {
        const Vec3 aside(-2, kind == FlyType::CoinBattleUp ? 3 : -3);
        Tweens::Sequence(object)
            .Append(Tweens::Jump(object, object.LocalPosition() + aside + scatter, JumpHeight, JumpCount, PopTime)
                        .Ease(Easing::Linear))
            .Join(Tweens::Scale(object, {m_DropCoinData->Size, m_DropCoinData->Size}, PopTime))
            .Interval(LyingTime)
            .Call([this] { HideDropCoin(); });
        return;
    }
    if (!StartsInPlace(kind))
        object.SetLocalPosition(object.LocalPosition() + scatter);
    const float size = IsLarge(kind) ? 2 : 1;
    Tweens::Scale(object, {size, size}, PopTime).OnComplete([this, overMap = FliesOverMap(kind)] {
        overMap ? HideDropCoin() : HideDropCoinByUi();
    });
}

// Icons of a screen fly above all screens.
bool DropCoin::IsBelowParent() const
{
    const auto data = GetData<DropCoinData>();
    return !data || !RewardEffectManager::IsUiFlyType(data->Dir);
}

void DropCoin::CollectBattleCoins()
{
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* drop = dynamic_cast<DropCoin*>(entity.Get());
            drop && drop->m_DropCoinData && IsBattleCoin(static_cast<FlyType>(drop->m_DropCoinData->Dir)))
            drop->AddCoin();
}

void DropCoin::HideDropCoin()
{
    const auto kind = static_cast<FlyType>(m_DropCoinData->Dir);
    const SceneObject* counter = CounterOf(kind);
    if (!counter) {
        AddCoin();
        return;
    }
    AboveScreens::Lift(Object());
    FlyTo(Middle(*counter), IsLarge(kind) ? 1 : 0.5f);
}

void DropCoin::HideDropCoinByUi()
{
    if (const SceneObject* counter = CounterOf(static_cast<FlyType>(m_DropCoinData->Dir)))
        FlyTo(Middle(*counter), 1);
    else
        AddCoin();
}

void DropCoin::FlyTo(Vec3 counter, float seconds)
{
    Tweens::Move(Object(), counter, seconds).OnComplete([this] { AddCoin(); });
}

void DropCoin::AddCoin()
{
    if (!ForceHide())
        return;
    CurrencyManager& store = CurrencyManager::Instance();
    switch (static_cast<FlyType>(m_DropCoinData->Dir)) {
    case FlyType::CoinMap:
        store.AddCoins(0, true); // the counters only count anew
        break;
    case FlyType::DiamondsMap:
        store.AddDiamonds(0, true);
        break;
    case FlyType::CoinBattleUp:
    case FlyType::CoinBattleDown:
        store.AddBattleCoins(m_DropCoinData->DropCoin);
        break;
    case FlyType::SunUi:
        BattleState::AddFood(m_DropCoinData->DropCoin);
        break;
    default:
        break;
    }
}

} // namespace Corvane
