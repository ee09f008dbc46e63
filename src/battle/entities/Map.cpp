#include "battle/entities/Map.h"

#include "battle/entities/MapBootDisplayNotifier.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(Map);

void Map::OnInit(const framework::UserData& userData)
{
    Entity::OnInit(userData);
    m_Renderer = Object().Get<engine::SpriteRenderer>();
    m_Picture = m_Renderer ? m_Renderer->GetSprite() : nullptr;
}

void Map::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    const auto data = GetData<MapData>();
    if (!data) {
        engine::Log::Error("Targetable object data is invalid.");
        return;
    }
    if (data->Preloading) {
        HideEntity(*this);
        return;
    }
    if (m_Renderer)
        m_Renderer->SetSprite(m_Picture);
    if (data->Camp == CampType::Enemy)
        MapBootDisplayNotifier::MarkEnemyBattleMapReady();
}

// A battlefield takes a texture of its own. It must not stay in memory with the instance that waits in the pool.
void Map::OnHide(bool isShutdown, const framework::UserData& userData)
{
    if (m_Renderer)
        m_Renderer->SetSprite(nullptr);
    Entity::OnHide(isShutdown, userData);
}

} // namespace Corvane
