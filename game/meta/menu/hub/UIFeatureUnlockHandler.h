#pragma once
#include "engine/data/Reflect.h"
#include "engine/ui/Button.h"

#include <vector>

namespace game {

/// Base of the parts of a screen that wait for a feature.
class UnlockableFunctionObject : public engine::Component {
public:
    REFLECT(UnlockableFunctionObject)

    int feature = 0; // its id, as the handler tells it
    virtual void SetUnlocked(bool isUnlocked) {}
};

class UnlockableButtonObject final : public UnlockableFunctionObject {
public:
    engine::Ref<engine::Button> button;
    bool ignored = false; // the button is left as it is
    REFLECT_DERIVED(UnlockableButtonObject, UnlockableFunctionObject, button, ignored)

    void SetUnlocked(bool isUnlocked) override {
        if (!ignored) button->interactable = isUnlocked;
    }
};

/// Locks and unlocks parts of a screen when it is created, and whenever it is asked. Features without a row are passed
/// over.
class UIFeatureUnlockHandler final : public engine::Component {
public:
    struct FeatureUnlockFunction {
        int featureUnlockID = 0;
        engine::Ref<UnlockableFunctionObject> functionObject;
        REFLECT(FeatureUnlockFunction, featureUnlockID, functionObject)
    };
    std::vector<FeatureUnlockFunction> unlockFunctionInfos;
    REFLECT(UIFeatureUnlockHandler, unlockFunctionInfos)

    void DetectUnlockedFunctions();

    void OnCreated() override { DetectUnlockedFunctions(); }
};

} // namespace game
