#include "net/ShareBBNetSync.h"

#include <gtest/gtest.h>

#include "engine/frame/Routine.h"
#include "engine/net/Peers.h"

namespace fg {
namespace {

/// A peer's properties and their connection to the others.
struct Properties {
    explicit Properties(NetSession& session) : sync(session), reader(sync.Sender()) { sync.Start(reader); }

    void Set(const char* key, int value) { reader.globalTable.GetOrCreate<ShareBB_Int>(key).SetValue(value); }
    std::optional<int> Get(const char* key) const { return reader.TryGet<int>(key, "", ""); }

    /// As a guest who has just come.
    void Load(Peers& peers, const std::vector<NetSession*>& guests) {
        Routines routines;
        bool isLoaded = false;
        StartRoutine(&sync, [](ShareBBNetSync& self, bool& done) -> Routine<> {
            co_await self.LoadFromHost();
            done = true;
        }(sync, isLoaded));
        peers.Until(guests, [&] {
            routines.Update();
            return isLoaded;
        });
    }

    ShareBBNetSync sync;
    OSOPropertyReader reader;
};

TEST(ShareBBNetSync, GuestsHaveWhatTheHostHasAndChangeWhatTheyMay) {
    Peers peers;
    NetSession client;
    Properties host(peers.host);
    host.Set("Days", 3);
    peers.Join(client);

    Properties guest(client);
    guest.Load(peers, {&client});
    EXPECT_EQ(guest.Get("Days"), 3);

    const uint64_t sentBefore = peers.host.BytesSent();
    for (int i = 0; i < 100; ++i) host.Set("A name that is known after the first time", i);
    host.Set("Days", 4);
    peers.Pass({&client});
    EXPECT_EQ(guest.Get("Days"), 4);
    EXPECT_EQ(guest.Get("A name that is known after the first time"), 99);
    for (int i = 0; i < 10; ++i) {
        host.Set("A name that is known after the first time", i);
        peers.Pass({&client});
    }
    EXPECT_EQ(guest.Get("A name that is known after the first time"), 9);
    EXPECT_LT(peers.host.BytesSent() - sentBefore, 800u) << "names and passing values travel";

    host.sync.SetJudge(
        [](const NetConnection&, int, const std::string&, const std::string& key) { return key == "Flag"; });
    guest.Set("Flag", 1);
    guest.Set("Flag", 2);
    Trackable owner;
    int changes = 0;
    guest.reader.globalTable.Get("Flag")->onChanged.Add(&owner, [&] { ++changes; });
    LogCapture log;
    guest.Set("Days", 99);
    peers.Pass({&client});
    peers.Pass({&client});
    EXPECT_EQ(host.Get("Flag"), 2);
    EXPECT_EQ(changes, 0) << "what a guest has set doesn't come back to him, older than what stands there";
    EXPECT_EQ(host.Get("Days"), 4);
    EXPECT_EQ(guest.Get("Days"), 4) << "is taken back";
    EXPECT_TRUE(log.Has("Days"));
}

TEST(ShareBBNetSync, WhoComesLateIsNotToldOfAllThatHasGone) {
    Peers peers;
    NetSession client, lateClient;
    Properties host(peers.host);
    peers.Join(client);
    Properties guest(client);
    guest.Load(peers, {&client});
    FGBlackboardRegistry& units = host.reader.instanceTables;
    for (int wave = 0; wave < 20; ++wave) {
        for (int i = 0; i < 1000; ++i)
            units.GetOrCreate(fmt::format("Unit {} of wave {}", i, wave)).GetOrCreate<ShareBB_Int>("Life").SetValue(i);
        peers.Pass({&client});
        host.Set("Waves", wave);
        for (int i = 0; i < 1000; ++i) units.Remove(fmt::format("Unit {} of wave {}", i, wave));
    }
    peers.Pass({&client});
    EXPECT_EQ(guest.Get("Waves"), 19);
    EXPECT_EQ(guest.reader.TryGet<int>("Life", "Unit 999 of wave 19", ""), 999);

    peers.Join(lateClient);
    Properties late(lateClient);
    const uint64_t sentBefore = peers.host.BytesSent();
    late.Load(peers, {&client, &lateClient});
    EXPECT_LT(peers.host.BytesSent() - sentBefore, 150'000u);
    host.Set("Waves", 20);
    peers.Pass({&client, &lateClient});
    EXPECT_EQ(guest.Get("Waves"), 20);
    EXPECT_EQ(late.Get("Waves"), 20);
}

}  // namespace
}  // namespace fg
