#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace google::protobuf {
class Message;
}

namespace fg {

/// What players should know when their disk refuses something or has lost it.
class FileTroubles {
  public:
    /// Fills the message from a file that is never empty. What isn't whole is read as far as it goes and kept aside.
    /// False when the file is missing or not whole.
    static bool ReadOwn(const std::string& path, google::protobuf::Message& message);

    /// Says that something wasn't saved, with the likely reason.
    static void TellNotSaved();
    /// What has been damaged or refused since somebody last heard of it; empty when all is well.
    static std::string TakeReport();

    /// As soon as the player can read it, also when another scene is on its way; all at once what comes together.
    static void Tell(const std::string& text);
    /// Tells whatever nobody else has told, as soon as it can be read. Goes on as long as the program.
    static Routine<> Watch();
};

}  // namespace fg
