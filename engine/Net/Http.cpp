/*
 * Sends HTTP requests with libcurl on one background thread and hands each answer to a coroutine
 * that looks for it once a frame. Send refuses what cannot go out, then shares a Transfer with the
 * NetworkThread, which begins it, collects the answer and marks it done. Both sides own the
 * Transfer, so either may let go first. Two atomic flags are all they exchange while it runs:
 * isCancelled goes to the thread, isDone comes back and releases the response.
 */
#include "engine/Net/Http.h"

#include "engine/App/Device.h"
#include "engine/Core/AppStatic.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Net/Url.h"
#include "engine/Text/Compare.h"

#include <curl/curl.h>
#include <mutex>
#include <thread>

namespace Engine {

namespace {

// Header names differ in case from server to server. The first match counts, and a missing header
// reads the same as an empty one.
std::string FindHeader(const HttpHeaders& headers, std::string_view name) {
    for (const auto& [candidate, value] : headers) {
        if (EqualsIgnoreCase(candidate, name)) return value;
    }
    return {};
}

// A line break in a method or header would begin a header that nobody meant to send.
bool CanBeSent(const HttpRequest& request) {
    const auto isOneLine = [](const std::string& text) { return text.find_first_of("\r\n") == text.npos; };
    return Url::IsHttp(request.url) && isOneLine(request.method) &&
           std::ranges::all_of(request.headers,
                               [&](const auto& header) { return isOneLine(header.first + header.second); });
}

HttpFailure FailureOf(CURLcode code) {
    switch (code) {
    case CURLE_URL_MALFORMAT:
        return HttpFailure::BadRequest;
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
        return HttpFailure::NoConnection;
    case CURLE_PEER_FAILED_VERIFICATION:
        return HttpFailure::Untrusted;
    case CURLE_OPERATION_TIMEDOUT:
        return HttpFailure::TimedOut;
    // Receive causes this code by refusing a piece that would exceed longestAnswer.
    case CURLE_WRITE_ERROR:
        return HttpFailure::TooLong;
    default:
        return HttpFailure::Broken;
    }
}

// One request and its answer. Until it is done, all but the two flags belong to the network thread.
struct Transfer {
    // curl keeps a pointer to the body instead of copying it, so the request must stay unchanged
    // while the handle exists.
    HttpRequest request;
    HttpResponse response;
    std::atomic<bool> isCancelled = false;
    std::atomic<bool> isDone = false;
    // curl does not copy this list either. It is freed with the Transfer, which has to outlive the
    // handle.
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headerLines{nullptr, curl_slist_free_all};

    CURL* Begin();
    void End(CURL* handle, CURLcode code);
    static size_t Receive(char* data, size_t, size_t size, void* self);
};

CURL* Transfer::Begin() {
    // A header name with a colon and nothing after it tells curl to leave that header out.
    curl_slist* lines = curl_slist_append(nullptr, "Expect:"); // a long body does not wait for leave
    for (const auto& [name, value] : request.headers)
        lines = curl_slist_append(lines, (name + ": " + value).c_str());
    headerLines.reset(lines);

    CURL* handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, lines);
    // CUSTOMREQUEST changes only the word in the request line; the POST options make curl send a
    // body. POST and PUT take this way even when empty, so that a length of 0 is announced. The
    // size is given explicitly, so a body may contain zero bytes.
    if (!request.body.empty() || request.method == "POST" || request.method == "PUT") {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
    }
    // curl takes 0 for no limit at all, so a timeout of 0 seconds becomes 1 millisecond.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(1L, long(request.timeoutSeconds * 1000)));
    // Only a burst of requests shares a connection, since nothing says when an older one is dead.
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, 1L);
    curl_easy_setopt(handle, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    // Keeps curl from using signals for its timeouts, which would not suit a process with several
    // threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L); // whoever lets go of it waits for no name server
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    if (request.url.starts_with("http://127.0.0.1:")) curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
    return handle;
}

void Transfer::End(CURL* handle, CURLcode code) {
    // To curl any complete answer is a success, so a 404 arrives here with its status and no
    // failure. Redirects are not followed: a 302 is reported as such.
    if (code == CURLE_OK) {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        response.status = int(status);
        // Starts at null and takes the headers of the last response. They belong to the handle, so
        // they are copied before Drop frees it.
        for (curl_header* header = nullptr;
             (header = curl_easy_nextheader(handle, CURLH_HEADER, -1, header));)
            response.headers.emplace_back(header->name, header->value);
    } else {
        long proxyStatus = 0;
        curl_easy_getinfo(handle, CURLINFO_HTTP_CONNECTCODE, &proxyStatus);
        // Replaces the whole response, so a body received in part is dropped. A proxy that refuses
        // the tunnel, with 407 for example, counts as no connection.
        response = {.failure = proxyStatus >= 400 ? HttpFailure::NoConnection : FailureOf(code)};
    }
    // Has to come last: from here on Send may move the response away on its own thread.
    isDone = true;
}

// curl passes an element size of 1, so the third parameter is the number of bytes. Returning less
// than that aborts the transfer. With a limit of 1000 and 900 bytes held, a piece of 100 is kept
// and one of 200 is refused.
size_t Transfer::Receive(char* data, size_t, size_t size, void* self) {
    Transfer& transfer = *static_cast<Transfer*>(self);
    if (transfer.response.body.size() + size > transfer.request.longestAnswer) return 0;
    transfer.response.body.append(data, size);
    return size;
}

// Carries all transfers at once, so that a server that hangs holds up nobody, not even the end of the app.
class NetworkThread {
public:
    NetworkThread() {
        [[maybe_unused]] static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
#if CURL_AT_LEAST_VERSION(8, 20, 0)
        curl_multi_setopt(_multi, CURLMOPT_QUICK_EXIT, 1L); // newer versions read CURLOPT_QUICK_EXIT here
#endif
        // The thread uses _multi at once, so it starts after that is set up.
        _thread = std::thread([this] { Run(); });
    }
    ~NetworkThread() {
        _isEnding = true;
        // Without this the thread could sleep on in its poll for up to a second. The handle is
        // freed only after the join, when nobody uses it any more.
        curl_multi_wakeup(_multi);
        _thread.join();
        curl_multi_cleanup(_multi);
    }

