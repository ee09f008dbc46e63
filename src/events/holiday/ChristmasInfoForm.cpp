#include "core/screens/UGuiForm.h"

namespace Corvane
{

// How the winter feast works, and the pack that it offers. All of it stands in their templates.
class ChristmasInfoForm : public UGuiForm
{
};
class ChristmasOfferForm : public UGuiForm
{
};

REGISTER_COMPONENT(ChristmasInfoForm);
REGISTER_COMPONENT(ChristmasOfferForm);

} // namespace Corvane
