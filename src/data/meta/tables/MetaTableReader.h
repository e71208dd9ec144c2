#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/meta/tables/MetaTableSet.h"

namespace engine {
struct OutlineItem;
}

namespace fg {

/// Reads the design tables as people write them, assets/tables/*.txt:
///
///     Buildings kind=tower size=2                 which list, and what all below share
///         Tower_Archer range=6 hitsFlyers=true    a building; its levels share this too
///             Lv1 gold=100 damage=12              makes Tower_Archer_Lv1 with the tag Tower_Archer and level 1
///             Lv2 gold=160 damage=22
///         Sawmill gold=80                         without levels
///
/// The fields are those of the record's Serialize. One that ends in TD or AnA is as the one without that unless it is
/// given. Lists on screen have the order of the file; of several tables of one kind, the one with the lower place=N
/// comes first.
class MetaTableReader {
  public:
    /// All tables of the game.
    void ReadAssets();
    /// `file` is for messages.
    void Read(std::string_view text, const std::string& file);

    /// Where the record stands, "towers.txt:12"; empty for an unknown one.
    std::string PlaceOf(const std::string& metaID) const;
    void AddMistake(const std::string& place, const std::string& reason) { mistakes.push_back(place + ": " + reason); }

    MetaTableSet tables;
    std::vector<std::string> mistakes;  ///< file, line and reason of each

  private:
    using Lines = std::vector<const OutlineItem*>;  // from the record's own to the heading of the table

    template <class Record>
    void ReadTable(const OutlineItem& heading, std::vector<Record>& list);
    template <class Record>
    void ReadRecord(const Lines& lines, const std::string& group, int level, std::vector<Record>& list);
    std::string At(const OutlineItem& line) const;

    std::string file_;
    int nextOrder_ = 0;  // in lists on screen
    std::unordered_map<std::string, std::string> places_;
};

}  // namespace fg
