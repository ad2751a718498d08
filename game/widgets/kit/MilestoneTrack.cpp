/*
 * Draws a progress bar with tappable milestones. The marks stand at equal distances whatever their
 * points are, so the fill is worked out stretch by stretch to agree with them.
 */
#include "game/widgets/kit/MilestoneTrack.h"

#include "engine/data/TextFormat.h"
#include "engine/ui/UiRect.h"
#include "game/ui/lookups/ExtensionUI.h"

namespace game {

void MilestoneMark::Show(const Milestone& milestone, int points) {
    // Without a sprite of its own, the mark keeps the picture it has.
    if (!milestone.sprite.empty()) imageReward->sprite = milestone.sprite;
    imageReward->alpha = milestone.isClaimed ? 0.45f : 1;
    textPoints->text = engine::FormatText("{0:N0}", milestone.points);
    ready->SetActive(!milestone.isClaimed && points >= milestone.points);
    claimed->SetActive(milestone.isClaimed);
}

void MilestoneTrack::OnCreated() {
    Show(milestones, points);
}

void MilestoneTrack::Show(std::vector<Milestone> newMilestones, int newPoints) {
    milestones = std::move(newMilestones);
    points = newPoints;
    if (textPoints) textPoints->text = engine::FormatText("{0:N0}", points);
    imageFill->fill = FilledShare();
    auto show = [this](const Milestone& milestone, MilestoneMark& mark, int index) {
        mark.Show(milestone, points);
        engine::UiRect& rect = mark.GetRect();
        // Of three marks, the first stands at 1/3 and the last at the right end.
        rect.anchorMin.x = rect.anchorMax.x = static_cast<float>(index + 1) / static_cast<float>(milestones.size());
        // A mark that is filled again would otherwise post once for each earlier `Show`.
        mark.onClick.RemoveAllOf(this);
        mark.onClick.Add(this, [this, index] { onTapped.Post(index); });
    };
    ExtensionUI::FillData<MilestoneMark>(*marks, milestones, show);
}

// Each milestone is worth an equal share, and the one being worked towards counts in part. With
// milestones at 100, 300 and 600, 200 points pass one and half of the next: 1.5 / 3 = 0.5. The
// milestones have to come in ascending order of points.
float MilestoneTrack::FilledShare() const {
    float passed = 0;
    int from = 0;
    for (const Milestone& milestone : milestones) {
        if (points >= milestone.points) {
            ++passed;
        } else if (points > from) {
            // Here `from < points < milestone.points`, so the divisor is above 0 even if two
            // milestones have equal points.
            passed += static_cast<float>(points - from) / static_cast<float>(milestone.points - from);
        }
        from = milestone.points;
    }
    return milestones.empty() ? 0 : passed / static_cast<float>(milestones.size());
}

} // namespace game
