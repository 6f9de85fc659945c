/*
 * Posts a table of fields as a form and sorts what comes back into a ZorvathResponse. A status
 * other than 200, an empty body and unreadable JSON each leave an error text instead of an
 * exception.
 */
#include "common/Analytics/Zorvath/ZorvathRequest.h"

#include "engine/Core/Log.h"
#include "engine/Net/Http.h"
#include "engine/Net/Url.h"

namespace Common {

// The service may write its members as texts or as numbers.
static std::string TextOf(const Json& member) {
    return member.IsText() ? member.AsText() : member.IsNull() ? std::string() : member.ToText();
}

// The success text starts as "0", so each early return counts as a failure. A status of 200 is not
// enough: the body must also say "1".
ZorvathResponse::ZorvathResponse(const HttpResponse& transfer) : _status(transfer.status) {
    if (transfer.status != 200) {
        _error = transfer.ErrorText();
        return;
    }
    if (transfer.body.empty()) {
        _error = "Invalid response from Zorvath";
        return;
    }
    try {
        const Json answer = Json::Parse(transfer.body);
        _success = TextOf(answer["success"]);
        _serverTime = TextOf(answer["serverTime"]);
    } catch (const JsonError& error) {
        _error = error.what();
    }
}

// Both parameters are taken by value, so the coroutine owns them while it waits.
Task<ZorvathResponse> ZorvathRequest::Send(ZorvathTable fields, std::string endpoint) {
    const ZorvathResponse response(
        co_await Http::Send({.method = "POST",
                             .url = std::move(endpoint),
                             .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                             .body = Url::ToQuery({fields.begin(), fields.end()}),
                             .timeoutSeconds = REQUEST_TIMEOUT_SECONDS}));
    if (!response.Success()) Log::Error("ZorvathRequest.Response: " + response.Error());
    co_return response;
}

}
