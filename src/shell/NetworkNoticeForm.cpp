#include "core/screens/UGuiForm.h"

namespace Corvane
{

// Says that something needs the network. All of it stands in its template.
class NetworkNoticeForm : public UGuiForm
{
};

REGISTER_COMPONENT(NetworkNoticeForm);

} // namespace Corvane
