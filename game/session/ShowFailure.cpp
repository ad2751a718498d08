#include "game/session/ShowFailure.h"

#include "game/backend/core/ExtensionException.h"

namespace game {

engine::Task<> ShowFailure(engine::Task<> asked) {
    try {
        co_await asked;
    } catch (const engine::Cancelled&) {
        throw;
    } catch (const std::exception& e) {
        ExtensionException::ShowException(e);
    }
}

} // namespace game
