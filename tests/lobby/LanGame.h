/*
 * Plays LAN games with real programs: each LiveProgram gets its commands as text and is judged by
 * the JSON state it reports. Reach waits until a predicate such as AreInRoom holds. Open must come
 * before Join, as it notes the host's port, and Start needs everybody in the room.
 */
#pragma once
#include <gtest/gtest.h>

#include <algorithm>

#include "support/LiveProgram.h"

namespace fg {

using Json = nlohmann::json;
constexpr const char* kMap = "SingleMap_Defence_Lv1_v1";

// What a program reports may be no object at all, so that is asked before any key.
inline bool IsIn(const Json& state, const char* scene) {
    return state.is_object() && state["scene"] == scene && state["ready"] == true;
}

inline bool IsPlaying(const Json& state) {
    return IsIn(state, "GamePlay");
}

// Exactly so many, not at least.
inline auto AreInRoom(size_t players) {
    return [players](const Json& state) {
        return IsIn(state, "LanGameRoom") && state.contains("room") && state["room"].size() == players;
    };
}

inline auto AreReady(size_t players) {
    return [players](const Json& state) {
        return AreInRoom(players)(state) &&
               std::ranges::all_of(state["room"], [](const Json& player) { return player["ready"] == true; });
    };
}

/// Friends, each with a program of their own.
struct LanGame : testing::Test {
    /// The state in which it is so.
    template <class Condition>
    static Json Reach(LiveProgram& program, Condition isSo) {
        // If the wait was in vain, the failure is noted with the program's complaints, but the
        // test goes on with the last state.
        const Json state = program.Until(isSo);
        EXPECT_TRUE(isSo(state)) << state << program.Complaints();
        return state;
    }
    void Open() {
        host.Do(std::string("enter room ") + kMap);
        port = Reach(host, AreInRoom(1))["network"]["port"];
    }
    void Join(LiveProgram& program) { program.Do("enter join 127.0.0.1 " + std::to_string(port)); }
    void Start(const std::vector<LiveProgram*>& players) {
        for (size_t i = 0; i < players.size(); ++i) {
            // The player at place i is taken to be the one at place i in the room, so the list
            // must be in the order of joining. Who has no side yet joins one before getting ready.
            const bool isOnSide = Reach(*players[i], AreInRoom(players.size()))["room"][i]["faction"] != "";
            players[i]->Do(isOnSide ? "tap Btn_Ready 30" : "tap Right/Btn_Join 30\ntap Btn_Ready 30");
        }
        Reach(host, AreReady(players.size()));
        host.Do("tap GroupBtn/Btn_Start 30");
    }
    void Begin(const std::vector<LiveProgram*>& players) {
        Start(players);
        for (LiveProgram* program : players) Reach(*program, IsPlaying);
    }
    /// The guest plays the goblins, on a map that leaves them to players.
    void BeginOnTwoSides() {
        Open();
        Join(guest);
        Reach(guest, AreInRoom(2));
        host.Do("tap Default_GoodGuy/Right/Btn_Join 30");
        guest.Do("tap Default_BadGuy/Right/Btn_Join 30");
        Begin({&host, &guest});
    }

    LiveProgram host, guest;
    int port = 0;
};

}  // namespace fg
