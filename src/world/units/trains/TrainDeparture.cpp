#include "world/units/trains/TrainDeparture.h"

#include <bit>

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/OSOInitDTO.h"
#include "engine/objects/Node.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/trains/TrainCave_Cp.h"

namespace fg {
namespace {

TrainCave_Cp* CaveAt(const TrackLayer::Piece& piece) {
    const bool hasInside = std::has_single_bit(piece.ends);
    return hasInside && piece.thing ? piece.thing->TryGetComponent<TrainCave_Cp>() : nullptr;
}

/// The lower the better; nothing where such a train may not leave.
std::optional<int> RankOf(const TrackLayer::Piece& piece, const std::string& influenceID) {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    const std::string& owner = piece.thing->Container().ShiLi_String();
    if (owner == influenceID) return piece.taken ? 1 : 0;
    if (influences->IsHostile(influenceID, owner)) return std::nullopt;
    return (influences->IsAlly(influenceID, owner) ? 2 : 4) + (piece.taken ? 1 : 0);
}

}  // namespace

TrackLayer::Piece* TrainDeparture::Find(OSOServices& services, Vec3 from, const std::string& influenceID) {
    if (TrackLayer::Piece* here = services.rails.At(FGCommonUtil::CellKey(from))) return here;
    std::optional<std::pair<int, IVec2>> best;
    for (const auto& [place, piece] : services.rails.All()) {
        if (!CaveAt(piece)) continue;
        const std::optional<int> rank = RankOf(piece, influenceID);
        if (rank && (!best || *rank < best->first)) best = {*rank, piece.middle};
    }
    return best ? services.rails.WithMiddle(best->second) : nullptr;
}

bool TrainDeparture::Prepare(TrackLayer::Piece& rails, OSOCreateBatchRecord& train) {
    if (rails.taken) return false;
    TrainCave_Cp* cave = CaveAt(rails);
    if (cave && !cave->LetsOut()) return false;
    train.position = FGCommonUtil::CellCentre(rails.middle);
    if (cave) train.rotationY = rails.thing->Root().Yaw() + 180;
    return true;
}

}  // namespace fg
