/*
 * A map remembers its template's picture in OnInit and puts it back at each real show, because
 * OnHide takes the picture off the renderer.
 */
#pragma once

#include "battle/entities/EntityData.h"
#include "engine/draw/SpriteRenderer.h"

namespace Corvane
{

// The ground and sky of a battlefield.
class Map : public Entity
{
public:
    void OnInit(const framework::UserData& userData) override;
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

private:
    engine::Ref<engine::SpriteRenderer> m_Renderer;
    const engine::Sprite* m_Picture = nullptr;
};

} // namespace Corvane
