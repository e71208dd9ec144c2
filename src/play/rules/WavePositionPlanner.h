#pragma once
#include <vector>

#include "play/rules/UnitSendPlanner.h"
#include "world/objects/OSOCreateBatchQueue.h"

namespace fg {

struct InfluenceData;

/// The way of a wave: who sends it, where it begins, and which building of each enemy it marches against. Made once, so
/// that the units come as they were announced. On the server.
class WavePositionPlanner {
  public:
    WavePositionPlanner(const SendSettings& settings, OSOHost* sender);

    /// Whose units they are: of the faction that was set, else of the sender's, else of the first evil one. May be
    /// null.
    static const InfluenceData* SenderOf(const SendSettings& settings, OSOHost* host);

    /// Nobody to send it, no place to begin, or nobody to march against.
    bool HasNoPlan() const { return aims_.empty(); }
    /// One against each enemy for whom somebody plays or nobody could. Empty when the wave has no place to begin any
    /// more.
    std::vector<OSOCreateBatchQueue::March> Marches();
    /// UniqueID of what they come out of now; 0 for a tile, and when there is nothing.
    uint32_t Gate();
    /// The instance id of what they were to come out of, with which they still do in a saved game; empty for a tile.
    std::string SaveGate() const;
    void LoadGate(const std::string& instanceID);

  private:
    struct Aim {
        std::string influenceID;
        Vec3 position{0};
    };

    void AddAims(const std::vector<const InfluenceData*>& enemies, const std::string& tag);

    std::string sender_;
    UnitSendPlanner start_;
    std::vector<Aim> aims_;
};

}  // namespace fg
