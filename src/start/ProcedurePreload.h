#pragma once

#include "core/start/ProcedureBase.h"
#include "engine/base/Event.h"

#include <map>
#include <string>

namespace Corvane
{

// Loads configuration, data tables and dictionary, and waits until all are there.
class ProcedurePreload : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;
    void OnLeave(bool isShutdown) override;

private:
    template <class Loaded, class Failed>
    void Await(const char* kind);

    std::map<std::string, bool> m_LoadedFlag; // by asset name
    engine::Subscriptions m_Events;
};

} // namespace Corvane
