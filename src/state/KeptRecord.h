#pragma once

#include "core/GameEntry.h"
#include "engine/platform/Saving.h"
#include "framework/Framework.h"
#include "state/PlayerRun.h"

#include <functional>
#include <optional>

namespace Corvane
{

// A saved record that battles change all the time. Everybody reads it here, where a change is seen at once; as a text
// it is written with the next save, and frames save once.
//
//   KeptRecord<Quests> s_Quests{[] { return Store().GetQuestDailys(false); },
//                               [](const Quests& quests) { Store().SaveQuestDailys(quests, false); }};
template <class T>
class KeptRecord
{
public:
    KeptRecord(std::function<T()> load, std::function<void(const T&)> save)
        : m_Load(std::move(load)), m_Save(std::move(save))
    {
        m_Events += engine::Saving::OnBegin.Subscribe([this] { Write(); });
        m_Events += framework::Framework::OnShutdown.Subscribe([this] { Forget(); });
        m_Events += PlayerRun::OnOtherPlayer.Subscribe([this] { // whose saves these are not
            m_IsChanged = false;
            m_Value.reset();
        });
    }

    KeptRecord(const KeptRecord&) = delete;
    KeptRecord& operator=(const KeptRecord&) = delete;

    const T& Get()
    {
        if (!m_Value)
            m_Value = m_Load();
        return *m_Value;
    }

    void Change(const std::function<void(T&)>& change)
    {
        Get();
        change(*m_Value);
        m_IsChanged = true;
        GameEntry::Setting->Save();
    }

    // It is loaded anew with the next question: for one that means something else by now.
    void Forget()
    {
        Write();
        m_Value.reset();
    }

private:
    void Write()
    {
        if (std::exchange(m_IsChanged, false))
            m_Save(*m_Value);
    }

    std::function<T()> m_Load;
    std::function<void(const T&)> m_Save;
    std::optional<T> m_Value;
    bool m_IsChanged = false;
    engine::Subscriptions m_Events;
};

} // namespace Corvane
