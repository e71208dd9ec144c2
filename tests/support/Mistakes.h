#pragma once
#include <string>

#include "engine/base/Outline.h"

namespace engine {

/// What is said against a text; empty when `read` accepts it.
template <class Read>
std::string MistakeIn(Read read) {
    try {
        read();
    } catch (const OutlineError& error) {
        return error.what();
    }
    return {};
}

}  // namespace engine
