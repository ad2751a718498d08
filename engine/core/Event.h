#pragma once
#include "engine/core/Watched.h"

#include <array>
#include <cstring>
#include <memory>
#include <vector>

namespace engine {

/// A weak reference to the owner of a listener or tween, which must be a component, a scene object or a `Watched`.
class ListenerLife {
public:
    ListenerLife() = default; // never gone
    template <class O>
    explicit ListenerLife(O* owner) : life(AnchorOf(owner)) {
        static_assert(std::is_base_of_v<Destroyable, O>,
                      "a listener or tween would outlive this owner: derive its class from engine::Watched");
        if constexpr (requires { owner->weak_from_this(); }) {
            shared = owner->weak_from_this();
            isShared = !shared.expired();
        }
    }
    bool IsGone() const { return life.IsGone() || (isShared && shared.expired()); }
    /// Keeps a shared owner alive during a call.
    std::shared_ptr<const void> Lock() const { return shared.lock(); }
    void LimitToPresentLife() { life.LimitToPresentLife(); }

private:
    LifeRef life;
    std::weak_ptr<const void> shared;
    bool isShared = false;
};

/// The type-erased listeners of one event. Removing only marks an entry until no walk is under way, so listeners may
/// change the list in any way while they are called.
class ListenerList {
public:
    struct Listener {
        ListenerLife life;
        const void* owner;
        void* object = nullptr;
        std::array<std::byte, 16> method{}; // pointer to member function
        void (*call)() = nullptr;           // a trampoline; the event casts it back to its real type
        std::shared_ptr<void> action;       // the closure, if the listener is one
        bool isRemoved = false;

        /// A listener that calls a member function of `object`; `call` is the trampoline for its type.
        template <class O, class C, class Method>
        static Listener Of(O* owner, C* object, Method method, void (*call)()) {
            static_assert(sizeof(method) <= sizeof(Listener::method));
            Listener listener{.life = ListenerLife(owner),
                              .owner = owner,
                              .object = const_cast<std::remove_const_t<C>*>(object),
                              .call = call};
            std::memcpy(listener.method.data(), &method, sizeof(method));
            return listener;
        }
        template <class Method>
        Method GetMethod() const {
            Method found;
            std::memcpy(&found, method.data(), sizeof(found));
            return found;
        }

        bool IsSameAs(const Listener& other) const {
            return object == other.object && call == other.call && method == other.method;
        }
    };

    void Add(Listener listener);
    void RemoveLast(const Listener& equal);
    void RemoveAllOf(const void* owner);
    void Clear();
    bool HasListeners() const;

    template <class Visit>
    void Walk(Visit&& visit) {
        Walker walker(*this);
        for (std::size_t i = 0, count = listeners.size(); i < count; ++i) {
            if (listeners[i].isRemoved) continue;
            if (listeners[i].life.IsGone()) {
                Blank(listeners[i]);
                continue;
            }
            auto kept = listeners[i].life.Lock();
            try {
                visit(listeners[i]);
            } catch (const Gone& gone) {
                gone.LogOnce("A listener");
            } catch (const UnsetRef&) { // NOLINT(bugprone-empty-catch): logged where it was thrown
            }
        }
    }

private:
    struct Walker {
        explicit Walker(ListenerList& list) : list(list) { ++list.walkers; }
        ~Walker() {
            --list.walkers;
            list.Tidy();
        }
        ListenerList& list;
    };
    void Blank(Listener& listener);
    void Tidy();

    std::vector<Listener> listeners;
    int walkers = 0;
    bool hasBlanks = false;
};

/// Calls its listeners at once, in the order in which they were added. A listener is an object with one of its member
/// functions, or a closure with an owner, and is removed when that object ends. A listener may be a task. A post skips
/// listeners that were added, removed or ended after it began. Dereferencing an empty `Ref` ends only that listener;
/// any other exception ends the post and reaches the poster. Posting allocates nothing.
///
///     Event<int> onLevelUp;
///     onLevelUp.Add(this, &HeroPanel::ShowLevel);
///     onLevelUp.Post(12);
template <class... Args>
class Event {
public:
    Event() = default;
    /// A copy would share the listeners of the original.
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    /// The same listener may be added several times. It may also take no parameters.
    template <class O, class C, class R, class... P>
    void Add(O* object, R (C::*method)(P...)) {
        List().Add(MethodListener(object, static_cast<C*>(object), method));
    }
    template <class O, class C, class R, class... P>
    void Add(O* object, R (C::*method)(P...) const) {
        List().Add(MethodListener(object, static_cast<C*>(object), method));
    }
    template <class O, class F>
        requires(!std::is_member_function_pointer_v<F>)
    void Add(O* owner, F action) {
        List().Add({.life = ListenerLife(owner),
                    .owner = owner,
                    .call = reinterpret_cast<void (*)()>(&CallAction<F>),
                    .action = std::make_shared<F>(std::move(action))});
    }

    /// Removes the last equal listener, if there is one.
    template <class O, class C, class R, class... P>
    void Remove(O* object, R (C::*method)(P...)) {
        if (list) list->RemoveLast(MethodListener(object, static_cast<C*>(object), method));
    }
    template <class O, class C, class R, class... P>
    void Remove(O* object, R (C::*method)(P...) const) {
        if (list) list->RemoveLast(MethodListener(object, static_cast<C*>(object), method));
    }
    void RemoveAllOf(const void* owner) {
        if (list) list->RemoveAllOf(owner);
    }
    void Clear() {
        if (list) list->Clear();
    }
    bool HasListeners() const { return list && list->HasListeners(); }

    void Post(Args... args) const {
        if (!list) return;
        auto kept = list; // a listener may destroy this event
        kept->Walk([&](const ListenerList::Listener& listener) {
            reinterpret_cast<void (*)(const ListenerList::Listener&, Args&...)>(listener.call)(listener, args...);
        });
    }

private:
    ListenerList& List() {
        if (!list) list = std::make_shared<ListenerList>();
        return *list;
    }

    template <class C, class Method>
    static ListenerList::Listener MethodListener(auto* owner, C* object, Method method) {
        return ListenerList::Listener::Of(owner, object, method, reinterpret_cast<void (*)()>(&CallMethod<C, Method>));
    }

    template <class C, class Method>
    static void CallMethod(const ListenerList::Listener& listener, Args&... args) {
        Method method = listener.GetMethod<Method>();
        C* object = static_cast<C*>(listener.object);
        if constexpr (std::is_invocable_v<Method, C*, Args&...>) {
            (void)std::invoke(method, object, args...);
        } else {
            (void)std::invoke(method, object);
        }
    }
    template <class F>
    static void CallAction(const ListenerList::Listener& listener, Args&... args) {
        F& action = *static_cast<F*>(listener.action.get());
        if constexpr (std::is_invocable_v<F&, Args&...>) {
            (void)action(args...);
        } else {
            (void)action();
        }
    }

    std::shared_ptr<ListenerList> list;
};

} // namespace engine
