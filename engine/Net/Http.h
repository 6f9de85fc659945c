#pragma once
#include "engine/Tasks/Task.h"

namespace Engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string method = "GET";
    std::string url; // at a listener: path and query alone
    HttpHeaders headers;
    std::string body;
    double timeoutSeconds = 30;      // for all of it, on the device's own clock
    size_t longestAnswer = 8u << 20; // bytes

    // By its name in any case; empty if there is none.
    std::string Header(std::string_view name) const;
};

// Why there is no answer.
enum class HttpFailure { None, BadRequest, NoConnection, Untrusted, TimedOut, Cancelled, Broken, TooLong };

struct HttpResponse {
    int status = 0; // 0 with a failure
    std::string body;
    HttpHeaders headers;
    HttpFailure failure = HttpFailure::None;

    bool IsSuccess() const { return status >= 200 && status < 300; }
    std::string Header(std::string_view name) const;
    // "HTTP 404", "No connection". Fit for the log: it never holds the address, which may hold a key.
    std::string ErrorText() const;
};

// Speaks http and https on a thread of its own. Certificates are checked; a redirection is not followed, since it
// would carry keys and tokens elsewhere.
class Http {
public:
    // Always completes, in a later step and never with an error: what went wrong stands in the response.
    static Task<HttpResponse> Send(HttpRequest request, CancelToken token = {});
};

}
