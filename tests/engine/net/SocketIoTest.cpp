/*
 * Plays a Socket.IO server against the real client and checks what the client sends and what its
 * listeners hear. Hearer connects the client to the rig and gathers all events in one string, so a
 * single comparison checks their content and their order. Most tests take the client's requests
 * and answer them first, while no frame runs, and then call Hear, which runs frames until enough
 * has been heard.
 */
#include "engine/net/SocketIoClient.h"
#include "tests/engine/net/SocketIoRig.h"

#include <future>

using namespace engine;

namespace {

/// A client that notes what its listeners hear: "+" and "-" for the connection, and the arguments of "news".
struct Hearer : SocketIoRig, Watched {
    // Whatever options a test gives, the url and the first retry delay are replaced here; one
    // millisecond lets tests of reconnecting go on at once. The listeners are added before Connect
    // so that they miss nothing.
    explicit Hearer(SocketIoOptions options = {}, bool virtualTime = false) : SocketIoRig(virtualTime) {
        options.url = url;
        options.firstRetryDelay = 0.001;
        client = std::make_unique<SocketIoClient>(options);
        client->onConnected.Add(this, [this] { heard += "+"; });
        client->onDisconnected.Add(this, [this] { heard += "-"; });
        client->On("news").Add(this, [this](const Json& arguments) { heard += arguments.Dump(); });
        client->Connect();
    }

    // Waits for the length and not for the text, so a wrong event shows up in the comparison
    // instead of as a timeout. The string is never cleared: all must hold everything since the
    // start.
    void Hear(const std::string& all) {
        RunUntil([&] { return heard.size() >= all.size(); });
        EXPECT_EQ(heard, all);
    }
    // Plays the server's part up to an open connection: the handshake, the client's "40" to join
    // and the "40{}" that lets it in. The bare "40" fits a client without auth; with one, the JSON
    // would follow it.
    Line& AdmitSocket(int pingTimeout = 20'000) {
        Line& socket = NextSocket();
        socket.Accept();
        socket.Send(Handshake("", pingTimeout));
        EXPECT_EQ(socket.NextPacket(), "40");
        socket.Send("40{}");
        return socket;
    }

