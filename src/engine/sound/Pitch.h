#pragma once
#include <string_view>

namespace engine {

/// The key of "C4" (60), "F#3" or "Bb5"; -1 when it isn't one.
int ReadKey(std::string_view name);

float KeyToHertz(int key);
int HertzToKey(float hertz);

}  // namespace engine
