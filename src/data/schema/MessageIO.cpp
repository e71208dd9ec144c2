#include "data/schema/MessageIO.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>
#include <google/protobuf/wire_format_lite.h>

#include <climits>
#include <stdexcept>

#include "core/FGLog.h"
#include "engine/base/Utf8.h"

namespace fg {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;
using google::protobuf::internal::WireFormatLite;

/// What protobuf has to say, such as the name of a field with broken text, goes where everything is logged.
[[maybe_unused]] const auto kFormerLogHandler = google::protobuf::SetLogHandler(
    [](google::protobuf::LogLevel, const char*, int, const std::string& text) { FGLog::LogWarning("{}", text); });

/// Changes what couldn't be read again, or shouldn't be.
class Mender {
  public:
    void Mend(Message& message, int depth = 0) {
        const auto* descriptor = message.GetDescriptor();
        const Reflection& access = *message.GetReflection();
        for (int i = 0; i < descriptor->field_count(); ++i) {
            const FieldDescriptor* field = descriptor->field(i);
            switch (field->type()) {
                case FieldDescriptor::TYPE_STRING:
                    MendText(message, access, field);
                    break;
                case FieldDescriptor::TYPE_FLOAT:
                    MendNumbers(message, access, field);
                    break;
                case FieldDescriptor::TYPE_MESSAGE:
                    MendMessages(message, access, field, depth + 1);
                    break;
                default:
                    break;
            }
        }
    }

    int Count() const { return count_; }
    const FieldDescriptor& First() const { return *first_; }

  private:
    void MendText(Message& message, const Reflection& access, const FieldDescriptor* field) {
        std::string scratch;
        if (!field->is_repeated()) {
            const std::string& text = access.GetStringReference(message, field, &scratch);
            if (engine::IsUtf8(text)) return;
            access.SetString(&message, field, engine::ToValidUtf8(text));
            Note(field);
            return;
        }
        for (int i = 0; i < access.FieldSize(message, field); ++i) {
            const std::string& text = access.GetRepeatedStringReference(message, field, i, &scratch);
            if (engine::IsUtf8(text)) continue;
            access.SetRepeatedString(&message, field, i, engine::ToValidUtf8(text));
            Note(field);
        }
    }

    void MendNumbers(Message& message, const Reflection& access, const FieldDescriptor* field) {
        if (!field->is_repeated()) {
            if (!std::isnan(access.GetFloat(message, field))) return;
            access.SetFloat(&message, field, 0);
            Note(field);
            return;
        }
        for (int i = 0; i < access.FieldSize(message, field); ++i) {
            if (!std::isnan(access.GetRepeatedFloat(message, field, i))) continue;
            access.SetRepeatedFloat(&message, field, i, 0);
            Note(field);
        }
    }

    void MendMessages(Message& message, const Reflection& access, const FieldDescriptor* field, int depth) {
        const int size = field->is_repeated() ? access.FieldSize(message, field) : access.HasField(message, field);
        if (size == 0) return;
        if (depth > kDeepestMessage) {
            access.ClearField(&message, field);
            Note(field);
            return;
        }
        if (!field->is_repeated()) return Mend(*access.MutableMessage(&message, field), depth);
        for (int i = 0; i < size; ++i) Mend(*access.MutableRepeatedMessage(&message, field, i), depth);
    }

    void Note(const FieldDescriptor* field) {
        if (count_++ == 0) first_ = field;
    }

    int count_ = 0;
    const FieldDescriptor* first_ = nullptr;
};

void MendAndLog(Message& message) {
    Mender mender;
    mender.Mend(message);
    if (mender.Count() == 0) return;
    FGLog::LogWarning("{} values were broken and have been mended, the first in {}", mender.Count(),
                      mender.First().full_name());
}

bool Parse(std::string_view bytes, Message& message) {
    if (bytes.size() <= INT_MAX && message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()))) return true;
    message.Clear();
    return false;
}

/// Reads the outermost fields one by one; false when it can't be told where one ends. Counts those that are left out.
bool ParseFields(std::string_view bytes, Message& message, int& leftOut) {
    if (bytes.size() > INT_MAX) return false;
    google::protobuf::io::CodedInputStream input(reinterpret_cast<const uint8_t*>(bytes.data()),
                                                 static_cast<int>(bytes.size()));
    const std::unique_ptr<Message> part(message.New());
    for (int start = 0; const uint32_t tag = input.ReadTag(); start = input.CurrentPosition()) {
        if (!WireFormatLite::SkipField(&input, tag)) return false;
        if (Parse(bytes.substr(start, input.CurrentPosition() - start), *part)) {
            message.MergeFrom(*part);
        } else {
            ++leftOut;
        }
    }
    return input.ConsumedEntireMessage();
}

}  // namespace

std::string WriteMessage(Message& message) {
    MendAndLog(message);
    std::string bytes;
    bool isWritten;
    {
        google::protobuf::io::StringOutputStream text(&bytes);
        google::protobuf::io::CodedOutputStream stream(&text);
        stream.SetSerializationDeterministic(true);  // the same state gives the same bytes
        isWritten = message.SerializeToCodedStream(&stream);
    }
    if (!isWritten) throw std::length_error(message.GetTypeName() + " is too large to be written");
    return bytes;
}

bool ReadMessage(std::string_view bytes, Message& message, std::string_view name) {
    if (!Parse(bytes, message)) {
        FGLog::LogError("{}: {} bytes that are no {}", name, bytes.size(), message.GetTypeName());
        return false;
    }
    MendAndLog(message);
    return true;
}

StoredState ReadStoredMessage(std::string_view bytes, Message& message, std::string_view name) {
    int leftOut = 0;
    if (!Parse(bytes, message) && !ParseFields(bytes, message, leftOut)) {
        message.Clear();
        FGLog::LogError("{}: {} bytes that are no {}", name, bytes.size(), message.GetTypeName());
        return StoredState::Unreadable;
    }
    MendAndLog(message);
    if (leftOut == 0) return StoredState::Whole;
    FGLog::LogError("{}: {} damaged parts are left out", name, leftOut);
    return StoredState::Damaged;
}

}  // namespace fg
