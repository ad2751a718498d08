#pragma once
#include "engine/core/Task.h"

namespace game {

class ContentDataStorage;

/// Fills the storage. What a table already holds stays; whoever loads again clears the storage first.
class ContentDataProvider : public engine::Watched {
public:
    explicit ContentDataProvider(ContentDataStorage& storage) : storage(storage) {}
    virtual ~ContentDataProvider() = default;

    ContentDataStorage& Storage() const { return storage; }
    /// Whether a load has run to its end.
    bool Initialized() const { return isInitialized; }

    /// Stops at the first error. The tables filled until then stay filled.
    virtual engine::Task<> Initialize() = 0;

protected:
    ContentDataStorage& storage;
    bool isInitialized = false;
};

} // namespace game
