#pragma once

#include "framework/run/Service.h"

// Services that every run binds, although the game asks nothing of them yet. The first feature that does gives its
// service a file of its own.
namespace framework
{

class DataNodeComponent : public Service
{
};
class DebuggerComponent : public Service
{
};
class DownloadComponent : public Service
{
};
class FileSystemComponent : public Service
{
};
class FsmComponent : public Service
{
};
class NetworkComponent : public Service
{
};
class ObjectPoolComponent : public Service
{
};
class WebRequestComponent : public Service
{
};

} // namespace framework
