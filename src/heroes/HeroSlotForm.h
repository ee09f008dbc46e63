#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Image.h"

namespace Corvane
{

// A place for a hero who comes along. The first tap shows him, the next one leads to the list. The third place is for sale.
class HeroSlotForm : public engine::Component
{
public:
    static inline engine::Event<int> OnShowHero; // the slot whose hero is wanted

    void Show(bool isSelected);
    void OnTap();

    void Describe(engine::Fields& f) override;

private:
    void TellWhenOpen();
    void BuyHero();

    int slotNum = 1;
    engine::Ref<engine::SceneObject> m_Locked, bgDefault;
    engine::Ref<engine::Image> equipIcon;
};

} // namespace Corvane
