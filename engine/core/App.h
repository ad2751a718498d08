#pragma once
#include "engine/core/Clock.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace engine {

class Inbox;
class Loop;
class Scenes;

/// One running program: everything that would otherwise be global belongs to it. The match server, the client and
/// every test have their own; a test may hold several and step them in turn.
class App {
public:
    enum class Role {
        Player,   // draws into a window
        Headless, // draws only when asked for a picture
        Server    // starts no drawing, input or sound code at all
    };
    struct Options {
        Role role = Role::Headless;
        std::filesystem::path profile; // the player's data; empty keeps nothing on disk
        std::unique_ptr<Clock> clock;  // none: the device's
        bool virtualTime = false;      // time advances only with frames, and each frame waits for background work
    };

    App();
    explicit App(Options options);
    ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;

    /// The app whose code is running. The newest one is current until it ends, unless a `Scope` says otherwise.
    static App& Current();
    static bool IsRunning();

    /// Makes another app current while it lives.
    class Scope {
    public:
        explicit Scope(App& app);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        App* before;
    };

    Role GetRole() const { return options.role; }
    bool IsServer() const { return options.role == Role::Server; }
    bool HasVirtualTime() const { return options.virtualTime; }
    const std::filesystem::path& Profile() const { return options.profile; }
    Clock& GetClock() { return *options.clock; }
    Inbox& GetInbox() { return inbox; }
    Loop& GetLoop() { return loop; }
    Scenes& GetScenes() { return scenes; }

    /// Asks the outer loop to end after this frame.
    void Quit() { wantsToQuit = true; }
    bool WantsToQuit() const { return wantsToQuit; }

private:
    template <class T>
    friend class PerApp;
    struct Parts;
    using Make = std::shared_ptr<void> (*)();
    static std::size_t NewSlot();
    void* Variable(std::size_t slot, Make make);
    void EndSlots();

    Options options;
    bool wantsToQuit = false;
    std::vector<std::shared_ptr<void>> slots;
    std::vector<std::size_t> slotsByAge; // in the order in which they were made
    std::unique_ptr<Parts> parts;
    Inbox& inbox;
    Loop& loop;
    Scenes& scenes;
};

/// A variable of which every app has its own, created at first use and destroyed with the app, newest first.
///
///     PerApp<Preferences> preferences;   // at namespace scope
///     preferences->Save();
template <class T>
class PerApp {
public:
    T& operator*() const { return *static_cast<T*>(App::Current().Variable(index, &Make)); }
    T* operator->() const { return &**this; }

private:
    static std::shared_ptr<void> Make() { return std::make_shared<T>(); }
    std::size_t index = App::NewSlot();
};

} // namespace engine
