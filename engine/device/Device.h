#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace engine {

/// What the player's machine is and offers: clipboard, browser, identity, facts. One per app.
/// Without a display the clipboard lives in memory and the browser's addresses are only written down.
class Device {
public:
    enum class Network { None, Mobile, Local };

    Device(std::filesystem::path profileFolder, bool hasDisplay);

    /// Stays the same for a profile folder and tells nothing about the machine.
    const std::string& Id() const { return id; }

    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    /// Opens the address in the browser or in the program that its scheme belongs to.
    void OpenUrl(const std::string& url);
    /// What would have been opened if there were a display, oldest first.
    const std::vector<std::string>& OpenedUrls() const { return openedUrls; }

    /// Whether a program of exactly this name ("org.example.Wallet") is installed.
    static bool IsAppInstalled(const std::string& name);

    static Network Reachability();
    static std::string LocalAddress(); // first IPv4 address of this host's own name, "0.0.0.0" without one
    static std::string Language();     // "en", "vi"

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

} // namespace engine
