/*
 * Ties a Tree to the life of its component: it is built from the asset, ticked each frame, and
 * told when the component is switched off or on.
 */
#include "engine/trees/BehaviorTree.h"

#include "engine/trees/TreeAsset.h"

namespace engine {

void BehaviorTree::SetTree(Ref<TreeAsset> newAsset) {
    asset = std::move(newAsset);
    tree = asset ? std::make_shared<Tree>(*asset, GetObject()) : nullptr;
}

void BehaviorTree::Restart() {
    if (tree) tree->Reset();
}

void BehaviorTree::OnCreated() {
    // A tree that SetTree has already built is kept.
    if (asset && !tree) SetTree(asset);
}

void BehaviorTree::OnEnabled() {
    if (tree) tree->SetPaused(false);
}

void BehaviorTree::OnFrame() {
    auto running = tree; // a step may replace it
    if (running) running->Tick();
}

void BehaviorTree::OnDisabled() {
    if (tree) tree->SetPaused(true);
}

void BehaviorTree::OnDestroyed() {
    tree = nullptr;
}

} // namespace engine
