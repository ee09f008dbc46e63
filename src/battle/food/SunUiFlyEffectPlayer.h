#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Lets food fly over the screen: icons pop up where it was given and bend their way to the food counter. It counts when
// the last one has arrived. One flight follows the other.
class SunUiFlyEffectPlayer
{
public:
    static constexpr float SunFlyScaleMultiplier = 1.5f;

    // Keeps the place of a control for a flight to come; the control may hide meanwhile.
    static void RegisterSpawnFromRect(int sourceId, const engine::SceneObject* source);
    static void RegisterSpawnFromRect(const engine::SceneObject* source) { RegisterSpawnFromRect(0, source); }
    static void ClearRegisteredSpawns();
    static void Play(int addNum, int sourceId, float scaleMultiplier);

    // Drops what waits and what is under way, uncredited. Icons in the air finish their way.
    static void Stop();
};

} // namespace Corvane
