#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "script/runtime/LuaSandbox.h"

namespace fg {

/// The scripts of the map or of one object: those that come with the game and those that its author gave it.
class HostLuaContainer final : public Trackable {
  public:
    /// A null host is the map.
    HostLuaContainer(LuaEnvSetup& environment, OSOHost* host);

    /// Every frame.
    void Tick();
    /// Each script with such a function gets the call. True when one of them gave true.
    bool Call(const std::string& function, const std::vector<LuaValue>& arguments = {});

    /// One of the scripts has such a function.
    bool HasFunction(const std::string& name) const;
    /// The same, of functions that don't rest. The map's author is told of a function that isn't there.
    bool CanCall(const std::string& function);

    /// Null when it doesn't run.
    const LuaSandbox* Find(const std::string& guid) const;
    /// Its author has changed it: it begins as in a new game, see LuaEnvSetup::BeginAnew.
    void Restart(const std::string& guid);

    const std::string& Name() const { return name_; }
    OSOHost* Host() const { return host_.Get(); }
    /// A table that all its scripts see.
    const LuaRef& Share() const { return share_; }

    /// The object has gone while the game goes on: nothing of it is saved any more.
    void Forget();
    /// What the scripts know and have ordered goes on with the object that gets this name.
    void HandOver(const std::string& successor) const;
    /// Objects and scripts of any author have ids of any sort.
    static std::string AsFileName(std::string id);
    /// For whoever reads it before the next save.
    static void WriteNow(const std::string& file, google::protobuf::Message&& state);

  private:
    void LoadScripts();
    void BeginScripts();
    void End(const std::function<bool(const LuaSandbox&)>& isMeant);
    void RemoveButtonsOf(const LuaSandbox& file) const;
    bool IsRunTypeActive(uint32_t runType) const;
    void Expect(LuaSandbox::Source source);
    Proto_Lua_SaveData ShareToMessage() const;

    LuaEnvSetup& environment_;
    const Ref<OSOHost> host_;
    const std::string name_;
    const LuaRef share_;
    std::vector<std::unique_ptr<LuaSandbox>> files_;
    std::vector<std::unique_ptr<LuaSandbox>> expected_;  // those that are still to be loaded
    std::set<std::string> missing_;                      ///< functions of which its author was told
    bool isOutdated_ = false;                            // the endless game has begun, which has other scripts
};

}  // namespace fg
