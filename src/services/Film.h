#pragma once

#include "engine/FrameLoop.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine
{
class SoundData;
}

namespace services
{

// A film over everything. The game stands still and is silent until the viewer closes it, which he may do at any time.
//
//   Film: { seconds: 9, tune: SunCatcher }
class Film : public engine::Component, public engine::FrameLoop::Cover
{
public:
    // Throws std::runtime_error when there is no such film.
    static Film& Open(const std::string& name);

    std::function<void()> OnEnd;   // it was seen to its end
    std::function<void()> OnClose; // the game goes on

    void Close();             // its button
    void Show(float seconds); // a moment of it

    void Step(float seconds) override;

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ReadTune();
    bool IsReady() const;
    void Begin();
    void End();

    float m_Seconds = 9;
    std::string m_Tune;
    engine::Ref<engine::Image> m_Ring;
    engine::Ref<engine::Text> m_Left;
    std::vector<engine::Ref<engine::SceneObject>> m_Running, m_Earned; // seen until its end, and from then on

    std::shared_ptr<engine::SoundData> m_Sound;
    bool m_IsReading = false, m_HasBegun = false, m_HasEnded = false;
    float m_Waited = 0, m_Time = 0;
};

} // namespace services
