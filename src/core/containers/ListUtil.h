#pragma once
#include <vector>

#include "core/Common.h"

namespace fg {

class ListUtil {
  public:
    /// Removes empty pointers, references and optional values; the others keep their order.
    template <class Item>
    static void RemoveNulls(std::vector<Item>& items) {
        static_assert(!std::is_arithmetic_v<Item>, "a number is never empty");
        std::erase_if(items, [](const Item& item) { return !item; });
    }
};

}  // namespace fg
