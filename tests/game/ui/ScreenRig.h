#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/play/Play.h"
#include "game/core/FactoryHelper.h"
#include "game/flow/GameClasses.h"
#include "game/ui/windows/OverlayUI.h"

/// The game's screens without a scene: the overlay is there, and whatever a test opens.
///
///     ScreenRig rig;
///     ToastNew::Show("Copied");
///     rig.play.Shows("Copied");
struct ScreenRig {
    ScreenRig() {
        game::AddGameClasses(*engine::classes);
        game::FactoryHelper::Setup({game::AddCoreProducts});
        engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("UI/OverlayUI"));
        play.Run(0.1);
    }
    ~ScreenRig() { engine::Log::SetSink(formerSink); }

    engine::App app{{.virtualTime = true}};
    std::string errors; // whatever was logged as one
    engine::Log::Sink formerSink = engine::Log::SetSink([this](engine::Log::Level level, std::string_view line) {
        if (level >= engine::Log::Level::Warning) errors.append(line) += "\n";
    });
    engine::Play play;
};
