#pragma once
#include "world/objects/OSOComponent.h"

namespace fg {

/// Who walks goes around the object.
class OSO_CP_Obstacle final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnEnd() override;
};

}  // namespace fg
