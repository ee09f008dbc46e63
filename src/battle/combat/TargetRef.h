#pragma once

#include "battle/combat/IDamageable.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

// Somebody to fight. A target that has died can still be asked where it stood; once its object has come back as
// somebody else, whom the new name tells apart, there is none.
class TargetRef
{
public:
    TargetRef() = default;
    TargetRef(IDamageable& target)
        : m_Target(&target), m_Object(&target.GetTransform()), m_Name(target.GetTransform().Name())
    {
    }

    IDamageable* Get() const { return m_Object && m_Object->Name() == m_Name ? m_Target : nullptr; }
    explicit operator bool() const { return Get(); }

    // Only if he can still be hit.
    IDamageable* Standing() const
    {
        IDamageable* target = Get();
        return target && !target->IsDead() && m_Object->IsActive() ? target : nullptr;
    }

    const std::string& Name() const { return m_Name; } // empty for none

private:
    IDamageable* m_Target = nullptr;
    engine::Ref<engine::SceneObject> m_Object;
    std::string m_Name;
};

} // namespace Corvane
