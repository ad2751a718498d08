#include "game/backend/clients/Api.h"

namespace game {

static std::string ParameterText(const engine::Json& value) {
    if (value.GetKind() == engine::Json::Kind::Bool) return value.To<bool>() ? "True" : "False";
    return engine::PercentEncode(value.Text());
}

std::string ToParams(const engine::Json& data) {
    std::string text;
    for (const auto& [name, value] : data.Fields()) {
        if (!text.empty()) text += "&";
        text += engine::PercentEncode(name) + "=" + ParameterText(value);
    }
    return text;
}

} // namespace game
