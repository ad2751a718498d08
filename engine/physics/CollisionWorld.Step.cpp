#include "engine/physics/CollisionWorld.h"
#include "engine/core/Faults.h"
#include "engine/physics/Separation.h"
#include "engine/physics/Sweep.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

constexpr float contactGap = 5e-3f; // solids this close are in contact, because bullets stop just short
constexpr float exitSlack = 1e-3f;  // a pair parts only beyond this, or rounding would let it flicker

using Kind = CollisionEvent::Kind;

/// The kinds of contacts follow those of triggers in the same order.
Kind AsContact(Kind triggerKind) {
    return static_cast<Kind>(static_cast<int>(triggerKind) + static_cast<int>(Kind::ContactExit));
}

} // namespace

void CollisionWorld::Step(const Listener& listener) {
    if (isStepping) throw std::logic_error("A collision callback may not step its own world");
    isStepping = true;
    StopSolidBullets();
    FindTouches();
    for (Slot& slot : slots) slot.lastStep = slot.shape.center;
    CompareWithLastStep();
    Deliver(endings, listener);
    Deliver(beginnings, listener);
    Deliver(stays, listener);
    isStepping = false;
}

void CollisionWorld::StopSolidBullets() {
    for (std::uint32_t i = 0; i < slots.size(); ++i) {
        Slot& bullet = slots[i];
        if (!bullet.isUsed || !bullet.isContinuous || bullet.isTrigger) continue;
        glm::vec3 way = bullet.shape.center - bullet.lastStep;
        if (way == glm::vec3(0)) continue;
        float length = glm::length(way);
        glm::vec3 direction = way / length;
        float freeWay = FreeWay(i, direction, length);
        if (freeWay >= length) continue;
        bullet.shape.center = bullet.lastStep + direction * freeWay;
        UpdateArea(i);
        if (onStopped) onStopped(IdOf(i), direction * (freeWay - length));
    }
}

/// How far a bullet gets from its last place before it meets a solid. It may leave one that it touches.
float CollisionWorld::FreeWay(std::uint32_t index, glm::vec3 direction, float length) const {
    const Slot& bullet = slots[index];
    PlacedShape shape = bullet.shape;
    shape.center = bullet.lastStep;
    BoundingBox path = shape.Bounds();
    path.Stretch(direction * length);
    std::uint32_t mask = layers.MaskOf(bullet.layer);
    for (std::uint32_t i = 0; i < slots.size(); ++i) {
        const Slot& other = slots[i];
        if (!(areas[i].layerBit & mask) || !path.Meets(areas[i].bounds)) continue;
        if (other.isTrigger || other.owner == bullet.owner) continue;
        auto impact = engine::Sweep(shape, direction, length, other.shape);
        if (impact && glm::dot(direction, impact->normal) < 0) length = std::min(length, impact->distance);
    }
    return length;
}

void CollisionWorld::FindTouches() {
    RefreshSearch();
    std::swap(touches, lastTouches);
    touches.clear();
    search.ForEachPair([this](std::uint32_t a, std::uint32_t b) { Test(std::min(a, b), std::max(a, b)); });
    std::sort(touches.begin(), touches.end(), [](const Touch& a, const Touch& b) { return a.Key() < b.Key(); });
}

void CollisionWorld::RefreshSearch() {
    const std::size_t oldMoving = hasNewList ? ListColliders() : search.moving.size();
    for (PairSearch::Entry& entry : search.moving) {
        const Slot& slot = slots[entry.slot];
        RefreshEntry(entry);
        entry.touches = layers.MaskOf(slot.layer);
        if (slot.isContinuous) entry.bounds.Stretch(slot.lastStep - slot.shape.center);
        if (!slot.isTrigger) entry.bounds.Grow(contactGap);
    }
    PairSearch::Sort(search.moving, oldMoving);
    if (hasNewLevel) {
        for (PairSearch::Entry& entry : search.fixed) RefreshEntry(entry);
        PairSearch::Sort(search.fixed, search.fixed.size());
    }
    hasNewList = hasNewLevel = false;
}

/// Keeps the order of those that stay, and appends the new ones. Returns how many moving ones stayed.
std::size_t CollisionWorld::ListColliders() {
    std::vector<bool> isListed(slots.size());
    auto keep = [&](std::vector<PairSearch::Entry>& entries, bool isMobile) {
        std::erase_if(entries, [&](const PairSearch::Entry& entry) {
            const Slot& slot = slots[entry.slot];
            return slot.life != entry.life || slot.isMobile != isMobile;
        });
        for (const PairSearch::Entry& entry : entries) isListed[entry.slot] = true;
    };
    keep(search.moving, true);
    keep(search.fixed, false);
    const std::size_t stayed = search.moving.size();
    for (std::uint32_t i = 0; i < slots.size(); ++i) {
        if (isListed[i] || !slots[i].isUsed) continue;
        (slots[i].isMobile ? search.moving : search.fixed).push_back({.slot = i, .life = slots[i].life});
    }
    return stayed;
}

