#pragma once
#include "data/schema/PlayerVo.h"

namespace fg {

/// Builds the walls again that were beaten down, the latest first, each that can be paid.
struct NetMsg_ClientRequest_Rebuild {
    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire&) {}
};

}  // namespace fg
