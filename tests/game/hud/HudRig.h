#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/play/Play.h"
#include "game/account/ads/AdService.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/hud/battle/ActionPhaseUIManager.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

/// A fight with the battle's screen in front of it, and ads to watch. The test opens the windows.
struct HudRig : BattleRig, engine::Watched {
    explicit HudRig(const std::string& resultWindow = "GameResultWindow") {
        using namespace engine;
        game::TutorialSystem::Instance().ignoreTut = true;
        Instantiate(*Assets::Load<SceneObject>("UI/OverlayUI"));
        screen = &Instantiate(*Assets::Load<game::ActionPhaseUIManager>("UI/BattleScreen"));
        Instantiate(*Assets::Load<SceneObject>("UI/Windows/" + resultWindow), &screen->GetObject());
        SceneObject::Create("Ads").AddComponent<game::AdService>().unitConfigs =
            Assets::Load<game::ScriptableAdUnitConfig>("ScriptableObjects/ScriptableAdUnitConfig");
        Bus().RegisterListener(game::EventID::OpenWindow, this, &HudRig::OnOpenWindow);
        play.frameLength = 0.05;
        play.Run(0.2);
    }

    static game::EventDispatcher& Bus() { return game::APIEventManager::Dispatcher(); }
    static const game::DungeonBuffConfig* PowerUp(int id) {
        return game::ContentManager::Instance()->GetDungeonBuffConfig(id);
    }

    template <class P>
    void Open(game::UINameType window, const P& properties) {
        screen->OpenWindow(window, std::make_shared<P>(properties));
    }
    template <class T>
    T& The() const {
        return *engine::FindAll<T>(true).at(0);
    }
    /// A callback that notes its name in `calls`.
    auto Note(const std::string& name) {
        return [this, name](auto&&...) { calls.push_back(name); };
    }
    void OnOpenWindow(const game::OpenWindowEventData& request) {
        screen->OpenWindow(request.windowType, request.properties);
    }

    engine::Ref<game::ActionPhaseUIManager> screen;
    engine::Play play;
    std::vector<std::string> calls;
};

using Calls = std::vector<std::string>;
