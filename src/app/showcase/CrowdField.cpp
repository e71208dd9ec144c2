/*
 * Keeps a crowd walking across an island on a navigation graph of its own. OnStart makes the graph
 * from the island's ground, builds the first walls and sets out the walkers. OnUpdate then picks
 * their clips by speed and puts those that have arrived back at the start. A tap goes through
 * ToggleWall, as the first walls do, which adds or removes a wall and shapes its neighbours anew.
 */
#include <map>

#include "app/showcase/Effects.h"
#include "engine/base/Random.h"
#include "engine/input/Gestures.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/nav/NavCut.h"
#include "engine/nav/NavMover.h"
#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"
#include "input/PointerRayData.h"
#include "render/scenery/Island.h"
#include "world/objects/buildings/WallShape.h"

namespace fg {
namespace {

constexpr const char* kGraph = "CrowdField";

}  // namespace

/// A crowd that walks from one end of its island to the other for ever, round the walls that a tap on the grass builds
/// and takes away.
class CrowdField final : public Component {
  public:
    void OnStart() override {
        const Island* island = GetNode().Get<Island>();
        // Without an island or models nothing is set up. The list of walkers stays empty, so
        // OnUpdate has nothing to do.
        if (!island || models_.empty()) return;
        Navigation::Get().AddGraph(kGraph, island->Ground(), {.agentRadius = 0.3f});
        // A tile that is listed twice would be built and taken away again.
        for (IVec2 tile : walls_) ToggleWall(tile);
        for (int i = 0; i < count_; ++i) AddWalker();

        tap_ = std::make_unique<TapGesture>();
        tap_->onUpdated.Add(this, [this](Gesture& tap) { OnTap(tap.Focus()); });
        Gestures::Get().Add(*tap_);
    }

    void OnDestroy() override { Navigation::Get().RemoveGraph(kGraph); }

    void OnUpdate() override {
        for (Walker& walker : walkers_) {
            // The clip changes only when this state flips, not anew in each frame.
            bool isMoving = walker.mover->Speed() > 0.25f;
            if (isMoving != walker.isMoving) walker.animator->Play(isMoving ? "Move" : "Idle");
            walker.isMoving = isMoving;
            // The walkers all head for the same point, where they can't all stand, so being within
            // spread_ of it counts as arrived.
            if (glm::distance(walker.mover->GetNode().Position(), Place(to_)) < spread_) SendFromStart(walker);
        }
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("models", &CrowdField::models_);
        fields.Add("count", &CrowdField::count_);
        fields.Add("from", &CrowdField::from_);
        fields.Add("to", &CrowdField::to_);
        fields.Add("spread", &CrowdField::spread_);
        fields.Add("walls", &CrowdField::walls_);
    }

  private:
    struct Walker {
        NavMover* mover;
        Animator* animator;
        // Matches the "Move" clip that AddWalker starts, so the first change comes when the walker
        // is slow.
        bool isMoving = true;
    };

    // Points are flat in the node's own space: the y of the Vec2 becomes the local z.
    Vec3 Place(Vec2 point) const { return GetNode().ToWorld({point.x, 0, point.y}); }

    void AddWalker() {
        Node& node = Node::Make("Walker", &GetNode());
        auto& view = node.Add<ModelView>();
        view.SetModel(models_[Random::Get().Index(static_cast<int>(models_.size()))]);
        view.SetTeamColor({0.78f, 0.25f, 0.3f, 1});
        Animator& animator = node.Add<Animator>();
        animator.Play("Move");
        // At first they are everywhere along the way.
        Vec2 scatter{Random::Get().Range(-spread_, spread_), Random::Get().Range(-spread_, spread_)};
        // With the default ends -8 and 8 the mix gives an x from -8 to -1.6, which the scatter
        // moves by up to 1.5 either way.
        node.SetPosition(Place(glm::mix(from_, to_, Random::Get().Range(0, 0.4f)) + scatter));
        auto& mover = node.Add<NavMover>();
        mover.SetGraph(kGraph);
        mover.SetRadius(0.32f);
        mover.SetMaxSpeed(Random::Get().Range(1.5f, 2.1f));
        mover.MoveTo(Place(to_));
        walkers_.push_back({&mover, &animator});
    }

    void SendFromStart(Walker& walker) {
        walker.mover->GetNode().SetPosition(Place(from_ + Vec2(0, Random::Get().Range(-0.4f, 0.4f))));
        walker.mover->Stop();
        walker.mover->MoveTo(Place(to_));
    }

    void OnTap(Vec2 pixel) {
        Vec3 point = GetNode().ToLocal(PointerRayData::ScreenToGround(pixel));
        // Rounded down rather than towards 0, so that -0.3 belongs to tile -1 and not to tile 0.
        IVec2 tile = glm::floor(Vec2(point.x, point.z));
        // Measured from the middle of the tile. Half a tile's diagonal is about 0.71, so the
        // corners of an accepted tile hardly reach past the shore.
        if (GetNode().Get<Island>()->DistanceToShore(Vec2(tile) + 0.5f) < 0.7f) return;
        ToggleWall(tile);
        ShowEffect("effects/Dust", Place(Vec2(tile) + 0.5f));
    }

    void ToggleWall(IVec2 tile) {
        // A new tile gets a null entry here, and a removed wall leaves one behind. Null and
        // missing therefore mean the same, which WallAt keeps to.
        Node*& wall = built_[{tile.x, tile.y}];
        if (wall) {
            wall->Destroy();
            // Cleared at once, so that the shaping below no longer counts the destroyed wall as a
            // neighbour.
            wall = nullptr;
        } else {
            wall = &Node::Make("Wall", &GetNode());
            wall->SetPosition(Place(Vec2(tile) + 0.5f));
            wall->Add<ModelView>().SetTeamColor({0.16f, 0.5f, 0.93f, 1});
            wall->Add<NavCut>();
        }
        // A wall's piece depends on its four neighbours, so a change affects them as well as the
        // tile itself. ShapeWall passes over tiles without a wall.
        for (IVec2 side : {IVec2(0, 0), IVec2(0, 1), IVec2(1, 0), IVec2(0, -1), IVec2(-1, 0)}) ShapeWall(tile + side);
    }

    Node* WallAt(IVec2 tile) const {
        auto found = built_.find({tile.x, tile.y});
        return found == built_.end() ? nullptr : found->second;
    }

    void ShapeWall(IVec2 tile) {
        Node* wall = WallAt(tile);
        if (!wall) return;
        uint32_t joins = 0;
        // Bit i stands for a wall on side i: neighbours on sides 0 and 2 give 1 + 4 = 5.
        for (int i = 0; i < 4; ++i) joins |= WallAt(tile + WallShape::kSides[i]) ? 1u << i : 0;
        WallShape shape = WallShape::Join(joins);
        wall->Get<ModelView>()->SetModel("Wall_Lv2_" + std::to_string(shape.piece));
        wall->SetYaw(shape.yaw);
    }

    std::vector<std::string> models_;
    int count_ = 80;
    Vec2 from_{-8, 0}, to_{8, 0};  // tiles from the node
    float spread_ = 1.5f;
    std::vector<IVec2> walls_;  // at first

    std::map<std::pair<int, int>, Node*> built_;
    std::vector<Walker> walkers_;
    std::unique_ptr<TapGesture> tap_;
};
REGISTER_COMPONENT(CrowdField);

}  // namespace fg
