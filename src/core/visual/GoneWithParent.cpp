#include "engine/scene/SceneObject.h"

namespace Corvane
{

// What was shown for a moment, such as a burst, does not return when its screen is shown again: `GoneWithParent: {}`.
class GoneWithParent : public engine::Component
{
public:
    void OnDisabled() override { Object().SetActive(false); }
};

REGISTER_COMPONENT(GoneWithParent);

} // namespace Corvane
