#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <array>

namespace Corvane
{

struct HeroBO;

// What a hero can do: a skill for each of his stars from the third on, and what he adds to the battle.
class HeroAttriAndSkills : public engine::Component
{
public:
    void Show(const HeroBO& hero);

    // What he can do with one of his stars.
    static void ShowSkill(int heroId, int star, engine::Text& desc, engine::Image& icon);

    void Describe(engine::Fields& f) override;

private:
    struct Skill
    {
        engine::Ref<engine::Text> desc;
        engine::Ref<engine::Image> icon;
        engine::Ref<engine::SceneObject> object, unlockObject, unlockStarObject; // none for the first one
        engine::Ref<engine::Text> unlockDesc; // how to get there, where there is room for it
    };

    std::array<Skill, 3> m_Skills;
    engine::Ref<engine::Text> damageDesc, healthDesc;
};

} // namespace Corvane
