#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "framework/run/UserData.h"

// What the framework tells its listeners through the EventComponent. `userData` is what the request carried.
namespace framework
{

class EntityLogic;
class UIFormLogic;

struct ConfigLoaded
{
    std::string asset;
    UserData userData;
};
struct ConfigFailed
{
    std::string asset, error;
    UserData userData;
};

struct DataTableLoaded
{
    std::string asset;
    UserData userData;
};
struct DataTableFailed
{
    std::string asset, error;
    UserData userData;
};

struct DictionaryLoaded
{
    std::string asset;
    UserData userData;
};
struct DictionaryFailed
{
    std::string asset, error;
    UserData userData;
};

struct SceneLoaded
{
    std::string asset;
    UserData userData;
};
struct SceneFailed
{
    std::string asset, error;
    UserData userData;
};
struct SceneProgress
{
    std::string asset;
    float progress;
    UserData userData;
};
// One of the things that a scene needs is there.
struct SceneDependencyLoaded
{
    std::string asset, dependency;
    int loaded, total;
    UserData userData;
};

struct UIFormOpened
{
    engine::Ref<UIFormLogic> form;
    UserData userData;
};

struct EntityShown
{
    int id;
    engine::Ref<EntityLogic> logic;
    UserData userData;
};
struct EntityHidden
{
    int id;
    std::string asset, group;
    UserData userData;
};

} // namespace framework
