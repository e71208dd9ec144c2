/*
 * Runs a host and its clients in one process, so that a test can act on one side and look at the
 * other. Frame lets the host and the given clients receive, runs the world once and lets them
 * send, while Until and Pass repeat it until a condition holds. A test builds Peers, joins its
 * clients, spawns and changes a unit, calls Pass and compares Heard with the lines it expects.
 * Components on either side write to the same static list, so its order is the order in which
 * their hooks ran.
 */
#pragma once
#include <chrono>
#include <thread>

#include "engine/net/NetObject.h"
#include "engine/net/NetSession.h"
#include "engine/net/Remote.h"
#include "engine/net/Synced.h"
#include "engine/net/SyncedList.h"
#include "engine/net/SyncedMap.h"
#include "engine/objects/ComponentType.h"
#include "support/World.h"

namespace engine {

/// Notes everything that it hears, in order.
class NetUnit : public NetComponent {
  public:
    static inline std::vector<std::string> heard;

    Synced<int> health{this, 100, &NetUnit::OnHealth};
    Synced<std::string, WrittenBy::Owner> nick{this, &NetUnit::OnNick};
    Synced<Vec3> place{this};
    SyncedList<std::string, WrittenBy::Owner> towers{this};
    SyncedMap<std::string, int> scores{this};
    Remote<std::string, int> shout{this, &NetUnit::OnShout};

    void OnStartServer() override { Note("server start"); }
    void OnStartClient() override { Note("start with " + std::to_string(health)); }
    void OnStartOwner() override { Note("mine"); }
    void OnStopClient() override { Note("stop"); }

  private:
    void Note(const std::string& what) { heard.push_back((IsServer() ? "host: " : "client: ") + what); }
    void OnHealth(int before, int now) {
        Note("health " + std::to_string(before) + " to " + std::to_string(now));
        if (now < 0) health = 0;  // corrects itself without hearing of it again
    }
    void OnNick(const std::string&, const std::string& now) { Note("nick " + now); }
    void OnShout(const std::string& what, int times) { Note("shout " + what + " " + std::to_string(times)); }
};

/// A host and clients in one process, each with its own copies of the objects.
struct Peers {
    // Declared before host, so it is destroyed after it.
    World world;
    NetSession host;
    uint16_t port = 0;

    explicit Peers(NetSettings settings = {}) : host(std::move(settings)) {
        // The root and its child Barrel each carry a NetUnit, so one spawned unit gives each start
        // or stop line twice.
        world.texts["Unit"] = "Unit\n    + NetUnit\n    Barrel\n        + NetUnit\n";
        // The list is static and would still hold the lines of the test before.
        NetUnit::heard.clear();
        host.SetTemplates({"Unit"});
        host.StartHost();
    }

    // Clients must join one at a time: only this one gets frames meanwhile, and the last
    // connection of the host is taken to be its own. The host opens its port on the first call,
    // and later calls use the same one.
    void Join(NetSession& client, bool isReady = true) {
        if (!port) port = host.OpenToOthers(47000).value();
        client.SetTemplates({"Unit"});
        client.StartClient("127.0.0.1", port);
        size_t before = host.Connections().size();
        Until({&client}, [&] { return client.IsConnected() && host.Connections().size() > before; });
        if (!isReady) return;
        client.SetReady();
        Until({&client}, [&] { return host.Connections().back()->IsReady(); });
        Pass({&client});
    }

    // A session left out of the list neither receives nor sends. Sending comes last, so what a
    // client sends reaches the host in the next frame at the earliest.
    void Frame(const std::vector<NetSession*>& clients) {
        host.Receive();
        for (NetSession* client : clients) client->Receive();
        world.Frame();
        host.Send();
        for (NetSession* client : clients) client->Send();
    }

    template <class Condition>
    void Until(const std::vector<NetSession*>& clients, Condition isTrue) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!isTrue()) {
            // A time-out leaves Until alone; the caller goes on with its next line.
            ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing came";
            Frame(clients);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    /// Long enough for everything sent until now to be there and answered: a message goes round behind it.
    void Pass(const std::vector<NetSession*>& clients) {
        for (NetSession* client : clients) {
            bool isThere = false;
            Trackable owner;
            struct Mark {};
            client->HandleOnClient<Mark>(&owner, [&](const Mark&) { isThere = true; });
            host.HandleOnServer<Mark>(
                &owner, [&](NetConnection& connection, const Mark& mark) { host.SendTo(connection, mark); });
            // Queued behind whatever this client has sent already, and the host's answer behind
            // what the host has sent to it. That is why its return shows that both directions have
            // been worked through.
            client->SendToServer(Mark{});
            Until(clients, [&] { return isThere; });
        }
    }

    NetUnit& SpawnUnit(int owner = NetSession::kNobody) {
        Node& node = *Instantiate("Unit");
        host.Spawn(node, owner);
        return *node.Get<NetUnit>();
    }
    static NetUnit* CopyOf(const NetUnit& unit, const NetSession& client) {
        Node* node = client.FindObject(unit.NetId());
        return node ? node->Get<NetUnit>() : nullptr;
    }
    /// What was heard since the last call.
    static std::vector<std::string> Heard() { return std::exchange(NetUnit::heard, {}); }
};

}  // namespace engine
