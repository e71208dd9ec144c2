#pragma once
#include <memory>
#include <string>

#include "core/pool/FGObjectPool.h"
#include "data/meta/objects/Struct_OSO_Type.h"
#include "engine/net/Synced.h"
#include "world/influence/Side.h"
#include "world/objects/DeadReason.h"
#include "world/objects/OSOComponentNet.h"
#include "world/objects/OSOInitContext.h"

namespace fg {

class AbilityMaker;
class OSOHost;
class OSOServices;

/// Who an object is; the same on all peers.
struct OSOIdentity {
    uint32_t uniqueID = 0;
    std::string influenceID;
    std::string instanceID;
    std::string luaCustomTag;
    std::string codeCustomTag;
};

/// Stands on the root of every scene object, says who it is, and gives each of its lives a host with the components of
/// its kind.
///
/// A kind with abilities of its own is a class with an Install of its own, in one file. Nothing else has to know of it:
/// objects whose MetaID or build tag is Wall stand on the class Mono_OSO_Wall when there is one, see ObjectTemplates.
///
///     class Mono_OSO_Wall final : public Mono_OSO_Container_Build {
///         void Install(OSOHost& host) override {
///             Mono_OSO_Container_Build::Install(host);
///             host.AddComponent<OSO_CP_Wall>();
///         }
///     };
///     REGISTER_COMPONENT(Mono_OSO_Wall);
class Mono_OSO_Container_Core : public NetComponent, public IFG_Recyclable {
  public:
    ~Mono_OSO_Container_Core() override;

    /// Its own in this game and its saves; 0 for none.
    uint32_t UniqueID() const { return uniqueID_; }
    /// Its record in the design tables, and its template.
    const std::string& MetaID() const { return GetNode().Name(); }
    /// Its name for maps and scripts, and for its properties.
    const std::string& OSO_InstanceID() const { return instanceID_; }
    /// The id of its faction, and the hash of that.
    const std::string& ShiLi_String() const { return influenceID_; }
    int32_t ShiLi_Int() const { return influenceHash_; }
    Side ShiLi_Side() const;  ///< the same inside this scene
    const std::string& Lua_CustomTag() const { return luaCustomTag_; }
    const std::string& Code_CustomTag() const { return codeCustomTag_; }  ///< empty on guests

    const Struct_OSO_Type& Quick_OSO_Type() const { return type_; }
    /// Its footprint in tiles; none for what has none.
    IVec2 BuildSize() const { return buildSize_; }

    /// This peer, the host of the game, decides what the object does; on the others it follows.
    bool IsMasterClient() const { return isMaster_; }
    /// Null while it isn't alive.
    OSOHost* Host() const { return host_.get(); }
    /// What its components share with their copies.
    OSOComponentNet& ComponentNet() { return componentNet_; }

    /// For OSOHost: tells all peers.
    void SetDeadReason(DeadReason reason) { deadReason_ = static_cast<int32_t>(reason); }

    /// Gives it to another faction.
    void ServerOnly_SwitchInfluence(const std::string& influenceID);

    // For OSOFacade
    void BeginOnServer(OSOServices& services, OSOIdentity identity, const OSOInitContext& context);
    /// A guest's copy begins when its identity has come.
    void BeginAsCopy(OSOServices& services);

    void OnStartClient() override;
    void OnDestroy() override;
    void On_RootGo_FirstInitialize() override;
    void On_RootGo_RequestFromPool() override {}
    void On_RootGo_RecycleToPool(Node&) override { EndLife(false); }

  protected:
    /// Adds what the object can do, in the order in which it begins. IsMasterClient and IsEdited tell what is needed.
    virtual void Install(OSOHost&) {}
    /// In the world editor, where things only stand.
    bool IsEdited() const;

  private:
    void BeginLife(const OSOInitContext& context);
    void EndLife(bool isSceneEnding);
    void OnInfluenceChanged(const std::string& before, const std::string& now);
    void OnDeadReasonChanged(int32_t before, int32_t now);

    Synced<uint32_t> uniqueID_{this};
    Synced<std::string> influenceID_{this, &Mono_OSO_Container_Core::OnInfluenceChanged};
    Synced<std::string> luaCustomTag_{this};
    Synced<std::string> instanceID_{this};
    OSOComponentNet componentNet_{this};
    Synced<int32_t> deadReason_{this, &Mono_OSO_Container_Core::OnDeadReasonChanged};  ///< after what has killed it
    std::string codeCustomTag_;
    int32_t influenceHash_ = 0;

    Struct_OSO_Type type_;
    IVec2 buildSize_{0};
    bool isMaster_ = false;
    Ref<OSOServices> services_;
    std::unique_ptr<OSOHost> host_;
    std::vector<AbilityMaker*> abilities_;  ///< of its template
};

}  // namespace fg