void CollisionWorld::RefreshEntry(PairSearch::Entry& entry) const {
    entry.bounds = areas[entry.slot].bounds;
    entry.layerBit = areas[entry.slot].layerBit;
    entry.owner = slots[entry.slot].owner;
    entry.isPassive = slots[entry.slot].isPassive;
}

void CollisionWorld::Test(std::uint32_t first, std::uint32_t second) {
    const Slot& a = slots[first];
    const Slot& b = slots[second];
    Separation gap = FindSeparation(a.shape, b.shape);
    Touch touch{.first = first, .second = second, .firstEpoch = a.epoch, .secondEpoch = b.epoch, .normal = gap.normal};
    touch.isContact = !a.isTrigger && !b.isTrigger;
    float apart = gap.distance - (touch.isContact ? contactGap : 0);
    touch.isApart = apart > 0;
    touch.isClose = apart < exitSlack;
    touch.time = 1;
    if (!touch.isContact && (a.isContinuous || b.isContinuous)) {
        // Seen from b, only a moves.
        glm::vec3 way = (a.shape.center - a.lastStep) - (b.shape.center - b.lastStep);
        float length = glm::length(way);
        PlacedShape start = a.shape;
        start.center = b.shape.center + (a.lastStep - b.lastStep);
        auto impact = length > 0 ? engine::Sweep(start, way / length, length, b.shape) : std::nullopt;
        if (impact) {
            touch.hasPassed = true;
            touch.time = impact->distance / length;
        }
    }
    if (!touch.isApart || touch.isClose || touch.hasPassed) touches.push_back(touch);
}

bool CollisionWorld::IsSameLife(const Touch& touch) const {
    return slots[touch.first].epoch == touch.firstEpoch && slots[touch.second].epoch == touch.secondEpoch;
}

/// Merges the sorted lists of this step and the last one into what ended, began and went on.
void CollisionWorld::CompareWithLastStep() {
    endings.clear();
    beginnings.clear();
    stays.clear();
    auto last = lastTouches.begin();
    for (Touch& touch : touches) {
        while (last != lastTouches.end() && last->Key() < touch.Key()) Note(Kind::TriggerExit, *last++);
        bool touchedBefore = false;
        if (last != lastTouches.end() && last->Key() == touch.Key()) {
            touchedBefore = IsSameLife(*last) && last->isContact == touch.isContact;
            ++last;
        }
        Compare(touch, touchedBefore);
    }
    while (last != lastTouches.end()) Note(Kind::TriggerExit, *last++);
    std::erase_if(touches, [](const Touch& touch) { return touch.isOver; });
    std::sort(beginnings.begin(), beginnings.end(), [](const Report& a, const Report& b) {
        if (a.time != b.time) return a.time < b.time;
        return std::pair(a.event.first.slot, a.event.second.slot) < std::pair(b.event.first.slot, b.event.second.slot);
    });
}

void CollisionWorld::Compare(Touch& touch, bool touchedBefore) {
    if (touchedBefore) {
        touch.isOver = touch.isApart && !touch.isClose;
        Note(touch.isOver ? Kind::TriggerExit : Kind::TriggerStay, touch);
    } else {
        // A hair apart may go on, but doesn't begin.
        touch.isOver = touch.isApart && !touch.hasPassed;
        if (!touch.isOver) Note(Kind::TriggerEnter, touch);
    }
}

void CollisionWorld::Note(Kind triggerKind, const Touch& touch) {
    // What was removed leaves in silence.
    if (!IsSameLife(touch)) return;
    std::vector<Report>& list = triggerKind == Kind::TriggerExit    ? endings
                                : triggerKind == Kind::TriggerEnter ? beginnings
                                                                    : stays;
    Kind kind = touch.isContact ? AsContact(triggerKind) : triggerKind;
    list.push_back(
        {{kind, IdOf(touch.first), IdOf(touch.second), touch.normal}, touch.firstEpoch, touch.secondEpoch, touch.time});
}

void CollisionWorld::Deliver(const std::vector<Report>& reports, const Listener& listener) {
    for (const Report& report : reports) {
        // An earlier callback may have removed either side.
        if (slots[report.event.first.slot].epoch != report.firstEpoch) continue;
        if (slots[report.event.second.slot].epoch != report.secondEpoch) continue;
        try {
            listener(report.event);
        } catch (const std::exception& error) {
            Faults::Report("A collision callback failed: {}", error.what());
        }
    }
}

} // namespace engine
