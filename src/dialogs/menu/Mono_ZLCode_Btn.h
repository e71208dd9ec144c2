#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
class Fields;
}

namespace fg {

/// Its button opens a page of the store that sold the game; does nothing without one.
class Mono_ZLCode_Btn final : public Component {
  public:
    static void DescribeFields(Fields& fields);
    void OnStart() override;

    int code = 0;  ///< the page's number

  private:
    void OnClick();
};

}  // namespace fg
