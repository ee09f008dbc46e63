#pragma once

#include "services/CloudDatabase.h"

namespace services
{

// The copies that our own server keeps for its accounts.
class ServerDatabase : public CloudDatabase
{
public:
    engine::Task<std::optional<std::string>> Read(std::string path) override;
    engine::Task<> Replace(std::string path, std::string json) override;
    engine::Task<> Update(std::string path, std::string json) override;
};

} // namespace services
