#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Lets rewards fly from the control that gave them to their counters: a sound, a burst of up to 15 icons, and a moment
// later the counters count. The reward itself has been credited before; only food arrives with its icons.
class RewardEffectManager : public engine::Component
{
public:
    static RewardEffectManager* Instance() { return s_Instance.Get(); }

    void AddCoinsEffect(engine::SceneObject* source, int64_t amount, int flyType);
    void AddDiamondsEffect(engine::SceneObject* source, int64_t amount, int flyType)
    {
        AddCoinsEffect(source, amount, flyType);
    }
    void AddSunEffect(engine::SceneObject* source, int64_t amount, int flyType)
    {
        AddCoinsEffect(source, amount, flyType);
    }
    engine::Routine AddCoin(engine::Ref<engine::SceneObject> source, int64_t amount, int flyType);

    void CancelAllPendingEffects() { StopAllRoutines(); }

    static engine::Vec3 GetUiEffectWorldPosition(const engine::SceneObject* source);
    static bool IsUiFlyType(int flyType);
    static engine::Vec3 GetRandomOffset3(float radius);
    static engine::Vec2 GetScreenCenter();

    void OnCreated() override { s_Instance = this; }

private:
    static inline engine::Ref<RewardEffectManager> s_Instance;
};

} // namespace Corvane
