#pragma once
#include "engine/core/Component.h"
#include "engine/network/Wire.h"

namespace engine {

class NetworkComponent;
class SyncedValue;
struct NetworkObject;

inline constexpr std::uint16_t noObject = 0xFFFF;

enum class CallRoute : std::uint8_t { Observers, ObserversKept, One, ServerFromOwner, ServerFromAny };

/// What all objects of a class share of one remote call.
struct CallInfo {
    CallRoute route;
    const char* (*signature)();
    void (*receive)(NetworkComponent& component, WireReader& arguments);

    /// "Class::Handler", for the log.
    std::string_view Name() const;
    bool GoesToServer() const { return route == CallRoute::ServerFromOwner || route == CallRoute::ServerFromAny; }
};

/// A component of an object that the server runs and every client mirrors: one spawned from a template (see
/// `Network::Spawn`), or one that stands in the scene on both sides.
///
/// Remote calls and synced values are members, numbered in the order of their declaration, a base's first.
///
///     class Door : public NetworkComponent {
///         void DoSetOpen(bool isOpen);                   // handlers come first; they may be virtual, or tasks
///         void Knock(ConnectionId visitor);
///         void ShowNote(std::string text);
///     public:
///         ToObservers<&Door::DoSetOpen, Kept> ClientRpcSetOpen{this};
///         ToServer<&Door::Knock, AnyClient> ServerRpcKnock{this};
///         ToOne<&Door::ShowNote> TargetRpcShowNote{this};
///         Synced<int> knocks{this};
///     };
///     ClientRpcSetOpen(true);                            // only sends; the handler never runs on the sender's side
///     TargetRpcShowNote(visitor, "Back at noon");
///
/// A call made on the wrong side, or by an object that is not spawned, sends nothing and logs a warning.
class NetworkComponent : public Component {
public:
    /// The object has been spawned; all its components can send.
    virtual void OnServerStarted() {}
    virtual void OnServerStopped() {}
    /// The mirror is there, and no call has reached it yet.
    virtual void OnClientStarted() {}
    /// The object was despawned, or the client is connected anew. A mere disconnect leaves the mirrors standing.
    virtual void OnClientStopped() {}

    /// False for what stands in the scene on both sides and has nothing to tell: it is never spawned.
    virtual bool IsMirrored() const { return true; }

    /// Whether this app is a running server, or a connected client. It is never both.
    static bool IsServer();
    static bool IsClient();
    /// A client's own connection, once the server has admitted it.
    static ConnectionId LocalConnection();

    bool IsSpawned() const { return spawned != nullptr; }
    std::uint16_t ObjectId() const;
    /// Its place among the networked components of its object.
    std::uint8_t ComponentIndex() const { return componentIndex; }
    ConnectionId Owner() const;
    /// Whether this app is the client that owns the object.
    bool IsOwner() const;

private:
    friend class NetworkClient;
    friend class NetworkObjects;
    friend class NetworkServer;
    friend class RemoteCall;
    friend class SyncedValue;

    std::vector<const CallInfo*> remoteCalls;
    std::vector<SyncedValue*> syncedValues;
    NetworkObject* spawned = nullptr;
    std::uint8_t componentIndex = 0;
};

class RemoteCall {
public:
    RemoteCall(const RemoteCall&) = delete;
    std::uint8_t Number() const { return number; }

protected:
    RemoteCall(NetworkComponent* component, const CallInfo& info);
    void Send(ConnectionId to, const WireWriter& arguments) const;

    NetworkComponent& component;

private:
    std::uint8_t number;
};

namespace detail {

template <auto handler>
const char* SignatureOf() {
    return __PRETTY_FUNCTION__; // ends in "&Class::Handler]"
}

template <CallRoute route, auto handler, class = decltype(handler)>
class TypedCall;

template <CallRoute route, auto handler, class C, class R, class... P>
class TypedCall<route, handler, R (C::*)(P...)> : public RemoteCall {
public:
    explicit TypedCall(NetworkComponent* component) : RemoteCall(component, info) {}

