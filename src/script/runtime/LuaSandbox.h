#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/lua/Lua.h"
#include "engine/objects/Ref.h"
#include "proto_lua_core.pb.h"
#include "script/ScriptCommandQueue.h"

namespace fg {

class HostLuaContainer;
class LuaEnvSetup;
struct Struct_DeadNotifyInfo;

/// A script that runs: its variables, and what its calls have ordered.
class LuaSandbox final : public Trackable {
  public:
    struct Source {
        std::string guid;  ///< of its file, or the name of a default script
        std::string name;  ///< as messages tell it
        std::string text;
        uint32_t runType = 1;  ///< see EmbedScriptSettings
    };

    /// What has come of a call. Later: it rests, or others have taken the frame; it should be tried again.
    enum class Outcome { Done, Failed, Later };

    LuaSandbox(LuaEnvSetup& environment, HostLuaContainer& container, Source source);

    /// Failed, and told, when it has faults. What it orders right away counts the first time only; later it goes on
    /// with what was ordered and known.
    Outcome Load();
    /// Once it has been loaded: calls Init, or OnLoadFromSave if it has run before, in the game that goes on or in the
    /// level below of the same building. Until that is done it has to be asked every frame.
    void Begin();
    /// Not while it sets itself up again.
    bool TakesOrders() const { return !hasRunBefore_ || isSetUp_; }

    /// Runs one of the game's own scripts as if it stood in this one. Throws what makes it fail.
    void Include(const std::string& name);

    bool HasFunction(const std::string& name) const;
    /// Not while this function rests, because it made the game stand still.
    bool MayCall(const std::string& function) const;
    /// Nothing when it has no function of this name, or that failed. What it orders is done from the next frame on.
    std::optional<LuaValue> Call(const std::string& function, const std::vector<LuaValue>& arguments = {});
    /// The same for calls that mustn't be lost. What it orders follows the queue that has ordered the call.
    Outcome Try(const std::string& function, const std::vector<LuaValue>& arguments,
                const ScriptCommandQueue* caller = nullptr, std::optional<LuaValue>* result = nullptr);
    /// Every frame: goes on with what was ordered, once it has begun.
    void Tick();

    const std::string& Name() const { return source_.name; }
    const std::string& Guid() const { return source_.guid; }
    const std::string& Text() const { return source_.text; }
    uint32_t RunType() const { return source_.runType; }
    /// Where the commands stand that are being done: "NAME:LINE: ".
    std::vector<std::string> PlacesAtWork() const;
    /// The object to which it belongs; null for a script of the map.
    OSOHost* Host() const;

    /// Of waves that it has announced.
    void NoteAlerts(const std::vector<std::string>& uids);
    /// It ends while the game goes on: nothing of it is kept, and the waves that it has announced don't come.
    void Forget() const;
    /// See HostLuaContainer::HandOver.
    void HandOver(const std::string& successor) const;

  private:
    void CheckCapitals() const;
    std::string FileFor(const char* kind) const;
    std::string FileFor(const char* kind, const std::string& container) const;
    /// As ScriptWatch knows it.
    std::string NameOf(const std::string& call) const { return source_.name + ": " + call; }
    Outcome Guard(const std::string& call, const std::function<void()>& run, bool canComeLater,
                  const ScriptCommandQueue* caller = nullptr);
    void Enqueue(std::unique_ptr<ScriptCommandQueue> queue);
    void OnDied(const Struct_DeadNotifyInfo& info);
    void LoadState();
    void KeepState();
    Proto_Lua_SaveData VariablesToMessage() const;
    Proto_Lua_CMD_Context_SaveRoot QueuesToMessage() const;

    LuaEnvSetup& environment_;
    HostLuaContainer& container_;
    const Source source_;
    LuaRef variables_;
    std::vector<std::unique_ptr<ScriptCommandQueue>> queues_;
    std::vector<std::string> alerts_;  // some may be over
    const bool hasRunBefore_;
    bool isSetUp_ = false, hasBegun_ = false;
};

}  // namespace fg
