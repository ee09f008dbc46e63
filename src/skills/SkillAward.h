#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A skill that has just been drawn.
struct SkillBuy
{
    int Id = 0, Level = 1;
    bool FirstGet = false; // the player didn't have it before
};

// Its place on the screen of the results.
class SkillAward : public engine::Component
{
public:
    void Fill(const SkillBuy& skill);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> levelText, m_Name, m_Effect; // a copy brings its next level
    engine::Ref<engine::SceneObject> firstGet;
};

} // namespace Corvane
