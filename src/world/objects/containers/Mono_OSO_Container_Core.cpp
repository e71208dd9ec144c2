/*
 * Starts and ends the lives of a scene object and passes synced changes on to its host. On the
 * server BeginOnServer sets the identity and begins the life at once; a guest first gets its
 * services through BeginAsCopy, and OnStartClient begins the life. Both ways meet in BeginLife,
 * which reads the design tables, installs the components and starts them. EndLife undoes this for
 * recycling as well as for destruction, so the same object can live again.
 */
#include "world/objects/containers/Mono_OSO_Container_Core.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/StringHash.h"
#include "engine/net/NetSession.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

Mono_OSO_Container_Core::~Mono_OSO_Container_Core() = default;

void Mono_OSO_Container_Core::BeginOnServer(OSOServices& services, OSOIdentity identity,
                                            const OSOInitContext& context) {
    services_ = &services;
    uniqueID_ = identity.uniqueID;
    influenceID_ = std::move(identity.influenceID);
    luaCustomTag_ = std::move(identity.luaCustomTag);
    instanceID_ = std::move(identity.instanceID);
    codeCustomTag_ = std::move(identity.codeCustomTag);
    // If it stayed, a guest who joins later would let the new life die as soon as it began.
    deadReason_ = 0;  // its last life's
    BeginLife(context);
}

void Mono_OSO_Container_Core::BeginAsCopy(OSOServices& services) {
    services_ = &services;
}

void Mono_OSO_Container_Core::OnStartClient() {
    // Where BeginOnServer has already made a host, a second life must not replace it.
    if (host_ || !services_) return;
    BeginLife({.mode = OSOInitMode::Client_SyncFromServer});
    // A reason that arrived before host_ existed was ignored by the callback, so it is replayed by
    // hand; 0 changes nothing.
    OnDeadReasonChanged(0, deadReason_);  // it was dying when this peer came
}

void Mono_OSO_Container_Core::On_RootGo_FirstInitialize() {
    GetNode().Collect(abilities_);
}

void Mono_OSO_Container_Core::BeginLife(const OSOInitContext& context) {
    isMaster_ = context.isMasterClient;
    influenceHash_ = StringHash(influenceID_.Get());
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(MetaID());
    const auto* size = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(MetaID());
    if (!type) FGLog::LogError("Error_47461: " + MetaID() + " has no OSOType");
    // Without a type record the object still lives, with a default type; without a size record its
    // footprint is 0 by 0.
    type_ = type ? type->OSOType() : Struct_OSO_Type();
    buildSize_ = size ? size->BuildSize() : IVec2(0);

    host_ = std::make_unique<OSOHost>(*this, *services_);
    Install(*host_);
    if (!IsEdited()) {
        // Abilities of the template follow the components of the kind, but must be added before
        // Begin to start with them.
        for (const AbilityMaker* ability : abilities_) ability->AddTo(*host_);
    }
    host_->Begin(context);
}

Side Mono_OSO_Container_Core::ShiLi_Side() const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    return influences ? influences->SideOf(influenceHash_) : kNoSide;
}

/// An object that is removed while the game goes on tidies up, and goes back to the pool.
void Mono_OSO_Container_Core::OnDestroy() {
    EndLife(FarrowgateFacade::IsDuringQuit() || (SceneFlowState::Exists() && SceneFlowState::Get().isSwitching));
}

void Mono_OSO_Container_Core::EndLife(bool isSceneEnding) {
    componentNet_.EndLife();
    if (host_ && services_) {
        // Dispose comes first, while services_ is still set; then Bury takes ownership. When a
        // recycled object is destroyed later, host_ is null and this block is skipped.
        host_->Dispose(isSceneEnding);
        services_->hosts.Bury(std::move(host_));
    }
    host_.reset();
    services_ = nullptr;
    codeCustomTag_.clear();
}

void Mono_OSO_Container_Core::ServerOnly_SwitchInfluence(const std::string& influenceID) {
    if (!services_ || !services_->net.IsServer())
        return FGLog::LogError("Error_94998: only the host changes whose something is");
    influenceID_ = influenceID;
}

void Mono_OSO_Container_Core::OnInfluenceChanged(const std::string&, const std::string& now) {
    // The hash changes before anybody is told, because ShiLi_Int and ShiLi_Side read it. Without a
    // host nobody listens, and BeginLife computes it anew.
    influenceHash_ = StringHash(now);
    if (!host_) return;
    host_->onLost();
    host_->ForEachComponent<OSOComponent>([](OSOComponent& component) { component.OnInfluenceChanged(); });
}

void Mono_OSO_Container_Core::OnDeadReasonChanged(int32_t, int32_t now) {
    if (host_ && now != 0) host_->Die(static_cast<DeadReason>(now));
}

bool Mono_OSO_Container_Core::IsEdited() const {
    // Needs services_, so it can be asked only between the begin and the end of a life.
    return services_->IsEdited();
}

bool Ability::IsDriven() const {
    return Container().IsMasterClient();
}

}  // namespace fg
