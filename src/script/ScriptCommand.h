#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Kinds.h"
#include "data/schema/MessageIO.h"
#include "script/ScriptArgs.h"

namespace fg {

class ScriptCommandQueue;
struct InfluenceData;

/// How the manual for map makers explains a command or function.
struct ScriptManual {
    const char* chineseName = "";  ///< by which scripts may call it too
    const char* arguments = "";    ///< one line for each form
    const char* about = "";
    const char* example = "";
};

/// Something that a script orders with CMD("Name", …) and that happens when those before it are done. Each is a .cpp in
/// commands/, where it registers itself by its name: REGISTER_KIND(ScriptCommand, ScriptCmd_Wait, "Wait"). On the host.
class ScriptCommand {
  public:
    virtual ~ScriptCommand() = default;

    /// By either of its names; null when there is no such command.
    static std::unique_ptr<ScriptCommand> Make(std::string_view name);
    const std::string& Name() const { return name_; }
    /// The line of the script that orders it, for what goes wrong later.
    void SetPlace(std::string place) { place_ = std::move(place); }

    virtual ScriptManual Manual() const = 0;
    /// False when these arguments make no sense; what it throws is the script's error.
    virtual bool Parse(const ScriptArgs& args) = 0;
    /// Its turn has come. It has to Finish sooner or later.
    virtual void Execute() = 0;
    /// In place of Execute, after a game was loaded in which its turn had come.
    virtual void Resume() {}
    /// Every frame from then on until it finishes, also while the game is paused.
    virtual void OnTick() {}
    /// False: it happens at once, inside the script's call.
    virtual bool IsQueued() const { return true; }
    /// The next units that are sent have other ways to go.
    virtual bool ResetsSendPlan() const { return false; }

    virtual std::string Save() = 0;
    virtual bool Load(std::string_view data) = 0;

    bool IsFinished() const { return isFinished_; }
    void SetQueue(ScriptCommandQueue& queue) { queue_ = &queue; }

  protected:
    ScriptCommandQueue& Queue() const { return *queue_; }
    void Finish() { isFinished_ = true; }
    /// The script's author hears of it, and the game goes on.
    void TellMistake(const std::string& what) const;
    /// With this id, name or tag. The author hears of it when there is none.
    std::vector<const InfluenceData*> FactionsCalled(const std::string& name) const;

  private:
    ScriptCommandQueue* queue_ = nullptr;
    std::string name_, place_;
    bool isFinished_ = false;
};

/// One that keeps what it knows in the message with which it is saved.
template <class Message>
class ScriptCommandOf : public ScriptCommand {
  public:
    std::string Save() final { return WriteMessage(state_); }
    bool Load(std::string_view data) final { return ReadMessage(data, state_, Name()); }

  protected:
    Message state_;
};

}  // namespace fg
