#pragma once
#include "world/projectiles/Bullet.h"

namespace fg {

/// Base of what is thrown or fired high: the farther, the higher. It tumbles, or always looks where it will land, or
/// goes on looking where it was thrown.
class ThrownBullet : public Bullet {
  public:
    static void DescribeFields(Fields& fields);

  protected:
    /// Begins the leg to its end, and returns its seconds. There are none to what is nearer than a tile: it lands where
    /// it is.
    float Throw();
    void OnFly(float part) override;

  private:
    // Set by its template
    float moveSpeed_ = 4;      ///< tiles a second, along the ground
    float rotateSpeed_ = 500;  ///< degrees a second; it arrives after whole turns. 0 for those that don't tumble
    float highPerTile_ = 0.18f;
    bool isAlwaysLookAtEnd_ = false;

    Quat facing_{1, 0, 0, 0};
    float turns_ = 0;
};

}  // namespace fg
