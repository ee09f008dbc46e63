/*
 * Holds the game's procedures by type, a pointer to the current one, and a small store of numbers
 * that outlasts a change between them. The first Update after OnStarted builds the procedures;
 * Change works only from then on.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "framework/run/Service.h"

namespace framework
{

class Procedure;

// The machine whose states are the procedures.
class ProcedureComponent : public Service
{
public:
    using Make = std::unique_ptr<Procedure> (*)();
    static int Register(const std::string& name, Make make);

    Procedure* Current() const { return m_Current; }
    template <class T>
    bool Is() const
    {
        return dynamic_cast<T*>(m_Current);
    }

    // Numbers that one procedure leaves for another.
    void SetData(const std::string& name, int64_t value);
    // An absent name answers 0, so it can not be told from a stored 0. TakeData also removes the
    // entry.
    int64_t GetData(const std::string& name) const;
    int64_t TakeData(const std::string& name);

    void Change(std::type_index next);
    void Update(float elapsed, float realElapsed);

    void Describe(engine::Fields& f) override;
    void OnStarted() override { m_Ready = true; }
    void Shutdown() override;
    ~ProcedureComponent() override;

private:
    std::string m_Entrance;
    bool m_Ready = false;
    std::map<std::type_index, std::unique_ptr<Procedure>> m_Procedures;
    std::map<std::string, int64_t> m_Data;
    // Points into m_Procedures, which owns it; null before the entrance is chosen and after
    // Shutdown.
    Procedure* m_Current = nullptr;
};

} // namespace framework
