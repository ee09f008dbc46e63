#pragma once

#include "battle/entities/EntityData.h"
#include "framework/entities/EntityLogic.h"

#include <memory>

namespace Corvane
{

// The base of everything that is shown in a battle. It places itself as its record says.
class Entity : public framework::EntityLogic
{
public:
    int Id() const { return EntityId(); }

    // Attackers and victims know each other by the names of their objects.
    static Entity* Find(const std::string& name);

    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

protected:
    virtual bool IsBelowParent() const { return true; } // what flies only starts there

    // The record of this show, if it is of that kind.
    template <class Data>
    std::shared_ptr<const Data> GetData() const
    {
        return std::dynamic_pointer_cast<const Data>(m_EntityData);
    }

    std::shared_ptr<EntityData> m_EntityData; // none while hidden, or after a show with something else
};

} // namespace Corvane
