#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// A wave that is on its way, as the players of the attacked faction are told of it. Not saved.
struct WaveAlertInfo {
    std::string uid;
    std::string shiLi;  ///< the faction that is attacked
    Vec3 fromPos{0};
    Vec3 toPos{0};
    float endGameTime = 0;  ///< when it comes, by GameClock
    bool isFlyNav = false;
    std::string iconKey;
    bool canEarlyFinish = false;   ///< the players may call it early …
    bool isEarlyFinished = false;  ///< … and have
    int count = 0;                 ///< how many come of those who are shown; 0 while nobody knows
    int others = 0;                ///< who come with them
    std::string paysEachSecond;    ///< ResourceAmounts for each one by which it is called early, if that is told

    bool operator==(const WaveAlertInfo&) const = default;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uid, shiLi, fromPos, toPos, endGameTime, isFlyNav, iconKey, canEarlyFinish, isEarlyFinished, count, others,
             paysEachSecond);
    }
};

}  // namespace fg
