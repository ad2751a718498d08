#pragma once

namespace engine {

/// A node of an intrusive, circular, doubly linked list. Its destructor unlinks it.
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

    /// Moves this node in front of `place`. Passing the head of a list appends to that list.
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
