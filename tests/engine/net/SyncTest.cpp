/*
 * Checks how the state, calls and lifetime of spawned objects travel from a host to its clients,
 * and from an owning client to the others. The tests write on one side, let frames pass, and then
 * compare the shared log or the values in the copies. Taking the log also empties it, so a bare
 * call to Heard drops the lines of the set-up before the part that counts. Several tests put steps
 * between two frames on purpose, because what has been written but not yet sent is the case they
 * are about.
 */
#include "Peers.h"

namespace engine {

REGISTER_COMPONENT(NetUnit);

namespace {

using Lines = std::vector<std::string>;

TEST(Sync, TheHostHearsOfItsOwnWritesAtOnceAndHasOneCopy) {
    Peers peers;
    // Makes the host a player too. Without this it would note the server start but no client
    // start, as in the next test.
    peers.host.SetReady();
    NetUnit& unit = peers.SpawnUnit();
    EXPECT_EQ(Peers::Heard(),
              (Lines{"host: server start", "host: server start", "host: start with 100", "host: start with 100"}));
    unit.health = 80;
    // The same value again is no change and gives no line.
    unit.health = 80;
    // The hook notes 80 to -5 and then writes 0 itself. That inner write gives no line, so the log
    // ends at -5 while the value is 0.
    unit.health = -5;
    EXPECT_EQ(unit.health, 0);
    EXPECT_EQ(Peers::Heard(), (Lines{"host: health 100 to 80", "host: health 80 to -5"}));

    unit.shout("hey", 2);
    // Unlike a write to health, a call does not run at once on the host; it waits for the next
    // frame.
    EXPECT_EQ(Peers::Heard(), Lines{});
    peers.Frame({});
    EXPECT_EQ(Peers::Heard(), (Lines{"host: shout hey 2"}));
    // The host's client side finds the very node that the server spawned, not a second one.
    EXPECT_EQ(peers.host.FindObject(unit.NetId()), &unit.GetNode());
}

TEST(Sync, ClientsGetStateChangesAndCallsInOrder) {
    Peers peers;
    NetSession client;
    peers.Join(client);
    Peers::Heard();

    Node& node = *Instantiate("Unit");
    node.SetPosition({3, 0, -7.25f});
    node.SetYaw(33.3f);
    NetUnit& unit = *node.Get<NetUnit>();
    // Written before the spawn, so the host notes nothing. The client hears 100 to 70 ahead of its
    // start, which therefore already sees 70.
    unit.health = 70;
    peers.host.Spawn(node);
    unit.health = 60;
    // Stands between two writes to show that they are not merged: the client must hear 60, then
    // the call, then 50. The host is not ready here, so it does not run the call itself.
    unit.shout("ow", 1);
    unit.health = 50;
    peers.Pass({&client});
    // The start with 100 comes from the Barrel's own NetUnit, whose health nobody changed.
    EXPECT_EQ(Peers::Heard(),
              (Lines{"host: server start", "host: server start", "host: health 70 to 60", "host: health 60 to 50",
                     "client: health 100 to 70", "client: start with 70", "client: start with 100",
                     "client: health 70 to 60", "client: shout ow 1", "client: health 60 to 50"}));

    NetUnit* copy = Peers::CopyOf(unit, client);
    ASSERT_TRUE(copy);
    EXPECT_NE(copy, &unit);
    EXPECT_EQ(copy->GetNode().Position(), Vec3(3, 0, -7.25f));
    // Compared exactly, so the angle must arrive without any rounding.
    EXPECT_EQ(copy->GetNode().Yaw(), 33.3f);

    peers.host.Unspawn(node);
    peers.Pass({&client});
    EXPECT_EQ(Peers::Heard(), (Lines{"client: stop", "client: stop"}));
    EXPECT_FALSE(client.FindObject(1));
    EXPECT_EQ(unit.health, 50) << "the server keeps its object";
}

TEST(Sync, WhatTheOwnerWritesReachesAllOthersButNotItself) {
    Peers peers;
    NetSession owner, other;
    peers.Join(owner);
    peers.Join(other);
    // Owner 1 is the client that joined first, as the IsMine checks below confirm.
    NetUnit& unit = peers.SpawnUnit(1);
    peers.Pass({&owner, &other});
    NetUnit& mine = *Peers::CopyOf(unit, owner);
    EXPECT_TRUE(mine.IsMine());
    EXPECT_FALSE(Peers::CopyOf(unit, other)->IsMine());
    Peers::Heard();

    int changesAtOwner = 0;
    mine.towers.onChanged.Add(Callback<>::Unowned([&] { ++changesAtOwner; }));
    mine.nick = "Ann";
    mine.towers.Assign({"Archer", "Ice"});
    // Health is not marked as written by the owner, so this stays out of the other copies: they
    // keep 100 and nobody notes a change.
    mine.health = 1;  // not its to write
    peers.Pass({&owner, &other});
    // One client line for two clients: the other one heard of the name, the owner did not hear its
    // own write again.
    EXPECT_EQ(Peers::Heard(), (Lines{"host: nick Ann", "client: nick Ann"}));
    EXPECT_EQ(changesAtOwner, 0);
    NetSession late;
    // Joins after the writes, so it has to get the present values instead of the changes.
    peers.Join(late);
    for (NetUnit* copy : {&unit, Peers::CopyOf(unit, other), Peers::CopyOf(unit, late)}) {
        ASSERT_TRUE(copy);
        EXPECT_EQ(copy->nick.Get(), "Ann");
        EXPECT_EQ(copy->towers.Items(), (Lines{"Archer", "Ice"}));
        EXPECT_EQ(copy->health, 100);
    }
}

TEST(Sync, ListsAndDictionariesStayTheSameForEarlyAndLateClients) {
    Peers peers;
    NetSession early, late;
    peers.Join(early);
    NetUnit& unit = peers.SpawnUnit();
    peers.Pass({&early});
    int changes = 0;
    Peers::CopyOf(unit, early)->scores.onChanged.Add(Callback<>::Unowned([&] { ++changes; }));

    // No frame runs between these edits, so they wait together. The scores end as red 5 and green
    // 3, in the order in which the keys were first added. The unit has no owner, and the host may
    // then write the owner's list as well.
    EXPECT_TRUE(unit.scores.Add("red", 1));
    // A key that is there already is refused and keeps its value of 1.
    EXPECT_FALSE(unit.scores.Add("red", 2));
    EXPECT_TRUE(unit.scores.Add("blue", 2));
    EXPECT_TRUE(unit.scores.Add("green", 3));
    EXPECT_TRUE(unit.scores.Remove("blue"));
    EXPECT_FALSE(unit.scores.Remove("blue"));
    unit.scores.Set("red", 5);
    unit.towers.Add("A");
    unit.towers.Add("B");
    unit.towers.Set(0, "C");
    unit.towers.RemoveAt(1);
    // An index past the end changes nothing. The towers went from A, B to C, B and then to C.
    unit.towers.RemoveAt(7);
    // The late client must not get the waiting edits on top of the finished state: replaying them
    // on a list of C would leave C, B.
    peers.Join(late);  // while the changes have not been sent yet
    peers.Pass({&early, &late});
    // The early client is told once for the whole batch, not once for each edit.
    EXPECT_EQ(changes, 1);
    for (NetSession* client : {&early, &late}) {
        const NetUnit& copy = *Peers::CopyOf(unit, *client);
        EXPECT_EQ(copy.scores.Entries(), (std::vector<std::pair<std::string, int>>{{"red", 5}, {"green", 3}}));
        EXPECT_EQ(copy.towers.Items(), Lines{"C"});
    }
}

TEST(Sync, PooledObjectsMayReturnBeforeTheyAreUnspawned) {
    Peers peers;
    NetSession client;
    std::vector<Node*> pool;
    // The first function hands out a node and the second takes it back. A node from the pool needs
    // BeginTreeUse to start a new life, while a fresh one from Instantiate goes without it.
    client.SetPool(
        [&](const std::string& name, Vec3 position, Vec3) {
            Node* node = pool.empty() ? Instantiate(name) : pool.back();
            if (!pool.empty()) pool.pop_back(), node->BeginTreeUse();
            node->SetActive(true);
            node->SetPosition(position);
            return node;
        },
        [&](Node& node) {
            node.SetActive(false);
            node.EndTreeUse();
            pool.push_back(&node);
        });
    peers.Join(client);

    NetUnit& unit = peers.SpawnUnit();
    // Kept because the second spawn gives the same node another id, and the old life can then be
    // named by this one alone.
    uint32_t first = unit.NetId();
    peers.Pass({&client});
    Node* copy = client.FindObject(first);

    // The server's pool takes it and hands it out again before anybody tells the clients of its end.
    unit.GetNode().SetActive(false);
    unit.GetNode().EndTreeUse();
    // Written between two lives, and 2 is written in the new life before its spawn. Neither may
    // reach the copy that belongs to the first id.
    unit.health = 1;
    unit.GetNode().BeginTreeUse();
    unit.GetNode().SetActive(true);
    unit.health = 2;
    peers.Pass({&client});
    EXPECT_EQ(copy->Get<NetUnit>()->health, 100) << "the old copy learns nothing of the next life";
    peers.host.Spawn(unit.GetNode());
    // Ends the first life by its id, after the second has begun. The client can find the same copy
    // again only if that went back to its pool before the new object was made, although Spawn is
    // called first here.
    peers.host.Unspawn(first);
    peers.Pass({&client});
    EXPECT_EQ(client.FindObject(unit.NetId()), copy) << "used again from the client's pool";
    EXPECT_EQ(copy->Get<NetUnit>()->health, 2);
    EXPECT_FALSE(client.FindObject(first));

    unit.GetNode().Destroy();
    peers.Pass({&client});
    EXPECT_EQ(pool, std::vector{copy}) << "a destroyed object is unspawned by itself";
}

TEST(Sync, APooledObjectBeginsEachLifeWithItsFirstValues) {
    Peers peers;
    NetUnit& unit = peers.SpawnUnit();
    unit.health = 7;
    unit.towers.Add("A");
    unit.scores.Set("red", 1);
    Peers::Heard();
    // Ending and beginning the use puts the values back to those of the declaration: 7 becomes
    // 100, and both collections are empty. The hooks stay silent, although 7 to 100 is a change.
    unit.GetNode().EndTreeUse();
    unit.GetNode().BeginTreeUse();
    EXPECT_EQ(unit.health, 100);
    EXPECT_TRUE(unit.towers.IsEmpty() && unit.scores.IsEmpty());
    EXPECT_EQ(Peers::Heard(), Lines{}) << "nobody is told";
}

TEST(Sync, ClientsHaveCopiesOnlyWhileTheyAreReady) {
    Peers peers;
    NetSession client;
    peers.Join(client, false);
    NetUnit& unit = peers.SpawnUnit();
    // Passing works without readiness, since the mark needs just a connection. The missing copy is
    // thus not merely late.
    peers.Pass({&client});
    EXPECT_FALSE(Peers::CopyOf(unit, client));
    client.SetReady();
    peers.Pass({&client});
    EXPECT_TRUE(Peers::CopyOf(unit, client));
    peers.host.SetAllNotReady();
    // Changed while the client has no use for it. Once ready again, the client gets a new copy
    // that starts with the 5.
    unit.health = 5;
    peers.Pass({&client});
    EXPECT_FALSE(client.IsReady());
    EXPECT_FALSE(Peers::CopyOf(unit, client));
    client.SetReady();
    peers.Pass({&client});
    EXPECT_EQ(Peers::CopyOf(unit, client)->health, 5);
}

TEST(Sync, WhoIsReadyForTheLastSceneIsNotForTheNext) {
    Peers peers;
    NetSession client;
    peers.Join(client, false);
    client.SetReady();  // the host goes on before it hears of that
    // No frame has run since the client said it was ready, so that message reaches the host after
    // this call. It belongs to the scene before and must not count for the new one.
    peers.host.SetAllNotReady();
    NetUnit& unit = peers.SpawnUnit();
    peers.Pass({&client});
    EXPECT_FALSE(client.IsReady());
    EXPECT_FALSE(Peers::CopyOf(unit, client));
    // Said after the client has heard of the change, so this time it counts and the copy comes.
    client.SetReady();
    peers.Pass({&client});
    EXPECT_TRUE(Peers::CopyOf(unit, client));
}

}  // namespace
}  // namespace engine
