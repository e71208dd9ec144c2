/*
 * Answers HTTP requests on a loopback port out of tables in memory, so that tests can publish,
 * change and fetch maps. One thread accepts connections and gives each a thread of its own, which
 * reads a single request, looks up the mood for its path, has the answer made and closes the
 * connection. The moods, maps, files and the record of requests are shared by these threads and
 * the test under one mutex. The methods that make answers expect it to be held already and must
 * not take it again.
 */
#include "support/MapServer.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "engine/os/Hash.h"
#include "services/AccountStore.h"

namespace fg {
namespace {

using nlohmann::json;

// Settings() hands this to the game and /likes checks tokens with it, so both sides must use the
// same text.
constexpr const char* kSalt = "0123456789abcdefghijklmn";
constexpr auto kSlow = std::chrono::seconds(1);

// The search starts at `from`. Taken from "POST /likes HTTP/1.1" between two spaces, it gives
// "/likes". Without `before` the result is empty; without `after` it runs to the end of the text.
std::string Between(const std::string& text, const std::string& before, const std::string& after, size_t from = 0) {
    const size_t start = text.find(before, from);
    if (start == std::string::npos) return {};
    const size_t begin = start + before.size(), end = text.find(after, begin);
    return text.substr(begin, end == std::string::npos ? end : end - begin);
}

// The length comes from curl and not from a closing zero, so a decoded %00 doesn't cut the value
// short. A plus sign stays a plus sign.
std::string Unescaped(const std::string& text) {
    int length = 0;
    char* plain = curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length);
    std::string result(plain, static_cast<size_t>(length));
    curl_free(plain);
    return result;
}

// Splits before it decodes, so an escaped & stays in its value: "id=7&title=a%26b" gives id "7"
// and title "a&b". Each pair needs its "="; of equal names the last one counts.
std::map<std::string, std::string> FormFields(const std::string& body) {
    std::map<std::string, std::string> fields;
    for (size_t at = 0; at < body.size();) {
        const size_t end = std::min(body.find('&', at), body.size()), equals = body.find('=', at);
        fields[Unescaped(body.substr(at, equals - at))] = Unescaped(body.substr(equals + 1, end - equals - 1));
        at = end + 1;
    }
    return fields;
}

// A value ends only at a line break followed by the boundary, so uploaded files may contain line
// breaks and zero bytes.
std::map<std::string, std::string> MultipartFields(const std::string& body, const std::string& boundary) {
    std::map<std::string, std::string> fields;
    for (size_t at = 0; (at = body.find("name=\"", at)) != std::string::npos;) {
        const std::string name = Between(body, "name=\"", "\"", at);
        fields[name] = Between(body, "\r\n\r\n", "\r\n--" + boundary, at);
        // Going on behind the part's header and content keeps `filename="` in the same header, or
        // a `name="` inside a file, from being taken for another field.
        at = body.find("\r\n\r\n", at) + fields[name].size();
    }
    return fields;
}

std::string Done(json more = json::object()) {
    more["code"] = 0;
    return more.dump();
}

}  // namespace

// The port is left at 0, so the system picks a free one and getsockname tells which. The thread
// starts last, when the socket listens and port_ is set, since Settings() reads port_ without the
// lock.
MapServer::MapServer() {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 32);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { Listen(); });
}

// First the flag is set under the lock and waiting requests are woken, else those that are Silent
// would never end and the joins below would hang.
MapServer::~MapServer() {
    {
        std::lock_guard lock(lock_);
        isClosing_ = true;
    }
    closing_.notify_all();
    // Makes the blocked accept4 fail, which ends the loop in Listen().
    shutdown(listener_, SHUT_RDWR);
    // Has to be joined before the connections: it adds to connections_ without the lock, so the
    // list is only settled when it has ended.
    thread_.join();
    for (std::thread& connection : connections_) connection.join();
    close(listener_);
}

std::string MapServer::Settings() const {
    std::string text;
    const std::pair<const char*, const char*> places[] = {
        {"address", ""},     {"modTables", "/tables/"}, {"modFiles", "/files/"},   {"pictures", "/files/"},
        {"ranks", "/ranks"}, {"likes", "/likes"},       {"cloudSaves", "/files/"}, {"upload", "/upload"}};
    for (const auto& [name, path] : places) text += fmt::format("{} \"http://127.0.0.1:{}{}\"\n", name, port_, path);
    return text + "picturesEnd \".jpeg\"\nlikesSecret \"" + kSalt + "\"\n";
}

void MapServer::Become(Mood mood, const std::string& path) {
    std::lock_guard lock(lock_);
    moods_.emplace_back(path, mood);
}

