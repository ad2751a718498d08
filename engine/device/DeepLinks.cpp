#include "engine/device/DeepLinks.h"

#include "engine/core/Inbox.h"
#include "engine/device/Descriptor.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace engine {
namespace {

constexpr std::size_t longestLink = 64 * 1024;
constexpr timeval patience{.tv_sec = 2, .tv_usec = 0}; // for one message between two starts of the program
constexpr int attempts = 40;                           // a game that is just starting or ending settles within them
constexpr auto pause = std::chrono::milliseconds(50);

/// The socket's address by way of its open folder: the path of a profile may be longer than an address can be.
sockaddr_un AddressIn(int folder) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    fmt::format_to_n(address.sun_path, sizeof address.sun_path - 1, "/proc/self/fd/{}/running.socket", folder);
    return address;
}

void LimitWaits(int socket) {
    ::setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    ::setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
}

/// True once the running game has confirmed the link.
bool HandOver(int folder, const std::string& link) {
    Descriptor socket(::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0));
    LimitWaits(socket);
    sockaddr_un address = AddressIn(folder);
    if (::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) return false;
    if (::send(socket, link.data(), link.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(link.size())) return false;
    ::shutdown(socket, SHUT_WR);
    char confirmation = 0;
    return ::recv(socket, &confirmation, 1, 0) == 1;
}

bool IsFromThisPlayer(int socket) {
    ucred peer{};
    socklen_t size = sizeof peer;
    return ::getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == ::geteuid();
}

} // namespace

/// Holds the lock of a profile folder and listens for further starts of the program.
class DeepLinks::Doorkeeper {
public:
    /// None when another game holds the lock.
    static std::unique_ptr<Doorkeeper> Begin(int folder, Inbox& inbox, std::function<void(std::string)> deliver) {
        Descriptor lock(::openat(folder, "running.lock", O_CREAT | O_RDWR | O_CLOEXEC, 0600));
        if (lock < 0) throw std::system_error(errno, std::generic_category(), "The profile folder can't be used");
        if (::flock(lock, LOCK_EX | LOCK_NB) != 0) return nullptr;
        return std::unique_ptr<Doorkeeper>(new Doorkeeper(folder, std::move(lock), inbox, std::move(deliver)));
    }

    ~Doorkeeper() {
        ::shutdown(listener, SHUT_RDWR); // ends the thread's wait
        thread.join();
    }

private:
    Doorkeeper(int folder, Descriptor lock, Inbox& inbox, std::function<void(std::string)> deliver)
        : lock(std::move(lock)), inbox(inbox), deliver(std::move(deliver)), listener(NewListener(folder)),
          thread([this] { Serve(); }) {}

    static Descriptor NewListener(int folder) {
        Descriptor socket(::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0));
        sockaddr_un address = AddressIn(folder);
        ::unlink(address.sun_path); // left by a game that was killed
        // Nobody can connect before the socket listens, and by then only its owner may.
        if (::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
            ::chmod(address.sun_path, 0600) == 0 && ::listen(socket, SOMAXCONN) == 0) {
            return socket;
        }
        throw std::system_error(errno, std::generic_category(), "No links can be received in the profile folder");
    }

    void Serve() {
        while (true) {
            Descriptor visitor(::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC));
            if (visitor < 0 && (errno == EINTR || errno == ECONNABORTED)) continue;
            if (visitor < 0) return;
            if (IsFromThisPlayer(visitor)) Receive(visitor);
        }
    }

    void Receive(int visitor) {
        LimitWaits(visitor);
        std::string link;
        char piece[4096];
        ssize_t count = 0;
        while ((count = ::recv(visitor, piece, sizeof piece, 0)) > 0) {
            link.append(piece, static_cast<std::size_t>(count));
            if (link.size() > longestLink) return;
        }
        if (count < 0) return;
        inbox.Post([this, link = std::move(link)] { deliver(link); });
        ::send(visitor, "1", 1, MSG_NOSIGNAL);
    }

    Descriptor lock;
    Inbox& inbox;
    std::function<void(std::string)> deliver;
    Descriptor listener;
    std::thread thread; // last: uses all of the above
};

DeepLinks::DeepLinks() = default;
DeepLinks::~DeepLinks() = default;

bool DeepLinks::ClaimProfile(const std::string& link) {
    const std::filesystem::path& profile = App::Current().Profile();
    launchLink = link;
    if (profile.empty()) return true;
    std::filesystem::create_directories(profile);
    Descriptor folder(::open(profile.c_str(), O_DIRECTORY | O_RDONLY | O_CLOEXEC));
    for (int attempt = 0; attempt < attempts; ++attempt) {
        doorkeeper = Doorkeeper::Begin(folder, App::Current().GetInbox(), [this](const std::string& link) {
            onStartedAgain.Post();
            if (!link.empty()) Activate(link);
        });
        if (doorkeeper) return true;
        if (HandOver(folder, link)) return false;
        std::this_thread::sleep_for(pause);
    }
    throw std::runtime_error("A game with this profile is running, but it doesn't answer");
}

void DeepLinks::Activate(const std::string& link) {
    if (!onActivated.HasListeners()) launchLink = link;
    onActivated.Post(link);
}

} // namespace engine
