/*
 * Holds the parts of the wire format that don't depend on a type; the templates in the header
 * build on them.
 */
#include "engine/net/Wire.h"

#include "engine/base/Log.h"

namespace engine {

void WireWriter::LogBadNumber(std::string_view source) {
    // The exchange clears the mark, so each slip is reported once.
    if (std::exchange(hasBadNumber_, false)) Log::Error("{}: a number that isn't finite is sent as 0", source);
}

void WireWriter::Varint(uint64_t value) {
    for (; value >= 0x80; value >>= 7) Byte(static_cast<uint8_t>(value | 0x80));
    Byte(static_cast<uint8_t>(value));
}

std::string_view WireReader::Bytes(size_t count) {
    if (count > bytes_.size()) {
        Fail();
        return {};
    }
    std::string_view taken = bytes_.substr(0, count);
    bytes_.remove_prefix(count);
    return taken;
}

// 0 can also mean failure, so Varint asks HasFailed.
uint8_t WireReader::Byte() {
    std::string_view byte = Bytes(1);
    return byte.empty() ? 0 : static_cast<uint8_t>(byte[0]);
}

uint64_t WireReader::Varint() {
    uint64_t value = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        uint8_t byte = Byte();
        // Nine bytes hold 63 bits; the tenth may add only one.
        if (HasFailed() || (shift == 63 && byte > 1)) break;
        value |= static_cast<uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return value;
    }
    Fail();
    return 0;
}

}  // namespace engine
