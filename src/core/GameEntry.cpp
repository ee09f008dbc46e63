/*
 * Fills the static references of GameEntry by looking up each service by its type. OnStarted binds
 * the framework's services first and BuiltinData last.
 */
#include "core/GameEntry.h"

#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(GameEntry);

namespace
{

// The type comes from the reference itself, so a new service needs just its field and one Bind
// line. Assigning replaces what an earlier start left there.
template <class T>
void Bind(engine::Ref<T>& service)
{
    service = framework::Service::Find<T>();
}

} // namespace

void GameEntry::OnStarted()
{
    InitBuiltinComponents();
    Bind(BuiltinData);
}

void GameEntry::InitBuiltinComponents()
{
    Bind(Base);
    Bind(Config);
    Bind(DataNode);
    Bind(DataTable);
    Bind(Debugger);
    Bind(Download);
    Bind(Entity);
    Bind(Event);
    Bind(FileSystem);
    Bind(Fsm);
    Bind(Localization);
    Bind(Network);
    Bind(ObjectPool);
    Bind(Procedure);
    Bind(Resource);
    Bind(Scene);
    Bind(Setting);
    Bind(Sound);
    Bind(UI);
    Bind(WebRequest);
    engine::Log::Info("===InitBuiltinComponents===");
}

} // namespace Corvane
