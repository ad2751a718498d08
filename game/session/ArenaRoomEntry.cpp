#include "game/session/ArenaRoomEntry.h"

#include "game/account/login/LoginServices.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/EventManager.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/views/LoadingWindow.h"

using engine::Task;

namespace game {
namespace {

const engine::PerApp<Task<bool>> roomEntry;

ArenaRoomConnectData AddressOfRoom(const ArenaMatchTicketData& match) {
    const UDPPORT& port = match.extra_data.edgeap_data.ports.UDP_PORT;
    return {.gameId = match.id,
            .host = port.link.substr(0, port.link.find(':')),
            .port = port.external,
            .fingerprint = port.fingerprint};
}

Task<> PrepareRoomEntry(std::vector<std::string> notes) {
    ArenaViewModel& arena = *APIManager::Data().ArenaViewModel;
    if (!arena.CurrentTicket || !arena.CurrentTicket->match) throw std::runtime_error("There is no match to enter");
    arena.roomConnectData = AddressOfRoom(*arena.CurrentTicket->match);

    loginServices->stopMusic();
    EventManager::EmitEvent(LoadingAction::Show, LoadingWindowData{.isArenaLoading = true});
    SpecialExtensionUI::ShowWindow(WindowSignal::LoadingWindow);
    if (loginServices->preloadArena) co_await loginServices->preloadArena();
    ControllerPopup::ShowLoadingProcessBar(std::move(notes));
}

Task<> LoadSceneWith(SceneLoadParameters parameters) {
    return GameSceneManager::Instance().LoadSceneAsync(std::make_shared<SceneLoadParameters>(parameters));
}

Task<bool> RunRoomEntry(std::vector<std::string> notes) {
    // The overlay shows a failed scene load by itself.
    if (co_await Shown(PrepareRoomEntry(std::move(notes))) &&
        co_await Logged(LoadSceneWith({.SceneType = SceneNameType::Gameplay_PvpArena}))) {
        co_return true;
    }
    ControllerPopup::HideLoadingProcessBar();
    // Loading the lobby anew also brings its music back.
    co_await Logged(LoadSceneWith(
        {.SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true, .AutoHideLoadingScreen = true}));
    co_return false;
}

} // namespace

Task<bool> EnterArenaRoom(std::vector<std::string> notes) {
    if (roomEntry->IsRunning()) co_return false;
    *roomEntry = RunRoomEntry(std::move(notes));
    co_return co_await *roomEntry;
}

} // namespace game
