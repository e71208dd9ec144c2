#pragma once
namespace fg {

/// The game's own waves rest while blocks that the map plays send some, and then are as the player had them before; in
/// the copy of a level, those of the level.
struct OwnWaves {
    static bool AreReplaced();
    /// After the blocks have changed, or what is played of them: `wereReplaced` is what AreReplaced said before.
    static void Settle(bool wereReplaced);
};

}  // namespace fg
