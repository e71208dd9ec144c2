#pragma once
#include <string>
#include <vector>

#include "core/Common.h"

namespace engine {
class Node;
}

namespace fg {

/// One place in a row of things from the design tables: the picture and the name of what stands there, or a mark that
/// the place is free. `use=choice/Slot` is what it is made over.
class MetaSlotView {
  public:
    MetaSlotView(Node& root, size_t index) : root_(root), index_(index) {}

    void Show(const std::vector<std::string>& metaIDs);

  private:
    Node& root_;
    size_t index_;
};

}  // namespace fg
