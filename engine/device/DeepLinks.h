#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace engine {

class Inbox;

/// Makes this process the one running game of a profile folder and receives the links that further starts of the
/// program with the same folder hand over. Games with other folders run beside it.
class DeepLinks {
public:
    /// Claims the folder. When a game is running there, gives it the link (empty: it only comes to the front) and
    /// returns nothing: this process is then to exit.
    static std::unique_ptr<DeepLinks> ClaimOrHandOver(const std::filesystem::path& profileFolder,
                                                      const std::string& link);
    ~DeepLinks();

    /// From now on links are given to `activated` on the main thread, first those that came before.
    void Listen(Inbox& inbox, std::function<void(std::string)> activated);

private:
    class Listener;
    explicit DeepLinks(std::unique_ptr<Listener> listener);
    std::unique_ptr<Listener> listener;
};

} // namespace engine
