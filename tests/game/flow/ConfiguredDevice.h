#pragma once
#include "engine/device/Files.h"
#include "tests/TestFolder.h"

/// A profile folder that gets the operators' settings from this text, in place of those that ship.
struct ConfiguredDevice : TestFolder {
    explicit ConfiguredDevice(std::string_view settings) { SetRemoteConfig(settings); }
    void SetRemoteConfig(std::string_view settings) { engine::ReplaceFile(path / "remote-config.json", settings); }
};
