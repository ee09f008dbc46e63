#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace Corvane
{

// Starts the hosted services of a run.
class UIHandler : public engine::Component
{
public:
    bool IsFirebaseInitialized() const { return m_FirebaseInitialized; }

    void OnStarted() override;

private:
    static engine::Task<> Begin(engine::Ref<UIHandler> self);
    static engine::Task<> TellUserId();

    bool m_FirebaseInitialized = false;
};

} // namespace Corvane
