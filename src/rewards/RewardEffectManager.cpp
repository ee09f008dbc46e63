/*
 * Plays the flight of a reward as a routine that runs over many frames. AddCoinsEffect starts it,
 * FlightOf chooses sound and icon from the type, and AddCoin shows the icons around the source one
 * frame apart, waits a second and then has CurrencyManager tell the counters. The type travels as
 * an int and is cast back to FlyType on the way, so callers must pass that enum's numbers.
 */
#include "rewards/RewardEffectManager.h"

#include "core/SoundExtension.h"
#include "core/UISoundManager.h"
#include "engine/base/Random.h"
#include "engine/platform/Window.h"
#include "rewards/DropCoin.h"
#include "rewards/FlyType.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(RewardEffectManager);

namespace
{

constexpr float Scatter = 100;

struct Flight
{
    UISoundId sound{};   // 0 for none
    int entity = 0;      // the icon; 0 for kinds that show none
    bool single = false; // one icon, however much it is
};

Flight FlightOf(FlyType type)
{
    const int value = static_cast<int>(type);
    using enum UISoundId;
    // Maps a run of types onto a run of entities in the same order: Hero1 gets 70047, the type two
    // after it 70049. An enumerator put into the middle of a run shifts the entities of those
    // behind it.
    const auto from = [value](FlyType first, int entity) { return entity + value - static_cast<int>(first); };
    switch (type) {
    case FlyType::CoinUi:
        return {Coin, 70009};
    case FlyType::DiamondsUi:
        return {Diamond, 70010};
    case FlyType::SunUi:
        return {{}, 70008};
    case FlyType::SkillUi:
        return {Bottle, 70006};
    case FlyType::KeyUi:
        return {BuyCards, 70007};
    case FlyType::Card3Ui:
        return {BuyCards, 70012, true};
    case FlyType::Card7Ui:
        return {BuyCards, 70013, true};
    case FlyType::RuneUi:
        return {Bottle, 70014};
    case FlyType::DovelBottlesUi:
        return {Bottle, 70031};
    case FlyType::YellowBottleUi:
        return {Bottle, 70044};
    case FlyType::ExpUi:
        return {BuyCards, 70043};
    case FlyType::BellUi:
        return {Bottle, 70057};
    case FlyType::HeroEquip118:
    case FlyType::HeroEquip217:
    case FlyType::HeroEquip316:
    case FlyType::HeroEquip417:
    case FlyType::HeroEquip515:
    case FlyType::HeroEquip520:
        // The type's own number is part of the entity here, so these enumerators can't be
        // renumbered alone.
        return {BuyCards, 91000 + value};
    default:
        break;
    }
    if (type >= FlyType::Card101Ui && type <= FlyType::Skill8Ui)
        return {BuyCards, from(FlyType::Card101Ui, 70018)};
    if (type >= FlyType::Card202Ui && type <= FlyType::Card458Ui)
        return {BuyCards, from(FlyType::Card202Ui, 70033)};
    if (type >= FlyType::Hero1 && type <= FlyType::Hero9)
        return {BuyCards, from(FlyType::Hero1, 70047)};
    if (type >= FlyType::QuestMedalUi && type <= FlyType::AdsCardUi)
        return {BuyCards, from(FlyType::QuestMedalUi, 70058)};
    return {};
}

} // namespace

void RewardEffectManager::AddCoinsEffect(engine::SceneObject* source, int64_t amount, int flyType)
{
    StartRoutine(AddCoin(source, amount, flyType));
}

engine::Routine RewardEffectManager::AddCoin(engine::Ref<engine::SceneObject> source, int64_t amount, int flyType)
{
    if (!source)
        co_return;
    const auto type = static_cast<FlyType>(flyType);
    // Taken before the first wait, so the icons start around one point even if the source moves
    // meanwhile.
    const engine::Vec3 start = GetUiEffectWorldPosition(source.Get());
    const Flight flight = FlightOf(type);
    // 10 gives 10 icons, 11 already 15. Unless the kind is a single icon, 0 or less gives none:
    // the loop is skipped and nothing is divided by zero.
    const int64_t drops = flight.single ? 1 : amount < 11 ? amount : 15;
    if (flight.sound != UISoundId())
        SoundExtension::PlayUISound(flight.sound);

    for (int64_t i = 0; i < drops; ++i) {
        co_await engine::NextFrame();
        // 40 on 15 icons is 2 each with 10 left over; for food the first 10 icons take 3, which
        // makes 40 again.
        int64_t carried = amount / drops;
        // Food is credited by its icons, so the first ones take what the division leaves over.
        if (type == FlyType::SunUi && i < amount % drops)
            ++carried;
        const auto data = std::make_shared<DropCoinData>(Entity::GenerateSerialId(), flight.entity, flyType,
                                                         static_cast<int>(carried), 5.0f);
        data->Position = start + GetRandomOffset3(Scatter);
        data->ParentTransform = source;
        if (flight.entity)
            DropCoin::Show(data);
    }

    // Adding 0 leaves the balance as it is; the call is made for its flag, which tells the
    // counters. Every kind but diamonds takes the coin branch.
    co_await engine::Seconds(1);
    if (type == FlyType::DiamondsUi)
        CurrencyManager::Instance().AddDiamonds(0, true);
    else
        CurrencyManager::Instance().AddCoins(0, true);
}

engine::Vec3 RewardEffectManager::GetUiEffectWorldPosition(const engine::SceneObject* source)
{
    return source && source->Rect() ? source->Rect()->WorldCenter() : engine::Vec3();
}

engine::Vec3 RewardEffectManager::GetRandomOffset3(float radius)
{
    return engine::Vec3(engine::Random::InsideDisc() * radius);
}

engine::Vec2 RewardEffectManager::GetScreenCenter()
{
    return engine::Vec2(static_cast<float>(engine::Window::Width()), static_cast<float>(engine::Window::Height())) / 2;
}

bool RewardEffectManager::IsUiFlyType(int flyType)
{
    // Both ends of a range belong to it: 48 is in, 49 is out.
    return (flyType >= 4 && flyType <= 48) || flyType == 104 || flyType == 106 || (flyType >= 1101 && flyType <= 1520);
}

} // namespace Corvane
