/*
 * Loads table assets as text and keeps each filled table under its concrete type and name. The
 * type in the key is what lets the getters of the header cast a found table back without a check.
 */
#include "framework/tables/DataTableComponent.h"

#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"

namespace framework
{

REGISTER_COMPONENT(DataTableComponent);

void DataTableComponent::ReadData(std::unique_ptr<DataTableBase> table, const std::string& name,
                                  const std::string& asset, UserData userData)
{
    const auto fail = [asset, userData](const std::string& error) {
        Service::Find<EventComponent>()->Fire(DataTableFailed{asset, error, userData});
    };
    // Shared, because a lambda that captured the unique_ptr itself could not be copied.
    const auto store = [this, table = std::shared_ptr(std::move(table)), name, asset, userData,
                        fail](const std::string& bytes) {
        try {
            table->ReadData(bytes);
            // A table under the same type and name stays as it is; the throw turns the second one
            // into a DataTableFailed.
            if (!m_Tables.emplace(std::pair(std::type_index(typeid(*table)), name), table).second)
                throw std::runtime_error("the table is already there");
            Service::Find<EventComponent>()->Fire(DataTableLoaded{asset, userData});
        } catch (const std::exception& error) {
            fail(error.what());
        }
    };
    Service::Find<ResourceComponent>()->LoadText(asset, store, fail);
}

const DataTableBase* DataTableComponent::Find(std::type_index type, const std::string& name) const
{
    const auto found = m_Tables.find({type, name});
    return found == m_Tables.end() ? nullptr : found->second.get();
}

} // namespace framework
