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

TEST(Callback, RestsWithItsPooledOwnerAndEndsWithIt) {
    auto counter = std::make_unique<Counter>();
    Event<int> event;
    event.Add(counter.get(), &Counter::Add);
    event(1);
    counter->EndUse();
    event(10);
    counter->BeginUse();
    event(100);
    EXPECT_EQ(counter->sum, 101);
    counter.reset();
    event(1000);
    EXPECT_TRUE(event.IsEmpty());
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
