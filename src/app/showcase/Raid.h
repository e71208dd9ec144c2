#pragma once
#include <vector>

#include "engine/objects/Node.h"
#include "render/scenery/Island.h"

namespace fg {

/// One who walks along the island's road until he is hit too often.
class Raider final : public Component {
  public:
    void Begin(const Island& island, float side, float speed);
    bool IsAlive() const { return health_ > 0; }
    void Hit(int damage);
    /// His chest, so many seconds from now.
    Vec3 Aim(float seconds = 0) const;

    void OnUpdate() override;

  private:
    void Die();
    void ShowCoins();

    const Island* island_ = nullptr;
    float distance_ = 0;
    float side_ = 0;
    float speed_ = 1;
    int health_ = kHealth;
    Ref<Node> lifeBar_;

    static constexpr int kHealth = 10;
};

/// Goblins without end, from the beginning of the road of its island to the end.
class Raid final : public Component {
  public:
    void OnStart() override;
    void OnUpdate() override;
    static void DescribeFields(Fields& fields);

    /// The one who has come nearest to the end of the road, of those within reach; null when there is none.
    Raider* FindTarget(Vec3 place, float reach) const;

  private:
    std::vector<std::string> models_;
    float gap_ = 1.2f;  // seconds
    float speed_ = 1.3f;
    float wait_ = 0;
    int sent_ = 0;
    std::vector<Ref<Raider>> raiders_;
};

}  // namespace fg
