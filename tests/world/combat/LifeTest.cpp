/*
 * Checks how objects are hurt, how they die, and how the next object from the pool starts afresh.
 * Most tests spawn into a hosted game, hit the object through its DamageTarget and let time pass,
 * since a dead object is cleared away only some time after its death. Others give it properties of
 * a wrong type, meddle with it from inside its own notifications, or compute scaled damage without
 * any game. The last one connects two peers, where only the host's hits count.
 */
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/Mono_FG_SmoothRecycle_MonoBehaviour.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/ComponentType.h"
#include "play/session/ShareBBInitFile.h"
#include "proto_game_core.pb.h"
#include "support/PlayUntil.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/TargetQuery.h"
#include "world/objects/DeadReason.h"
#include "world/objects/ObjectsWorld.h"
#include "world/objects/components/OSO_CP_Display.h"

namespace fg {
namespace {

// The largest int kills whatever the life is. It also shows that tripling or scaling a hit doesn't
// wrap round to a negative number.
constexpr int kDeadly = std::numeric_limits<int>::max();

struct Life : testing::Test {
    ObjectsWorld map;
    ObjectsPeer game;

    // The tables must be filled before anything is spawned from them, and the start is announced
    // last.
    Life() {
        game.net.StartHost();
        ShareBBInitFile properties(game.properties);
        properties.Init();
        game.objects.hosts.BroadcastGameStarted();
    }
};

/// All that a life may have changed on a pooled object.
std::string Looks(const Node& node) {
    // Goes down through all children, with a line for each, so a child left behind or lost makes
    // the texts differ too.
    const Vec3 at = node.LocalPosition(), size = node.LocalScale();
    std::string looks = fmt::format("{} {} ({}, {}, {}) ({}, {}, {})", node.Name(), node.IsActive(), at.x, at.y, at.z,
                                    size.x, size.y, size.z);
    for (const Component* part : node.Components()) looks += part->IsEnabled() ? " on" : " off";
    for (const Node* child : node.Children()) looks += "\n" + Looks(*child);
    return looks;
}

TEST_F(Life, EndsForEveryKindInItsOwnWayAndTheNextOneBeginsUntouched) {
    constexpr float kUntilGone = 6;
    const char* kinds[] = {"Goblin_Infentry", "Goblin_Bee", "Boss_RockMan", "Tower_Archer_Lv1",
                           "House_Lv1",       "Wall_Lv1",   "Infentry_Lv1", "Homebase_Defence_Lv1"};
    for (const char* kind : kinds) {
        // Held by a Ref because it is asked about after it has gone: it then tests false, where a
        // plain pointer would dangle.
        Ref<OSOHost> host = game.Spawn(kind, {9, 9});
        ASSERT_TRUE(host) << kind;
        const Node* body = &host->Root();
        const std::string looks = Looks(*body);
        const int life = host->Target()->Blood()->NowBlood();
        // A light hit first, so that there are traces of being hurt and a remembered attacker for
        // the next life to be rid of.
        host->Target()->OnReceiveHitInfo({.damage = 1, .attackerInfluenceID = "Default_BadGuy"});
        map.Pass(0.2f);
        host->Target()->OnReceiveHitInfo({.damage = kDeadly, .attackerInfluenceID = "Default_BadGuy"});
        ASSERT_TRUE(host->IsDead()) << kind;
        map.Pass(kUntilGone);
        EXPECT_FALSE(host) << kind;
        EXPECT_EQ(game.At({9, 9}), nullptr) << kind;

        OSOHost* next = game.Spawn(kind, {9, 9});
        // The same root node proves that the object came out of the pool. Without that, the
        // comparisons below would say nothing about reuse.
        EXPECT_EQ(&next->Root(), body) << kind;
        EXPECT_EQ(Looks(next->Root()), looks);
        EXPECT_EQ(next->Target()->Blood()->NowBlood(), life) << kind;
        EXPECT_TRUE(next->Target()->LastAttackerInfluence().IsEmpty());
        game.objects.facade.Remove(*next);
    }
    EXPECT_TRUE(game.objects.hosts.All().empty());
}

TEST_F(Life, HidesWhatHangsOnABodyButNotForTheNextOne) {
    OSOHost& burning = *game.Spawn("Goblin_Big", {9, 9});
    auto& display = *burning.TryGetComponent<OSO_CP_Display>();
    // Each call takes a fire from the pool and hangs it on the goblin's body.
    const auto light = [&]() -> Mono_FG_SmoothRecycle_MonoBehaviour& {
        return *FGObjectPool::Request<Mono_FG_SmoothRecycle_MonoBehaviour>("FX_Body_Fire", {.parent = &burning.Root()});
    };
    auto& fire = light();
    const std::string looks = Looks(fire.GetNode());
    display.Set(OSODisplayState::Unseen, true);
    EXPECT_NE(Looks(fire.GetNode()), looks);
    // Given back while hidden, so the pool receives it in its hidden state.
    fire.CallToRecycleSelf();
    // The fire goes out smoothly, so it needs time before the pool can hand it out again.
    map.Pass(2);
    display.Set(OSODisplayState::Unseen, false);
    // It is the same fire, and it must look as it did at first, although it was hidden when it
    // went back.
    EXPECT_EQ(&light(), &fire);
    EXPECT_EQ(Looks(fire.GetNode()), looks);

    // This time no time passes between the steps: showing the body again must not light a fire
    // that has already been told to go.
    display.Set(OSODisplayState::Unseen, true);
    fire.CallToRecycleSelf();
    display.Set(OSODisplayState::Unseen, false);
    EXPECT_FALSE(fire.GetNode().IsActive()) << "it has gone out";
}

TEST_F(Life, GoesOnWithoutLevelsThatABrokenSaveHasAsSomethingElse) {
    // Made before the spawn, so the object finds the key of its levels already taken by a bool.
    game.properties.instanceTables.GetOrCreate("Hut").GetOrCreate<ShareBB_Bool>("Property_OSO_Raw_AnA_Info");
    const OSOHost* hut = game.objects.facade.SpawnOnServer(
        {.position = {5.5f, 0, 5.5f}, .metaID = "House_Lv1", .instanceID = "Hut", .shili = "Default_GoodGuy"});
    ASSERT_TRUE(hut);
    // A value of the wrong type reads as no levels at all, and setting levels afterwards must
    // still work.
    EXPECT_FALSE(OSO_CP_AnAInfo::RawOf(*hut).HasAnyValue());
    hut->GetComponent<OSO_CP_AnAInfo>()->SetRawAnAInfo({0, 2, 0, 0});
    EXPECT_EQ(OSO_CP_AnAInfo::RawOf(*hut).attackLevel, 2);
}

TEST_F(Life, IsWholeAgainWhereABrokenSaveHasSomethingElse) {
    // Taken from an untouched house, as the life to expect below.
    const int life = game.Spawn("House_Lv1", {9, 9})->Target()->Blood()->NowBlood();
    ShareBB_Table& properties = game.properties.instanceTables.GetOrCreate("Hut");
    properties.GetOrCreate(Properties::kMaxBlood).SetValue(life);
    // The current life is a text here while the maximum is a proper number, so the loaded house
    // has to fall back on the maximum.
    properties.GetOrCreate<ShareBB_String>(Properties::kNowBlood.text).SetValue("much");
    Proto_OSO_SaveData_EachObject saved;
    saved.set_metaid("House_Lv1");
    saved.set_instanceid("Hut");
    saved.set_posx(5.5f);
    saved.set_posz(5.5f);
    const OSOHost* hut = game.objects.facade.CreateFromSave(saved, OSOInitMode::GamePlay_LoadFromSave);
    ASSERT_TRUE(hut);
    EXPECT_EQ(hut->Target()->Blood()->NowBlood(), life);
    // Having been mended, it must also be mortal like any other.
    hut->Target()->OnReceiveHitInfo({.damage = kDeadly, .attackerInfluenceID = "Default_BadGuy"});
    EXPECT_TRUE(hut->IsDead());
}

/// Does something to its object at a bad moment.
class Meddler final : public OSOComponent, public IOnBeatenListener {
  public:
    // The deed runs both when its object is beaten and when it dies, so a single hit can start it
    // more than once, and a deed that hits or kills can call itself again.
    explicit Meddler(std::function<void(OSOHost&)> deed) : deed_(std::move(deed)) {}
    void OnBeaten(const HitInfo&) override { deed_(Host()); }
    void OnDead(DeadReason) override { deed_(Host()); }

