#pragma once
#include "engine/core/Task.h"

#include <memory>
#include <string>

namespace engine {
class Image;
class Picture;
} // namespace engine

namespace game {

class ExtensionNetwork {
public:
    /// The first IPv4 address of this host's own name; "0.0.0.0" when there is none.
    static std::string LocalIPAddress();
    /// Shows a PNG from the network, and the placeholder until it is there or when it can't be had. The last call for
    /// an image counts.
    static engine::Task<> LoadFromUrl(engine::Image& image, std::string url,
                                      std::shared_ptr<const engine::Picture> placeholder = nullptr);
    /// Whether a well-known web site answers within five seconds.
    static engine::Task<bool> CheckInternetConnection();
};

} // namespace game
