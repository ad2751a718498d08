#pragma once
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "tests/CaughtLog.h"

#include <chrono>
#include <filesystem>

/// An app on virtual time, with its log. Begins all rigs that know more; `docs/tests.md` tells which one is for what.
struct AppRig : CaughtLog {
    explicit AppRig(const std::filesystem::path& profile = {}) : app({.profile = profile, .virtualTime = true}) {}

    void Run(double seconds = 1) { app.GetLoop().Run(seconds, 0.1); }

    /// Runs frames until the task has ended.
    template <class T>
    T Wait(const engine::Task<T>& task) {
        for (int frame = 0; frame < 1000 && task.IsRunning(); frame++) app.GetLoop().RunFrame(0.1);
        return task.Result();
    }

    /// The device sleeps meanwhile.
    void PassTime(std::chrono::seconds time) { app.GetClock().Advance(std::chrono::duration<double>(time).count()); }

    engine::App app;
};
