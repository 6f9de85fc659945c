#pragma once
#include "common/Analytics/Zorvath/ZorvathRequestPayloadFormatter.h"
#include "engine/Tasks/Task.h"

namespace Engine {
struct HttpResponse;
}

namespace Common {

// What came of one request.
class ZorvathResponse {
public:
    explicit ZorvathResponse(const HttpResponse& transfer);

    bool Success() const { return _success == "1"; }
    // The service will never take these events: trying again is of no use.
    bool IsRejected() const { return _status == 400 || _status == 401; }
    const std::string& Error() const { return _error; }
    const std::string& ServerTime() const { return _serverTime; }

private:
    int _status;
    std::string _success = "0", _serverTime, _error;
};

class ZorvathRequest {
public:
    static constexpr double REQUEST_TIMEOUT_SECONDS = 10;

    // Posts the fields as a form. It always answers.
    static Task<ZorvathResponse> Send(ZorvathTable fields, std::string endpoint);
};

}
