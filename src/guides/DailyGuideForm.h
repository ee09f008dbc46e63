/*
 * Declares a dialog that recommends one feature. It knows the feature only through the texts,
 * image paths and callback handed to OnOpen, so the choice of what to suggest stays outside.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <functional>
#include <string>

namespace Corvane
{

// Lumina recommends a feature after a battle.
class DailyGuideForm : public UGuiForm
{
public:
    struct DailyGuideDialogParams
    {
        std::string Title, Desc; // translated
        std::string DescImagePath, RewardImagePath;
        std::function<void()> OnConfirm; // opens the feature
    };

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void OnConfirmButtonClick();
    void OnCancelButtonClick();

    engine::Ref<engine::Text> m_NameText, m_DescText, m_TitleText, m_ConfirmText, m_CancelText;
    engine::Ref<engine::Image> m_DescImage, m_RewardImage;

    // Kept from OnOpen on, because the confirm button needs the callback later.
    DailyGuideDialogParams m_Params;
};

} // namespace Corvane
