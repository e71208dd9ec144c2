#pragma once
#include <cmath>
#include <cstdint>
#include <cstring>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// Values as compact bytes. What can be sent: bool, integers, enums, floats and doubles, vectors, quaternions,
// std::string (texts and bytes), std::vector, std::optional (where null differs from empty), protobuf messages, and
// every struct that names its members once, for both directions:
//
//     struct JoinRequest {
//         std::string playerId;
//         std::vector<int> towers;
//         template <class Wire>
//         void Serialize(Wire& wire) {
//             wire(playerId, towers);
//         }
//     };
//
// A struct without members needs no Serialize.

namespace detail {

template <class T>
struct IsVector : std::false_type {};
template <class Item>
struct IsVector<std::vector<Item>> : std::true_type {};
template <class T>
struct IsOptional : std::false_type {};
template <class Item>
struct IsOptional<std::optional<Item>> : std::true_type {};

template <class T>
concept MathVector = requires(const T& value) {
    { T::length() } -> std::convertible_to<int>;
    value[0];
};
template <class T>
concept Protobuf = requires(const T& message, T& target, std::string* out) {
    message.SerializeToString(out);
    target.ParseFromArray(nullptr, 0);
};

}  // namespace detail

/// Appends values to a string of bytes. A number that isn't finite becomes 0: one slip in a formula shall not end the
/// game for those who read it.
class WireWriter {
  public:
    template <class... Values>
    void operator()(const Values&... values) {
        (Write(values), ...);
    }

    void Bytes(std::string_view bytes) { bytes_.append(bytes); }  ///< without a length
    void Byte(uint8_t byte) { bytes_.push_back(static_cast<char>(byte)); }
    void Varint(uint64_t value);  ///< 7 bits a byte, the lowest first

    /// Says whose number it was, if there was one.
    void LogBadNumber(std::string_view source);

    const std::string& Data() const { return bytes_; }
    std::string Take() { return std::exchange(bytes_, {}); }
    size_t Size() const { return bytes_.size(); }
    void Clear() { bytes_.clear(); }

  private:
    template <class T>
    void Write(const T& value);

    std::string bytes_;
    bool hasBadNumber_ = false;
};

/// Reads values that came from a stranger. The first mistake (too few bytes, a number that doesn't fit or isn't finite)
/// makes it fail for good: everything read from then on is empty, and the caller asks once, at the end.
class WireReader {
  public:
    explicit WireReader(std::string_view bytes) : bytes_(bytes) {}

    template <class... Values>
    void operator()(Values&... values) {
        (Read(values), ...);
    }
    template <class T>
    T Get() {
        T value{};
        Read(value);
        return value;
    }

    std::string_view Bytes(size_t count);
    uint8_t Byte();
    uint64_t Varint();

    size_t Remaining() const { return bytes_.size(); }
    void Fail() {
        hasFailed_ = true;
        bytes_ = {};
    }
    bool HasFailed() const { return hasFailed_; }
    /// All was read and nothing is left over.
    bool IsComplete() const { return !hasFailed_ && bytes_.empty(); }

  private:
    template <class T>
    void Read(T& value);

    std::string_view bytes_;
    bool hasFailed_ = false;
};

/// The whole text as one value; false when it isn't one.
template <class T>
bool ReadWire(std::string_view bytes, T& value) {
    WireReader reader(bytes);
    reader(value);
    return reader.IsComplete();
}

// ---------------------------------------------------------------------------------------------------------------------

namespace detail {

/// Small numbers of either sign become small numbers.
constexpr uint64_t ZigZag(int64_t value) {
    return (static_cast<uint64_t>(value) << 1) ^ static_cast<uint64_t>(value >> 63);
}
constexpr int64_t UnZigZag(uint64_t value) {
    return static_cast<int64_t>(value >> 1) ^ -static_cast<int64_t>(value & 1);
}

}  // namespace detail

template <class T>
void WireWriter::Write(const T& value) {
    if constexpr (std::is_enum_v<T>) {
        Write(static_cast<std::underlying_type_t<T>>(value));
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 1) {
        Byte(static_cast<uint8_t>(value));
    } else if constexpr (std::is_integral_v<T>) {
        if constexpr (std::is_signed_v<T>) {
            Varint(detail::ZigZag(value));
        } else {
            Varint(value);
        }
    } else if constexpr (std::is_floating_point_v<T>) {
        const T number = std::isfinite(value) ? value : 0;
        hasBadNumber_ |= !std::isfinite(value);
        Bytes({reinterpret_cast<const char*>(&number), sizeof(number)});  // all our machines are little-endian
    } else if constexpr (std::is_same_v<T, std::string>) {
        Varint(value.size());
        Bytes(value);
    } else if constexpr (detail::IsVector<T>::value) {
        Varint(value.size());
        for (const auto& item : value) Write(item);
    } else if constexpr (detail::IsOptional<T>::value) {
        Write(value.has_value());
        if (value) Write(*value);
    } else if constexpr (detail::MathVector<T>) {
        for (int i = 0; i < T::length(); ++i) Write(value[i]);
    } else if constexpr (detail::Protobuf<T>) {
        std::string text;
        value.SerializeToString(&text);
        Write(text);
    } else if constexpr (!std::is_empty_v<T>) {
        const_cast<T&>(value).Serialize(*this);  // one description serves both directions; writing changes nothing
    }
}

template <class T>
void WireReader::Read(T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        uint8_t byte = Byte();
        if (byte > 1) Fail();
        value = byte == 1;
    } else if constexpr (std::is_enum_v<T>) {
        value = static_cast<T>(Get<std::underlying_type_t<T>>());
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 1) {
        value = static_cast<T>(Byte());
    } else if constexpr (std::is_integral_v<T>) {
        uint64_t raw = Varint();
        if constexpr (std::is_signed_v<T>) {
            int64_t number = detail::UnZigZag(raw);
            if (number < std::numeric_limits<T>::min() || number > std::numeric_limits<T>::max()) Fail();
            value = HasFailed() ? T{} : static_cast<T>(number);
        } else {
            if (raw > std::numeric_limits<T>::max()) Fail();
            value = HasFailed() ? T{} : static_cast<T>(raw);
        }
    } else if constexpr (std::is_floating_point_v<T>) {
        value = 0;
        std::string_view bytes = Bytes(sizeof(value));
        if (bytes.empty()) return;
        std::memcpy(&value, bytes.data(), sizeof(value));
        if (!std::isfinite(value)) {
            value = 0;
            Fail();
        }
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = Bytes(Varint());
    } else if constexpr (detail::IsVector<T>::value) {
        value.clear();
        uint64_t count = Varint();
        if (count > Remaining()) Fail();
        // Grows with what is really there, not with what was promised.
        for (uint64_t i = 0; i < count && !HasFailed(); ++i) value.push_back(Get<typename T::value_type>());
    } else if constexpr (detail::IsOptional<T>::value) {
        value.reset();
        if (Get<bool>()) value = Get<typename T::value_type>();
    } else if constexpr (detail::MathVector<T>) {
        for (int i = 0; i < T::length(); ++i) Read(value[i]);
    } else if constexpr (detail::Protobuf<T>) {
        std::string_view text = Bytes(Varint());
        if (!value.ParseFromArray(text.data(), static_cast<int>(text.size()))) Fail();
    } else if constexpr (!std::is_empty_v<T>) {
        value.Serialize(*this);
    }
}

}  // namespace engine
