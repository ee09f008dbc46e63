#pragma once

#include "engine/anim/SpriteAnimation.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>
#include <vector>

namespace services
{

// What somebody or something does in a film, moment by moment. content/films/README.md describes it.
//
//   Role: { at: [[0, -700, -300], [2, -100, -300]], does: [[0, walk], [2, idle], [3.4, attack]] }
//
// Nothing here knows of frames: any moment can be shown, in any order.
class Role : public engine::Component
{
public:
    void Show(float seconds);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;

private:
    struct Act
    {
        float start;
        std::string movement;
        float speed;
    };
    void Play(float seconds);
    float TimeOf(const Act& act, float seconds) const; // within its movement

    std::optional<engine::Curve> m_At, m_Size, m_Turn, m_Fade;
    std::vector<Act> m_Acts;
    engine::Vec2 m_OwnScale;
};

} // namespace services
