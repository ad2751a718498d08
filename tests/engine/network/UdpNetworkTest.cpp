/*
 * Tests the UDP transport over real sockets on this machine. Loopback moves datagrams from client
 * to relay to server and back, and collects what arrives at either end, while each test waits for
 * a condition instead of a fixed time. The relay can drop datagrams and keeps a copy of what it
 * reads, which shows what an onlooker would see. The later tests cover floods of requests, the
 * choice of whom to believe, and whole networked objects carried over this transport.
 */
#include "engine/network/UdpNetwork.h"
#include "tests/engine/network/NetworkRig.h"
#include "tests/engine/network/UdpRelay.h"

#include <deque>
#include <enet/enet.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

using namespace engine;

namespace {

using Kind = Transport::Arrival::Kind;

/// A server and a client on loopback, and between them a relay that keeps every datagram. The client sends its token as
/// soon as it is connected. Sockets read the real clock, so this waits, for milliseconds.
struct Loopback : CaughtLog {
    static constexpr std::string_view token = "token-of-the-account";

    explicit Loopback(const ListenOptions& options = {}) : server(UdpNetwork().Listen(options)) {}

    void Connect(const std::string& fingerprint, const std::string& host = "127.0.0.1") {
        // Without this, a Disconnected from an earlier attempt would look like the end of the new
        // one.
        atClient.clear();
        client = UdpNetwork().Connect({host, relay.Port(), fingerprint});
    }

    // Gives up after 20,000 rounds, which with their sleeps last at least ten seconds. `isDone` is
    // called once more for the result, so one that has side effects must bear an extra call.
    bool RunUntil(const std::function<bool()>& isDone) {
        for (int round = 0; round < 20'000 && !isDone(); ++round) {
            for (Transport::Arrival& arrival : client->Receive()) {
                if (arrival.kind == Kind::Connected) client->Send(ConnectionId::Server, Lane::Calls, token);
                atClient.push_back(std::move(arrival));
            }
            client->Flush();
            // Forwarding once after each side's Flush lets a request reach the server and its
            // answer go back within one round.
            relay.Forward();
            std::ranges::move(server->Receive(), std::back_inserter(atServer));
            server->Flush();
            relay.Forward();
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return isDone();
    }
    bool HasClientStopped() const { return !atClient.empty() && atClient.back().kind == Kind::Disconnected; }
    /// Runs until the attempt has failed or the server has the token.
    bool ServerGetsToken() {
        // The server's first two arrivals are the connection and the token, so this needs a server
        // that has heard from nobody before. A timeout fails here, so a false result means a
        // refusal.
        EXPECT_TRUE(RunUntil([&] { return HasClientStopped() || atServer.size() == 2; }));
        return atServer.size() == 2 && atServer[1].bytes == token;
    }

    /// What a client with that key says first. The server must not hear it from here: its answer could reach the next
    /// client, which takes that for a refusal.
    std::string RequestOf(const std::string& fingerprint) {
        Connect(fingerprint);
        // A broken relay passes nothing on but still records it, which is all that is needed here.
        relay.isBroken = true;
        for (relay.overheard.clear(); relay.overheard.empty(); relay.Forward()) {
            client->Receive();
            client->Flush();
        }
        relay.isBroken = false;
        return relay.overheard;
    }

    std::unique_ptr<Transport> server;
    // Needs the server's port, so it has to be declared after `server`.
    UdpRelay relay{server->Address().port};
    std::unique_ptr<Transport> client; // ends before the relay, whose port another test may get
    std::vector<Transport::Arrival> atServer, atClient;
};

/// Ask for connections from an address each, and never confirm one.
struct Strangers {
    Strangers(const Loopback& line, int count) {
        // The number becomes the last part of the address, so `count` can't go beyond 255.
        for (int i = 1; i <= count; ++i)
            addresses.emplace_back(line.server->Address().port, fmt::format("127.0.1.{}", i).c_str());
    }
    void Send(std::string_view request) {
        for (UdpRelay& address : addresses) address.SendToServer(request);
    }

