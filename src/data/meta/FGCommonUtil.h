#pragma once
#include <cmath>
#include <functional>
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Collider;
}

namespace fg {

/// The map's grid: a cell is one unit wide and named by the floor of its x and z; a big cell is 3 x 3 of them. An
/// object stands on the grid by its footprint (cells along x and z), and belongs to the footprint's origin cell.
class FGCommonUtil {
  public:
    static constexpr int kBigCell = 3;

    static IVec2 CellKey(Vec3 position) { return {std::floor(position.x), std::floor(position.z)}; }
    static Vec3 CellCentre(IVec2 cell, float height = 0) { return {cell.x + 0.5f, height, cell.y + 0.5f}; }
    static Vec3 SnapToCellCentre(Vec3 position) { return CellCentre(CellKey(position)); }

    static IVec2 CellKeyScaled(Vec3 position) { return CellKey(position / float(kBigCell)); }
    /// The height counts in big cells too.
    static Vec3 CellCentreScaled(IVec2 bigCell, float height = 0) {
        return CellCentre(bigCell, height) * float(kBigCell);
    }
    /// The corner with the lowest x and z.
    static Vec3 CellOriginScaled(IVec2 bigCell, float height = 0) {
        return {bigCell.x * kBigCell, height, bigCell.y * kBigCell};
    }

    /// From the place of an object, the centre of its footprint, to the centre of its origin cell. A side of an even
    /// number of cells has its middle on a border between two.
    static Vec3 FootprintOffset(IVec2 size, Vec3 position, float yaw) { return position - OffsetOf(size, yaw); }
    /// The other way.
    static Vec3 FootprintCentreFromCell(IVec2 size, Vec3 cellCentre, float yaw) {
        return cellCentre + OffsetOf(size, yaw);
    }
    /// For something of the design tables that stands there. Unchanged, and logged, when they have no size for it.
    static Vec3 FootprintOrigin(const std::string& metaID, Vec3 position, float yaw);
    static IVec2 CellKeyOfObject(const std::string& metaID, Vec3 position, float yaw) {
        return CellKey(FootprintOrigin(metaID, position, yaw));
    }

    /// Whether it comes so near to that place on the ground.
    static bool IsWithinColliderReach(Vec3 position, float range, const Collider& collider);

    // How lists show maps whose authors left something out
    static std::string NameOrAnonymous(const std::string& name);
    static std::string NameOrDefault(const std::string& description);

    /// For one more of something: the text `key` with the first number, from `number` on, that gives a free name.
    static std::string FreeName(const std::string& key, size_t number,
                                const std::function<bool(const std::string&)>& isTaken);
    /// One line, and not a long one, of a name that comes from another device or goes to it.
    static std::string ShortName(std::string name);

  private:
    static Vec3 OffsetOf(IVec2 size, float yaw);
};

}  // namespace fg
