/*
 * Gives the game one static reference per service, so that callers need no component of their own
 * to reach it. OnStarted fills the framework's references through InitBuiltinComponents and then
 * BuiltinData. The four last ones are outside that path and are set elsewhere, so they have a
 * timing of their own.
 */
#pragma once

#include "framework/assets/ResourceComponent.h"
#include "framework/assets/SceneComponent.h"
#include "framework/entities/EntityComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/procedures/ProcedureComponent.h"
#include "framework/run/BaseComponent.h"
#include "framework/run/QuietServices.h"
#include "framework/screens/UIComponent.h"
#include "framework/settings/ConfigComponent.h"
#include "framework/settings/SettingComponent.h"
#include "framework/sounds/SoundComponent.h"
#include "framework/tables/DataTableComponent.h"
#include "framework/texts/LocalizationComponent.h"

namespace Corvane
{

// Declared only by name, which keeps their headers out of the many files that include this one.
// Code that calls into one of them must include its header itself.
class BuiltinDataComponent;
class CommonItemComponent;
class HPBarComponent;
class IntroComicComponent;
class StoryComponent;

// Every service of the run by its name: `GameEntry::UI->CloseUIForm(*this)`. Bound when the first scene starts, and anew
// at each restart.
class GameEntry : public engine::Component
{
public:
    template <class T>
    using Service = engine::Ref<T>;

    // An inline static is defined right here and is the same object in every file that includes
    // this header. A field added to this group also needs its Bind line in InitBuiltinComponents,
    // or it stays unbound.
    static inline Service<framework::BaseComponent> Base;
    static inline Service<framework::ConfigComponent> Config;
    static inline Service<framework::DataNodeComponent> DataNode;
    static inline Service<framework::DataTableComponent> DataTable;
    static inline Service<framework::DebuggerComponent> Debugger;
    static inline Service<framework::DownloadComponent> Download;
    static inline Service<framework::EntityComponent> Entity;
    static inline Service<framework::EventComponent> Event;
    static inline Service<framework::FileSystemComponent> FileSystem;
    static inline Service<framework::FsmComponent> Fsm;
    static inline Service<framework::LocalizationComponent> Localization;
    static inline Service<framework::NetworkComponent> Network;
    static inline Service<framework::ObjectPoolComponent> ObjectPool;
    static inline Service<framework::ProcedureComponent> Procedure;
    static inline Service<framework::ResourceComponent> Resource;
    static inline Service<framework::SceneComponent> Scene;
    static inline Service<framework::SettingComponent> Setting;
    static inline Service<framework::SoundComponent> Sound;
    static inline Service<framework::UIComponent> UI;
    static inline Service<framework::WebRequestComponent> WebRequest;

    // Bound by OnStarted itself, after the framework's services, so it can't be counted on while
    // those are being bound.
    static inline Service<BuiltinDataComponent> BuiltinData;

    // These belong to rooms above this one, and enter themselves when they are created.
    static inline Service<HPBarComponent> HPBar;
    // As with HPBar, OnStarted neither sets nor clears this one and the two below; that it has run
    // says nothing about them.
    static inline Service<CommonItemComponent> CommonItem;
    static inline Service<StoryComponent> Story;
    static inline Service<IntroComicComponent> IntroComic;

    void OnStarted() override;

private:
    void InitBuiltinComponents();
};

} // namespace Corvane
