#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/play/Play.h"
#include "game/core/FactoryHelper.h"
#include "game/flow/GameClasses.h"
#include "game/ui/windows/OverlayUI.h"
#include "tests/AppRig.h"

/// The game's screens without a scene: the overlay is there, and whatever a test opens.
///
///     ScreenRig rig;
///     ToastNew::Show("Copied");
///     rig.play.Shows("Copied");
struct ScreenRig : AppRig {
    explicit ScreenRig(const std::filesystem::path& profile = {}) : AppRig(profile) {
        game::AddGameClasses(*engine::classes);
        game::FactoryHelper::Setup({game::AddCoreProducts});
        engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("UI/OverlayUI"));
        play.Run(0.1);
    }

    engine::Play play;
};
