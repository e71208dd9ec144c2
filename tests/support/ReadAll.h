#pragma once
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

namespace fg {

/// A whole file; empty when there is none.
inline std::string ReadAll(const std::filesystem::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace fg
