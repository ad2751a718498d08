#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"

#include <string>
#include <vector>

namespace engine {

/// What the player's machine is and offers: identity, clipboard, browser, facts. Without a display the clipboard lives
/// in memory, and addresses are only written down instead of opened.
class Device {
public:
    enum class Network { None, Mobile, Local };

    Device();

    /// Stays the same for a profile folder and tells nothing about the machine.
    const std::string& Id() const { return id; }

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    /// Offers a link to the player's other programs. This system has no menu for it, so the text is copied.
    void Share(const std::string& title, const std::string& text, const std::string& url);

    /// Opens the address in the browser, or in the program that its scheme belongs to.
    void OpenUrl(const std::string& url);
    /// Posted with each address that is handed to the system, which doesn't say whether anything came of it.
    Event<const std::string&> onUrlOpened;
    /// Without a display: what would have been opened, oldest first.
    const std::vector<std::string>& OpenedUrls() const { return openedUrls; }

    /// Whether a program of exactly this name is installed, such as "org.example.Wallet".
    static bool IsAppInstalled(const std::string& name);

    static Network Reachability();
    static std::string LocalAddress(); // first IPv4 address of this host's own name; "0.0.0.0" when there is none

    static std::string Language(); // "en", "vi"
    static std::string TimeZone(); // "Asia/Ho_Chi_Minh"

    static std::string Name();
    static std::string Model();
    static std::string OperatingSystem();
    static std::string Processor();
    static int ProcessorCount();
    static int MemoryMegabytes();

private:
    bool hasDisplay;
    std::string id;
    std::string clipboard;
    std::vector<std::string> openedUrls;
};

inline const PerApp<Device> device;

} // namespace engine
