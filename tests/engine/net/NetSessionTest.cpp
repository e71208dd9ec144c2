/*
 * Runs hosts and clients against each other over real sockets and checks what reaches whom, who is
 * dropped, and that damaged bytes harm nobody else. Sessions talk through their handlers, while a
 * RawPeer stands in for either side and says bytes built by hand. As sockets take their own time,
 * tests wait for a condition and not for a number of frames. The last part adds NetTransform and
 * measures how evenly a client's copy follows the host's unit. Sessions in one process share the
 * world, apart from one test that forks.
 */
#include "engine/net/NetSession.h"

#include <sys/wait.h>
#include <zlib.h>

#include <csignal>
#include <random>

#include "Peers.h"
#include "RawPeer.h"
#include "engine/net/NetTransform.h"
#include "engine/net/TcpLinks.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;

// The length is given because the second byte is zero and would otherwise end the string.
const std::string kReady("\x02\0", 2);

// Frames bytes as TcpLinks does, so that a RawPeer can say them without a session behind it.
std::string Message(const std::string& bytes) {
    std::string framed;
    TcpLinks::AppendMessage(framed, bytes);
    return framed;
}

struct Question {
    // Optional, so that no text and an empty text stay different on the wire.
    std::optional<std::string> text;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(text);
    }
};
struct Reply {
    std::string bytes;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(bytes);
    }
};

/// Answers questions with a text that is longer by the connection's id.
struct Host : Trackable {
    NetSession& session;
    explicit Host(NetSession& s) : session(s) { session.HandleOnServer<Question>(this, &Host::OnQuestion); }
    void OnQuestion(NetConnection& connection, const Question& question) {
        // The host's own connection has id 0 and gets its text back unchanged, the first guest has
        // id 1 and gets one '!'.
        session.SendTo(connection, Reply{question.text.value_or("null") + std::string(connection.Id(), '!')});
    }
};

// Collects answers and relayed bytes in one list, so that tests can check their order as well. The
// handler's result matters on the host: false for "lie" keeps those bytes from going on to the
// other clients.
struct Listener : Trackable {
    Lines heard;
    explicit Listener(NetSession& session) {
        session.HandleOnClient<Reply>(this, &Listener::OnAnswer);
        session.SetRelayHandler(
            [this](NetConnection* sender, uint8_t route, uint32_t target, const std::string& bytes) {
                // A sender is given only where bytes from a guest arrive at the host, so clients'
                // lines lack the prefix.
                heard.push_back(fmt::format("{}{}/{}: {}", sender ? "from a guest " : "", route, target, bytes));
                return bytes != "lie";
            });
    }
    void OnAnswer(const Reply& answer) { heard.push_back(answer.bytes); }
};

