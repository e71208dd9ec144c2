/*
 * Keeps one networked object's components in a fixed order and turns their state into bytes and
 * back. Begin gathers the components under the node once and binds the object to a session and id;
 * StartClient and End then bracket its life on a client with the hooks. A component is known on
 * the wire by its place in components_, so the list keeps its length and a removed component
 * leaves an empty slot.
 */
#include "engine/net/NetObject.h"

#include "engine/net/NetSession.h"
#include "engine/net/Remote.h"
#include "engine/objects/ComponentType.h"

namespace engine {

void NetObject::DescribeFields(Fields& fields) {
    fields.Add("template", &NetObject::template_);
}
REGISTER_COMPONENT(NetObject);

NetObject::~NetObject() {
    if (session_) session_->Forget(*this);
}

void NetObject::OnDestroy() {
    if (!session_) return;
    if (isClientStarted_) Tell("OnStopClient", &NetComponent::OnStopClient);
    // The hook may have ended the spawn, and End clears session_, so it is looked at again.
    if (session_) session_->Forget(*this);
}

const std::string& NetObject::TemplateName() const {
    return template_.empty() ? GetNode().Name() : template_;
}

void NetObject::FindComponents() {
    if (!components_.empty()) return;
    FindComponents(GetNode());
}

void NetObject::FindComponents(Node& node) {
    for (Component* component : node.Components()) {
        auto* found = dynamic_cast<NetComponent*>(component);
        if (!found) continue;
        // The index travels as one byte: places 0 to 255 are valid, and the 257th component
        // throws.
        if (components_.size() > UINT8_MAX)
            throw std::length_error(TemplateName() + " has over 256 networked components");
        found->object_ = this;
        found->index_ = static_cast<uint8_t>(components_.size());
        components_.emplace_back(found);
    }
    for (Node* child : node.Children()) {
        // A child with a NetObject of its own is a separate object; it and all below it are left
        // out.
        if (!child->Get<NetObject>()) FindComponents(*child);
    }
}

void NetObject::Begin(NetSession& session, uint32_t id) {
    FindComponents();
    session_ = &session;
    // Remembers the present use, so that IsSpawnedUse turns false once the object has gone through
    // its pool.
    spawnedUse_ = Owner(this);
    id_ = id;
    isListedAsChanged_ = false;
}

void NetObject::End() {
    // In its pool it still learns that it has gone; in its next life this is no longer its business.
    bool isReused = spawnedUse_.IsInUse() && !spawnedUse_.IsSameUse();
    if (isClientStarted_ && !isReused) Tell("OnStopClient", &NetComponent::OnStopClient);
    ForgetChanges();
    session_ = nullptr;
    id_ = 0;
    ownerId_ = NetSession::kNobody;
    isMine_ = isClientStarted_ = false;
}

void NetObject::StartClient() {
    // Set before the hooks run, so a call from inside one does nothing. All components get
    // OnStartClient before the first gets OnStartOwner.
    if (std::exchange(isClientStarted_, true)) return;
    Tell("OnStartClient", &NetComponent::OnStartClient);
    if (isMine_) Tell("OnStartOwner", &NetComponent::OnStartOwner);
}

void NetObject::Tell(const char* name, void (NetComponent::*hook)()) {
    for (size_t i = 0; i < components_.size(); ++i) {
        // Fetched anew each round, as a hook may have removed a later component.
        NetComponent* component = components_[i].Get();
        if (component) Guarded(name, [&] { (component->*hook)(); });
    }
}

// --- State

void NetObject::WriteAll(WireWriter& writer) const {
    writer.Varint(components_.size());
    for (const Part<NetComponent>& component : components_) {
        // Each component gets a block of its own, empty when it was removed, so the blocks behind
        // it stay in step.
        WireWriter values;
        if (component) {
            for (const SyncedState* state : component->states_) state->WriteAll(values);
        }
        values.LogBadNumber(TemplateName());
        writer(values.Data());
    }
}

void NetObject::ReadAll(WireReader& reader) {
    uint64_t count = reader.Varint();
    if (count != components_.size()) {
        Log::Error("{}: the server has {} networked components, this copy {}", TemplateName(), count,
                   components_.size());
        return reader.Fail();
    }
    for (size_t i = 0; i < components_.size(); ++i) {
        // Cut off by its length, so the block of a component missing here is skipped without
        // knowing its values.
        WireReader values(reader.Bytes(reader.Varint()));
        if (!components_[i] || values.Remaining() == 0) continue;
        for (SyncedState* state : components_[i]->states_) state->ReadAll(values);
        if (!values.IsComplete()) return reader.Fail();
    }
}

bool NetObject::HasChanges() const {
    return std::any_of(components_.begin(), components_.end(),
                       [](const auto& component) { return component && component->changes_; });
}

void NetObject::WriteChanges(WireWriter& writer) const {
    for (const Part<NetComponent>& component : components_) {
        if (!component || !component->changes_) continue;
        writer.Byte(component->index_);
        // Bit n stands for states_[n]: with members 0 and 2 changed the mask is 5, and their two
        // values follow in that order. The marks stay until ForgetChanges.
        writer.Varint(component->changes_);
        for (const SyncedState* state : component->states_) {
            if (component->changes_ >> state->index_ & 1) state->WriteChanges(writer);
        }
    }
    writer.LogBadNumber(TemplateName());
}

void NetObject::ForgetChanges() {
    for (const Part<NetComponent>& component : components_) {
        if (!component || !component->changes_) continue;
        component->changes_ = 0;
        for (SyncedState* state : component->states_) state->ForgetChanges();
    }
}

void NetObject::ReadChanges(WireReader& reader, bool isFromOwner) {
    while (reader.Remaining() > 0) {
        uint8_t index = reader.Byte();
        uint64_t changes = reader.Varint();
        if (index >= components_.size()) return reader.Fail();
        NetComponent* component = components_[index].Get();
        if (!component) return;  // this peer has removed it; what follows can't be told apart
        // A bit beyond the last member is malformed: with 3 members a mask of 8 gives 8 >> 3 = 1
        // and fails. With 64 members each bit is valid, and a shift by 64 would be undefined.
        if (component->states_.size() < 64 && changes >> component->states_.size()) return reader.Fail();
        for (SyncedState* state : component->states_) {
            if (!(changes >> state->index_ & 1)) continue;
            if (isFromOwner && state->writer_ != WrittenBy::Owner) return reader.Fail();
            state->ReadChanges(reader);
        }
    }
}

void NetObject::RunCall(WireReader& reader) {
    uint8_t component = reader.Byte();
    uint8_t call = reader.Byte();
    if (component >= components_.size()) return reader.Fail();
    // A removed component is no error, unlike an index out of range: the call is dropped.
    if (!components_[component]) return;
    if (call >= components_[component]->calls_.size()) return reader.Fail();
    components_[component]->calls_[call]->Run(reader);
}

}  // namespace engine
