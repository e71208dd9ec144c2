#include "world/objects/OSOComponentNet.h"

#include "core/FGLog.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOComponent.h"

namespace fg {

OSONetMember::OSONetMember(OSOComponent* component) : component_(*component) {
    component->netMembers_.push_back(this);
}

void OSONetMember::SendValue() {
    isOwnValue_ = true;
    isChanged_ = net_ && net_->MarkChanged();
}

bool OSONetMember::SendCall(WireWriter& arguments) {
    if (!net_ || !net_->IsWrittenHere()) return false;
    arguments.LogBadNumber(net_->Component().GetNode().Name());
    if (net_->MarkChanged()) OSOComponentNet::WriteRecord(net_->calls_, index_, arguments.Data());
    return true;
}

bool OSOComponentNet::IsWrittenHere() const {
    return Component().IsServer() || Component().IsMine();
}

void OSOComponentNet::Add(OSOComponent& component) {
    for (OSONetMember* member : component.netMembers_) {
        member->net_ = this;
        member->index_ = static_cast<uint32_t>(members_.size());
        members_.push_back(member);
        ReadFirstValue(*member);
    }
}

void OSOComponentNet::EndLife() {
    for (OSONetMember* member : members_) member->net_ = nullptr;
    members_.clear();
    calls_.Clear();
    firstValues_.clear();
    ++life_;
}

// --- On the wire

void OSOComponentNet::WriteRecord(WireWriter& writer, uint32_t index, std::string_view bytes) {
    writer(index);
    writer.Varint(bytes.size());
    writer.Bytes(bytes);
}

void OSOComponentNet::WriteValues(WireWriter& writer, bool OSONetMember::* isWanted) const {
    WireWriter value;
    for (const OSONetMember* member : members_) {
        if (!(member->*isWanted)) continue;
        value.Clear();
        member->Write(value);
        value.LogBadNumber(Component().GetNode().Name());
        WriteRecord(writer, member->index_, value.Data());
    }
}

void OSOComponentNet::WriteAll(WireWriter& writer) const {
    WireWriter records;
    WriteValues(records, &OSONetMember::isOwnValue_);
    writer(records.Data());
}

void OSOComponentNet::ReadAll(WireReader& reader) {
    firstValues_ = reader.Get<std::string>();
}

void OSOComponentNet::ReadFirstValue(OSONetMember& member) const {
    WireReader records(firstValues_);
    while (records.Remaining() > 0) {
        const auto index = records.Get<uint32_t>();
        WireReader value(records.Bytes(records.Varint()));
        if (index != member.index_) continue;
        member.Read(value, true);
        member.isOwnValue_ = true;
    }
}

void OSOComponentNet::WriteChanges(WireWriter& writer) const {
    WireWriter records;
    WriteValues(records, &OSONetMember::isChanged_);
    records.Bytes(calls_.Data());
    writer(records.Data());
}

void OSOComponentNet::ForgetChanges() {
    for (OSONetMember* member : members_) member->isChanged_ = false;
    calls_.Clear();
}

void OSOComponentNet::ReadChanges(WireReader& reader) {
    WireReader records(reader.Bytes(reader.Varint()));
    // What arrives may end this life of the object; the rest isn't for the next one.
    for (const uint32_t life = life_; records.Remaining() > 0 && life == life_;) ReadRecord(records);
    if (records.HasFailed()) reader.Fail();
}

void OSOComponentNet::ReadRecord(WireReader& records) {
    const auto index = records.Get<uint32_t>();
    WireReader value(records.Bytes(records.Varint()));
    if (records.HasFailed() || members_.empty()) return;
    if (index >= members_.size()) return records.Fail();
    OSONetMember& member = *members_[index];
    member.isOwnValue_ = true;
    member.Read(value, false);
    if (value.HasFailed()) FGLog::LogError("what the component member {} shares can't be read", index);
}

}  // namespace fg
