#pragma once

namespace engine {

/// A member of a ring of links. Leaves the ring by itself when it goes.
class Link {
public:
    Link() = default;
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;
    ~Link() { Leave(); }

    bool IsLinked() const { return next != this; }
    Link* Next() const { return next; }
    Link* Previous() const { return previous; }

    void Leave() {
        previous->next = next;
        next->previous = previous;
        next = previous = this;
    }

    /// Puts this link just before `place`; before the head of a ring means at its end.
    void JoinBefore(Link& place) {
        if (&place == this) return;
        Leave();
        next = &place;
        previous = place.previous;
        previous->next = this;
        place.previous = this;
    }

private:
    Link* previous = this;
    Link* next = this;
};

} // namespace engine
