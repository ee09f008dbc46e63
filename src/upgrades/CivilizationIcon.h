#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Corvane
{

struct DRBuilding;

// One building on the way through time, with the stretch of the way that leads on to the next one. What the player has
// not reached yet stands in the dark.
class CivilizationIcon : public engine::Component
{
public:
    void Init(const DRBuilding& building, bool isReached, bool isLeft);

    void FillWay(float seconds); // to the next building
    void LightUp();              // the player arrives

    void Describe(engine::Fields& f) override;

private:
    void SetReached(bool reached);

    engine::Ref<engine::Image> _cIcon;
    engine::Ref<engine::Text> _cNameText, _cTimeText, _cInfoText;
    engine::Ref<engine::Slider> _bar;
    engine::Ref<engine::SceneObject> _greenDot, _light;
};

} // namespace Corvane
