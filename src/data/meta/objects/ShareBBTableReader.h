#pragma once
#include "data/meta/objects/OSOPropertyReader.h"

class Proto_ShareBB_EachRecord;
class Proto_ShareBB_SaveData;

namespace fg {

/// Properties as saves and guests get them.
class ShareBBTableReader {
  public:
    static Proto_ShareBB_EachRecord ToRecord(const ShareBB_Value& value);
    /// The global table first, then those of tags, kinds and objects.
    static Proto_ShareBB_SaveData CollectAll(const OSOPropertyReader& properties);

    /// Sets the value, and makes it and its table when they are new. False, logged, for a record that is none; the
    /// value then stays as it was.
    static bool ApplyRecord(OSOPropertyReader& properties, const Proto_ShareBB_EachRecord& record);
    static void ApplyAll(OSOPropertyReader& properties, const Proto_ShareBB_SaveData& data);
};

}  // namespace fg
