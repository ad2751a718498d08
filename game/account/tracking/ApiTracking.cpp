#include "game/account/tracking/ApiTracking.h"

#include "engine/core/Cancel.h"

#include <stdexcept>

using namespace engine;

namespace game {

static constexpr const char* logPath = "v1/my/ua-log";

Task<> ApiTracking::Init() {
    *isInited = false;
    _model->clear();
    try {
        Json log = co_await Get<Json>(logPath, "data.ua_log");
        if (!log.IsObject()) co_return;
        for (const auto& [key, state] : log.Fields()) {
            if (state.Text() == "1") _model->insert(key);
        }
        *isInited = true;
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception&) {
        // The request has been logged.
    }
}

Task<bool> ApiTracking::Track(std::string key) {
    // Entered before the server has answered, so that nobody tracks it a second time meanwhile.
    if (!*isInited || !_model->insert(key).second) co_return false;
    bool isFirst = co_await Post<bool>(logPath, "status", Json::Object({{"key", key}, {"value", 1}}));
    if (!isFirst) _model->erase(key);
    co_return isFirst;
}

void AddAccountProducts() {
    FactoryApi::Add<ApiTracking>(ApiType::Tracking);
}

} // namespace game
