/*
 * Stores the server's address without slashes at its end, so that paths which begin with one can
 * be appended, and tells Reachability whether it is local.
 */
#include "services/GameServer.h"

#include "engine/platform/HttpRequest.h"
#include "engine/platform/Reachability.h"

namespace services
{

void GameServer::SetAddress(std::string address)
{
    while (address.ends_with('/'))
        address.pop_back();
    s_Address = std::move(address);
    engine::Reachability::SetServerIsHere(!s_Address.empty() && engine::HttpRequest::IsLocal(s_Address));
}

} // namespace services
