/*
 * Lets backend services be tested without a network: the web client sends its requests to a lambda
 * that logs them in asked and looks their address up in answers. A test registers bodies with
 * Answer, starts a routine through Wait, and then checks the result and the logged requests.
 * Frames pass through Run, which steps the dialog world first and the routines second.
 */
#pragma once
#include <gtest/gtest.h>

#include "core/BackendSettings.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/web/FakeTransport.h"
#include "engine/web/WebClient.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/backend/RankScoreCache.h"
#include "services/backend/RemoteFlagGate.h"
#include "services/backend/RemoteImageCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "ui/DialogWorld.h"

namespace fg {

/// A player in front of a screen, and the servers of the game, which answer from a table.
class BackendTest : public testing::Test {
  protected:
    BackendTest() {
        backend->address = "http://backend";
        backend->modTables = "http://tables/";
        backend->modFiles = "http://files/";
        backend->ranks = "http://ranks";
    }

    /// Plays until it is over.
    template <class T>
    T Wait(Routine<T> routine) {
        std::optional<T> result;
        // The inner routine is a by-value parameter, so the wrapper's coroutine frame owns it
        // across suspensions.
        auto run = [](Routine<T> inner, std::optional<T>& out) -> Routine<> { out = co_await inner; };
        StartRoutine(&owner, run(std::move(routine), result));
        // Run(0.02f) makes exactly one step, so a routine gets ten frames at most; after that the
        // expectation fails and a default T is returned.
        for (int frame = 0; frame < 10 && !result; ++frame) Run(0.02f);
        EXPECT_TRUE(result) << "it never ended";
        return result.value_or(T{});
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) {
            ui.Frame();
            routines.Update();
        }
    }
    void Answer(const std::string& address, const std::string& body, int status = 200) {
        answers["http://" + address] = {.status = status, .body = body};
    }

    TempFolder folder;
    Storage storage{folder.path};
    ActorConfigTable tables;
    DialogWorld ui;
    Routines routines;
    AccountStore account;
    ChannelManager channel;
    std::optional<BackendSettings> backend{std::in_place};
    RemoteFlagGate flags;
    RemoteTableCache maps;
    RemoteImageCache pictures;
    RankScoreCache ranks;
    UserModCache ownMaps;
    Trackable owner;

    std::map<std::string, WebResponse> answers;
    std::vector<WebRequest> asked;
    WebClient web{std::make_unique<FakeTransport>([this](const WebRequest& request) {
        asked.push_back(request);
        auto answer = answers.find(request.address);
        return answer == answers.end() ? WebResponse{.failure = "nobody there"} : answer->second;
    })};
};

}  // namespace fg
