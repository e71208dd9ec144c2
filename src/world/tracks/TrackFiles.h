#pragma once

namespace fg {

class OSOServices;

/// The pieces of track of a map as plain lists, TrainSystem.init and WaterPanelSystem.init, beside its objects. The
/// editor writes them.
struct TrackFiles {
    /// On the server, when the map's objects stand. A new game lays what the lists have and no object has laid.
    static void Open(OSOServices& services);
};

}  // namespace fg