TEST(NetSession, MessagesAreAnsweredToTheAskingConnectionReadyOrNot) {
    Peers peers;
    NetSession client;
    Host host(peers.host);
    Listener hosts(peers.host), clients(client);
    peers.host.SendToServer(Question{"me"});
    peers.Join(client, false);
    client.SendToServer(Question{std::nullopt});
    client.SendToServer(Question{""});
    client.SendToServer(Question{std::string(60'000, 'x')});
    peers.Pass({&client});
    EXPECT_EQ(hosts.heard, Lines{"me"});
    EXPECT_EQ(clients.heard, (Lines{"null!", "!", std::string(60'000, 'x') + "!"}));

    peers.host.SendToAll(Reply{"all"});
    peers.Pass({&client});
    // The host listens as a client too, so what goes to all also comes back to itself.
    EXPECT_EQ(hosts.heard.back() + clients.heard.back(), "allall");
    // The round trip is 0 until it has been measured. Connection 0 is the host's own, so the guest
    // is number 1.
    peers.Until({&client}, [&] { return client.RoundTrip() > 0 && peers.host.Connections()[1]->RoundTrip() > 0; });
    EXPECT_LT(client.RoundTrip(), 1);
}

TEST(NetSession, RelayedBytesReachEverybodyElseWhenTheHostLetsThem) {
    Peers peers;
    NetSession first, second;
    Listener hosts(peers.host), firsts(first), seconds(second);
    EXPECT_FALSE(peers.host.HasRemoteClients());
    peers.Join(first, false);
    peers.Join(second, false);
    EXPECT_TRUE(peers.host.HasRemoteClients());
    first.Relay(11, 7, "hit");
    // The host hears this one and refuses it, so it shows up in its list but not in the second
    // client's. The sender gets neither of its own back.
    first.Relay(11, 7, "lie");
    peers.Pass({&first, &second});
    // The highest target and no bytes at all, to check both extremes. What the host relays itself
    // it doesn't hear.
    peers.host.Relay(12, ~0u, "");
    peers.Pass({&first, &second});
    EXPECT_EQ(hosts.heard, (Lines{"from a guest 11/7: hit", "from a guest 11/7: lie"}));
    EXPECT_EQ(firsts.heard, (Lines{"12/4294967295: "}));
    EXPECT_EQ(seconds.heard, (Lines{"11/7: hit", "12/4294967295: "}));
}

TEST(NetSession, WhoLeavesIsReportedBeforeItsObjectsGo) {
    Peers peers;
    NetSession leaving, staying;
    peers.Join(leaving);
    peers.Join(staying);
    Ref<Node> player = Instantiate("Unit");
    peers.host.SetPlayer(*peers.host.FindConnection(1), *player);
    uint32_t id = player->Get<NetUnit>()->NetId();
    peers.Pass({&staying});
    EXPECT_TRUE(staying.FindObject(id));

    std::string left;
    // Reads the player's name inside the callback, which works only if the player still exists at
    // that moment.
    peers.host.onClientDisconnected.Add(Callback<NetConnection&>::Unowned([&](NetConnection& connection) {
        left = fmt::format("{} with {}", connection.Id(), connection.Player()->Name());
    }));
    leaving.Stop();
    // Left are the host's own connection and the one that stays.
    peers.Until({&staying}, [&] { return peers.host.Connections().size() == 2; });
    EXPECT_EQ(left, "1 with Unit");
    peers.Pass({&staying});
    // The reference turns null once the player has been destroyed, and the other client has to
    // lose its copy as well.
    EXPECT_FALSE(player);
    EXPECT_FALSE(staying.FindObject(id));

    bool isLost = false;
    staying.onDisconnected.Add(Callback<>::Unowned([&] { isLost = true; }));
    peers.host.Stop();
    peers.Until({&staying}, [&] { return isLost; });
    EXPECT_FALSE(staying.IsConnected());
}

TEST(NetSession, TakenPortsAndMissingServersAreNoDisaster) {
    Peers peers;
    NetSession second, client(NetSettings{.protocol = "nobody's"});
    uint16_t port = peers.host.OpenToOthers(47100).value();
    second.StartHost();
    // The port is taken by the first host, so a higher one is found.
    EXPECT_GT(second.OpenToOthers(port).value(), port);
    // Remembered before Stop, as a port where nobody listens any more.
    uint16_t closed = second.Port();
    second.Stop();
    std::array<NetSession, 25> crowd;
    // All of them ask for the same port and stay open together, so each has to get past those
    // before it.
    for (NetSession& each : crowd) {
        each.StartHost();
        EXPECT_TRUE(each.OpenToOthers(port));
    }

    bool hasFailed = false;
    client.onDisconnected.Add(Callback<>::Unowned([&] { hasFailed = true; }));
    client.StartClient("127.0.0.1", closed);
    peers.Until({&client}, [&] { return hasFailed; });

    NetSession stranger(NetSettings{.protocol = "another game"});
    hasFailed = false;
    stranger.onDisconnected.Add(Callback<>::Unowned([&] { hasFailed = true; }));
    stranger.StartClient("localhost", port);
    peers.Until({&stranger}, [&] { return hasFailed; });
    // A refusal for another protocol can be told from a server that isn't there. The host keeps
    // only its own connection.
    EXPECT_TRUE(stranger.IsOtherProtocol());
    EXPECT_EQ(peers.host.Connections().size(), 1u);
}

TEST(NetSession, HandlersMayEndTheSession) {
    Peers peers;
    Trackable owner;
    peers.host.HandleOnServer<Question>(&owner, [&](NetConnection&, const Question&) { peers.host.StartHost(); });
    // Two in a row, so that the first handler has already restarted the session when the second
    // question's turn comes.
    peers.host.SendToServer(Question{});
    peers.host.SendToServer(Question{});
    peers.Frame({});
    EXPECT_TRUE(peers.host.IsConnected());
    peers.host.HandleOnServer<Question>(&owner, [&](NetConnection&, const Question&) { peers.host.Stop(); });
    peers.host.SendToServer(Question{});
    peers.Frame({});
    EXPECT_FALSE(peers.host.IsServer());
}

TEST(NetSession, PeersThatTalkNonsenseAreDroppedAndDisturbNobody) {
    // The time-out ends the peers that fall silent, and the limit on messages is a tenth of what
    // the flood below sends.
    Peers peers(NetSettings{.timeOut = 3, .mostMessagesASecond = 500});
    NetSession client;
    peers.Join(client);
    NetUnit& unit = peers.SpawnUnit();
    LogCapture log;

    int greeted = 0;
    peers.host.onClientConnected.Add(Callback<NetConnection&>::Unowned([&](NetConnection&) { ++greeted; }));
    struct {
        const char* what;
        // Only peers that greet are reported as connected, so only for them does the test wait for
        // the report.
        bool greets;
        std::string bytes;
    } cases[] = {
        {"another language", false, "GET / HTTP/1.1\r\n\r\n"},
        {"silence", false, ""},
        {"a length without end", true, std::string(20, '\xFF')},
        {"a huge message", true, "\xFF\xFF\xFF\x7F"},
        {"an empty message", true, std::string(1, '\0')},
        {"half a message and silence", true, Message("\x08 a message that ends here").substr(0, 9)},
        {"a flood", true,
         [&] {
             std::string flood;
             for (int i = 0; i < 5000; ++i) flood += Message(kReady);
             return flood;
         }()},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        RawPeer raw = RawPeer::ConnectTo(peers.port);
        if (each.greets) raw.Greet();
        raw.Say(each.bytes);
        // The exchange reads the count and sets it back to 0, ready for the next case.
        if (each.greets) peers.Until({&client}, [&] { return std::exchange(greeted, 0) == 1; });
        // Two are left when the peer is gone: the host's own connection and the honest client.
        peers.Until({&client}, [&] { return peers.host.Connections().size() == 2; });
        // After each bad peer the honest client must still receive changes, so every case gives it
        // a new value to wait for.
        unit.health = unit.health + 1;
        peers.Pass({&client});
        EXPECT_EQ(Peers::CopyOf(unit, client)->health, unit.health);
    }
}

TEST(NetSession, OneMachineCannotTakeAllPlaces) {
    struct Knock {};
    Peers peers({.mostConnections = 3});
    Trackable owner;
    std::vector<bool> answers;
    peers.host.HandleOnServer<Knock>(
        &owner, [&](NetConnection& connection, const Knock&) { answers.push_back(peers.host.Admit(connection)); });
    peers.host.SetDoorQuestion<Knock>();
    const uint16_t port = peers.host.OpenToOthers(47000).value();
    WireWriter question;
    // Built by hand like the other raw messages here: the byte 8, then the number of the type,
    // then its fields, of which a Knock has none.
    question(uint8_t{8}, NetSession::NumberOf<Knock>());

    // Three places. The first machine takes them all and its fourth guest is refused. The second
    // machine gets one of them, but not two, and the third machine gets another. Now each of the
    // three has one place, so a fourth machine finds nothing to take.
    const std::pair<int, bool> comers[] = {{0, true}, {0, true},  {0, true}, {0, false},
                                           {1, true}, {1, false}, {2, true}, {3, false}};
    std::vector<RawPeer> guests;
    for (const auto& [machine, isAdmitted] : comers) {
        SCOPED_TRACE(guests.size());
        guests.push_back(RawPeer::ConnectTo(port, machine));
        guests.back().Greet();
        guests.back().Say(Message(question.Data()));
        peers.Until({}, [&] { return answers.size() == guests.size(); });
        EXPECT_EQ(answers.back(), isAdmitted);
        // Three guests and the host's own connection.
        peers.Until({}, [&] { return peers.host.Connections().size() <= 4; });
    }
    // A guest that is sent away sees an orderly end and not a broken line.
    EXPECT_FALSE(guests[2].IsBroken()) << "sent away for the one from the second machine";
}

TEST(NetSession, AMessageThatCannotBeReadIsMissedAlone) {
    Peers peers;
    NetSession client;
    Listener clients(client);
    Host host(peers.host);
    peers.Join(client);
    NetUnit& unit = peers.SpawnUnit();
    LogCapture log;
    // The copy must get 0 for the number that can't be sent and keep its neighbours: (1, 0, 3).
    unit.place = Vec3(1, NAN, 3);
    Node& lost = *Instantiate("Unit");
    // Here the bad number is in the position at the moment of spawning, and the object must still
    // come into being at the client.
    lost.SetPosition({INFINITY, 0, 0});
    peers.host.Spawn(lost);
    peers.Pass({&client});
    ASSERT_TRUE(client.IsConnected());
    EXPECT_EQ(Peers::CopyOf(unit, client)->place.Get(), Vec3(1, 0, 3));
    EXPECT_TRUE(Peers::CopyOf(*lost.Get<NetUnit>(), client));
    EXPECT_TRUE(log.Has("Unit: a number that isn't finite"));

    RawPeer raw = RawPeer::ConnectTo(peers.port);
    raw.Greet();
    peers.Until({&client}, [&] { return peers.host.Connections().size() == 3; });
    // The highest number there is, which no object here has.
    constexpr int64_t kFar = std::numeric_limits<int64_t>::max();
    WireWriter ofNobody;
    ofNobody(uint8_t{6}, kFar, std::string(), kFar, std::string());
    raw.Say(Message(ofNobody.Data()));
    Listener hosts(peers.host);
    for (int i = 0; i < 100; ++i) {
        // Framed correctly but not readable, so each should cost only itself and not the
        // connection.
        for (const char* nonsense : {"\x7F", "\x04\x01", "\x09\x01", "\x06\x01"}) raw.Say(Message(nonsense));
    }
    // Sent last on the same connection. It begins like one of the messages above but is complete,
    // so hearing it proves that the 400 before it were passed over.
    raw.Say(Message("\x09\x01\x07 sense"));
    peers.Until({&client}, [&] { return hosts.heard == Lines{"from a guest 1/7:  sense"}; });
    EXPECT_TRUE(log.Has("can't be read"));
    // Far fewer lines than unreadable messages, so repeated complaints have to be held back.
    EXPECT_LT(log.Lines().size(), 20u) << "nobody fills the host's log";
}

TEST(NetSession, WhoDoesNotListenIsDroppedAndKeepsNobodyWaiting) {
    // Six replies of 200,000 bytes waiting unpacked are more than this queue holds. The system's
    // socket buffers swallow some first, so the test asks only that it happens before the
    // thousandth.
    Peers peers(NetSettings{.longestQueue = 1024 * 1024});
    NetSession client;
    Listener listener(client);
    peers.Join(client);
    RawPeer deaf = RawPeer::ConnectTo(peers.port);
    deaf.Greet();
    peers.Until({&client}, [&] { return peers.host.Connections().size() == 3; });
    size_t sent = 0;
    while (peers.host.Connections().size() == 3 && sent < 1000) {
        peers.host.SendToAll(Reply{std::string(200'000, 'x')});
        ++sent;
        peers.Pass({&client});
        // The listening client has each reply by the end of the same pass, so it never waits for
        // the deaf one.
        ASSERT_EQ(listener.heard.size(), sent);
    }
    EXPECT_LT(sent, 1000u);
}

TEST(NetSession, WhoFellSilentFindsABrokenLineAndNoFarewell) {
    Peers peers(NetSettings{.timeOut = 0.5f});
    LogCapture log;
    const uint16_t port = peers.host.OpenToOthers(47500).value();
    RawPeer asleep = RawPeer::ConnectTo(port);
    asleep.Greet();
    peers.Until({}, [&] { return peers.host.Connections().size() == 2; });
    peers.Until({}, [&] { return peers.host.Connections().size() == 1; });
    // Timed out, it finds its line broken. The one below is connected when the host stops and sees
    // an orderly end, so a peer can tell the two apart.
    EXPECT_TRUE(asleep.IsBroken());

    RawPeer awake = RawPeer::ConnectTo(port);
    awake.Greet();
    peers.Until({}, [&] { return peers.host.Connections().size() == 2; });
    peers.host.Stop();
    EXPECT_FALSE(awake.IsBroken());
}

TEST(NetSession, LargeMessagesTakeFewBytesForWhoCanReadThemPacked) {
    Peers peers;
    peers.port = peers.host.OpenToOthers(47600).value();
    const RawPeer older = RawPeer::ConnectTo(peers.port), newer = RawPeer::ConnectTo(peers.port);
    older.Greet();
    newer.Greet();
    // The two guests differ only in the length of this message. The longer one marks a peer that
    // can read packed messages.
    older.Say(Message(std::string(1, 0)));
    newer.Say(Message(std::string(2, 0)));
    peers.Until({}, [&] { return peers.host.Connections().size() == 3; });
    // Takes away all that came so far, so that only the reply is counted below.
    older.Hear(200);
    newer.Hear(200);
    const std::string text(100'000, 'x');
    peers.host.SendToAll(Reply{text});
    peers.host.Send();
    // The older guest finds the text as it is among its bytes. The newer one gets the same 100,000
    // characters in less than a fiftieth of that, and the lower bound shows that it got something.
    EXPECT_NE(older.HearUntil(text).find(text), std::string::npos);
    const size_t size = newer.Hear(200).size();
    EXPECT_GT(size, 100u);
    EXPECT_LT(size, 2000u);
}

TEST(NetSession, WhatIsPackedIsReadFromHostsAloneAndOnlyWhenItIsWhatItSays) {
    // Packs bytes by hand: the byte 255, the size they claim to have when unpacked, then the
    // deflated data. The claim is a parameter so that the cases can lie about it.
    const auto packed = [](const std::string& bytes, size_t announced) {
        // First the most room that compress may need, afterwards the size it really used, to which
        // the result is cut below.
        uLongf size = compressBound(bytes.size());
        std::string deflated(size, 0);
        compress(reinterpret_cast<Bytef*>(deflated.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
                 bytes.size());
        WireWriter writer;
        writer(uint8_t{255}, announced);
        return writer.Take() + deflated.substr(0, size);
    };
    const auto reply = [](size_t size) {
        WireWriter writer;
        writer(uint8_t{8}, NetSession::NumberOf<Reply>(), Reply{std::string(size, 'x')});
        return writer.Take();
    };
    constexpr size_t kLargest = 1'000'000;
    // The text of the large one has as many bytes as a message may have, so with its head it is
    // over the limit.
    const std::string message = reply(5000), large = reply(kLargest), honest = packed(message, message.size());
    const struct {
        const char* what;
        std::string bytes;
        // False unless a case says otherwise, so only the first one may be read.
        bool isRead = false;
    } cases[] = {
        {"as it should be", honest, true},
        {"cut off", honest.substr(0, honest.size() - 8)},
        {"no size", honest.substr(0, 1)},
        {"less than announced", packed(message, message.size() + 1)},
        {"more than announced", packed(message + std::string(kLargest, 'x'), message.size())},
        {"more than a message may have", packed(large, large.size())},
        {"more than there is memory", packed(message, 0xFFFFFFFF)},
        {"packed twice", packed(honest, honest.size())},
        {"nothing", packed("", 0)},
    };
    Peers peers;
    const RawPeer server = RawPeer::Listen();
    LogCapture log;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // A new client for each case, as the one before has lost its connection.
        NetSession client({.largestMessage = kLargest});
        const Listener listener(client);
        bool isOver = false;
        client.onDisconnected.Add(Callback<>::Unowned([&] { isOver = true; }));
        client.StartClient("127.0.0.1", server.port);
        const RawPeer raw = server.Accept();
        raw.Greet();
        raw.Say(Message(each.bytes));
        // Ends the line after the message, so that the client is disconnected whether it could
        // read the message or not. That makes one condition to wait for in all cases.
        raw.Finish();
        peers.Until({&client}, [&] { return isOver; });
        EXPECT_EQ(listener.heard.size(), each.isRead ? 1u : 0u);
    }

    Trackable owner;
    int heard = 0;
    peers.host.HandleOnServer<Reply>(&owner, [&](NetConnection&, const Reply&) { ++heard; });
    const RawPeer guest = RawPeer::ConnectTo(peers.host.OpenToOthers(47600).value());
    guest.Greet();
    // The packed one goes first. Messages keep their order, so once the plain one is heard the
    // packed one has been dealt with, and a count of 1 means it was not read.
    guest.Say(Message(honest) + Message(message));
    peers.Until({}, [&] { return heard > 0; });
    EXPECT_EQ(heard, 1);
}

TEST(NetSession, AHostCanLeaveWhileSomebodyComes) {
    World world;
    NetSession host;
    // The guest connects just as the host stops, and many rounds give the two a chance to meet at
    // different moments.
    for (int i = 0; i < 100; ++i) {
        host.StartHost();
        RawPeer guest = RawPeer::ConnectTo(host.OpenToOthers(47500).value());
        host.Stop();  // comes back
    }
}

TEST(NetSession, NothingThatAServerSendsBreaksAClient) {
    Peers peers;
    peers.port = peers.host.OpenToOthers(47400).value();
    // Listens to an honest host first.
    RawPeer ear = RawPeer::ConnectTo(peers.port);
    // Kept, because the damaged recordings below need an intact greeting in front of them.
    std::string greeting = ear.Greet();
    ear.Say(Message(kReady));
    peers.Until({}, [&] { return peers.host.Connections().back()->IsReady(); });
    NetUnit& unit = peers.SpawnUnit();
    // From here to the frame the host does a bit of everything, so that the recording holds an
    // object, its lists and values, a call and relayed bytes.
    EXPECT_TRUE(unit.scores.Add("red", 1));
    unit.towers.Add("Archer");
    unit.health = 4;
    unit.shout("ow", 2);
    peers.host.Relay(1, 2, "bytes");
    unit.scores.Set("blue", 3);
    peers.Frame({});
    std::string honest = ear.Hear(200);
    ASSERT_GT(honest.size(), 100u);

    LogCapture log;
    // A fixed seed gives the same damage in every run, so a failure can be repeated.
    std::mt19937 random(3);
    RawPeer server = RawPeer::Listen();
    int survived = 0;
    for (int i = 0; i < 150; ++i) {
        std::string bytes = honest;
        // Counts down to and including 0, so one to four bytes are changed.
        for (int change = static_cast<int>(random() % 4); change >= 0; --change) {
            // Half of the new bytes can have any value, the others are 0 to 9, because small
            // numbers more often pass for a valid kind, count or length and get further into the
            // reading.
            bytes[random() % bytes.size()] = static_cast<char>(random() % 2 ? random() : random() % 10);
        }
        NetSession client;
        client.SetTemplates({"Unit"});
        client.StartClient("127.0.0.1", server.port);
        RawPeer raw = server.Accept();
        raw.Say(greeting + bytes);
        // Ends the line, so that a client which took all of it without complaint is disconnected
        // as well.
        raw.Finish();
        bool isOver = false;
        client.onDisconnected.Add(Callback<>::Unowned([&] { isOver = true; }));
        peers.Until({&client}, [&] { return isOver; });
        // Counts the runs that came as far as creating the unit. Without a minimum the test could
        // pass although all the damage was caught at the very start.
        survived += client.FindObject(unit.NetId()) != nullptr;
    }
    EXPECT_GT(survived, 20) << "most never got as far as the objects";
}

TEST(NetSession, NothingThatAnOwnerSendsBreaksTheHost) {
    Peers peers;
    peers.port = peers.host.OpenToOthers(47500).value();
    NetUnit* unit = nullptr;
    // Each guest gets a unit of its own when it connects, as only an owner may send changes.
    peers.host.onClientConnected.Add(Callback<NetConnection&>::Unowned(
        [&](NetConnection& connection) { unit = &peers.SpawnUnit(connection.Id()); }));
    Trackable owner;
    bool isHeard = false;
    peers.host.HandleOnServer<Question>(&owner, [&](NetConnection&, const Question&) { isHeard = true; });
    WireWriter question;
    // Follows each set of changes as a marker: when it is heard, the changes before it have been
    // read and the connection has outlived them.
    question(uint8_t{8}, detail::HashName("Question"), Question());
    LogCapture log;
    std::mt19937 random(5);
    int accepted = 0;
    for (int i = 0; i < 150; ++i) {
        unit = nullptr;
        RawPeer raw = RawPeer::ConnectTo(peers.port);
        raw.Greet();
        peers.Until({}, [&] { return unit != nullptr; });
        // Its first component's nick and towers, the latter with one more entry.
        std::string bytes(
            "\x00\x0A\x03"
            "Ann"
            "\x01\x00\x03"
            "Ice",
            12);
        // Zero to two bytes are changed, so about a third of the 150 runs send what is written
        // above.
        for (int change = static_cast<int>(random() % 3); change > 0; --change) {
            bytes[random() % bytes.size()] = static_cast<char>(random() % 2 ? random() : random() % 10);
        }
        WireWriter changes;
        changes(uint8_t{6}, int64_t{unit->NetId()}, bytes);
        raw.Say(Message(changes.Data()) + Message(question.Data()));
        // A tracking reference, because the unit may be gone by the time it is looked at.
        Ref<NetUnit> target = unit;
        isHeard = false;
        peers.Until({}, [&] { return isHeard; });
        accepted += target && target->nick.Get() == "Ann" && target->towers.Items() == Lines{"Ice"};
    }
    // The untouched runs alone should give about 50, so 30 leaves room. Fewer than 150 shows that
    // some of the damage had an effect.
    EXPECT_GT(accepted, 30);
    EXPECT_LT(accepted, 150);
}

TEST(NetSession, HostAndClientAreTwoProcesses) {
    // Carries the port from the parent to the child, which can't know it in advance.
    int pipeEnds[2];
    ASSERT_EQ(pipe(pipeEnds), 0);
    // Forked before the parent has a world or a session, so the child inherits neither sockets nor
    // objects.
    pid_t child = fork();
    if (child == 0) {
        uint16_t port = 0;
        // Waits here until the parent has opened its port. The child leaves by _exit, so that it
        // never runs the rest of the parent's tests.
        if (read(pipeEnds[0], &port, sizeof(port)) != sizeof(port)) _exit(1);
        World world;
        // The child has a world of its own and needs the template there to make its copies.
        world.texts["Unit"] = "Unit\n    + NetUnit\n    Barrel\n        + NetUnit\n";
        NetSession client;
        client.SetTemplates({"Unit"});
        client.StartClient("localhost", port);
        for (int frame = 0; frame < 50'000; ++frame) {
            client.Receive();
            if (client.IsConnected()) client.SetReady();
            Node* node = client.FindObject(1);
            if (node && node->Get<NetUnit>()->IsMine()) {
                // Makes the trip both ways: health comes from the host, and the nick goes back
                // with it, which only the owner's side may set.
                node->Get<NetUnit>()->nick = "child sees " + std::to_string(node->Get<NetUnit>()->health);
            }
            world.Frame();
            client.Send();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        _exit(2);  // it should have been killed
    }

    Peers peers;
    uint16_t port = peers.host.OpenToOthers(47200).value();
    ASSERT_EQ(write(pipeEnds[1], &port, sizeof(port)), ssize_t{sizeof(port)});
    peers.Until({}, [&] { return peers.host.HasRemoteClients(); });
    NetUnit& unit = peers.SpawnUnit(1);
    unit.health = 42;
    peers.Until({}, [&] { return unit.nick.Get() == "child sees 42"; });
    // The killed child can't say goodbye, so the host has to notice by the line alone.
    kill(child, SIGKILL);
    peers.Until({}, [&] { return !peers.host.HasRemoteClients(); });
    int status = 0;
    waitpid(child, &status, 0);
    // True only if the child was still running until the signal. Had it given up by itself, it
    // would have exited with a code.
    EXPECT_TRUE(WIFSIGNALED(status));
    close(pipeEnds[0]);
    close(pipeEnds[1]);
}

TEST(NetSession, OpenGamesAreFoundOnTheLocalNetworkOnceWhileTheyCanBeJoined) {
    NetSettings ours{.protocol = std::to_string(getpid())};  // others may be testing on this machine
    Peers peers(ours);
    NetSession second(ours), searcher(ours);
    peers.host.OpenToOthers(47300);
    peers.host.Advertise("first");
    second.StartHost();
    second.OpenToOthers(47310);
    second.Advertise("second");
    std::map<std::string, uint16_t> found;
    int count = 0;
    searcher.Lan().onFound.Add(Callback<const LanHost&>::Unowned([&](const LanHost& host) {
        ++count;
        found[host.info] = host.port;
    }));
    searcher.Lan().Search();
    peers.Until({&second, &searcher}, [&] { return found.size() == 2; });
    EXPECT_EQ(found, (std::map<std::string, uint16_t>{{"first", peers.host.Port()}, {"second", second.Port()}}));
    // Each host is reported once, however often it answers.
    EXPECT_EQ(count, 2);

    second.Stop();
    found.clear();
    searcher.Lan().Search();
    peers.Until({&second, &searcher}, [&] { return !found.empty(); });
    // Time for a late answer, so that the stopped host's absence isn't just a matter of being
    // quicker than its answer.
    for (int i = 0; i < 50; ++i) {
        peers.Frame({&second, &searcher});
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(found.count("second"), 0u);
}

/// A unit and its copy at 60 frames a second.
struct Walk {
    // Declared before the client, so the client is destroyed first.
    Peers peers;
    NetSession client;
    Node* unit = nullptr;
    Node* copy = nullptr;
    Trackable owner;
    int sent = 0, arrived = 0;

    Walk() {
        peers.world.texts["Unit"] = "Unit\n    + NetTransform\n";
        peers.Join(client);
        unit = Instantiate("Unit");
        unit->SetPosition({10, 0, 20});
        uint32_t id = peers.host.Spawn(*unit);
        peers.Pass({&client});
        copy = client.FindObject(id);
        // Questions serve as markers. News sent before a marker are read before it, so its arrival
        // tells that the client is up to date.
        client.HandleOnClient<Question>(&owner, [this](const Question&) { ++arrived; });
    }
    /// How far the copy went.
    float Frame(bool isSending) {
        const Vec3 before = copy->Position();
        // The way is measured over this step alone, before anything new is received, so it shows
        // what the copy does between news.
        peers.world.Frame(1 / 60.0f);
        const float way = glm::length(copy->Position() - before);
        // Without sending, the client doesn't receive either, and whatever is on the line waits
        // for the next frame that does.
        if (!isSending) return way;
        ++sent;
        // Frames are simulated but sockets are real. Waiting for the marker keeps the two in step,
        // so the result doesn't depend on the machine's speed.
        peers.host.SendToAll(Question());
        peers.host.Send();
        for (int wait = 0; arrived < sent && wait < 5000; ++wait) {  // however busy the machine is
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            client.Receive();
        }
        return way;
    }
};

TEST(NetTransform, CopiesWalkAtAnEvenPaceHoweverUnevenlyTheNewsCome) {
    // The pauses add up to 34 frames, so twelve rounds make 408 frames with the news between one
    // and eight frames apart.
    constexpr int kFramesBetweenNews[] = {2, 1, 5, 1, 7, 2, 1, 8, 3, 4};
    Walk walk;
    float least = 1, most = 0;
    int i = 0;
    for (int round = 0; round < 12; ++round) {
        for (int frames : kFramesBetweenNews) {
            for (int left = frames; left > 0; --left) {
                walk.unit->SetPosition({10 + 0.03f * static_cast<float>(++i), 0, 20});
                // Only the last frame of each pause sends.
                const float way = walk.Frame(left == 1);
                // The first two seconds are left out, while the copy finds its pace. After that
                // each frame may differ from the unit's 0.03 by about a quarter.
                if (i < 120) continue;
                least = std::min(least, way);
                most = std::max(most, way);
            }
        }
    }
    EXPECT_GT(least, 0.022f);
    EXPECT_LT(most, 0.038f);
}

TEST(NetTransform, CopiesRunOnAfterASilenceOfTheLine) {
    Walk walk;
    float most = 0;
    for (int i = 1; i <= 480; ++i) {
        walk.unit->SetPosition({10 + 0.03f * static_cast<float>(i), 0, 20});
        // Two seconds, in which the unit gets 120 * 0.03 = 3.6 ahead.
        const bool isSilent = i > 120 && i <= 240;
        most = std::max(most, walk.Frame(!isSilent));
        // The host goes on sending in the silence while the client doesn't receive. The news pile
        // up and all come at once in frame 241.
        walk.peers.host.Send();
    }
    // The copy has to make up for the silence in many small steps, none longer than 0.25, and be
    // within 1 of the unit after the four seconds that are left.
    EXPECT_LT(most, 0.25f) << "it jumps";
    EXPECT_LT(glm::length(walk.copy->Position() - walk.unit->Position()), 1);
}

TEST(NetTransform, CopiesStartAtOnceWhenNobodyHasMovedForLong) {
    Walk walk;
    Node& fallen = *Instantiate("Unit");
    walk.peers.host.Spawn(fallen);
    for (int i = 1; i <= 400; ++i) {
        if (i < 60) fallen.SetPosition({0.03f * static_cast<float>(i), 0, 0});
        // Taken away in the middle of its walk, so its last news may still be waiting to be played
        // when the object is gone. That must not hold up the others.
        if (i == 60) walk.peers.host.Unspawn(fallen);  // on its way
        // After more than six seconds of rest the unit walks for 20 frames, up to x 10.6. To be
        // past 10.2 by then, the copy may lag by 13 frames at most.
        if (i > 380) walk.unit->SetPosition({10 + 0.03f * static_cast<float>(i - 380), 0, 20});
        walk.Frame(true);
    }
    EXPECT_GT(walk.copy->Position().x, 10.2f);
}

TEST(NetTransform, AThousandWalkersFitIntoTheLineOfAGuest) {
    Walk walk;
    std::vector<Node*> crowd(1000);
    for (Node*& each : crowd) walk.peers.host.Spawn(*(each = Instantiate("Unit")));
    walk.peers.Pass({&walk.client});
    constexpr int kSeconds = 5;
    uint64_t before = 0;
    for (int i = 0; i < 60 * (kSeconds + 1); ++i) {
        // The first second isn't counted, so that spawning and setting off don't distort the
        // average of the five that follow.
        if (i == 60) before = walk.peers.host.BytesSent();
        for (size_t k = 0; k < crowd.size(); ++k) {
            // Three groups with different speeds along z, so the walkers don't all send the same
            // change.
            crowd[k]->SetPosition({0.03f * static_cast<float>(i), 0, 0.02f * static_cast<float>(i * (k % 3))});
        }
        walk.Frame(true);
    }
    const uint64_t bytes = (walk.peers.host.BytesSent() - before) / kSeconds;
    // For a thousand walkers that is 50 bytes each in a second, less than one for each frame.
    EXPECT_LT(bytes, 50'000u);
    // Guards the check above, which would also pass if hardly anything were sent.
    EXPECT_GT(bytes, 20'000u) << "they hardly move";
}

TEST(NetTransform, CopiesGlideAlongAndEndAtTheSamePlace) {
    Walk walk;
    Peers& peers = walk.peers;
    NetSession& client = walk.client;
    Node &unit = *walk.unit, &copy = *walk.copy;
    EXPECT_EQ(copy.Position(), Vec3(10, 0, 20));
    float furthest = 0;
    for (int i = 1; i <= 60; ++i) {
        unit.SetPosition({10 + 0.03f * i, 0, 20 - 0.06f * i});
        // Goes through 360 on its way: 300 + 60 * 2.5 = 450, which is 90. A copy that turned the
        // long way round or kept 450 would be noticed.
        unit.SetYaw(300.0f + 2.5f * i);
        furthest = std::max(furthest, walk.Frame(true));
    }
    // The unit goes about 0.067 in a frame, so the copy may at times be three times as fast, but
    // no more.
    EXPECT_LT(furthest, 0.2f) << "it jumps";
    for (int i = 0; i < 3; ++i) peers.Pass({&client});
    // One frame of a whole second lets the copy finish all that it still has to play.
    peers.world.Frame(1);
    EXPECT_NEAR(glm::length(copy.Position() - unit.Position()), 0, 0.005);
    EXPECT_EQ(copy.Yaw(), 90);

    // More than 60 away at once. The copy has to be there after two passes, which gliding at
    // walking pace would not manage.
    unit.SetPosition({-50, 2, 5});
    unit.SetLocalEuler({45, 90, 0});
    peers.Pass({&client});
    peers.Pass({&client});
    EXPECT_NEAR(glm::length(copy.Position() - unit.Position()), 0, 0.005);
    // The absolute value, because a quaternion and its negative are the same rotation.
    EXPECT_NEAR(std::abs(glm::dot(copy.Rotation(), unit.Rotation())), 1, 0.0001);
}

}  // namespace
}  // namespace engine
