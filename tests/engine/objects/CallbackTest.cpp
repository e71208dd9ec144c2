#include "engine/objects/Callback.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

struct Counter : Trackable {
    void Add(int amount) { sum += amount; }
    void Subtract(int amount) { sum -= amount; }
    int sum = 0;
};

TEST(Callback, IsEqualWhenObjectAndMethodAre) {
    Counter a, b;
    EXPECT_TRUE(Callback<int>(&a, &Counter::Add) == Callback<int>(&a, &Counter::Add));
    EXPECT_FALSE(Callback<int>(&a, &Counter::Add) == Callback<int>(&a, &Counter::Subtract));
    EXPECT_FALSE(Callback<int>(&a, &Counter::Add) == Callback<int>(&b, &Counter::Add));
}

TEST(Event, APooledListenerHearsItInOneLifeUnlessItWasSetUpForAll) {
    auto counter = std::make_unique<Counter>();
    Event<int> died, tapped;
    counter->SetUp([&] { tapped.Add(counter.get(), &Counter::Add); });
    for (int life = 0; life < 3; ++life) {
        died.Add(counter.get(), &Counter::Add);
        died(1);
        tapped(10);
        counter->EndUse();
        died(100);
        tapped(100);
        counter->BeginUse();
    }
    EXPECT_EQ(counter->sum, 33);
    EXPECT_TRUE(died.IsEmpty());
    EXPECT_FALSE(tapped.IsEmpty());
    counter.reset();
    EXPECT_TRUE(tapped.IsEmpty());
}

/// Does something when it goes.
struct LastWill {
    explicit LastWill(std::function<void()> function) : will(std::move(function)) {}
    ~LastWill() { will(); }
    std::function<void()> will;
};

TEST(Event, WhatAListenerCapturedMayAddOthersWhenItGoes) {
    Event<int> event;
    Counter counter;
    const auto addHeirs = [&] {
        for (int i = 0; i < 20; ++i) event.Add(&counter, &Counter::Add);
    };
    auto mortal = std::make_unique<Trackable>();
    event.Add(mortal.get(), [will = std::make_shared<LastWill>(addHeirs)](int) {});
    mortal.reset();
    event(1);
    EXPECT_EQ(counter.sum, 0);
    event(1);
    EXPECT_EQ(counter.sum, 20);
}

TEST(Event, ListenersComeGoAndThrowWhileItIsCalled) {
    LogCapture log;
    Counter counter, late;
    Event<int> event;
    event.Add(&counter, [&](int) {
        event.Remove(&counter, &Counter::Add);
        event.Add(&late, &Counter::Add);
        throw std::runtime_error("clumsy");
    });
    event.Add(&counter, &Counter::Add);
    event.Add(&counter, &Counter::Subtract);
    event(5);
    EXPECT_EQ(counter.sum, -5);
    EXPECT_EQ(late.sum, 0);
    EXPECT_TRUE(log.Has("clumsy"));
    event(5);
    EXPECT_EQ(late.sum, 5);
}

TEST(Event, MayBeDestroyedWhileItIsCalled) {
    Counter counter;
    auto event = std::make_unique<Event<int>>();
    event->Add(&counter, [&](int) { event.reset(); });
    event->Add(&counter, &Counter::Add);
    (*event)(1);
    EXPECT_EQ(counter.sum, 0);
}

}  // namespace
}  // namespace engine
