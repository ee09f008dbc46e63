#pragma once

#include "engine/base/Ref.h"
#include "framework/procedures/ProcedureComponent.h"

namespace framework
{

// One state of the game as a whole: starting, loading, playing. Exactly one is current.
class Procedure : public engine::Referable
{
public:
    virtual void OnInit() {}
    virtual void OnEnter() {}
    virtual void OnUpdate(float /*elapsed*/, float /*realElapsed*/) {}
    virtual void OnLeave(bool /*isShutdown*/) {}
    virtual void OnDestroy() {}

protected:
    // Leaves this one and enters the other at once; the other's first step comes in the next frame.
    template <class Next>
    void ChangeState()
    {
        m_Machine->Change(typeid(Next));
    }
    ProcedureComponent& Machine() const { return *m_Machine; }

private:
    friend class ProcedureComponent;
    ProcedureComponent* m_Machine = nullptr;
};

#define REGISTER_PROCEDURE(Type)                                                                                       \
    [[maybe_unused]] static const int s_##Type##Registered =                                                           \
        ::framework::ProcedureComponent::Register(#Type, [] { return std::unique_ptr<::framework::Procedure>(new Type); })

} // namespace framework
