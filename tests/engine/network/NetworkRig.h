/*
 * Runs a server and its clients as separate apps in one process, joined by one in-memory network,
 * so that tests can step them frame by frame. The components note which calls and hooks ran, and
 * tests read those notes from the server's object or from a client's copy. Engine globals such as
 * `network` mean the current app: the one added last, unless On switches to another for one piece
 * of work. Run then steps all apps, which lets the others act on it.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/network/MemoryNetwork.h"
#include "engine/network/Network.h"
#include "engine/network/NetworkPose.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

#include <fstream>
#include <list>

namespace nettest {

using namespace engine;

class Crate : public NetworkComponent {
public:
    REFLECT(Crate)
    std::string heard; // hooks and calls, in order
    int size = 0;

    void OnServerStopped() override { heard += "stop "; }
    void OnClientStarted() override { heard += "start "; }
    void OnClientStopped() override { heard += "stop "; }

    void DoSay(const std::string& word) { heard += word + " "; }
    void DoSetSize(int value) { size = value; }
    void DoSetDoubleSize(int value) { size = 2 * value; }
    // The answer goes to the connection named in the argument, so a client passes its own Self().
    void Greet(ConnectionId visitor) { TargetRpcSay(visitor, "hello"); }

    // Calls are numbered in the order of declaration, base class first. One more among these five
    // would shift the numbers of Cart's own calls.
    ToObservers<&Crate::DoSay> ClientRpcSay{this};
    ToOne<&Crate::DoSay> TargetRpcSay{this};
    ToObservers<&Crate::DoSetSize, Kept> ClientRpcSetSize{this};
    // This and the call above both set `size`, so its value shows which of them ran last.
    ToObservers<&Crate::DoSetDoubleSize, Kept> ClientRpcSetDoubleSize{this};
    ToServer<&Crate::Greet, AnyClient> ServerRpcGreet{this};
    Synced<int> coins{this};
};

class Cart final : public Crate {
public:
    REFLECT_DERIVED(Cart, Crate)
    glm::vec3 velocity{0};
    Ref<Crate> load;

    void OnFrame() override {
        // A client's copy leaves its position alone here, and `velocity` is a plain field that
        // isn't synced.
        if (IsServer()) GetTransform().SetPosition(GetTransform().Position() + velocity * Time::Delta());
    }

    void Steer(glm::vec3 newVelocity) { velocity = newVelocity; }
    void DoLoad(Ref<Crate> crate) { load = std::move(crate); }
    void TakeOrder(const std::vector<int>& items) { size = static_cast<int>(items.size()); }

    ToServer<&Cart::Steer> ServerRpcSteer{this};
    ToObservers<&Cart::DoLoad, Kept> ClientRpcLoad{this};
    ToServer<&Cart::TakeOrder, AnyClient> ServerRpcOrder{this};
};

/// A server (app 0) and its clients. All have a scene with three crates of the same name, and the template "Cart", on
/// which a crate lies.
struct NetworkRig : CaughtLog {
    static constexpr std::uint16_t port = 7770;

    explicit NetworkRig(int clients = 0) {
        std::filesystem::create_directories(folder.path / "objects");
        std::ofstream(folder.path / "objects/Cart.json") << R"({"Cart": {}, "NetworkPose": {}, "Crate": {}})";
        AddApp();
        network->StartServer({.port = port});
        for (int i = 0; i < clients; ++i) Join();
    }
    // Ends the newest app first, so the clients go before the server.
    ~NetworkRig() {
        while (!apps.empty()) apps.pop_back();
    }

    /// Returns the new client's connection.
    ConnectionId Join() {
        AddApp();
        network->StartClient({.port = port});
        Run(30);
        return network->Self();
    }

    void Run(int frames = 10) {
        for (; frames > 0; --frames) {
            for (App& app : apps) app.GetLoop().RunFrame(1 / Network::frameRate);
        }
    }

    template <class Work>
    std::invoke_result_t<Work> On(int app, Work work) {
        App::Scope scope(*std::next(apps.begin(), app));
        return work();
    }
    template <class T>
    std::vector<T*> All(int app) {
        return On(app, [] { return FindAll<T>(); });
    }
    Cart* CartOn(int app) {
        return On(app, [] { return FindFirst<Cart>(); });
    }
    Cart& SpawnCart(ConnectionId owner = ConnectionId::None) {
        // The reference is to the server's object; a client has its copy only after some frames of
        // Run.
        return *On(0, [&] { return network->Spawn("Cart", {.owner = owner}).GetComponent<Cart>(); });
    }

    void AddApp() {
        // The lines below use the globals without a Scope, so they count on the new app being the
        // current one.
        apps.emplace_back(App::Options{.virtualTime = true});
        classes->Add<Cart>();
        classes->Add<Crate>();
        classes->Add<NetworkPose>();
        Assets::UseOnly(folder.path);
        // As all three share a name, the name alone can't tell which crate of a client belongs to
        // which of the server.
        for (int i = 0; i < 3; ++i) SceneObject::Create("crate").AddComponent<Crate>();
        network->Use(wires);
    }

    TestFolder folder;
    std::shared_ptr<MemoryNetwork> wires = std::make_shared<MemoryNetwork>();
    std::list<App> apps;
};

} // namespace nettest
