/*
 * Shows one flying number for a limited time. OnShow checks the data, starts the clock and hangs
 * the number under a parent if one is given; ShowNumber then picks wording, colour and size from
 * the kind of hit and lights one of two texts. Missing data or texts are logged, and the number is
 * left as it was.
 */
#include "battle_flow/entities/BloodNum.h"

#include "core/NumberUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(BloodNum);

void BloodNum::Describe(engine::Fields& f)
{
    f("m_TxtSize", m_TxtSize);
    f("m_TxtSizeMax", m_TxtSizeMax);
}

void BloodNum::OnShow(const framework::UserData& userData)
{
    TimedEntity::OnShow(userData);
    const auto data = GetData<BloodNumData>();
    if (!data) {
        engine::Log::Error("BloodNum data is invalid.");
        return;
    }
    StartTime(data->KeepTime);
    if (data->ParentTransform)
        Object().SetParent(data->ParentTransform.Get());
    ShowNumber(*data);
}

void BloodNum::ShowNumber(const BloodNumData& data)
{
    const engine::SceneObject* canvas = Object().Find("BloodNum/Canvas");
    const engine::SceneObject* right = canvas ? canvas->Find("TextRight") : nullptr;
    const engine::SceneObject* left = canvas ? canvas->Find("TextLeft") : nullptr;
    auto* rightText = right ? right->Get<engine::Text>() : nullptr;
    auto* leftText = left ? left->Get<engine::Text>() : nullptr;
    if (!rightText || !leftText) {
        engine::Log::Error("Failed to find Text components in BloodNum/Canvas!");
        return;
    }

    engine::Color color;
    int size = m_TxtSize;
    std::string text = NumberUtility::FormatForUI(data.Num, false);
    // An amount that formats as 0 still shows as 1. For a block the word replaces it below.
    if (text == "0")
        text = "1";
    switch (data.HitType) {
    case HitType::Crit:
    case HitType::HeroSkill103:
        color = {213 / 255.0f, 19 / 255.0f, 19 / 255.0f};
        size = m_TxtSizeMax;
        break;
    case HitType::Block:
        color = {26 / 255.0f, 231 / 255.0f, 1};
        text = "Block";
        break;
    case HitType::LifeSteal:
        color = {0, 1, 0};
        size = m_TxtSizeMax;
        break;
    default:
        break;
    }

    // UnitHealth sends -1 for enemies and 1 for the player's side; whatever is not -1 uses the
    // left text.
    const bool isEnemy = data.Dir == -1;
    rightText->Object().SetActive(isEnemy);
    leftText->Object().SetActive(!isEnemy);
    engine::Text& shown = isEnemy ? *rightText : *leftText;
    // Size and colour are set at every show, for plain hits too, so nothing of an earlier crit or
    // block remains on a reused text.
    engine::TextStyle style = shown.Style();
    style.size = static_cast<float>(size);
    shown.SetStyle(style);
    shown.SetColor(color);
    shown.SetContent(text);
}

} // namespace Corvane
