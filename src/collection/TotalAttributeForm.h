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
    void OnOpen(const framework::UserData& userData) override;

protected:
    // One for each attribute that can be shown, in their order.
    using Rows = std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(CardAttribute::battleReset)>;

private:
    Rows m_Total;
};

} // namespace Corvane
