/*
 * Gives synchronised members and remote calls their numbers and passes their news to the session.
 * Each registers itself in its component when constructed, and its place in that list is its index
 * on the wire, so the order of declaration must match on all peers. Nothing is passed on unless
 * the object is spawned in its present use.
 */
#include "engine/net/NetComponent.h"

#include "engine/net/Net.h"
#include "engine/net/NetObject.h"
#include "engine/net/Remote.h"

namespace engine {

const NetSession* NetComponent::Session() const {
    if (object_ && object_->session_) return object_->session_;
    return Net::Exists() ? &Net::Get() : nullptr;
}

void NetComponent::BeginUse() {
    // A repeated call within one life must not throw the values away.
    if (IsInUse()) return;
    Component::BeginUse();
    for (SyncedState* state : states_) state->Reset();
}

bool NetComponent::IsServer() const {
    const NetSession* session = Session();
    return session && session->IsServer();
}

bool NetComponent::IsClient() const {
    const NetSession* session = Session();
    return session && session->IsClient();
}

bool NetComponent::IsMine() const {
    return object_ && object_->IsMine();
}

uint32_t NetComponent::NetId() const {
    return object_ ? object_->NetId() : 0;
}

SyncedState::SyncedState(NetComponent* component, WrittenBy writer)
    : component_(component), writer_(writer), index_(static_cast<uint8_t>(component->states_.size())) {
    // The index is a bit in the 64-bit changes_, so 0 to 63 are valid.
    if (index_ >= 64) throw std::length_error("a component can have 64 synchronised members");
    component->states_.push_back(this);
}

bool SyncedState::MarkChanged() {
    NetObject* object = component_->object_;
    if (!object || !object->IsSpawnedUse()) return false;
    // The server may write every member, another peer just the owner-written ones of its own
    // object.
    bool isOurs = object->session_->IsServer() || (writer_ == WrittenBy::Owner && object->IsMine());
    if (!isOurs) return false;
    component_->changes_ |= uint64_t{1} << index_;
    object->session_->NoteChanged(*object);
    return true;
}

bool SyncedState::IsToldAtOnce() const {
    return component_->IsServer();
}

RemoteCall::RemoteCall(NetComponent* component)
    : component_(component), index_(static_cast<uint8_t>(component->calls_.size())) {
    component->calls_.push_back(this);
}

void RemoteCall::Send(WireWriter& arguments) {
    NetObject* object = component_->object_;
    if (!object || !object->IsSpawnedUse() || !object->session_->IsServer()) return;
    arguments.LogBadNumber(object->TemplateName());
    object->session_->SendCall(object->NetId(), component_->index_, index_, arguments.Data());
}

}  // namespace engine
