/*
 * Sends each message two ways: to the engine's console log, coloured by severity, and to the cloud
 * service as a breadcrumb marked with its kind. The threshold that ActiveLogMode sets applies to
 * the console alone. Exceptions go to the cloud as reports instead of breadcrumbs.
 */
#include "game/core/Logger.h"

#include "engine/core/Destroyable.h"
#include "engine/core/Log.h"
#include "engine/services/Services.h"

namespace game {

static void AddBreadcrumb(std::string_view kind, std::string_view message) {
    engine::services->cloud.AddBreadcrumb(fmt::format("{}: {}", kind, message));
}

void Logger::Log(std::string_view message) {
    engine::Log::Info("<color=#ecf0f1>{}</color>", message);
    AddBreadcrumb("Normal", message);
}

void Logger::LogWarning(std::string_view message) {
    engine::Log::Warning("<color=#e67e22>Warning: {}</color>", message);
    AddBreadcrumb("Warning", message);
}

void Logger::LogError(std::string_view message) {
    engine::Log::Error("<color=#c0392b>Error: {}</color>", message);
    AddBreadcrumb("Error", message);
}

void Logger::LogException(const std::exception& exception) {
    // Returns before both outputs, so cancelled work leaves neither a console line nor a report.
    if (engine::WasCancelled(exception)) return;
    engine::Log::Error("{}", exception.what());
    engine::services->cloud.Report(exception);
}

void Logger::ActiveLogMode(bool active) {
    engine::Log::SetThreshold(active ? engine::Log::Level::Info : engine::Log::Level::None);
}

} // namespace game