  private:
    const std::function<void(OSOHost&)> deed_;
};

TEST_F(Life, EndsOnceWhateverHappensMeanwhile) {
    int deaths = 0;
    FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, &game.objects,
                                           [&](const Struct_DeadNotifyInfo&) { ++deaths; });
    const std::function<void(OSOHost&)> deeds[] = {
        [](OSOHost& host) { host.RequestDead(DeadReason::Dismissed); },
        [](OSOHost& host) { host.RequestDead(DeadReason::Exploded); },
        [](OSOHost& host) { host.Services().facade.Remove(host); },
        [](OSOHost& host) { host.Target()->OnReceiveHitInfo({.damage = kDeadly}); },
        [](OSOHost& host) {  // its own blast, in the middle of another one's query
            // Strikes everybody within 5, its own object included, while the outer HitAll is still
            // going through its list. Each blast fills a list of its own.
            TargetList all;
            TargetQuery::InCircle(host.Root().Position(), 5, {.relation = TargetFilter::Relation::Anybody}, all);
            TargetQuery::HitAll(all, {.damage = kDeadly});
        }};
    // A damage of 1 starts the deed on an object that survives the hit, the deadly one on an
    // object that is dying.
    for (int damage : {1, kDeadly}) {
        for (const auto& deed : deeds) {
            deaths = 0;
            // Refs, since a deed may remove objects while the crowd still names them.
            std::vector<Ref<OSOHost>> crowd;
            for (int i = 0; i < 4; ++i) {
                crowd.push_back(game.Spawn("Goblin_Infentry", {9 + i, 9}));
                crowd.back()->AddComponent<Meddler>(deed);
                // Comes after AddComponent, so that the target can take notice of the new
                // listener.
                crowd.back()->Target()->OnSceneStarted();
            }
            TargetList all;
            TargetQuery::InCircle({10, 0, 9}, 5, {.relation = TargetFilter::Relation::Anybody}, all);
            // The four stand at x 9 to 12, all well within 5 of the centre. The test would prove
            // little if the hit missed some of them.
            ASSERT_EQ(all.size(), crowd.size());
            TargetQuery::HitAll(all, {.damage = damage});
            map.Pass(6);
            EXPECT_TRUE(game.objects.hosts.All().empty());
            // Four objects can die four times at most, so a fifth notice means that one died
            // twice. Fewer are allowed, because some deeds remove the object outright.
            EXPECT_LE(deaths, 4);
        }
    }
}

TEST_F(Life, OfABuildingSiteIsShortAndABarTellsWhoIsHurt) {
    OSOHost& house = *game.Spawn("House_Lv1", {9, 9});
    OSO_CP_Blood& blood = *house.Target()->Blood();
    const int whole = blood.NowBlood();
    // Just spawned, the house is still being built, and a hit of 10 takes 30.
    house.Target()->OnReceiveHitInfo({.damage = 10});
    EXPECT_EQ(blood.NowBlood(), whole - 30);
    EXPECT_TRUE(blood.IsHurt());
    // Adding the largest int must stop at the maximum and not overflow.
    blood.ChangeBlood(kDeadly, BloodChangeReason::Buff);
    EXPECT_EQ(blood.NowBlood(), whole);
    // A minute is enough to finish the house. The same hit of 10 now takes just 10.
    map.Pass(60, 0.25f);
    house.Target()->OnReceiveHitInfo({.damage = 10});
    EXPECT_EQ(blood.NowBlood(), whole - 10);
}

TEST_F(Life, OfMachinesFearsGunsMoreThanArrows) {
    const auto lost = [&](AttackKind attack) {
        DamageTarget& tank = *game.Spawn("Goblin_Tank", {9, 9})->Target();
        const int whole = tank.Blood()->NowBlood();
        tank.OnReceiveHitInfo({.damage = 100, .attackType = attack});
        const int left = tank.Blood()->NowBlood();
        // Kills the tank once it has been measured, so that each call begins with a new, whole
        // one.
        tank.OnReceiveHitInfo({.damage = kDeadly, .attackType = attack});
        EXPECT_TRUE(tank.IsDead());
        return whole - left;
    };
    // An attack of no kind is taken as it is, and the other two are measured against it.
    EXPECT_EQ(lost(AttackKind::None), 100);
    EXPECT_GT(lost(AttackKind::Gun), 100);
    EXPECT_LT(lost(AttackKind::Punch), 100);
}

TEST_F(Life, IsAimedAtWhereTheTemplateSaysOrInTheMiddle) {
    OSOHost& house = *game.Spawn("House_Lv1", {9, 9});
    const Vec3 middle = house.Target()->HitPos();
    EXPECT_GT(middle.y, 0.2f);
    // A child of this name takes the place of the middle. It is looked up when a life begins,
    // hence the second OnBegin.
    Node::Make("HitPH", &house.Root()).SetPosition({9, 3, 9});
    house.Target()->OnBegin({});  // as in its next life
    EXPECT_EQ(house.Target()->HitPos(), Vec3(9, 3, 9));
}

TEST(Levels, ScaleWhatAHitDoes) {
    // Equal levels cancel out, as 3 against 3 shows. Otherwise the steps aren't linear: the first
    // level of defence takes off 6, but ten take off 38 and not 60; the first of attack adds 6,
    // but ten add 47.
    const struct {
        float attack, defence;
        int damage;
    } cases[] = {{0, 0, 100}, {3, 3, 100}, {0, 1, 94}, {0, 10, 62}, {1, 0, 106}, {10, 0, 147}};
    for (const auto& each : cases) {
        EXPECT_EQ(AnA_Calculator::ScaleHitDamage(100, AttackKind::Gun, each.attack, each.defence), each.damage);
        EXPECT_EQ(AnA_Calculator::ScaleHitDamage(100, AttackKind::None, each.attack, each.defence), 100);
    }
    // Attack levels would raise it beyond the largest int, so it has to stay there.
    EXPECT_EQ(AnA_Calculator::ScaleHitDamage(kDeadly, AttackKind::Gun, 9, 0), kDeadly);
    // Ten levels of attack turn 5 into 7, and however much defence there is, the force ends at 0
    // and never pulls backwards.
    EXPECT_FLOAT_EQ(AnA_Calculator::ScaleHookForce(5, 10, 0), 7);
    EXPECT_FLOAT_EQ(AnA_Calculator::ScaleHookForce(5, 0, 1000), 0);
}

TEST(LifeOfGuests, IsTheHostsToTake) {
    ObjectsWorld map;
    ObjectsPeer guest, host;
    host.net.StartHost();
    ShareBBInitFile(host.properties).Init();
    // Each peer has its own properties, so the guest needs its tables filled as well.
    ShareBBInitFile(guest.properties).Init();
    guest.net.StartClient("127.0.0.1", host.net.OpenToOthers(47350).value());
    // Keeps both connections going while it waits, as neither side could answer the other
    // otherwise.
    const auto until = [&](auto isTrue) { return PlayUntil(map.world, {&host.net, &guest.net}, isTrue); };
    ASSERT_TRUE(until([&] { return guest.net.IsConnected(); }));
    guest.net.SetReady();
    host.objects.hosts.BroadcastGameStarted();
    guest.objects.hosts.BroadcastGameStarted();
    DamageTarget& goblin = *host.Spawn("Goblin_Skinny", {9, 9})->Target();
    // The goblin is the first object spawned, and the guest finds it under number 1.
    ASSERT_TRUE(until([&] { return guest.objects.hosts.GetHost(1); }));
    const Ref<DamageTarget> copy = guest.objects.hosts.GetHost(1)->Target();
    int heard = 0;
    copy->Host().AddComponent<Meddler>([&](OSOHost&) { ++heard; });
    copy->OnSceneStarted();

    copy->OnReceiveHitInfo({.damage = kDeadly});
    EXPECT_FALSE(copy->IsDead()) << "a guest kills nobody";
    // The guest's own hit may have reached the Meddler, so counting starts anew and only the
    // host's hit is heard.
    heard = 0;
    goblin.OnReceiveHitInfo({.damage = 5});
    EXPECT_TRUE(until([&] { return heard == 1; }));
    // Death, too, is dealt at the host and has to travel to the copy.
    goblin.OnReceiveHitInfo({.damage = kDeadly});
    EXPECT_TRUE(until([&] { return copy->IsDead(); }));
}

}  // namespace
}  // namespace fg
