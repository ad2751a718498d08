/*
 * Holds the app's live provider and does the part of a lookup that needs no template argument: id
 * to path, path to asset.
 */
#include "game/arena/entities/content/ContentProvider.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"

using namespace engine;

namespace arena {

static const PerApp<Ref<AContentProvider>> liveProvider;

AContentProvider* AContentProvider::Instance() {
    return liveProvider->Get();
}

void AContentProvider::OnCreated() {
    // A newcomer destroys its own object while another provider is live, and takes its place once
    // that one is going.
    if (*liveProvider && !(*liveProvider)->IsGoing()) return Destroy(&GetObject());
    *liveProvider = this;
}

const DataAsset* AContentProvider::Find(const RecordKind& kind, std::string_view id) {
    return Assets::TryLoad<DataAsset>(kind.PathOf(id)).Get();
}

void AContentProvider::LogMissing(const RecordKind& kind, std::string_view id) {
    Log::Error("Cannot find data for {} [{}]", kind.noun, id);
}

} // namespace arena
