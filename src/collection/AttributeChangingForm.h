#pragma once

#include "boosts/AttributeChange.h"
#include "boosts/AttributeChanging.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Layout.h"

#include <vector>

namespace Corvane
{

// Tells what has just risen, and by how much. It lies above everything for a moment and lets touches through. While
// drawn cards are being turned it waits for them.
class AttributeChangingForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Routine TellAll();
    void Tell(const Boosts& increases);

    std::vector<engine::Ref<AttributeChanging>> attributeList;
    engine::Ref<engine::VerticalLayout> m_Rows;
};

} // namespace Corvane
