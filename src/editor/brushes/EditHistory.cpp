/*
 * Keeps undo actions in steps, of which the last is open: Begin opens a new one unless it is still
 * empty, Add fills it and Undo empties it.
 */
#include "editor/brushes/EditHistory.h"

namespace fg {

void EditHistory::Begin() {
    if (steps_.back().empty()) return;
    if (steps_.size() == kMostSteps) steps_.erase(steps_.begin());
    steps_.emplace_back();
}

void EditHistory::Add(std::function<void()> undo) {
    steps_.back().push_back(std::move(undo));
}

void EditHistory::Undo() {
    // An empty open step is dropped, so that Undo reaches the one before it. The very first stays,
    // as back() needs an element.
    if (steps_.back().empty() && steps_.size() > 1) steps_.pop_back();
    const Step step = std::exchange(steps_.back(), {});
    for (auto undo = step.rbegin(); undo != step.rend(); ++undo) (*undo)();
}

}  // namespace fg