    // A deque can grow without moving the relays that it already has.
    std::deque<UdpRelay> addresses;
};

/// A self-signed certificate for "localhost" and its key.
ListenOptions WriteCertificate(const std::filesystem::path& folder) {
    ListenOptions options{.certificateFile = folder / "certificate.pem", .privateKeyFile = folder / "key.pem"};
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    // Valid from a minute ago until an hour from now.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    // This pointer belongs to the certificate, so the entry added below goes straight into it. The
    // same name as issuer makes it self-signed.
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const std::uint8_t*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    X509_set_pubkey(certificate.get(), key.get());
    // The signature covers the fields set above, so it has to come last.
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    using File = std::unique_ptr<BIO, decltype(&BIO_free)>;
    // The temporary File is closed at the end of the statement, so the certificate is fully
    // written before the function returns.
    PEM_write_bio_X509(File(BIO_new_file(options.certificateFile.c_str(), "w"), BIO_free).get(), certificate.get());
    PEM_write_bio_PrivateKey(File(BIO_new_file(options.privateKeyFile.c_str(), "w"), BIO_free).get(), key.get(),
                             nullptr, nullptr, 0, nullptr, nullptr);
    return options;
}

TEST(UdpNetwork, CarriesBothLanesUnreadablyAndClosesAfterTheLastWords) {
    Loopback line;
    line.Connect(line.server->Address().fingerprint);
    ASSERT_TRUE(line.ServerGetsToken());
    ConnectionId client = line.atServer[0].from;

    line.server->Send(client, Lane::Poses, "where-everybody-stands");
    ASSERT_TRUE(line.RunUntil([&] { return line.atClient.size() == 2; }));
    EXPECT_EQ(line.atClient[1].bytes, "where-everybody-stands");
    EXPECT_EQ(line.atClient[1].lane, Lane::Poses);

    // More than one UDP datagram can hold, so it has to be split and put together again.
    std::string snapshot(100'000, 's');
    line.server->Send(client, Lane::Calls, snapshot);
    line.server->Send(client, Lane::Calls, "last-words");
    EXPECT_GT(line.server->Backlog(client), snapshot.size());
    // Closing with all this still queued must not cut it off.
    line.server->Close(client);
    ASSERT_TRUE(line.RunUntil([&] { return line.HasClientStopped() && !line.server->IsClosing(); }));
    // Connected, the pose, the snapshot, the last words and Disconnected.
    ASSERT_EQ(line.atClient.size(), 5u);
    // A plain comparison keeps 100,000 letters out of the output when it fails.
    EXPECT_TRUE(line.atClient[2].bytes == snapshot);
    EXPECT_EQ(line.atClient[3].bytes, "last-words");

    // Proves that the relay did record the traffic; otherwise finding no secret in it would mean
    // nothing.
    EXPECT_GT(line.relay.overheard.size(), snapshot.size());
    for (std::string_view secret : {Loopback::token, {"everybody"}, {"ssssssss"}}) {
        EXPECT_EQ(line.relay.overheard.find(secret), std::string::npos) << secret;
    }
}

TEST(UdpNetwork, LostCallsComeLateButInOrderAndLostPosesNever) {
    Loopback line;
    line.Connect(line.server->Address().fingerprint);
    ASSERT_TRUE(line.ServerGetsToken());
    line.relay.losesOneIn = 7;
    constexpr int frames = 200;
    std::string sent;
    int frame = 0;
    auto heard = [&](Lane lane) {
        std::string bytes;
        for (const Transport::Arrival& arrival : line.atClient) bytes += arrival.lane == lane ? arrival.bytes : "";
        return bytes;
    };
    // The condition is also the loop: each of its first 200 calls sends one call and one pose, and
    // after that it waits until the calls are complete.
    EXPECT_TRUE(line.RunUntil([&] {
        if (++frame > frames) return heard(Lane::Calls).size() >= sent.size();
        sent += std::to_string(frame);
        line.server->Send(line.atServer[0].from, Lane::Calls, std::to_string(frame));
        line.server->Send(line.atServer[0].from, Lane::Poses, "p");
        return false;
    }));
    // The numbers 1 to 200 in a row make 492 characters, so a lost, doubled or swapped call would
    // show.
    EXPECT_EQ(heard(Lane::Calls), sent);
    // With one in seven lost, about 171 of the 200 poses should arrive. All 200 would mean that
    // lost ones are sent again.
    EXPECT_GT(std::ssize(heard(Lane::Poses)), frames / 2);
    EXPECT_LT(std::ssize(heard(Lane::Poses)), frames);
}

TEST(UdpNetwork, WhoNeverConfirmsAConnectionKeepsNobodyOut) {
    Loopback line;
    const std::string request = line.RequestOf(line.server->Address().fingerprint);
    // The strangers' sockets close at the end of this statement, but their requests already wait
    // at the server's socket.
    Strangers(line, Transport::mostConnections).Send(request);
    line.server->Receive();
    line.server->Flush();
    // Moving the clock saves the test a real wait, and the Flush after it lets the server act on
    // the time that has gone by.
    enet_time_set(enet_time_get() + 1100); // ENet's own clock, in milliseconds
    line.server->Flush();
    line.Connect(line.server->Address().fingerprint);
    EXPECT_TRUE(line.ServerGetsToken());
}

TEST(UdpNetwork, AThrongThatDoesNotKnowTheKeyKeepsNobodyOutWhoDoes) {
    Loopback line;
    const std::string request = line.RequestOf(std::string(64, 'a'));
    // Unlike the strangers above, these keep their sockets open for the whole test, as they ask
    // more than once.
    Strangers throng(line, 60);
    throng.Send(request);
    line.server->Receive();
    line.Connect(line.server->Address().fingerprint);
    int rounds = 0;
    auto hasToken = [&] {
        // The throng asks again every 500 rounds, so at most about four times a second, while the
        // client is still connecting.
        if (++rounds % 500 == 0) throng.Send(request);
        return line.atServer.size() == 2;
    };
    EXPECT_TRUE(line.RunUntil(hasToken));
}

TEST(UdpNetwork, AServerWithAnotherKeyNeverGetsTheToken) {
    Loopback line;
    // The other listener lends only its fingerprint and ends with this statement. The client still
    // reaches the server of `line`.
    line.Connect(UdpNetwork().Listen({})->Address().fingerprint);
    EXPECT_FALSE(line.ServerGetsToken());
    // The one arrival is the Disconnected. The token goes out on Connected, which never came.
    EXPECT_EQ(line.atClient.size(), 1u);
}

TEST(UdpNetwork, WithoutAFingerprintTheServerNeedsATrustedCertificateForItsName) {
    TestFolder folder, otherFolder;
    ListenOptions trusted = WriteCertificate(folder.path);
    auto getsToken = [](const ListenOptions& options, const char* host) {
        Loopback line(options);
        line.Connect("", host);
        return line.ServerGetsToken();
    };
    // OpenSSL takes its default trusted certificates from the file named here. The variable holds
    // for the whole process, so it is removed at the end.
    setenv("SSL_CERT_FILE", trusted.certificateFile.c_str(), true);
    EXPECT_TRUE(getsToken(trusted, "localhost"));
    // The certificate is trusted but made out to "localhost", not to this address.
    EXPECT_FALSE(getsToken(trusted, "127.0.0.1"));
    // The name is right, but this other certificate isn't in the trusted file.
    EXPECT_FALSE(getsToken(WriteCertificate(otherFolder.path), "localhost"));
    unsetenv("SSL_CERT_FILE");
}

TEST(UdpNetwork, AClientThatSendsTooMuchAtOnceIsEnded) {
    // One case is large, the other is many: 1000 packets of one byte are far less data than 70,000
    // bytes, so it must be their number that ends the client.
    for (auto [packets, size] : {std::pair{1, 70'000}, {1000, 1}}) {
        Loopback line;
        line.Connect(line.server->Address().fingerprint);
        ASSERT_TRUE(line.ServerGetsToken());
        for (int i = 0; i < packets; ++i) line.client->Send(ConnectionId::Server, Lane::Calls, std::string(size, 'x'));
        EXPECT_TRUE(line.RunUntil([&] { return line.atServer.back().kind == Kind::Disconnected; })) << packets;
    }
}

TEST(UdpNetwork, CarriesObjectsAndBringsAClientBack) {
    nettest::NetworkRig rig;
    // The apps' time is virtual but the sockets need real time, hence the sleep between frames.
    auto runUntil = [&](auto isDone) {
        for (int frame = 0; frame < 20'000 && !isDone(); ++frame) {
            rig.Run(1);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return isDone();
    };
    network->StopServer();
    network->Use(std::make_shared<UdpNetwork>());
    network->StartServer();
    ServerAddress server = network->ListeningAt();
    for (int i = 0; i < 120; ++i) rig.SpawnCart().velocity = {0.1f, 0, 0}; // more poses than one packet takes
    rig.AddApp();
    // Replaces the in-memory network that AddApp has just set for the new app.
    network->Use(std::make_shared<UdpNetwork>());
    for (int visit = 0; visit < 2; ++visit) {
        network->StartClient(server);
        // Empty at the first visit. At the second it is the copy left from the first, which must
        // go before the new one counts.
        Ref<nettest::Cart> former = rig.CartOn(1);
        ASSERT_TRUE(runUntil([&] { return !former && rig.CartOn(1); }));
        // The last of the 120, so it exists only once the whole crowd has arrived.
        nettest::Cart& last = *rig.All<nettest::Cart>(1).at(119);
        float start = last.GetTransform().Position().x;
        last.ServerRpcGreet(network->Self());
        EXPECT_TRUE(runUntil([&] { return last.heard == "start hello " && last.GetTransform().Position().x > start; }));
        network->StopClient();
        // Self() is read before On switches to the server, where `network` is another one. The
        // next visit begins once the server has noticed that the client left.
        EXPECT_TRUE(runUntil([&] { return !rig.On(0, [id = network->Self()] { return network->IsConnected(id); }); }));
    }
    EXPECT_EQ(rig.log, "");
}

TEST(UdpNetwork, ATakenPortOrAMissingKeyIsAnError) {
    auto first = UdpNetwork().Listen({});
    // `first` is still alive and holds the port.
    EXPECT_THROW(UdpNetwork().Listen({.port = first->Address().port}), std::runtime_error);
    EXPECT_THROW(UdpNetwork().Listen({.certificateFile = "none.pem", .privateKeyFile = "none.pem"}),
                 std::runtime_error);
}

} // namespace
