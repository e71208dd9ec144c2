#include "core/util/FGShuffleCache.h"

#include <numeric>

#include "core/FGToolUtil.h"

namespace fg {

const std::vector<int>& FGShuffleCache::GetShuffled(int count) {
    constexpr float kChanceToChange = 0.2f;
    static std::unordered_map<int, std::vector<int>> orders;
    std::vector<int>& order = orders[count];
    bool isNew = order.empty();
    if (isNew) {
        order.resize(std::max(count, 0));
        std::iota(order.begin(), order.end(), 0);
    }
    if (isNew || Random::Get().Fraction() <= kChanceToChange) FGToolUtil::Shuffle(order);
    return order;
}

}  // namespace fg
