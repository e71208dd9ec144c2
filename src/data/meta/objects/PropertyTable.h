#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"

namespace engine {
struct OutlineItem;
}

namespace fg {

/// Properties that aren't copied from records: assets/tables/properties.txt, which explains its words.
class PropertyTable {
  public:
    static constexpr const char* kFile = "tables/properties.txt";  ///< for Assets

    enum class Holds { Game, Map, Levels, Things };
    using Setter = std::function<void(ShareBB_Table& table, const HashedName& key)>;
    struct Line {
        Holds holds = Holds::Game;
        std::vector<std::string> names;  ///< of the buildings or things
        std::optional<MapMode> mode;     ///< nothing for all
        std::string key;
        Setter set;
        int line = 0;
    };

    /// Throws OutlineError, with the line, for what isn't understood.
    explicit PropertyTable(std::string_view text);
    /// The game's own; read again each time, so that a changed number needs no new start.
    static PropertyTable OfTheGame();

    const std::vector<Line>& Lines() const { return lines_; }
    void Apply(OSOPropertyReader& properties, MapMode mode) const;

  private:
    void ReadBlock(const OutlineItem& block);

    std::vector<Line> lines_;
};

}  // namespace fg
