#include "engine/screens/Signals.h"

#include "engine/core/App.h"

#include <map>

namespace engine {
namespace {

using StreamName = std::pair<std::string, std::string>;
const PerApp<std::map<StreamName, Event<const Signal&>>> streams;

} // namespace

Event<const Signal&>& Signals::Stream(std::string_view category, std::string_view name) {
    return (*streams)[StreamName(category, name)];
}

void Signals::Send(std::string_view category, std::string_view name, std::any value) {
    Stream(category, name).Post({std::string(category), std::string(name), std::move(value)});
}

void SignalListener::ConnectReceiver() {
    Signals::Stream(category, signal).Add(this, &SignalListener::ProcessSignal);
}

void SignalListener::DisconnectReceiver() {
    Signals::Stream(category, signal).Remove(this, &SignalListener::ProcessSignal);
}

} // namespace engine
