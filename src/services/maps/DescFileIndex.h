#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveRecord.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

/// The maps and scripts on this device by their ids. Every scene that offers files makes one.
class DescFileIndex {
  public:
    /// Finds what players can get at in such a scene.
    explicit DescFileIndex(SceneId scene);

    std::shared_ptr<FileEntry> Find(const std::string& guid) const;
    /// Null also when it is something else than a map.
    std::shared_ptr<MapProjectRecord> FindProject(const std::string& guid) const;
    const std::unordered_map<std::string, std::shared_ptr<FileEntry>>& Entries() const { return entries_; }

    /// Adds what lies in the folder and all below it. The first file of an id counts.
    void ScanFolder(const std::string& folder, StorageArea area);
    /// After a map was installed or updated: reads its description again.
    void RescanFolder(const std::string& guid, const std::string& folder);
    /// After it was deleted.
    void Forget(const std::string& guid) { entries_.erase(guid); }

    /// A single one; null when it can't be read.
    static std::shared_ptr<FileEntry> Read(const std::string& path, StorageArea area);
    /// The saves in a folder and all below it, the latest first.
    static std::vector<SaveRecord> ScanSaves(const std::string& folder);

  private:
    std::unordered_map<std::string, std::shared_ptr<FileEntry>> entries_;
};

}  // namespace fg
