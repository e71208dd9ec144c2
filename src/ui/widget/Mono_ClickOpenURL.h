#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
class Fields;
}

namespace fg {

/// Its button shows a page in the player's browser.
class Mono_ClickOpenURL final : public Component {
  public:
    static void DescribeFields(Fields& fields);
    void OnStart() override;

    std::string url;
    bool isWorkingIOS = true;  ///< not every page may be opened from a game in that store

  private:
    void OnClick();
};

}  // namespace fg
