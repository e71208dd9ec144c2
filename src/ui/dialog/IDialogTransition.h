#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"

namespace engine {
class UiRect;
}

namespace fg {

/// Moves a dialog's panel when its window opens, is covered, is uncovered and closes. One of them serves one window. A
/// movement takes over from one that still runs, whose `onDone` then stays silent.
class IDialogTransition : public Trackable {
  public:
    virtual void Bind(UiRect& core) = 0;  ///< before all else
    virtual void PlayOpen() = 0;
    virtual void PlayClose(Callback<> onDone) = 0;
};

}  // namespace fg
