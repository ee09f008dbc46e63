/*
 * Runs a timed visual effect. OnInit remembers the template's scale, and OnShow starts the clock
 * and applies the alpha, text and scale from the EffectData.
 */
#include "battle/entities/Effect.h"

#include "engine/anim/SpriteAnimation.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"

namespace Corvane
{

REGISTER_COMPONENT(Effect);

void Effect::OnInit(const framework::UserData& userData)
{
    TimedEntity::OnInit(userData);
    m_TemplateLocalScale = Object().LocalScale();
}

void Effect::OnShow(const framework::UserData& userData)
{
    TimedEntity::OnShow(userData);
    const auto data = GetData<EffectData>();
    if (!data) {
        engine::Log::Error("Effect data is invalid.");
        return;
    }
    StartTime(data->KeepTime);
    Object().ForEachBelow<engine::SpriteAnimation>([&](auto& animation) { animation.SetAlpha(data->Alpha); });
    // An effect without text skips the lookup, so its template needs no label.
    if (!data->Text.empty())
        Object().GetBelow<engine::Text>()->SetContent(data->Text);
    // Entity::OnShow writes the data's Scale to the object, so this has to come after the base
    // call.
    if (data->UseTemplateLocalScale)
        Object().SetLocalScale(m_TemplateLocalScale);
}

} // namespace Corvane
