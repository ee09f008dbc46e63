/*
 * Lets the player type a new name, checks it and saves it when he confirms. OnInit connects the
 * field and the button once, and OnOpen sets them to what the store allows at that moment.
 * CheckName keeps the last acceptable text in m_OriginalKingName, and Confirm works from that and
 * not from the raw field.
 */
#include "king/NameForm.h"

#include "core/visual/ColorUtils.h"
#include "engine/base/Dates.h"
#include "engine/scene/Fields.h"
#include "king/KingAttributeForm.h"
#include "king/KingName.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(NameForm);

using engine::Dates;

void NameForm::Describe(engine::Fields& f)
{
    f("m_KingNameInput", m_KingNameInput);
    f("m_ConfirmBtn", m_ConfirmBtn);
    f("m_NameLengthHintText", m_NameLengthHintText);
    f("NameAdvice", m_NameAdvice);
    f("lastModifiedText", lastModifiedText);
}

void NameForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    KingName::Watch(*m_KingNameInput, *m_NameLengthHintText, *m_NameAdvice);
    m_KingNameInput->OnEndEdit.Add(this, &NameForm::CheckName);
    m_ConfirmBtn->OnClick.Add(this, &NameForm::Confirm);
}

void NameForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_NameAdvice->Object().SetActive(false);
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool canModify = store.CanModifyPlayerName();
    m_ConfirmBtn->SetInteractable(canModify);
    ColorUtils::SetButtonColorState(*m_ConfirmBtn, canModify);
    m_KingNameInput->SetReadOnly(!canModify);
    if (!canModify)
        m_KingNameInput->SetContent(KingName::Own());
    m_NameLengthHintText->SetContent("");

    // A time that can't be parsed hides the line instead of showing a wrong date.
    const auto last = Dates::Parse(store.GetPlayerNameModifiedTime(), Dates::Invariant);
    lastModifiedText->Object().SetActive(last.has_value());
    if (last)
        lastModifiedText->SetContent(lastModifiedText->Pattern() + " " + Dates::Format(*last, Dates::Day));
}

// A refused text is replaced by the last good one: after "Bo", typing "B@" puts "Bo" back. Before
// there is a good one the field becomes empty.
void NameForm::CheckName()
{
    if (const auto name = KingName::Accept(m_KingNameInput->Content()))
        m_OriginalKingName = *name;
    m_KingNameInput->SetContent(m_OriginalKingName);
    m_NameLengthHintText->SetContent("");
}

void NameForm::Confirm()
{
    // Confirming takes what the field holds now, whether or not OnEndEdit has run before the
    // click.
    CheckName();
    CurrencyManager& store = CurrencyManager::Instance();
    // The name that he has already would only begin another week.
    if (!m_OriginalKingName.empty() && m_OriginalKingName != KingName::Own() && store.CanModifyPlayerName()) {
        store.SavePlayerName(m_OriginalKingName);
        // Raised after the name is saved, and not at all when nothing was changed; the form closes
        // either way.
        KingAttributeForm::ChageNameAction.Raise(m_OriginalKingName);
    }
    Close();
}

} // namespace Corvane
