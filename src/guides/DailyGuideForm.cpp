/*
 * Fills the suggestion dialog from the parameters it is opened with and answers its two buttons.
 * Confirming runs the callback of whoever opened it; declining drops the suggestions that are
 * pending in DailyGuideManager. Both close the form.
 */
#include "guides/DailyGuideForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "guides/DailyGuideManager.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyGuideForm);

void DailyGuideForm::Describe(engine::Fields& f)
{
    f("m_NameText", m_NameText);
    f("m_DescText", m_DescText);
    f("m_TitleText", m_TitleText);
    f("m_DescImage", m_DescImage);
    f("m_RewardImage", m_RewardImage);
    f("m_ConfirmText", m_ConfirmText);
    f("m_CancelText", m_CancelText);
    f("OnConfirmButtonClick", &DailyGuideForm::OnConfirmButtonClick);
    f("OnCancelButtonClick", &DailyGuideForm::OnCancelButtonClick);
}

void DailyGuideForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Falls back to empty parameters, so a callback from an earlier opening does not stay behind.
    m_Params = userData.Or(DailyGuideDialogParams());
    m_NameText->SetContent(GameEntry::Localization->GetString("Guide.Lumina"));
    m_ConfirmText->SetContent(GameEntry::Localization->GetString("GoNow"));
    m_CancelText->SetContent(GameEntry::Localization->GetString("NotNow"));
    // Without parameters just the name and the button labels are set, and no sound is played.
    if (!userData.As<DailyGuideDialogParams>())
        return;
    m_TitleText->SetContent(m_Params.Title);
    m_DescText->SetContent(m_Params.Desc);
    AssetUtility::SetAttributeIcon(m_Params.DescImagePath, m_DescImage.Get());
    AssetUtility::SetAttributeIcon(m_Params.RewardImagePath, m_RewardImage.Get());
    UISoundManager::PlayDialogueSound();
}

void DailyGuideForm::OnConfirmButtonClick()
{
    // Empty when the form was opened without parameters; the button then merely closes it.
    if (m_Params.OnConfirm)
        m_Params.OnConfirm();
    Close();
}

// Screens that ask later find no recommendation any more.
void DailyGuideForm::OnCancelButtonClick()
{
    DailyGuideManager::ResetDailyGuide();
    Close();
}

} // namespace Corvane
