#include "game/core/extensions/ExtensionNetwork.h"

#include "engine/core/SceneObject.h"
#include "engine/device/Device.h"
#include "engine/draw/Picture.h"
#include "engine/net/HttpClient.h"
#include "engine/ui/Image.h"

namespace game {
namespace {

/// On the object of an image: ends the load that a newer one replaces.
struct ImageLoad : engine::Component {
    engine::CancelSource source;
};

} // namespace

std::string ExtensionNetwork::LocalIPAddress() {
    return engine::Device::LocalAddress();
}

// NOLINTNEXTLINE(*-coroutine-parameters): the first parameter owns the task
engine::Task<> ExtensionNetwork::LoadFromUrl(engine::Image& image, std::string url,
                                             std::shared_ptr<const engine::Picture> placeholder) {
    engine::CancelToken token = image.GetObject().GetOrAddComponent<ImageLoad>().source.Restart();
    image.picture = placeholder;
    engine::HttpResponse response = co_await engine::httpClient->Send({.url = url}, token);
    if (response.status != 200 && response.status != 304) co_return;
    image.picture =
        engine::Picture::Decode({reinterpret_cast<const std::uint8_t*>(response.body.data()), response.body.size()});
}

engine::Task<bool> ExtensionNetwork::CheckInternetConnection() {
    try {
        auto response =
            co_await engine::httpClient->Send({.method = "HEAD", .url = "https://example.com/", .timeout = 5});
        co_return response.status == 200;
    } catch (const engine::HttpFailure&) {
        co_return false;
    }
}

} // namespace game
