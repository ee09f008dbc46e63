/*
 * Reads and writes cloud copies through ServerAccounts::Ask, so a request carries the current
 * user's session and fails when nobody is signed in. Statuses with a meaning become results that
 * callers can tell apart: 404 on reading is an empty optional, 412 and 410 on writing have
 * exceptions of their own. Other failures are a runtime_error.
 */
#include "services/ServerDatabase.h"

#include "services/ServerAccounts.h"

#include <stdexcept>

using engine::HttpRequest;

namespace services
{
namespace
{

ServerDatabase s_ServerDatabase;

engine::Task<> Write(std::string method, std::string path, std::string json)
{
    const HttpRequest::Reply reply = co_await ServerAccounts::Ask(method, "/" + path, json);
    if (reply.status == 412)
        throw CloudDatabase::BelongsToAnother(reply.error);
    if (reply.status == 410)
        throw CloudDatabase::WasPutBack(reply.error);
    if (!reply.IsSuccess())
        throw std::runtime_error(reply.error);
    if (reply.body != "{}") // somebody else on the way says that all is well
        throw std::runtime_error("the server's answer is none");
}

} // namespace

CloudDatabase* CloudDatabase::Current = &s_ServerDatabase;

engine::Task<std::optional<std::string>> ServerDatabase::Read(std::string path)
{
    const HttpRequest::Reply reply = co_await ServerAccounts::Ask("GET", "/" + path, "");
    if (reply.status == 404)
        co_return std::nullopt;
    if (!reply.IsSuccess())
        throw std::runtime_error(reply.error);
    co_return reply.body;
}

engine::Task<> ServerDatabase::Replace(std::string path, std::string json)
{
    // Write's task is handed on as it is, so its exceptions reach whoever awaits this one.
    return Write("PUT", std::move(path), std::move(json));
}

engine::Task<> ServerDatabase::Update(std::string path, std::string json)
{
    return Write("PATCH", std::move(path), std::move(json));
}

} // namespace services