    void Start(std::shared_ptr<Transfer> transfer) {
        const std::lock_guard lock(_mutex);
        _new.push_back(std::move(transfer));
        // Waking is the one call on a multi handle that curl allows from another thread;
        // everything else on it is left to Run.
        curl_multi_wakeup(_multi);
    }

private:
    void Run() {
        while (!_isEnding) {
            BeginNew();
            int count = 0;
            curl_multi_perform(_multi, &count);
            while (const CURLMsg* message = curl_multi_info_read(_multi, &count)) {
                // End reads status and headers from the handle, so it comes before Drop, which
                // frees it.
                _running[message->easy_handle]->End(message->easy_handle, message->data.result);
                Drop(message->easy_handle);
            }
            for (auto next = _running.begin(); next != _running.end();) {
                // Steps on before Drop erases the element, since that would invalidate an iterator
                // still pointing to it.
                const auto& [handle, transfer] = *next++;
                if (transfer->isCancelled) Drop(handle);
            }
            // Sleeps until a socket is ready, Start or the destructor wakes it, or a second has
            // passed. Cancelling does not wake it, so a cancelled transfer may linger that long.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
        while (!_running.empty()) Drop(_running.begin()->first);
    }

    void BeginNew() {
        const std::lock_guard lock(_mutex);
        for (std::shared_ptr<Transfer>& transfer : std::exchange(_new, {})) {
            CURL* handle = transfer->Begin();
            curl_multi_add_handle(_multi, handle);
            _running[handle] = std::move(transfer);
        }
    }

    void Drop(CURL* handle) {
        // The order matters: the handle leaves the multi handle, then is freed, and the Transfer
        // goes last because curl points into its body and header list.
        curl_multi_remove_handle(_multi, handle);
        curl_easy_cleanup(handle);
        _running.erase(handle);
    }

    CURLM* _multi;
    std::mutex _mutex;
    // Filled by Start and emptied by BeginNew, both under _mutex.
    std::vector<std::shared_ptr<Transfer>> _new;
    // Touched by the network thread alone, and so without a lock.
    std::map<CURL*, std::shared_ptr<Transfer>> _running;
    std::atomic<bool> _isEnding = false;
    std::thread _thread;
};

AppStatic<std::unique_ptr<NetworkThread>> network;

}

std::string HttpRequest::Header(std::string_view name) const {
    return FindHeader(headers, name);
}

std::string HttpResponse::Header(std::string_view name) const {
    return FindHeader(headers, name);
}

std::string HttpResponse::ErrorText() const {
    switch (failure) {
    case HttpFailure::None:
        // A complete answer that is no success reads "HTTP 404", for example; a success gives an
        // empty text.
        return IsSuccess() ? std::string() : "HTTP " + std::to_string(status);
    case HttpFailure::BadRequest:
        return "The request is not well-formed";
    case HttpFailure::NoConnection:
        return "No connection";
    case HttpFailure::Untrusted:
        return "The server can't be trusted";
    case HttpFailure::TimedOut:
        return "The server took too long";
    case HttpFailure::Cancelled:
        return "The request was cancelled";
    case HttpFailure::TooLong:
        return "The server says too much";
    case HttpFailure::Broken:
        break;
    }
    return "The connection broke";
}

Task<HttpResponse> Http::Send(HttpRequest request, CancelToken token) {
    // The first reason that applies is reported, so a cancelled request is never called malformed.
    const HttpFailure refusal = token.IsCancelled()              ? HttpFailure::Cancelled
                                : !CanBeSent(request)            ? HttpFailure::BadRequest
                                : !Device::IsInternetReachable() ? HttpFailure::NoConnection
                                                                 : HttpFailure::None;
    if (refusal != HttpFailure::None) {
        // A refusal, too, takes a frame, as an answer does.
        co_await NextFrame();
        co_return HttpResponse{.failure = refusal};
    }

    const NetworkActivity activity;
    const auto transfer = std::make_shared<Transfer>();
    // The request must be complete before Start, as the thread may begin it at once.
    transfer->request = std::move(request);
    if (*network == nullptr) *network = std::make_unique<NetworkThread>();
    (*network)->Start(transfer);
    do {
        co_await NextFrame();
        // Asked before isDone, so a cancelled request answers Cancelled even if its response has
        // just arrived.
        if (token.IsCancelled()) {
            transfer->isCancelled = true;
            co_return HttpResponse{.failure = HttpFailure::Cancelled};
        }
    } while (!transfer->isDone);
    co_return std::move(transfer->response);
}

}
