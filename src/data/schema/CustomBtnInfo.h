#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/schema/ResourceAmounts.h"

class Proto_GamePlay_CustomBtn_EachInfo;

namespace fg {

/// A button that a script has given a scene object.
struct Struct_CustomBtn_EachInfo {
    std::string uid;  ///< unique among the object's buttons
    std::string costType;
    int costNum = 0;  ///< 0 or less: free
    std::string icon;
    float cd = 0;  ///< seconds of game time between two uses
    std::string luaCallback;
    std::string title;
    int remainFreeTime = 0;       ///< uses that still cost nothing
    float lastClickGameTime = 0;  ///< 0: never used

    bool operator==(const Struct_CustomBtn_EachInfo&) const = default;
    /// Takes over texts that aren't empty, numbers above 0 and a later use.
    void Update(const Struct_CustomBtn_EachInfo& given);
    /// Of the next use.
    ResourceAmounts Price() const;
    /// Game time until it can be used again; 0 or less when it can.
    float SecondsLeft(float now) const { return lastClickGameTime > 0 ? lastClickGameTime + cd - now : 0; }

    Proto_GamePlay_CustomBtn_EachInfo ToProto() const;
    static Struct_CustomBtn_EachInfo FromProto(const Proto_GamePlay_CustomBtn_EachInfo& message);
};
using CustomBtnList = std::vector<Struct_CustomBtn_EachInfo>;
constexpr size_t kMostCustomButtons = 30;  ///< of one object; for more the screen has no room

/// The buttons of one object in the form in which a shared blackboard holds them; no buttons are no bytes.
std::string CustomBtnListToBytes(const CustomBtnList& buttons);
/// As many as an object may have. No buttons when there are no bytes; the same, and a logged error, when they are
/// something else.
CustomBtnList CustomBtnListFromBytes(std::string_view bytes);

}  // namespace fg