    std::unique_ptr<SocketIoClient> client;
    std::string heard;
};

const SocketIoOptions onlyWebSocket{.transport = SocketIoOptions::Transport::WebSocket};

TEST(WebSocket, AnswersTheKeyOfTheStandardsExample) {
    EXPECT_EQ(WebSocketFrames::AcceptFor("dGhlIHNhbXBsZSBub25jZQ=="), "s3pPLMBiTxaQ9kYGzzhZRbK+xOo=");
}

TEST(SocketIo, PollsFirstAndLosesNothingWhenItUpgrades) {
    Hearer rig({.headers = {{"clientId", "game"}}, .auth = Json::Object({{"token", "t"}})});
    rig.NextPoll().Answer(rig.Handshake(R"("websocket")"));
    EXPECT_EQ(rig.NextPost(), R"(40{"token":"t"})");
    // The separator is a literal of its own because a hex escape takes in all hex digits that
    // follow: "\x1e42" would be one character. The event without a listener and the broken JSON
    // must not disturb what comes after them.
    rig.NextPoll().Answer("40{}\x1e"
                          R"(42["news",1,"a"])"
                          "\x1e"
                          R"(42["other"])"
                          "\x1e"
                          "42[broken");
    // Held unanswered, so that the upgrade meets a poll that is still open.
    auto& lastPoll = rig.NextPoll();

    auto& socket = rig.NextSocket();
    socket.Accept();
    EXPECT_EQ(socket.NextPacket(), "2probe");
    socket.Send("3probe");
    // Sending "5" now would abandon the open poll, and with it the event that the next line
    // delivers through it.
    EXPECT_FALSE(rig.HasInput(socket.socket, 50)) << "upgrades before the last poll has ended";
    lastPoll.Answer(R"(42["news",2])");
    EXPECT_EQ(socket.NextPacket(), "5");
    socket.Send(R"(42["news",3])");
    socket.Send("2");
    EXPECT_EQ(socket.NextPacket(), "3");
    rig.Hear(R"(+[1,"a"][2][3])");
    for (const auto& line : rig.lines) EXPECT_EQ(line.Header("clientId"), "game");

    rig.client->Disconnect();
    EXPECT_EQ(socket.NextPacket(), "41");
    EXPECT_TRUE(rig.heard.ends_with("-"));
}

TEST(SocketIo, KeepsPollingWhenTheUpgradeFails) {
    Hearer rig;
    rig.NextPoll().Answer(rig.Handshake(R"("websocket")"));
    // The POST may well arrive before this request; NextRequest then keeps it for the NextPost
    // below.
    rig.NextSocket().Answer("", 400);
    rig.NextPost();
    rig.NextPoll().Answer("40{}\x1e"
                          "2");
    EXPECT_EQ(rig.NextPost(), "3");
    rig.NextPoll().Answer(R"(42["news"])");
    rig.Hear("+[]");
}

// Four messages of half the largest size make a body of about twice that size: the limit holds for
// a message, not for a whole poll.
TEST(SocketIo, OnePollBringsAllThatHasWaited) {
    Hearer rig;
    rig.NextPoll().Answer(rig.Handshake());
    rig.NextPost();
    std::string waiting = "40{}", heard = "+";
    for (int message = 0; message < 4; ++message) {
        const std::string text(WebSocketFrames::largestMessage / 2, 'a');
        waiting += fmt::format("\x1e"
                               R"(42["news","{}"])",
                               text);
        heard += fmt::format(R"(["{}"])", text);
    }
    rig.NextPoll().Answer(waiting);
    rig.Hear(heard);
}

TEST(SocketIo, TellsThatItsLoginIsRefused) {
    Hearer rig;
    rig.client->onRefused.Add(&rig, [&] { rig.heard += "?"; });
    rig.NextPoll().Answer("", 503);
    rig.NextPoll().Answer("", 401);
    rig.NextPoll().Answer(rig.Handshake()); // it goes on trying
    rig.NextPost();
    rig.NextPoll().Answer("44{}");
    // Three answers turn the client away, but the 503 is no refusal of the login: the two marks
    // stand for the 401 and the "44".
    rig.Hear("??");
}

TEST(SocketIo, ComesBackAfterEveryKindOfLoss) {
    Hearer rig(onlyWebSocket);
    rig.NextSocket().Answer("", 503);
    rig.AdmitSocket().Cut();
    rig.AdmitSocket().Send("1");
    rig.AdmitSocket().Send(std::string(WebSocketFrames::largestMessage + 1, '4'));
    rig.AdmitSocket(1); // and falls silent
    rig.AdmitSocket();
    // The 503 comes before any connection and leaves no mark. The four losses after it give "+-"
    // each, and the last admission the final "+".
    rig.Hear("+-+-+-+-+");
}

TEST(SocketIo, StaysAwayWhenItIsSentAwayUntilItIsToldToConnect) {
    Hearer rig(onlyWebSocket);
    auto& socket = rig.AdmitSocket();
    socket.Send("41");
    socket.Cut();
    rig.Hear("+-");
    rig.client->Connect();
    auto& refused = rig.NextSocket();
    refused.Accept();
    refused.Send(rig.Handshake());
    refused.Send(R"(44{"message":"who?"})");
    // With a first retry delay of one millisecond, a client that still tried would show up on the
    // listener well within 250.
    EXPECT_FALSE(rig.HasInput(rig.listener, 250));
}

TEST(SocketIo, OnVirtualTimeTheNextFrameHearsWhatHasArrived) {
    Hearer rig(onlyWebSocket, true);
    // A single frame must bring the "+", which takes several exchanges with the server, so the
    // server's part runs on a second thread while this one is inside RunFrame.
    auto admitting = std::async(std::launch::async, [&] { return &rig.AdmitSocket(); });
    rig.app.GetLoop().RunFrame(0.1);
    EXPECT_EQ(rig.heard, "+");

    auto& socket = *admitting.get();
    for (int message = 0; message < 20; ++message) {
        socket.Send(fmt::format(R"(42["news",{}])", message));
        rig.app.GetLoop().RunFrame(0.1);
        EXPECT_TRUE(rig.heard.ends_with(fmt::format("[{}]", message)));
    }

    // The listener destroys the client in the middle of its own event; the message sent after it
    // must reach nobody.
    rig.client->On("end").Add(&rig, [&](const Json&) { rig.client.reset(); });
    socket.Send(R"(42["end"])");
    socket.Send(R"(42["news","late"])");
    rig.app.GetLoop().RunFrame(0.1);
    EXPECT_TRUE(rig.heard.ends_with("[19]"));
}

} // namespace
