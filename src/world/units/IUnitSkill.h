#pragma once

namespace fg {

/// What a unit can do beside its usual attack, as its mind sees it. An ability of its template; only on the peer that
/// decides for the unit.
class IUnitSkill {
  public:
    /// It would make sense now: it has recovered, and there is somebody to use it on. Asked ten times a second.
    virtual bool CanStart() = 0;
    /// The unit stands still from now on, and does nothing else until it is finished.
    virtual void Start() = 0;
    virtual bool IsFinished() const = 0;
    /// After Start, always: finished, or because the unit was stunned, thrown about or killed.
    virtual void End() = 0;

  protected:
    ~IUnitSkill() = default;
};

}  // namespace fg
