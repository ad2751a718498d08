#pragma once
#include <exception>
#include <functional>

namespace game {

class ExtensionApi {
public:
    /// The error popup for a failed server call, with what the server said. Nothing for a cancelled one.
    static void ShowError(const std::exception& failure, std::function<void()> onConfirm = {});
};

} // namespace game
