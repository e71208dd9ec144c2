#pragma once
// Only for .cpp files of the engine.
#include <GLES3/gl3.h>
