#include "services/FirstTimeFlags.h"

#include "engine/files/Entries.h"

namespace fg {
namespace {

constexpr const char* kKey = "FirstTimeRecord";

int BitOf(Introduction introduction) {
    return 1 << static_cast<int>(introduction);
}

}  // namespace

bool FirstTimeFlags::IsFirstTime(Introduction introduction) {
    return (Entries().GetInt(kKey) & BitOf(introduction)) == 0;
}

void FirstTimeFlags::MarkDone(Introduction introduction) {
    Entries().SetInt(kKey, Entries().GetInt(kKey) | BitOf(introduction));
}

}  // namespace fg
