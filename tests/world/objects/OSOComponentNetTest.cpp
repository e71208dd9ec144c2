/*
 * Checks that components on the host and their copies on a guest talk through synced values and
 * remote calls. Bow writes down what it hears, and a tower carries two of them, so the text shows
 * which bow was reached, with what and in which order. The host's tower has one component more
 * than the guest's, so a component's place in the list differs between the two. The test goes
 * through late joining, changes within a frame, and removal followed at once by a new tower.
 */
#include "world/objects/OSOComponentNet.h"

#include "engine/objects/ComponentType.h"
#include "support/PlayUntil.h"
#include "world/objects/ObjectsWorld.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"

namespace fg {
namespace {

/// Shoots, and tells what it hears.
class Bow final : public OSOComponent {
  public:
    std::string heard;
    // Static because it must outlive the bows; host and guest run in one process and both add to
    // it.
    static inline std::string ended;  // what those had heard that have gone

    void OnBegin(const OSOInitContext&) override { heard += fmt::format("{} arrows;", arrows.Get()); }
    void OnEnd() override { ended += heard; }

    // Begins at 20 in each new life. A change calls OnArrows with the old and the new value, on
    // the host at once and on a guest when it arrives.
    OSOSynced<int> arrows{this, 20, &Bow::OnArrows};
    OSORemote<std::string, Vec3> shoot{this, &Bow::Shoot};

  private:
    void OnArrows(int before, int now) { heard += fmt::format("{}-{};", before, now); }
    void Shoot(const std::string& what, Vec3 target) { heard += fmt::format("{} to {};", what, target.x); }
};

/// Is only there on the host.
class HostsOnly final : public OSOComponent {};

}  // namespace

class Mono_OSO_Tower_Archer final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        // Put in before the bows, so that they stand one place later on the host than on a guest
        // and yet have to find each other.
        if (IsMasterClient()) host.AddComponent<HostsOnly>();
        host.AddComponent<Bow>();
        host.AddComponent<Bow>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Tower_Archer);

namespace {

// Each bow adds a space after its words, so the two can be told apart. Without a host the text is
// empty.
std::string Heard(const OSOHost* host) {
    std::string heard;
    if (host) const_cast<OSOHost*>(host)->ForEachComponent<Bow>([&](Bow& bow) { heard += bow.heard + " "; });
    return heard;
}

TEST(OSOComponentNet, ComponentsTalkToTheirCopies) {
    ObjectsWorld map;
    ObjectsPeer guest, host;
    host.net.StartHost();
    guest.net.StartClient("127.0.0.1", host.net.OpenToOthers(47350).value());
    const auto until = [&](auto isTrue) { return PlayUntil(map.world, {&host.net, &guest.net}, isTrue); };
    const auto copy = [&](uint32_t id) { return guest.objects.hosts.GetHost(id); };

    OSOHost* tower = host.Spawn("Tower_Archer_Lv1", {5, 5});
    ASSERT_TRUE(tower);
    // Set before the guest connects, so its copy has to begin with 5 and hear of no change from
    // 20.
    tower->TryGetComponent<Bow>()->arrows = 5;
    ASSERT_TRUE(until([&] { return guest.net.IsConnected(); }));
    guest.net.SetReady();
    ASSERT_TRUE(until([&] { return copy(1); }));
    EXPECT_EQ(Heard(copy(1)), "5 arrows; 20 arrows; ") << "who comes late begins with what is now";

    std::vector<Bow*> bows;
    tower->ForEachComponent<Bow>([&](Bow& bow) { bows.push_back(&bow); });
    // The second bow shoots and the first one's arrows change, so a message that reaches the wrong
    // bow shows up in the texts.
    bows[1]->shoot("fire", Vec3(3, 0, 0));
    for (int left : {4, 3, 2}) bows[0]->arrows = left;
    EXPECT_EQ(Heard(tower), "20 arrows;20-5;5-4;4-3;3-2; 20 arrows;fire to 3; ");
    // What a guest calls on its copy is heard nowhere: neither text below has it.
    copy(1)->TryGetComponent<Bow>()->shoot("a guest's own", Vec3(0));
    ASSERT_TRUE(until([&] { return Heard(copy(1)).ends_with("fire to 3; "); }));
    EXPECT_EQ(Heard(copy(1)), "5 arrows;5-2; 20 arrows;fire to 3; ") << "of a frame's values only the last one travels";

    // Its last words arrive, and its next life knows nothing of them.
    bows[0]->shoot("the last arrow", Vec3(9, 0, 0));
    // Removal and the new tower follow within the same frame, so the guest has to keep call,
    // removal and spawn in this order.
    host.objects.facade.Remove(*tower);
    host.Spawn("Tower_Archer_Lv1", {5, 5});
    ASSERT_TRUE(until([&] { return copy(2); }));
    // The host's bows ended first, so the end of the text is what the guest's copies had heard.
    EXPECT_TRUE(Bow::ended.ends_with("5 arrows;5-2;the last arrow to 9;20 arrows;fire to 3;")) << Bow::ended;
    EXPECT_EQ(Heard(copy(2)), "20 arrows; 20 arrows; ");
}

}  // namespace
}  // namespace fg
