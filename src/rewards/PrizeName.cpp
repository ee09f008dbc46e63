#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "rewards/PackRewards.h"

namespace Corvane
{

// A text that names a prize: `PrizeName: { prize: Card303 }`
class PrizeName : public engine::Component
{
public:
    void Describe(engine::Fields& f) override { f.Optional("prize", prize); }
    void OnCreated() override
    {
        if (!prize.empty())
            Object().Get<engine::Text>()->SetContent(PackRewards::NameOf(prize));
    }

private:
    std::string prize; // none: whoever fills the place names it
};

REGISTER_COMPONENT(PrizeName);

} // namespace Corvane
