#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

struct TextFileEntry;

/// Scripts that players write with an editor of their own: each follows a file on their disk. Which one is known on
/// this device alone.
///
/// A manager of the world editor: whenever the map is saved, and so before it is tried, its scripts take over what
/// their files say now. A file that can't be read costs nothing; the player hears of it once.
class ScriptSources : public Trackable {
  public:
    ScriptSources();

    struct Reading {
        std::string text;
        const char* trouble = nullptr;  ///< why the file can't be a script: a key of the text table
    };
    static Reading Read(const std::filesystem::path& file);

    /// Empty when the script follows none.
    static std::filesystem::path FileOf(const TextFileEntry& script);
    /// From now on; an empty path ends it.
    static void Follow(const TextFileEntry& script, const std::filesystem::path& file);

    void Update();

  private:
    std::map<std::string, std::string> told_;  // troubles by the ids of their scripts
};

}  // namespace fg
