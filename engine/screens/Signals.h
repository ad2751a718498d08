#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"

#include <any>
#include <string>
#include <string_view>

namespace engine {

/// Something that happened, told by name to whoever listens.
struct Signal {
    std::string category;
    std::string name;
    std::any value; // empty, or what the sender tells with it
};

/// Streams of signals by category and name. A signal that nobody hears is lost.
///
///     Signals::Send("Window", "Arena");
class Signals {
public:
    static void Send(std::string_view category, std::string_view name, std::any value = {});
    static Event<const Signal&>& Stream(std::string_view category, std::string_view name);
};

/// Hears one stream while it is enabled.
class SignalListener : public Component {
public:
    std::string category;
    std::string signal;
    REFLECT(SignalListener, category, signal)

    virtual void ConnectReceiver();
    virtual void DisconnectReceiver();
    virtual void ProcessSignal(const Signal& signal) = 0;

    void OnEnabled() override { ConnectReceiver(); }
    void OnDisabled() override { DisconnectReceiver(); }
};

} // namespace engine
