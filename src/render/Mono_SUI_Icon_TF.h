#pragma once
#include <string>

#include "core/pool/FG_Recyclable_Mono.h"

namespace fg {

/// A symbol with a short text that hangs over a place on the map.
class Mono_SUI_Icon_TF final : public FG_Recyclable_Mono {
  public:
    /// After so many seconds it appears there, rises and is gone. `symbol` is a text such as
    /// ResourceAmountDisplay::Symbol gives, `look` its template.
    static void FlyUp(Vec3 position, const std::string& symbol, const std::string& text, float delay,
                      const std::string& look = "play/IconText");
};

}  // namespace fg
