/*
 * Requests configuration, data tables and dictionary, then polls until they have come before it
 * asks for the next scene. OnEnter subscribes first, then enters each asset in m_LoadedFlag as
 * false and requests it; the handlers turn the flags to true and OnUpdate reads them. A failed
 * asset keeps its false, so the procedure stays current while StartTrouble shows the reason.
 */
#include "start/ProcedurePreload.h"

#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/DataTableExtension.h"
#include "datatables/RowTypes.h"
#include "engine/base/Log.h"
#include "framework/events/Events.h"
#include "start/ProcedureChangeScene.h"
#include "start/StartTrouble.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_PROCEDURE(ProcedurePreload);

template <class Loaded, class Failed>
void ProcedurePreload::Await(const char* kind)
{
    m_Events += GameEntry::Event->On<Loaded>().Subscribe([this, kind](const Loaded& news) {
        // Loads started by others raise the same events; only those requested with this object as
        // user data count.
        if (!news.userData.Is(this))
            return;
        m_LoadedFlag[news.asset] = true;
        engine::Log::Info("Load {0} '{1}' OK.", kind, news.asset);
    });
    m_Events += GameEntry::Event->On<Failed>().Subscribe([this, kind](const Failed& news) {
        if (!news.userData.Is(this))
            return;
        engine::Log::Error("Can not load {0} '{1}' from '{1}' with error message '{2}'.", kind, news.asset, news.error);
        StartTrouble::Show(news.asset, news.error);
    });
}

void ProcedurePreload::OnEnter()
{
    Await<framework::ConfigLoaded, framework::ConfigFailed>("config");
    Await<framework::DataTableLoaded, framework::DataTableFailed>("data table");
    Await<framework::DictionaryLoaded, framework::DictionaryFailed>("dictionary");

    m_LoadedFlag.clear();
    // Puts the flag down before the read begins. It hands back its own argument, so a temporary
    // name is good only until the calling statement ends.
    const auto request = [this](const std::string& asset) -> const std::string& {
        m_LoadedFlag[asset] = false;
        return asset;
    };
    GameEntry::Config->ReadData(request(AssetUtility::GetConfigAsset("DefaultConfig", false)), this);
    ForEachRowType<TableRows>([&]<class Row>() {
        const std::string name(Row::TableName());
        DataTableExtension::LoadDataTable(*GameEntry::DataTable, name,
                                          request(AssetUtility::GetDataTableAsset(name, true)), this);
    });
    GameEntry::Localization->ReadData(request(AssetUtility::GetDictionaryAsset("Default", false)), this);
}

void ProcedurePreload::OnUpdate(float, float)
{
    if (!std::ranges::all_of(m_LoadedFlag, [](const auto& asset) { return asset.second; }))
        return;
    CurrencyManager::Instance().ReturnToLastHome();
    // The scene number comes from the configuration, so it can be read only after the flags are
    // up.
    Machine().SetData("NextSceneId", GameEntry::Config->GetInt("Scene.Splash"));
    ChangeState<ProcedureChangeScene>();
}

void ProcedurePreload::OnLeave(bool)
{
    // The handlers capture this and write to m_LoadedFlag, so they end with the stay in this
    // procedure.
    m_Events.Release();
}

} // namespace Corvane
