#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>
#include <vector>

namespace game {

/// A reward on the way to a number of points.
struct Milestone {
    int points = 0;
    std::string sprite; // empty keeps the layout's
    bool isClaimed = false;
    REFLECT(Milestone, points, sprite, isClaimed)
};

/// One reward of a `MilestoneTrack`.
class MilestoneMark : public engine::Button {
public:
    engine::Ref<engine::Image> imageReward;
    engine::Ref<engine::Text> textPoints;
    engine::Ref<engine::SceneObject> ready; // shown while it can be claimed
    engine::Ref<engine::SceneObject> claimed;
    REFLECT_DERIVED(MilestoneMark, Button, imageReward, textPoints, ready, claimed)

    void Show(const Milestone& milestone, int points);
};

/// A bar with rewards at equal distances, the last at its end. The bar reaches a reward just when the points do.
class MilestoneTrack : public engine::Component {
public:
    engine::Ref<engine::Image> imageFill;
    engine::Ref<engine::SceneObject> marks; // its first child is copied
    engine::Ref<engine::Text> textPoints;   // optional
    REFLECT(MilestoneTrack, imageFill, marks, textPoints, milestones, points)

    /// With the milestone's index, in whatever state it is: the screen claims it or shows what it holds.
    engine::Event<int> onTapped;

    /// The milestones rise by points.
    void Show(std::vector<Milestone> newMilestones, int newPoints);

    void OnCreated() override;

private:
    float FilledShare() const;

    std::vector<Milestone> milestones;
    int points = 0;
};

} // namespace game