std::vector<std::string> MapServer::Asked() {
    std::lock_guard lock(lock_);
    return asked_;
}

// Looks before it reads, because files_[name] alone would add an empty file, and Answer() would
// then give 200 for it instead of 404.
std::string MapServer::File(const std::string& name) {
    std::lock_guard lock(lock_);
    return files_.contains(name) ? files_[name] : "";
}

void MapServer::PutFile(const std::string& name, std::string content) {
    std::lock_guard lock(lock_);
    files_[name] = std::move(content);
}

void MapServer::Listen() {
    for (int connection; (connection = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
        connections_.emplace_back([this, connection] { Serve(connection); });
}

void MapServer::Serve(int connection) {
    if (const std::optional<Request> request = Receive(connection)) {
        std::unique_lock lock(lock_);
        asked_.push_back(request->path);
        const Mood mood = MoodFor(request->path);
        // Both waits release the lock meanwhile, so other requests are still answered, and both
        // end early when the server closes.
        if (mood == Mood::Slow) closing_.wait_for(lock, kSlow, [this] { return isClosing_; });
        if (mood == Mood::Silent) closing_.wait(lock, [this] { return isClosing_; });
        // With Wrong the request isn't carried out and changes nothing here. With Half it is
        // carried out in full, though the client gets only part of the reply.
        Reply reply = mood == Mood::Wrong ? Reply{200, "<html>\xff</html>"} : Answer(*request);
        // Sending may block on a slow client; the reply is a copy, so the others needn't wait for
        // it.
        lock.unlock();
        std::string answer = fmt::format("HTTP/1.1 {} -\r\nConnection: close\r\nContent-Length: {}\r\n\r\n",
                                         reply.status, reply.body.size());
        // The header still promises the full length: of a body of 10 bytes, 5 are sent before the
        // connection closes.
        answer += mood == Mood::Half ? reply.body.substr(0, reply.body.size() / 2) : reply.body;
        for (size_t sent = 0; sent < answer.size();) {
            // A client that has hung up would otherwise raise SIGPIPE and end the whole test
            // program. One call may send only a part, hence the loop.
            const ssize_t count = send(connection, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<size_t>(count);
        }
    }
    close(connection);
}

// Reads until the request is complete. `whole` is unknown until the blank line after the header
// has arrived, then it is fixed: a header of 100 bytes with "Content-Length: 20" makes 120. When
// the connection ends earlier there is no request, and Serve() neither records nor answers it.
std::optional<MapServer::Request> MapServer::Receive(int connection) {
    std::string text;
    size_t head = 0, whole = std::string::npos;
    while (text.size() < whole) {
        char block[65536];
        const ssize_t count = recv(connection, block, sizeof(block), 0);
        if (count <= 0) return std::nullopt;
        text.append(block, static_cast<size_t>(count));
        if (whole != std::string::npos || (head = text.find("\r\n\r\n")) == std::string::npos) continue;
        head += 4;
        const std::string length = Between(text.substr(0, head), "Content-Length: ", "\r\n");
        whole = head + (length.empty() ? 0 : std::stoul(length));
    }
    Request request{.path = Between(text, " ", " ")};
    const std::string body = text.substr(head), boundary = Between(text.substr(0, head), "boundary=", "\r\n");
    request.fields = boundary.empty() ? FormFields(body) : MultipartFields(body, boundary);
    return request;
}

// Searches from the newest entry back, so after Become(Silent) and then Become(Well, "/ranks")
// only paths with "/ranks" are answered.
MapServer::Mood MapServer::MoodFor(const std::string& path) const {
    for (auto said = moods_.rbegin(); said != moods_.rend(); ++said) {
        if (path.find(said->first) != std::string::npos) return said->second;
    }
    return Mood::Well;
}

// Runs with lock_ held by Serve(). A field that wasn't sent reads as empty.
MapServer::Reply MapServer::Answer(const Request& request) {
    const auto field = [&](const char* name) { return request.fields.contains(name) ? request.fields.at(name) : ""; };
    const std::string backend = "/Keldra_Halvex/", files = "/files/", tables = "/tables/";
    if (request.path.starts_with(backend)) return AnswerBackend(request.path.substr(backend.size()), request);
    if (request.path.starts_with(tables)) return {200, TableOfMaps()};
    if (request.path == "/Common/Qiniu_GetUploadToken") return {200, Done({{"data", "for " + field("fileName")}})};
    if (request.path == "/Common/Statistics_AddRecord") return {200, Done()};
    if (request.path == "/ranks") return {200, "{}"};
    if (request.path == "/upload") {
        // The token must be the one given out for this very name: asking for "a.jpeg" yields "for
        // a.jpeg", which doesn't fit any other key.
        if (field("token") != "for " + field("key")) return {401, ""};
        files_[field("key")] = field("file");
        return {200, ""};
    }
    if (request.path == "/likes") {
        // A wrong token shows only in the code within the body; the HTTP status is 200 either way.
        const bool isMeant = field("token") == engine::Md5(field("modID") + kSalt);
        return {200, json({{"code", isMeant ? 100 : 0}}).dump()};
    }
    const auto file = request.path.starts_with(files) ? files_.find(request.path.substr(files.size())) : files_.end();
    return file == files_.end() ? Reply{404, ""} : Reply{200, file->second};
}

// Refusals come as status 200 with code 0 and a logicError, so code alone doesn't tell whether a
// deed was done.
MapServer::Reply MapServer::AnswerBackend(const std::string& deed, const Request& request) {
    const auto field = [&](const char* name) { return request.fields.contains(name) ? request.fields.at(name) : ""; };
    if (deed == "GetRemoteConfig")
        return {200, Done({{"data", {{"db_mod", fmt::format("table_{}", changes_)}, {"showInReviewMod", false}}}})};
    if (deed == "Mod_GetUserAllMod") return {200, MapsOf(field("id"))};
    if (deed == "Mod_CreateNew") {
        // The counter is shared with the name of the table, so ids are unique but may skip: Map_1,
        // then an update, then Map_3.
        const std::string id = fmt::format("Map_{}", ++changes_);
        maps_[id].owner = field("id");
        maps_[id].info.set_modid(id);
        maps_[id].info.set_filetype(std::stoi(field("fileType")));
        return {200, Done({{"ModID", id}})};
    }
    const auto found = maps_.find(field("modID"));
    if (found == maps_.end()) return {200, Done({{"logicError", 1}})};
    ProtoEachMapInfo& info = found->second.info;
    // Gives the table a new name in GetRemoteConfig from now on. It counts even when the deed is
    // refused below.
    ++changes_;
    // Comes before the check of the owner, since other players may like a map too. Other keys are
    // accepted without effect.
    if (deed == "MapStatistics_User") {
        if (field("key") == "CountLikeMap") info.set_countlikemap(info.countlikemap() + 1);
        return {200, Done()};
    }
    if (found->second.owner != field("id")) return {200, Done({{"logicError", 1}})};
    if (deed == "Mod_DeleteOne") {
        maps_.erase(found);
    } else if (deed == "Mod_TakeOff") {
        info.set_state(3);
    } else if (deed == "Mod_UpdateNewVersion_V2") {
        info.set_state(2);
        info.set_userid("ZL_" + AccountStore::PublicNumberOf(field("id")));
        info.set_author(field("author"));
        info.set_title(field("title"));
        info.set_desc(field("desc"));
        info.set_updatetime("2026-05-01T13:45:30+00:00");
        info.set_version(std::stoi(field("version")));
        info.set_maptype(std::stoi(field("mapType")));
        info.set_mapsizex(std::stoi(field("mapSizeX")));
        info.set_mapsizey(std::stoi(field("mapSizeY")));
        info.set_mapversion(std::stoi(field("mapVersion")));
    } else {
        return {404, ""};
    }
    return {200, Done()};
}

// Lists each map whatever its state, in the order of ids as text: Map_10 comes before Map_2.
std::string MapServer::TableOfMaps() const {
    ProtoMapInfoWrap table;
    for (const auto& [id, map] : maps_) *table.add_list() = map.info;
    return table.SerializeAsString();
}

std::string MapServer::MapsOf(const std::string& owner) const {
    json list = json::array();
    for (const auto& [id, map] : maps_) {
        if (map.owner != owner) continue;
        const ProtoEachMapInfo& info = map.info;
        list.push_back({{"ModID", id},
                        {"Version", info.version()},
                        {"FileType", info.filetype()},
                        {"State", info.state()},
                        {"Title", info.title()},
                        {"Desc", info.desc()},
                        {"Author", info.author()},
                        {"UpdateTime", info.updatetime()},
                        {"MapType", info.maptype()},
                        {"MapSizeX", info.mapsizex()},
                        {"MapSizeY", info.mapsizey()}});
    }
    // Sent as text, "2" and not 2, and taken before the list is moved away.
    const std::string count = std::to_string(list.size());
    return Done({{"count", count}, {"data", std::move(list)}});
}

}  // namespace fg
