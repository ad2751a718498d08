#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/meta/menu/hub/UIFeatureUnlockHandler.h"

#include <vector>

namespace game {

struct FeatureUnlockConfig;

/// Covers an entry of the lobby until its feature opens, and says what opens it. Once it has, the entry is marked as
/// new until the player taps it. `Parts/FeatureLock` is one; it lies on the entry.
class FeatureLock final : public UnlockableFunctionObject {
public:
    engine::Ref<engine::SceneObject> cover, news; // switched off in the template
    engine::Ref<engine::Button> btnAsk;           // none: the entry itself says what it waits for
    engine::Ref<engine::Text> txtChapter;         // that opens it; may be left out
    std::vector<engine::Ref<engine::Text>> notes; // of the entry, which say nothing while it is locked
    REFLECT_DERIVED(FeatureLock, UnlockableFunctionObject, cover, news, btnAsk, txtChapter, notes)

    void SetUnlocked(bool isUnlocked) override;

    void OnCreated() override;

private:
    const FeatureUnlockConfig& Condition() const;
    void TellCondition();
    void TakeNewsDown();
};

/// Shows its object only once the feature has opened.
class UnlockablePart final : public UnlockableFunctionObject {
public:
    REFLECT_DERIVED(UnlockablePart, UnlockableFunctionObject)

    void SetUnlocked(bool isUnlocked) override { GetObject().SetActive(isUnlocked); }
};

} // namespace game
