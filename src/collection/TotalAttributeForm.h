#pragma once

#include "boosts/AttributeChange.h"
#include "core/screens/UGuiForm.h"

#include <array>

namespace Corvane
{

// Lists what all collections together do for the player's people.
class TotalAttributeForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

protected:
    // One for each attribute that can be shown, in their order.
    using Rows = std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(CardAttribute::battleReset)>;

    void SetHeight(float height); // of the frame, which is never higher than in the template

private:
    Rows m_Total;
    engine::Ref<engine::SceneObject> m_Frame;
    float m_Highest = 0;
};

} // namespace Corvane
