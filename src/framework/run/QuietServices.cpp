/*
 * Registers services that add nothing of their own to Service; once created, each can be found by
 * its type through Service::Find.
 */
#include "framework/run/QuietServices.h"

namespace framework
{

REGISTER_COMPONENT(DataNodeComponent);
REGISTER_COMPONENT(DebuggerComponent);
REGISTER_COMPONENT(DownloadComponent);
REGISTER_COMPONENT(FileSystemComponent);
REGISTER_COMPONENT(FsmComponent);
REGISTER_COMPONENT(NetworkComponent);
REGISTER_COMPONENT(ObjectPoolComponent);
REGISTER_COMPONENT(WebRequestComponent);

} // namespace framework
