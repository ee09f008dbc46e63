#pragma once

#include "engine/ui/Image.h"

namespace Corvane
{

// Leads from a rune up to one that it opens, and shines when that one is open.
class RuneLine : public engine::Component
{
public:
    void Join(engine::Vec2 from, engine::Vec2 to);
    void Show(bool isOpen);
    void LightUp(float seconds); // from its lower end on

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> lineOpen;
};

} // namespace Corvane
