#pragma once

namespace engine {}

/// The game. It is written on the engine, whose names it uses everywhere.
namespace fg {
using namespace engine;
}
