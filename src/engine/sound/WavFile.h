#pragma once
#include <fstream>
#include <string>
#include <vector>

namespace engine {

/// Sound that any other program can open, written as it comes, in stereo.
class WavFile {
  public:
    /// Throws std::runtime_error when it can't be written.
    explicit WavFile(const std::string& path);
    /// Only now it is whole.
    ~WavFile();

    /// Left and right in turn.
    void Add(const std::vector<float>& stereo);

  private:
    void WriteHead();

    std::ofstream file_;
    uint32_t bytes_ = 0;
};

}  // namespace engine
