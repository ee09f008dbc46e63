#pragma once

#include "core/reports/SysLogEnum.h"
#include "rewards/FlyType.h"
#include "rewards/PackRewardType.h"

#include <span>
#include <string>
#include <string_view>

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// What the rewards of packs are, and what one kind of pack can hold: a list of them with nothing else in it.
//
//   constexpr std::string_view Kinds[] = {"Diamond", "BlueBottle", "Hero"};
//   constexpr PackRewards Held{Kinds};
//   Held.Give(slot.type, slot.count, *slot.button);
class PackRewards
{
public:
    // A kind with a number stands by its stem: "Card" for Card101. Coins and diamonds are told to the counters at once, or
    // only when their icons arrive there.
    constexpr explicit PackRewards(std::span<const std::string_view> kinds, bool tellAtOnce = false)
        : m_Kinds(kinds), m_TellAtOnce(tellAtOnce)
    {
    }

    // Credits it and lets its icons fly. What this kind of pack can't hold gives nothing, and flies as coins.
    void Give(PackRewardType type, int count, engine::SceneObject& from) const;

    static std::string PictureOf(PackRewardType type); // its whole asset name

    // What the player calls it: "Skill bottles", "Card: Mammoth". Kinds are named as in PackRewardType, and any card,
    // skill, hero or item may follow its stem ("Card303"). Nothing for what has no name.
    static std::string NameOf(PackRewardType type);
    static std::string NameOf(std::string_view kind);

    // As reports name it.
    struct Reported
    {
        SysLogEnum::GainType Gain;
        int Id; // which card, skill, item or hero; 0 for the others
    };
    static Reported ReportOf(PackRewardType type);
    static void Fly(engine::SceneObject& from, int count, FlyType icon);

private:
    std::span<const std::string_view> m_Kinds;
    bool m_TellAtOnce;
};

} // namespace Corvane
