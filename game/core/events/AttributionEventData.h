#pragma once
#include <map>
#include <string>

namespace game {

/// Something that marketing counts.
struct BaseAttributionEventData {
    std::string eventName; // one of `AttributionCustomEvents`
    double value = 0;
    std::map<std::string, std::string> customAttributes = {};
};

/// Lets marketing know.
void PostAttributionEvent(const BaseAttributionEventData& event);

} // namespace game
