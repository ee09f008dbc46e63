#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

// Stands there until a feature opens, to say what things are good for: `WhileLocked: { gate: 20 }`
class WhileLocked : public engine::Component
{
public:
    void Describe(engine::Fields& f) override { f("gate", m_Gate); }
    void OnEnabled() override { Object().SetActive(!CurrencyManager::Instance().IsCommonOpen(m_Gate)); }

private:
    int m_Gate = 0; // a row of SystemOpen
};

REGISTER_COMPONENT(WhileLocked);

} // namespace Corvane
