#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

#include <string>

namespace Corvane
{

// Shows how far the download of the assets is. Made from its own template before there are any screens.
class UpdateResourceForm : public engine::Component
{
public:
    void SetProgress(float progress, const std::string& description)
    {
        m_ProgressSlider->SetValue(progress);
        m_DescriptionText->SetContent(description);
    }

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> m_DescriptionText;
    engine::Ref<engine::Slider> m_ProgressSlider;
};

} // namespace Corvane
