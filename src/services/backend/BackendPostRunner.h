#pragma once
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace engine {
struct WebField;
}

namespace fg {

/// Why a server gave nothing that can be used. It is in the log already when it is thrown.
class NetworkRequestException : public std::runtime_error {
  public:
    enum ClientCode {
        NoAnswer = 5000,
        BadStatus = 5001,
        NoCode = 5002,  ///< the answer isn't one of the backend's
        Unreadable = 5003,
        Refused = 5004
    };

    explicit NetworkRequestException(ClientCode clientCode, int serverCode = 0);
    /// For players: what the server said, else what went wrong here.
    int DisplayCode() const { return serverCode ? serverCode : clientCode; }

    const ClientCode clientCode;
    const int serverCode;  ///< 0 when it said nothing
};

/// Posts a form to the backend.
struct BackendPostRunner {
    /// The answer is an object whose "code" is 0; everything else throws NetworkRequestException. `path` is added to
    /// the backend's address.
    static Routine<nlohmann::json> Send(std::string path, std::vector<WebField> fields);
};

// Downloads; they throw NetworkRequestException. Without a server for them that happens in the next frame, and
// silently.
Routine<std::string> ModTableFetch(std::string name);
Routine<std::string> ModFileFetch(std::string name);
Routine<std::string> ImageFetch(std::string key);
Routine<std::string> RankDataFetch();
Routine<std::string> CloudSaveFetch(std::string name);

/// Tells the service that counts scores and likes. Throws as above.
Routine<> PostToRankService(std::vector<WebField> fields);

/// Posts a file to a storage service, with the token that lets it in. Throws as above.
Routine<> PostFile(std::string address, std::string fileName, std::string token, std::string bytes);

}  // namespace fg
