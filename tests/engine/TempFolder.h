#pragma once
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

namespace engine {

/// An empty folder that is deleted with this.
class TempFolder {
  public:
    TempFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "farrowgate-XXXXXX").string();
        path = mkdtemp(name.data());
    }
    ~TempFolder() {
        std::error_code error;
        std::filesystem::remove_all(path, error);
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    void Write(const std::string& file, const std::string& content) const {
        std::filesystem::create_directories((path / file).parent_path());
        std::ofstream(path / file, std::ios::binary) << content;
    }

    std::filesystem::path path;
};

}  // namespace engine
