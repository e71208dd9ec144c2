#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"

namespace fg {

class NetMessageRouter;

/// Somebody says something to all players: a manager of every game. The host's player reads it away; meanwhile a game
/// that is played alone stands still.
class TalkBarSpawner : public Trackable {
  public:
    struct Talk {
        std::string portrait;  ///< a MetaID
        std::string speaker;
        std::string text;
        bool isI18N = false;  ///< speaker and text are keys, which everybody reads in their own language
    };

    explicit TalkBarSpawner(NetMessageRouter& router);

    /// For tests and tools that play a map by themselves: whatever is said counts as read.
    static inline bool isSilent = false;

    /// On the host, when nobody talks.
    void ShowTalk(const Talk& talk);
    /// The player has read it.
    void Dismiss();
    bool IsTalking() const { return isTalking_; }

    /// On every peer; without one nobody talks any more.
    Event<const Talk*> onTalk;

  private:
    void OnMessage(const std::string& payload);
    void Show(const Talk* talk);

    NetMessageRouter& router_;
    bool isTalking_ = false;
};

}  // namespace fg
