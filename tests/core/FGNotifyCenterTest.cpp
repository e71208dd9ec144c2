#include "core/events/FGNotifyCenter.h"

#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "core/events/FarrowgateFacade.h"

namespace fg {
namespace {

struct Listener : Trackable {
    std::vector<std::string> heard;
    void OnPlain() { heard.push_back("plain"); }
    void OnNumber(int number) { heard.push_back(std::to_string(number)); }
    void OnFraction(float) { heard.push_back("float"); }
    void OnText(const std::string& text) { heard.push_back(text); }
    void OnCopy(std::string text) { heard.push_back("copy of " + text); }
    void OnTwo(const std::string& text, int number) { heard.push_back(text + std::to_string(number)); }
};

using Heard = std::vector<std::string>;

struct NotifyCenterTest : testing::Test {
    CoreWorld world;
    FGNotifyCenter& center = FarrowgateFacade::NOTIFY();
    Listener a, b;
};

TEST_F(NotifyCenterTest, ListenersOfOneKeyTakeTheSameArguments) {
    center.AddListener("number", &a, &Listener::OnNumber);
    EXPECT_THROW(center.AddListener("number", &a, &Listener::OnFraction), FGNotifyListenerException);
    EXPECT_THROW(center.AddListener("number", &a, &Listener::OnPlain), FGNotifyListenerException);
    EXPECT_THROW(center.RemoveListener("number", &a, &Listener::OnText), FGNotifyListenerException);
    EXPECT_THROW(center.Broadcast("number", 1.0f), FGNotifyBroadcastException);
    EXPECT_THROW(center.Broadcast("number"), FGNotifyBroadcastException);
    EXPECT_EQ(a.heard, Heard());
    center.Broadcast("number", 7);
    EXPECT_EQ(a.heard, Heard{"7"});

    center.RemoveListener("number", &a, &Listener::OnNumber);
    center.Broadcast("number", "anything");
    center.AddListener("number", &a, &Listener::OnText);  // a key without listeners may get another kind
}

TEST_F(NotifyCenterTest, TextsOfEverySortReachTextListeners) {
    center.AddListener("text", &a, &Listener::OnText);
    center.AddListener("text", &a, &Listener::OnCopy);
    center.AddListener("text", &a, [this](const std::string& text) { a.heard.push_back("lambda " + text); });
    center.Broadcast("text", "literal");
    center.RemoveListener("text", &a, &Listener::OnCopy);
    center.Broadcast("text", std::string_view("view"));
    EXPECT_EQ(a.heard, (Heard{"literal", "copy of literal", "lambda literal", "view", "lambda view"}));
}

TEST_F(NotifyCenterTest, ListenersComeAndGoDuringABroadcast) {
    center.AddListener("key", &a, [&] {
        a.heard.push_back("first");
        center.RemoveListener("key", &a, &Listener::OnPlain);
        center.AddListener("key", &b, &Listener::OnPlain);
        throw std::runtime_error("one bad listener");
    });
    center.AddListener("key", &a, &Listener::OnPlain);
    center.AddListener("key", &a, [&] {
        a.heard.push_back("last");
        center.Cleanup();
        center.AddListener("key", &a, &Listener::OnPlain);
    });
    LogCapture log;
    center.Broadcast("key");
    EXPECT_EQ(a.heard, (Heard{"first", "last"}));
    EXPECT_TRUE(log.Has("one bad listener"));
    center.Broadcast("key");
    EXPECT_EQ(a.heard.back(), "plain");
    EXPECT_EQ(b.heard, Heard());
}

TEST_F(NotifyCenterTest, AListenerGoesWithItsOwner) {
    {
        Listener shortLived;
        center.AddListener("key", &shortLived, &Listener::OnNumber);
    }
    center.Broadcast("key");  // no listener, no wrong arguments
    center.AddListener("key", &a, &Listener::OnPlain);
    center.Broadcast("key");
    EXPECT_EQ(a.heard, Heard{"plain"});
}

TEST_F(NotifyCenterTest, BroadcastsOfTheFramesEndAreMerged) {
    center.AddListener("plain", &a, [&] {
        a.heard.push_back("plain");
        center.BroadcastAtFrameEnd("plain");  // or it would never come to rest
    });
    center.AddListener("number", &a, &Listener::OnNumber);
    center.AddListener("two", &a, &Listener::OnTwo);
    for (int i = 1; i <= 3; ++i) {
        center.BroadcastAtFrameEnd("plain");
        center.BroadcastAtFrameEnd("same", "number", i);
        center.BroadcastAtFrameEnd(std::to_string(i), "number", 10 * i);
        center.BroadcastAtFrameEnd(std::to_string(i), "two", "x", i);
    }
    EXPECT_EQ(a.heard, Heard());
    world.Frame();
    EXPECT_EQ(a.heard, (Heard{"plain", "1", "10", "x1", "20", "30"}));
    world.Frame();
    EXPECT_EQ(a.heard.size(), 6u);

    center.BroadcastAtFrameEnd("number");  // wrong, and no reason to stay silent for ever
    LogCapture log;
    world.Frame();
    EXPECT_TRUE(log.Has("different signature"));
    center.BroadcastAtFrameEnd("number", "number", 5);
    world.Frame();
    EXPECT_EQ(a.heard.back(), "5");
}

TEST_F(NotifyCenterTest, AfterACleanUpWhoOutlivesScenesListensAgain) {
    struct Service : Listener {
        void OnNotifyClean() { FarrowgateFacade::NOTIFY().AddListener("key", this, &Service::OnPlain); }
    } service;
    center.AddCleanListener(&service, &Service::OnNotifyClean);
    center.AddCleanListener(&service, &Service::OnNotifyClean);
    center.AddListener("key", &a, &Listener::OnPlain);
    FarrowgateFacade::CleanAllNotify();
    center.Broadcast("key");
    EXPECT_EQ(a.heard, Heard());
    EXPECT_EQ(service.heard, Heard{"plain"});
}

}  // namespace
}  // namespace fg
