#pragma once
#include <string>
#include <string_view>
#include <vector>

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
    Proto_GamePlay_CustomBtn_EachInfo ToProto() const;
    static Struct_CustomBtn_EachInfo FromProto(const Proto_GamePlay_CustomBtn_EachInfo& message);
};

/// The buttons of one object in the form in which a shared blackboard holds them; no buttons are no bytes.
std::string CustomBtnListToBytes(const std::vector<Struct_CustomBtn_EachInfo>& buttons);
/// No buttons, and a logged error, when there are no bytes or they are something else.
std::vector<Struct_CustomBtn_EachInfo> CustomBtnListFromBytes(std::string_view bytes);

}  // namespace fg
