#pragma once
#include <map>
#include <string>

namespace game {

/// Something that marketing counts.
struct BaseAttributionEventData {
    std::string eventName;
    double value = 0;
    std::map<std::string, std::string> customAttributes = {};
};

} // namespace game
