#include "engine/net/SocketIoClient.h"

#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Inbox.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/net/SocketIoSession.h"

#include <csignal>

namespace engine {

/// Runs one session after another on a thread of its own.
class SocketIoClient::Worker {
public:
    struct News {
        enum class Kind { Connected, Event, Disconnected, Refused, GivenUp };
        Kind kind;
        Json event;
    };

    Worker(SocketIoOptions options, Inbox& inbox)
        : options(std::move(options)), inbox(inbox), connecting(std::in_place, inbox), thread([this] { Serve(); }) {}
    ~Worker() {
        isStopping = true;
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }

    std::vector<News> TakeNews() {
        std::lock_guard guard(lock);
        return std::exchange(news, {});
    }

    /// Returns when the thread has read all that has arrived by now.
    void CatchUp() {
        const std::uint64_t round = ++roundsAsked;
        curl_multi_wakeup(multi);
        for (std::uint64_t done = roundsDone; done < round; done = roundsDone) roundsDone.wait(done);
    }

private:
    void Serve() {
        constexpr int longestWait = 100; // milliseconds; deadlines are looked at so often
        sigset_t brokenPipe;
        sigemptyset(&brokenPipe);
        sigaddset(&brokenPipe, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
        while (!isStopping) {
            const std::uint64_t round = roundsAsked;
            Step();
            roundsDone = round;
            roundsDone.notify_all();
            std::optional<curl_waitfd> socket = session ? session->Wanted() : std::nullopt;
            curl_multi_poll(multi, socket ? &*socket : nullptr, socket ? 1 : 0, longestWait, nullptr);
        }
        if (session) session->Leave();
        session.reset();
    }

    void Step() {
        if (!session) {
            if (SocketIoSession::In(0) < nextAttempt) return;
            if (!connecting) connecting.emplace(inbox);
            session.emplace(multi, options);
        }
        const bool wasConnected = session->IsConnected();
        bool isLost = false, isRefused = false;
        try {
            session->Pump();
        } catch (const std::exception& loss) {
            Log::Debug("The connection to {} has ended: {}", options.url, loss.what());
            isLost = true;
            isRefused = dynamic_cast<const SocketIoSession::Refused*>(&loss) != nullptr;
        }
        if (session->IsConnected() && !wasConnected) Tell({News::Kind::Connected});
        for (Json& event : session->TakeEvents()) Tell({News::Kind::Event, std::move(event)});
        if (isLost || session->IsSentAway()) EndSession();
        if (isRefused) Tell({News::Kind::Refused});
        if (!session || session->IsSettled()) connecting.reset();
    }

    void EndSession() {
        if (session->IsConnected()) failures = 0;
        Tell({session->IsSentAway() ? News::Kind::GivenUp : News::Kind::Disconnected});
        nextAttempt = session->IsSentAway() ? SocketIoSession::Time::max() : SocketIoSession::In(NextRetryDelay());
        session.reset();
    }

    double NextRetryDelay() {
        constexpr int mostDoublings = 20;
        const double jitter = std::uniform_real_distribution(-options.retryJitter, options.retryJitter)(random);
        failures = std::min(failures + 1, mostDoublings);
        return std::min(std::ldexp(options.firstRetryDelay, failures - 1) * (1 + jitter), options.longestRetryDelay);
    }

    void Tell(News item) {
        std::lock_guard guard(lock);
        news.push_back(std::move(item));
    }

    const SocketIoOptions options;
    Inbox& inbox;
    CURLM* const multi = curl_multi_init();

    // Only for the thread
    std::optional<SocketIoSession> session;
    std::optional<Inbox::Pending> connecting;
    SocketIoSession::Time nextAttempt;
    int failures = 0; // since the last connection
    std::minstd_rand random{std::random_device()()};

    std::mutex lock; // guards the news
    std::vector<News> news;
    std::atomic<std::uint64_t> roundsAsked = 0, roundsDone = 0;
    std::atomic<bool> isStopping = false;
    std::thread thread; // last: uses all of the above
};

SocketIoClient::SocketIoClient(SocketIoOptions given) : options(std::move(given)) {
    if (options.url.starts_with("ws")) options.url.replace(0, 2, "http");
    options.url = OriginOf(options.url);
    if (options.url.empty()) throw std::invalid_argument("The socket's address is no web address");
    if (!options.headers.AreValid()) throw std::invalid_argument("A header of the socket breaks its line");
    App::Current().GetLoop().onInput.Add(this, &SocketIoClient::Deliver);
}

SocketIoClient::~SocketIoClient() = default;

void SocketIoClient::Connect() {
    if (!worker) worker = std::make_shared<Worker>(options, App::Current().GetInbox());
}

void SocketIoClient::Disconnect() {
    worker.reset();
    SetConnected(false);
}

void SocketIoClient::SetConnected(bool value) {
    if (std::exchange(isConnected, value) != value) (value ? onConnected : onDisconnected).Post();
}

void SocketIoClient::Deliver() {
    if (!worker) return;
    if (App::Current().HasVirtualTime()) worker->CatchUp();
    const std::weak_ptr<Worker> source = worker;
    const Ref<SocketIoClient> self = this;
    for (Worker::News& news : worker->TakeNews()) {
        if (!self || source.expired()) return; // a listener has ended the connection
        using Kind = Worker::News::Kind;
        try {
            if (news.kind == Kind::GivenUp) {
                Disconnect();
                if (self) onRefused.Post();
            } else if (news.kind == Kind::Refused) {
                onRefused.Post();
            } else if (news.kind != Kind::Event) {
                SetConnected(news.kind == Kind::Connected);
            } else if (auto listeners = events.find(news.event[0].Text()); listeners != events.end()) {
                news.event.Items().erase(news.event.Items().begin());
                listeners->second.Post(news.event);
            }
        } catch (const std::exception& failure) {
            Faults::Report("A listener of the socket failed: {}", failure.what());
        }
    }
}

} // namespace engine