    void operator()(const std::decay_t<P>&... arguments) const
        requires(route != CallRoute::One)
    {
        Send(ConnectionId::None, Pack(arguments...));
    }
    void operator()(ConnectionId to, const std::decay_t<P>&... arguments) const
        requires(route == CallRoute::One)
    {
        Send(to, Pack(arguments...));
    }
    /// Runs the handler here and, from the server, on all clients.
    void Everywhere(const std::decay_t<P>&... arguments) const
        requires(route == CallRoute::Observers || route == CallRoute::ObserversKept)
    {
        (void)(static_cast<C&>(component).*handler)(arguments...);
        if (NetworkComponent::IsServer()) (*this)(arguments...);
    }

private:
    static WireWriter Pack(const std::decay_t<P>&... arguments) {
        WireWriter writer;
        (writer.Write(arguments), ...);
        return writer;
    }
    static void Receive(NetworkComponent& component, WireReader& reader) {
        [&](std::decay_t<P>... arguments) {
            (reader.Read(arguments), ...);
            reader.ExpectEnd();
            (void)(static_cast<C&>(component).*handler)(std::move(arguments)...);
        }(std::decay_t<P>{}...);
    }
    static constexpr CallInfo info{route, &SignatureOf<handler>, &Receive};
};

} // namespace detail

/// Whether the server keeps an object's last such call for clients that join later.
enum Keeping { NotKept, Kept };
enum Callers { OwnerOnly, AnyClient };

/// From the server to all clients.
template <auto handler, Keeping keeping = NotKept>
using ToObservers = detail::TypedCall<keeping == Kept ? CallRoute::ObserversKept : CallRoute::Observers, handler>;
/// From the server to the connection given as first argument, which the handler doesn't get. `None` is nobody.
template <auto handler>
using ToOne = detail::TypedCall<CallRoute::One, handler>;
/// From a client to the server. A `ConnectionId` among the arguments must be the sender's, or the call is dropped.
template <auto handler, Callers callers = OwnerOnly>
using ToServer =
    detail::TypedCall<callers == AnyClient ? CallRoute::ServerFromAny : CallRoute::ServerFromOwner, handler>;

/// What the network needs of a `Synced`.
class SyncedValue {
public:
    SyncedValue(const SyncedValue&) = delete;

protected:
    explicit SyncedValue(NetworkComponent* component) { component->syncedValues.push_back(this); }
    ~SyncedValue() = default;

private:
    friend class NetworkClient;
    friend class NetworkServer;
    virtual bool HasChanged() const = 0;
    virtual void TakeForSending() = 0;
    virtual void WriteSent(WireWriter& writer) const = 0;
    virtual void Read(WireReader& reader) = 0;

    std::int64_t nextFrame = 0; // the earliest in which it is sent again
};

/// A plain value that the server writes and every client reads: a number, flag, enumeration, vector or text. A change
/// goes out at once, then at most every 0.1 s.
template <class T>
class Synced final : public SyncedValue {
public:
    explicit Synced(NetworkComponent* component, T value = {})
        : SyncedValue(component), value(value), sent(std::move(value)) {}

    operator const T&() const { return value; }
    const T& Get() const { return value; }
    Synced& operator=(T newValue) {
        value = std::move(newValue);
        return *this;
    }
    Synced& operator=(const Synced& other) { return *this = other.value; }
    Synced& operator+=(const T& amount) { return *this = value + amount; }
    Synced& operator-=(const T& amount) { return *this = value - amount; }

private:
    bool HasChanged() const override { return value != sent; }
    void TakeForSending() override { sent = value; }
    void WriteSent(WireWriter& writer) const override { writer.Write(sent); }
    void Read(WireReader& reader) override { reader.Read(value); }

    T value;
    T sent;
};

} // namespace engine
