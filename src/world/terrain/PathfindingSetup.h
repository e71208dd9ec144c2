#pragma once
#include "engine/frame/Routine.h"
#include "engine/nav/Navigation.h"
#include "world/map/MapTileGrid.h"

namespace fg {

/// The graphs on which units of a running game find their ways. They change by cuts, and by bridges.
class PathfindingSetup {
  public:
    static constexpr const char* kGround = "NavGround";
    /// The same as kGround but for what somebody is about to build.
    static constexpr const char* kGroundDuringBuild = "NavGround_DuringBuild";
    static constexpr const char* kFly = "NavFly";
    /// The ground as if nothing were built on it: whose way is closed finds here what to break through.
    static constexpr const char* kLand = "NavLand";

    /// Takes some frames, one for each graph. Paths can be requested when it is over.
    static Routine<> Run(const MapTileGrid& grid);
    /// At once, after water became ground or the other way.
    static void RenewGround(const MapTileGrid& grid);

    /// Water without a bridge, hills and trees are in the way of walkers; hills and trees on land in that of flyers.
    static bool IsGroundWalkable(const TileInfo& tile);
    static bool IsFlyWalkable(const TileInfo& tile);
    static bool IsBridge(const OSOHost& host);
    /// Water with a bridge over it.
    static bool IsBridged(const TileInfo& tile);

    /// Answers before whoever asked earlier.
    static void RequestPath(Vec3 start, Vec3 end, bool isFly, Callback<const NavPath&> done) {
        Navigation::Get().RequestPath(start, end, isFly ? kFly : kGround, std::move(done), true);
    }
};

}  // namespace fg
