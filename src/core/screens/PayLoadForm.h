#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Event.h"

namespace Corvane
{

// Covers the screen while something that the player has begun waits for an answer. Whoever opened it tells when it
// came.
class PayLoadForm : public UGuiForm
{
public:
    static inline engine::Event<> OnPayLoadClose;

    void OnInit(const framework::UserData& userData) override;
};

} // namespace Corvane
