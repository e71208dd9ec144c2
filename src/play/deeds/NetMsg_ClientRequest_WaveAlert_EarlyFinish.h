#pragma once
#include <string>

#include "data/schema/PlayerVo.h"

namespace fg {

/// Calls a wave of enemies before its time, where its alert allows it.
struct NetMsg_ClientRequest_WaveAlert_EarlyFinish {
    std::string uid;  ///< of the alert

    const char* Refusal(const PlayerVo& who) const;
    void Do(const PlayerVo& who) const;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uid);
    }
};

}  // namespace fg
