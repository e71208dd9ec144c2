#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

enum class LogReportLevel { Log, LogDebug, LogInfo, LogWarning, LogAssert, LogError, LogException };

/// One message of the log as it is handed on to people who look into a fault.
struct LogReportRecord {
    LogReportLevel Level = LogReportLevel::Log;
    std::string Tag;  ///< what the program was doing; not part of the text
    std::string Message;
    std::string StackTrace;

    std::string ToString() const;
};

/// Keeps the latest error in the file StoragePaths::kLastErrorFile, so that a player can send it along with his report.
/// Lives as long as the program.
class LastError final : public Trackable {
  public:
    LastError();
    ~LastError() override;
};

}  // namespace fg
