#include "shell/settings/LanguageChoiceForm.h"

namespace Corvane
{

// All languages of the game.
class LanguageForm : public LanguageChoiceForm
{
};

REGISTER_COMPONENT(LanguageForm);

} // namespace Corvane
