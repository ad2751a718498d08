#pragma once
#include "engine/assets/Catalogue.h"

#include <algorithm>
#include <vector>

namespace game {

struct LabeledAssetReference {
    std::string label;
    engine::AssetReference assetReference;
    REFLECT(LabeledAssetReference, label, assetReference)
};

/// Gives assets of the catalogue the labels by which content rows name them.
///
///     "VfxReferences": {"class": "AddressableAssetReferenceConfig",
///                       "list": [{"label": "Boom", "assetReference": "Vfx/Explosion"}]}
class AddressableAssetReferenceConfig : public engine::DataAsset {
public:
    std::vector<LabeledAssetReference> list;
    REFLECT(AddressableAssetReferenceConfig, list)

    /// The first entry with exactly this label, or none.
    engine::AssetReference* GetReference(std::string_view label) {
        auto found = std::ranges::find(list, label, &LabeledAssetReference::label);
        return found == list.end() ? nullptr : &found->assetReference;
    }
};

} // namespace game
