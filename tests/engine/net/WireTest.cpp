#include "engine/net/Wire.h"

#include <random>

namespace engine {
namespace {

enum class Colour : int16_t { Red = -3, Blue = 300 };

struct Inner {
    std::optional<std::string> text;
    std::vector<std::string> words;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(text, words);
    }
    bool operator==(const Inner&) const = default;
};

struct Everything {
    bool flag = false;
    uint8_t byte = 0;
    int32_t small = 0;
    int64_t large = 0;
    uint64_t larger = 0;
    Colour colour = Colour::Red;
    float real = 0;
    double exact = 0;
    Vec3 place{0};
    std::optional<std::vector<Inner>> inner;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(flag, byte, small, large, larger, colour, real, exact, place, inner);
    }
    bool operator==(const Everything&) const = default;
};

template <class T>
std::string Written(const T& value) {
    WireWriter writer;
    writer(value);
    return writer.Take();
}

const Everything kFull{
    true,       255,
    INT32_MIN,  INT64_MIN,
    UINT64_MAX, Colour::Blue,
    -0.1f,      1e300,
    {1, 2, -3}, std::vector<Inner>{{std::nullopt, {}}, {"", {"", "塔"}}, {std::string("a\0b", 3), {"x"}}}};

TEST(Wire, ValuesComeBackAsTheyWere) {
    for (const Everything& value : {Everything{}, kFull}) {
        Everything back;
        EXPECT_TRUE(ReadWire(Written(value), back));
        EXPECT_EQ(back, value);
    }
    EXPECT_EQ(Written(60).size(), 1u);
    EXPECT_EQ(Written(uint32_t{300}).size(), 2u);
}

TEST(Wire, WhatDoesNotFitIsRefused) {
    uint16_t small = 0;
    int32_t number = 0;
    float real = 0;
    bool flag = false;
    std::string text;
    std::vector<double> list;
    EXPECT_FALSE(ReadWire(Written(uint32_t{70000}), small));
    EXPECT_FALSE(ReadWire(Written(int64_t{1} << 40), number));
    EXPECT_FALSE(ReadWire(std::string(11, '\xFF'), number));
    EXPECT_FALSE(ReadWire(std::string("\0\0\x80\x7F", 4), real)) << "infinity";
    EXPECT_FALSE(ReadWire("\x02", flag));
    EXPECT_FALSE(
        ReadWire("\x05"
                 "abc",
                 text));
    EXPECT_FALSE(ReadWire(Written(UINT64_MAX), text));
    EXPECT_FALSE(ReadWire(Written(UINT64_MAX) + "12345678", list)) << "and nothing is reserved for it";
    EXPECT_FALSE(ReadWire(Written(1) + "x", number)) << "something is left over";
}

TEST(Wire, NoBytesBreakTheReader) {
    std::mt19937 random(7);
    std::string full = Written(kFull);
    int readable = 0;
    for (int i = 0; i < 50'000; ++i) {
        std::string bytes = full.substr(0, i % 3 ? full.size() : random() % full.size());
        for (int change = random() % 4; change >= 0 && !bytes.empty(); --change) {
            bytes[random() % bytes.size()] = static_cast<char>(random());
        }
        Everything value;
        if (!ReadWire(bytes, value)) continue;
        ++readable;
        Everything again;
        ASSERT_TRUE(ReadWire(Written(value), again));
        ASSERT_EQ(again, value);
    }
    EXPECT_GT(readable, 300);
}

}  // namespace
}  // namespace engine
