#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Over a battle that is won by kills: how many there are, and how many it takes. Opened with the latter.
class ZombieRushNumFrom : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void UpdateNum();

    engine::Ref<engine::Text> m_NumText;
    int NeedNum = 0;
};

} // namespace Corvane
