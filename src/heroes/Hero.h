#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

struct HeroBO;

// A hero as he lies in the list and on his own screen: his stars, and the copies on the way to the next one.
class Hero : public engine::Component
{
public:
    int Id() const { return heroId; }

    void Show(const HeroBO* hero); // nobody leaves the cell empty
    void EquipHero();              // opens his screen

    void Describe(engine::Fields& f) override;

private:
    int heroId = 0;
    engine::Ref<engine::Image> heroIcon, heroLevelUpProcessImg;
    engine::Ref<engine::Text> heroLevelUpProcessText;
    engine::Ref<engine::SceneObject> heroIconBg, equipped, heroStarObject, heroStar4, heroStar5, levelBarObject, levelUpImg;
};

} // namespace Corvane
