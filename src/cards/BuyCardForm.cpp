#include "core/screens/UGuiForm.h"

namespace Corvane
{

// The news that cards can be drawn. Its template is all there is to it.
class BuyCardForm : public UGuiForm
{
};

REGISTER_COMPONENT(BuyCardForm);

} // namespace Corvane
