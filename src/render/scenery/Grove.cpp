#include <random>

#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "render/scenery/Island.h"

namespace fg {

/// Scatters trees, rocks and flowers over the island that it stands on, beside its road and whatever is there already.
class Grove final : public Component {
  public:
    void OnStart() override {
        const Island* island = GetNode().GetAbove<Island>();
        if (!island || models_.empty()) return;
        random_.seed(static_cast<uint32_t>(seed_));
        std::vector<ModelView*> views;
        island->GetNode().Collect(views);
        for (const ModelView* view : views) taken_.push_back(view->WorldBounds());

        for (int tries = count_ * kTriesEach; tries > 0 && count_ > 0; --tries) {
            Vec2 point = middle_ + Vec2(Between(-reach_, reach_), Between(-reach_, reach_));
            float shore = island->DistanceToShore(point);
            if (shore < fromShore_.x || shore > fromShore_.y || island->DistanceToRoad(point) < fromRoad_ + room_)
                continue;
            if (Plant(point)) --count_;
        }
        taken_.clear();
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("models", &Grove::models_);
        fields.Add("count", &Grove::count_);
        fields.Add("middle", &Grove::middle_);
        fields.Add("reach", &Grove::reach_);
        fields.Add("fromShore", &Grove::fromShore_);
        fields.Add("fromRoad", &Grove::fromRoad_);
        fields.Add("room", &Grove::room_);
        fields.Add("size", &Grove::size_);
        fields.Add("seed", &Grove::seed_);
    }

  private:
    static constexpr int kTriesEach = 40;

    /// False when something stands there.
    bool Plant(Vec2 point) {
        Vec3 place = GetNode().ToWorld({point.x, 0, point.y});
        for (const Bounds& other : taken_) {
            Vec3 away = glm::max(other.min - place, place - other.max);
            if (std::max(away.x, away.z) < room_) return false;
        }
        const std::string& model = models_[random_() % models_.size()];
        Node& plant = Node::Make(model, &GetNode());
        plant.SetPosition(place);
        plant.SetYaw(Between(0, 360));
        plant.SetLocalScale(Vec3(Between(size_.x, size_.y)));
        plant.Add<ModelView>().SetModel(model);
        taken_.push_back({place, place});
        return true;
    }

    float Between(float low, float high) {
        return low + (high - low) * static_cast<float>(random_()) / static_cast<float>(std::minstd_rand::max());
    }

    std::vector<std::string> models_;
    int count_ = 10;
    Vec2 middle_{0};
    float reach_ = 14;           // tiles from the middle, along x and z
    Vec2 fromShore_{0.5f, 100};  // least and most
    float fromRoad_ = 0.9f;      // to its middle
    float room_ = 0.7f;          // tiles to what stands beside it
    Vec2 size_{0.85f, 1.2f};
    int seed_ = 1;

    std::minstd_rand random_;
    std::vector<Bounds> taken_;
};
REGISTER_COMPONENT(Grove);

}  // namespace fg
