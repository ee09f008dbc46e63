/*
 * Readies a building for flashes of colour when it is shown, and finds the middle of its picture
 * in the world.
 */
#include "battle_flow/entities/Building.h"

#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(Building);

void Building::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    if (!GetData<BuildingData>()) {
        engine::Log::Error("Targetable object data is invalid.");
        return;
    }
    m_Renderer = Object().Get<engine::SpriteRenderer>();
    SetFill({}, 0); // it may have fallen in the middle of a flash
}

void Building::SetFill(engine::Color color, float phase)
{
    if (m_Renderer)
        m_Renderer->SetFill(color, phase);
}

engine::Vec3 Building::Middle() const
{
    const engine::Sprite* picture = m_Renderer ? m_Renderer->GetSprite() : nullptr;
    // The way from the pivot to the centre: a pivot at 0.25 on a picture 200 wide gives 0.25 * 200
    // / 100 = 0.5. Without a picture it is the object's own origin.
    const float aside = picture ? (0.5f - picture->pivot.x) * picture->size.x / 100 : 0;
    return Object().WorldMatrix().Point(engine::Vec3(aside, 0));
}

} // namespace Corvane
