#pragma once

#include "battle/entities/EntityData.h"
#include "core/entities/TimedEntity.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The number that a hit leaves in the air, coloured by how it turned out.
class BloodNum : public TimedEntity
{
public:
    static int ForceCleanupAll() { return HideAll<BloodNum>(); }

    // Ask before each one: a skill can strike thousands of blows at once, and nobody could read them.
    static bool HasRoom();

    void Describe(engine::Fields& f) override;
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowNumber(const BloodNumData& data);
    bool FindRoom(engine::SceneObject& canvas, engine::Text& text, bool onHouse);

    engine::Rect m_Room;  // what it covers
    double m_FadesAt = 0; // and until when
    int m_TxtSize = 20, m_TxtSizeMax = 32;
    float m_OverHead = 0, m_OnHouse = 0; // from its place
    engine::Vec2 m_HouseBar;             // its lower inner corner, from the middle of the picture to either side
    float m_CanvasScale = 0; // as the template says
};

} // namespace Corvane
