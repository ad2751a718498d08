#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

namespace game {

struct ButtonClickTrackingData;
struct CustomTrackingData;
struct ErrorTrackingData;
struct FindMatchTrackingData;
struct MobileEventDto;
struct NotificationTrackingData;
struct ScreenView;
struct ScreenViewTrackingData;
struct StartMatchTrackingData;

/// Turns what is posted on the tracking bus into analytics events, and uploads them in full batches, oldest first. An
/// event stays on the disk until the server has taken it. Lives as long as the game.
class TrackingManager final : public helper::PersistentSingleton<TrackingManager> {
public:
    REFLECT(TrackingManager)

    /// Writes the event's file and starts an upload if a batch is full. Throws when the file can't be written.
    static void CacheEvent(const MobileEventDto& event);

    void OnCreated() override;
    void OnAppFocused(bool hasFocus) override;
    void OnAppQuit() override;

private:
    void Init();

    void OnButtonClick(const ButtonClickTrackingData& data);
    void OnScreenView(const ScreenViewTrackingData& data);
    void OnPanelOrSceneView(const ScreenView& view);
    void OnError(const ErrorTrackingData& data);
    void OnNotification(const NotificationTrackingData& data);
    void OnCustomEvent(const CustomTrackingData& data);
    void OnFindMatch(const FindMatchTrackingData& data);
    void OnStartMatch(const StartMatchTrackingData& data);
};

} // namespace game
