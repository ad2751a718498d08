#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

#include <string>
#include <string_view>

namespace game {

struct BaseAttributionEventData;
struct ScreenViewTrackingData;

/// Asks the player whether the app may follow them. This platform has no such question.
struct ATTPermissionRequest {
    static engine::Task<> AskForPermission() { co_return; }
};

/// Tells marketing what becomes of the players that it brought: whatever is posted as `AttributionEvent`, purchases,
/// and the first minutes of play. Lives as long as the game.
class AttributionInstance : public helper::PersistentSingleton<AttributionInstance> {
public:
    REFLECT(AttributionInstance)

    /// Begins to listen. Does nothing when it does already.
    engine::Task<> Init();
    bool Initialized() const { return isInitialized; }

    /// The name of an event that marketing was told of.
    engine::Event<const std::string&> OnAttributionEventTracked;

    /// Somebody registers: as "guest", or with a kind of account.
    static void TrackingAllRegister(std::string_view type);
    static void SubmitIAPEvent(const std::string& productName, double price, const std::string& itemOnChainID = "");
    static std::string GetInAppPurchaseEventId(std::string_view productId);

    /// Counts the player's minutes of play on this device. After each login.
    void TrackingTimePass();

private:
    engine::Task<> OnAttributionEvent(BaseAttributionEventData data);
    void OnScreenViewEvent(const ScreenViewTrackingData& data);
    void OnTrackingLinkResponse(const std::string& url);
    engine::Task<> OnAttributionResultReceived(std::string json);
    engine::Task<> CountMinutes(engine::CancelToken stopped);

    bool isInitialized = false;
    engine::CancelSource counting;
};

} // namespace game
