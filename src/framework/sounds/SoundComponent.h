/*
 * Passes sound requests on to the engine's static Sounds and ties that to the run: creation adds
 * the groups, each step drives it, and Shutdown closes it. Apart from the group names it keeps no
 * state of its own.
 */
#pragma once

#include "engine/sound/Sounds.h"
#include "framework/run/Service.h"

#include <string>
#include <vector>

namespace framework
{

// The run's sounds. Their groups stand in the first scene.
class SoundComponent : public Service
{
public:
    int PlaySound(engine::Sounds::Request request) { return engine::Sounds::Play(std::move(request)); }
    void StopSound(int id, float fadeOutSeconds = 0) { engine::Sounds::Stop(id, fadeOutSeconds); }
    void StopAllLoadingSounds() { engine::Sounds::StopLoading(); }
    void StopAllLoadedSounds() { engine::Sounds::StopPlaying(); }
    void StopLoadedSounds(const std::string& group, float fadeOutSeconds)
    {
        engine::Sounds::StopPlaying(group, fadeOutSeconds);
    }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnStep() override { engine::Sounds::Step(); }
    void Shutdown() override { engine::Sounds::Close(); }

private:
    // Has to be filled through Describe before OnCreated runs, since the groups are added there
    // and a later change would not reach the engine.
    std::vector<std::string> m_Groups;
};

} // namespace framework
