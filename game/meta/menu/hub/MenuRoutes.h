#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"
#include "game/core/UINameType.h"

#include <functional>
#include <map>
#include <memory>

namespace engine {
struct WindowProperties;
}

namespace game {

class MainMenuUiManager;

/// A request for a screen of the main menu, as its opener gets it.
struct MenuRequest {
    engine::Ref<MainMenuUiManager> manager;
    UINameType screen{};
    bool isPopup = false;
    std::shared_ptr<engine::WindowProperties> properties;

    /// Opens the requested screen with this record.
    void Open(std::shared_ptr<engine::WindowProperties> record) const;
};

/// The openers of the main menu: what runs in place of opening a screen by name, usually a fetch. Each feature adds its
/// own in its class list. A failure that leaves an opener is shown to the player.
///
///     Task<> OpenSpecialOffer(MenuRequest request) {
///         {
///             ApiLoading loading;
///             co_await FetchOffers();
///         }
///         request.Open(nullptr);
///     }
///
///     menuRoutes->AddPopup(UINameType::SpecialOfferWindow, OpenSpecialOffer);
class MenuRoutes {
public:
    using Opener = std::function<engine::Task<>(MenuRequest)>;

    MenuRoutes();

    void AddWindow(UINameType screen, Opener opener) { openers[{screen, false}] = std::move(opener); }
    void AddPopup(UINameType screen, Opener opener) { openers[{screen, true}] = std::move(opener); }

    /// Null for a screen that opens by name.
    const Opener* Find(UINameType screen, bool isPopup) const;

private:
    std::map<std::pair<UINameType, bool>, Opener> openers; // by screen and popup flag
};

inline const engine::PerApp<MenuRoutes> menuRoutes;

} // namespace game
