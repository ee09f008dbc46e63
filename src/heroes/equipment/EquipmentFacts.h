#pragma once

#include "boosts/CardUpgradeAtrribute.h"

namespace Corvane
{

struct HeroEquipmentBO;

// What a piece of equipment is called, and what it does: for the hero who wears it, and for everybody.
class EquipmentFacts : public engine::Component
{
public:
    void Show(const HeroEquipmentBO& item);
    void Hide();
    void TellGifts(); // its hero has them now

    static std::string GiftToHero(const std::string& attribute, float value);

    void ShowBubble(); // a word on both; a second tap takes it away, and so does a moment

    void Describe(engine::Fields& f) override;
    void OnDisabled() override { CloseBubble(); }

private:
    void CloseBubble();

    // One or two gifts to the hero.
    struct Gift
    {
        engine::Ref<engine::SceneObject> row;
        engine::Ref<engine::Text> text;
        engine::Ref<engine::Image> icon;

        void Show(const std::string& attribute, float value) const;
    };

    engine::Ref<engine::Text> title, rarity;
    Gift m_One, m_Two;
    engine::Ref<CardUpgradeAtrribute> attrObject; // now and after the next level
    engine::Ref<engine::SceneObject> bubbleObject;
    engine::RoutineHandle m_Closing;
};

} // namespace Corvane
