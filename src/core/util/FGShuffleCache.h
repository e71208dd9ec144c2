#pragma once
#include <vector>

#include "core/Common.h"

namespace fg {

class FGShuffleCache {
  public:
    /// 0 to count - 1 in an order that changes now and then: for looking at things at random, every frame. Read it at
    /// once; the next call may change it.
    static const std::vector<int>& GetShuffled(int count);
};

}  // namespace fg
