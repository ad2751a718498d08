#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/Hook.h"

#include <cstdint>
#include <memory>

namespace engine {
struct WindowProperties;
}

namespace game {

/// Where the shop begins. The numbers are fixed.
enum class ShopTabIndex : std::int32_t { None, Gem, Gold };
REFLECT_ENUM(ShopTabIndex, None, Gem, Gold)

/// What the header bar asks of the shop while it is open; the shop's window implements it.
struct IShopWindow {
    virtual ~IShopWindow() = default;
    virtual void OnGemClicked() = 0;
    virtual void OnCoinClicked() = 0;
};

/// The few things that the header bar wants from parts of the game that stand on it. They fill it when the game starts.
struct HeaderBarServices {
    Hook<engine::Task<int>()> fetchNewMails{"headerBarServices->fetchNewMails"}; // how many there are
    /// The record that opens the shop at this tab.
    Hook<std::shared_ptr<engine::WindowProperties>(ShopTabIndex)> makeShopProperties{
        "headerBarServices->makeShopProperties", [](auto) { return nullptr; }};
};
inline const Hooks<HeaderBarServices> headerBarServices;

} // namespace game
