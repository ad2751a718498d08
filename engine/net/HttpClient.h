#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"
#include "engine/net/Http.h"

#include <memory>

namespace engine {

/// Sends HTTP requests from one background thread, any number at once; answers come on the main thread.
///
/// Headers go out exactly as given and in that order; only `Host`, `Content-Length` and, when absent,
/// `Accept-Encoding: gzip` are added. Answers are unpacked. Redirects are followed, but another server gets neither the
/// caller's headers nor a change: then the redirect itself is the answer. Any status is an answer; `HttpFailure` says
/// that none came, and then nobody knows whether the server has acted: only reading requests are ever sent again.
class HttpClient {
public:
    HttpClient();
    ~HttpClient();

    /// Cancelling ends the request at once.
    Task<HttpResponse> Send(HttpRequest request, CancelToken cancel = {}) const;
    /// Whether a request is waiting for its answer.
    bool IsBusy() const;

private:
    class Worker;
    std::shared_ptr<Worker> worker;
};

inline const PerApp<HttpClient> httpClient;

} // namespace engine
