#pragma once
#include <condition_variable>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "db_mod.pb.h"

namespace fg {

/// A small server for players' maps, on a port of this machine: it speaks what the game asks of its backend, of the
/// storage behind it and of the service that counts likes. Whatever is published can be had at once.
class MapServer {
  public:
    MapServer();
    ~MapServer();
    MapServer(const MapServer&) = delete;
    MapServer& operator=(const MapServer&) = delete;

    /// Backend.txt, for the folder of a player who uses it.
    std::string Settings() const;

    enum class Mood {
        Well,
        Slow,    ///< answers, but after a second
        Silent,  ///< never answers
        Wrong,   ///< answers nonsense
        Half     ///< breaks off in the middle of the answer
    };
    /// How it treats requests whose path contains this from now on.
    void Become(Mood mood, const std::string& path = "/");

    /// The paths of all requests so far.
    std::vector<std::string> Asked();
    /// A file that was uploaded; empty when there is none of this name.
    std::string File(const std::string& name);
    void PutFile(const std::string& name, std::string content);

  private:
    struct Request {
        std::string path;
        std::map<std::string, std::string> fields;
    };
    struct Reply {
        int status = 200;
        std::string body;
    };
    struct Map {
        ProtoEachMapInfo info;
        std::string owner;
    };

    void Listen();
    void Serve(int connection);
    static std::optional<Request> Receive(int connection);
    Mood MoodFor(const std::string& path) const;

    Reply Answer(const Request& request);
    Reply AnswerBackend(const std::string& deed, const Request& request);
    std::string TableOfMaps() const;
    std::string MapsOf(const std::string& owner) const;

    int listener_ = -1;
    int port_ = 0;
    std::thread thread_;
    std::vector<std::thread> connections_;

    std::mutex lock_;  // for all below
    std::condition_variable closing_;
    bool isClosing_ = false;
    std::vector<std::pair<std::string, Mood>> moods_;  // the latest word counts
    std::vector<std::string> asked_;
    std::map<std::string, Map> maps_;
    std::map<std::string, std::string> files_;
    int changes_ = 0;
};

/// For programs that have an entry of their own before them: leads to the publication of the map "Red hill" in it.
inline const std::string kPublishRedHill = R"(
    tap ModUpload/Core/Group_3/Wrap/Data/GroupBtn/Btn_Upload 10
    tap Confirm/Core/OkBtn 10
    tap "FileChooser/Core/Group_2/Wrap/List/Viewport/Content/Red hill" 10
    tap FileChooser/Core/Group_3/Wrap/Data/GroupBtn/Btn_Ok 10
)";

}  // namespace fg
