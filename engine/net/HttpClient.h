#pragma once
#include "engine/net/Http.h"

#include <functional>
#include <memory>
#include <variant>

namespace engine {

class Inbox;
template <class T>
class Task;

/// Sends HTTP requests from one background thread, any number at once; answers come on the main thread.
/// Lives as long as the app. Destroying it drops what is under way without calling anybody.
///
/// Headers go out exactly as given and in that order; only `Host`, `Content-Length` and, when absent,
/// `Accept-Encoding: gzip` are added. Redirects are followed, but to another server no header goes along that the
/// caller set, and no body. Answers are unpacked. Every status counts as an answer, `HttpFailure` says that none came.
class HttpClient {
public:
    using Outcome = std::variant<HttpResponse, HttpFailure>;
    using Number = uint64_t;

    explicit HttpClient(Inbox& inbox);
    ~HttpClient();

    /// Throws `HttpFailure` when no answer came.
    Task<HttpResponse> Send(HttpRequest request);

    /// The same with a callback. Nobody is called once the request was cancelled.
    Number Start(HttpRequest request, std::function<void(Outcome)> done);
    void Cancel(Number request);

private:
    class Worker;
    std::shared_ptr<Worker> worker;
};

} // namespace engine
