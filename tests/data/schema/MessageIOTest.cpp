/*
 * Checks writing and reading of protobuf messages: round trips, fixed field numbers, unknown
 * fields, mending before writing, and damaged input. AllMessages collects the message types and
 * Filler fills them with seeded random values through reflection, or damages their bytes.
 * ReadMessage is the strict reader, which takes the bytes whole or not at all, while
 * ReadStoredMessage also saves what it can and tells in a StoredState how that went.
 */
#include "data/schema/MessageIO.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <limits>
#include <random>

#include "Proto_FG_GPU_Animated.pb.h"
#include "db_mod.pb.h"
#include "proto_data_res_id.pb.h"
#include "proto_egm_core.pb.h"
#include "proto_game_core.pb.h"
#include "proto_lua_core.pb.h"
#include "proto_out_game.pb.h"

namespace fg {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::util::MessageDifferencer;

/// One of every message of the schema.
std::vector<const Message*> AllMessages() {
    std::vector<const Message*> messages;
    // One message leads to all the others of its schema file, so a new file needs a message here
    // to be covered.
    for (const auto* file :
         {ProtoVector2::descriptor()->file(), Proto_OSO_SaveData::descriptor()->file(),
          Proto_GamePlay_HitInfo::descriptor()->file(), Proto_Lua_SaveData::descriptor()->file(),
          Proto_EGM_FileDesc::descriptor()->file(), Proto_OutGame_RenderSetting::descriptor()->file(),
          Proto_FG_Common_Matrix::descriptor()->file(), ProtoMapInfoWrap::descriptor()->file(),
          ProtoResInfoRoot::descriptor()->file()}) {
        for (int i = 0; i < file->message_type_count(); ++i) {
            // The prototypes belong to protobuf and are shared, so tests make their own with New()
            // and don't delete these.
            messages.push_back(
                google::protobuf::MessageFactory::generated_factory()->GetPrototype(file->message_type(i)));
        }
    }
    return messages;
}

// The values depend on the seed and on the order of calls: one more draw anywhere changes all that
// follow.
class Filler {
  public:
    explicit Filler(uint32_t seed) : random_(seed) {}

    // Gives 0 to count - 1. The count must not be 0, as that would divide by zero.
    size_t Below(size_t count) { return random_() % count; }

    /// Gives every field a value, lists one or two.
    void Fill(Message& message, int depth = 0) {
        for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
            const FieldDescriptor* field = message.GetDescriptor()->field(i);
            // Messages can contain their own type, as Proto_Lua_SaveData does, so filling has to
            // end somewhere. Depths 0 to 4 are filled, and the last gets no messages inside.
            if (field->message_type() && depth == 4) continue;
            for (size_t n = field->is_repeated() ? 1 + Below(2) : 1; n > 0; --n) FillField(message, field, depth);
        }
    }

    std::string Mutate(std::string bytes, const std::string& other) {
        // Does one to four kinds of damage in a row. It stops once nothing is left, since there is
        // no position to pick in an empty string.
        for (size_t n = 1 + Below(4); n > 0 && !bytes.empty(); --n) {
            const size_t at = Below(bytes.size());
            switch (Below(6)) {
                case 0:
                    bytes[at] = static_cast<char>(random_());
                    break;
                case 1:
                    bytes[at] = static_cast<char>(bytes[at] ^ (1 << Below(8)));
                    break;
                case 2:
                    // Cuts off the end; at position 0 nothing remains.
                    bytes.resize(at);
                    break;
                case 3:
                    // Near the end fewer bytes are there than asked for, and erase takes just
                    // those.
                    bytes.erase(at, 1 + Below(8));
                    break;
                case 4:
                    // The other string may be empty, as in the first round: the + 1 then makes
                    // this Below(1), which is 0, a valid start for substr.
                    bytes.insert(at, other.substr(Below(other.size() + 1), Below(40)));
                    break;
                case 5:
                    // Repeats up to 199 of its own bytes, which can double whole fields or shift
                    // the lengths around them.
                    bytes.insert(at, bytes.substr(Below(bytes.size()), Below(200)));
                    break;
            }
        }
        return bytes;
    }

  private:
    template <class T>
    T Number() {
        // lowest() and not min(), which for floating point is the smallest positive number.
        const T special[] = {std::numeric_limits<T>::max(), std::numeric_limits<T>::lowest(), T{1}};
        // One draw in four is a special value. NaN is not among them, as it differs from itself
        // and would spoil the comparison after a round trip.
        return Below(4) == 0 ? special[Below(3)] : static_cast<T>(random_() % 100000);
    }

    std::string Text() {
        // All are valid UTF-8, so writing has nothing to mend. The text of 300 letters needs two
        // bytes for its length, as one byte reaches only 127.
        static const std::string texts[] = {"Tower_Archer_Lv1", "哥布林", "🏰 \"x\"\n", "é", std::string(300, 'a')};
        return texts[Below(std::size(texts))];
    }

    void FillField(Message& message, const FieldDescriptor* field, int depth) {
        const auto& access = *message.GetReflection();
        // Takes both methods and calls the one that fits: lists are added to, single fields are
        // set.
        const auto set = [&](auto setter, auto adder, auto value) {
            field->is_repeated() ? (access.*adder)(&message, field, value) : (access.*setter)(&message, field, value);
        };
        using R = google::protobuf::Reflection;
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                return set(&R::SetInt32, &R::AddInt32, Number<int32_t>());
            case FieldDescriptor::CPPTYPE_INT64:
                return set(&R::SetInt64, &R::AddInt64, Number<int64_t>());
            case FieldDescriptor::CPPTYPE_UINT32:
                return set(&R::SetUInt32, &R::AddUInt32, Number<uint32_t>());
            case FieldDescriptor::CPPTYPE_FLOAT:
                return set(&R::SetFloat, &R::AddFloat, Number<float>());
            case FieldDescriptor::CPPTYPE_DOUBLE:
                return set(&R::SetDouble, &R::AddDouble, Number<double>());
            case FieldDescriptor::CPPTYPE_BOOL:
                return set(&R::SetBool, &R::AddBool, true);
            case FieldDescriptor::CPPTYPE_STRING:
                return set(&R::SetString, &R::AddString, Text());
            case FieldDescriptor::CPPTYPE_MESSAGE:
                // The inner message is made inside its parent, which owns it, and then filled one
                // level deeper.
                return Fill(field->is_repeated() ? *access.AddMessage(&message, field)
                                                 : *access.MutableMessage(&message, field),
                            depth + 1);
            default:
                // A field type without a case makes the test fail instead of going untested. FAIL
                // leaves only this method, so the other fields are still filled.
                FAIL() << "fill this type too: " << field->full_name();
        }
    }

    std::mt19937 random_;
};

TEST(MessageIO, EveryMessageSurvivesARoundTrip) {
    Filler filler(1);
    const auto messages = AllMessages();
    // Guards against a list that has become shorter unnoticed, which would let the loop pass with
    // less.
    EXPECT_GE(messages.size(), 115u);
    for (const Message* prototype : messages) {
        const std::unique_ptr<Message> written(prototype->New()), read(prototype->New());
        filler.Fill(*written);
        ASSERT_TRUE(ReadMessage(WriteMessage(*written), *read, "test")) << prototype->GetTypeName();
        EXPECT_TRUE(MessageDifferencer::Equals(*written, *read)) << prototype->GetTypeName();
    }
}

TEST(MessageIO, StoredNumbersOfFieldsStay) {
    Proto_EGM_FileDesc file;
    file.set_save_type(1);
    // Files already stored depend on these bytes. The first two are the key: 0x10 + 3 * 128 = 400,
    // which is field 50 (400 / 8) with wire type 0, and then comes the value 1.
    EXPECT_EQ(WriteMessage(file), "\x90\x03\x01");
    Proto_OutGame_MapStatistics_EachMap map;
    map.set_userscore(2);
    map.set_extrahotvalue(1);
    EXPECT_EQ(WriteMessage(map), "\x50\x02\xE0\x12\x01");
    Proto_GamePlay_BulletInfo bullet;
    bullet.mutable_hitinfo()->set_ext_string_4("x");
    // The inner message has its own length: 4 bytes follow, being a two-byte key, the length 1 and
    // the x.
    EXPECT_EQ(WriteMessage(bullet), "\xA2\x06\x04\x82\x04\x01x");
    Proto_FG_Common_Matrix matrix;
    matrix.set_m33(1);
    // The length is needed because the float 1 contains zero bytes, at which a bare literal would
    // end.
    EXPECT_EQ(WriteMessage(matrix), std::string("\x85\x01\x00\x00\x80\x3F", 6));
}

TEST(MessageIO, FieldsOfANewerVersionAreKept) {
    Proto_EGM_FileDesc newer;
    newer.set_name("Map");
    newer.GetReflection()->MutableUnknownFields(&newer)->AddLengthDelimited(900, "later");
    newer.GetReflection()->MutableUnknownFields(&newer)->AddVarint(10, 7);  // a known number, but not a text
    const std::string bytes = WriteMessage(newer);

    Proto_EGM_FileDesc read;
    ASSERT_TRUE(ReadMessage(bytes, read, "test"));
    EXPECT_EQ(read.name(), "Map");
    // Equal bytes mean that both unknown fields were kept with their values, and that writing
    // again doesn't move them.
    EXPECT_EQ(WriteMessage(read), bytes);
}

TEST(MessageIO, WhatCouldNotBeReadAgainIsMendedBeforeWriting) {
    engine::LogCapture log;
    Proto_GamePlay_DarkAgent_SaveData agent;
    // The byte FF can't occur in UTF-8, and the second tag below is a character of three bytes cut
    // off after two. Each becomes one U+FFFD and the NaN becomes 0, which makes the three values
    // in the log; "good" isn't counted.
    agent.set_metaid("Goblin\xFF");
    agent.add_customtaglist("good");
    agent.add_customtaglist("\xE5\x93");
    agent.set_posx(std::numeric_limits<float>::quiet_NaN());
    Proto_GamePlay_DarkAgent_SaveData read;
    ASSERT_TRUE(ReadMessage(WriteMessage(agent), read, "test"));
    EXPECT_EQ(read.metaid(), "Goblin\uFFFD");
    EXPECT_EQ(read.customtaglist(0), "good");
    EXPECT_EQ(read.customtaglist(1), "\uFFFD");
    EXPECT_EQ(read.posx(), 0);
    EXPECT_TRUE(log.Has("3 values"));

    Proto_Lua_SaveData table;
    Proto_Lua_SaveData* inner = &table;
    // Nests five levels deeper than allowed. The writer drops what is too deep, so the count after
    // reading is exactly kDeepestMessage.
    for (int i = 0; i < kDeepestMessage + 5; ++i) inner = inner->add_value_table();
    Proto_Lua_SaveData readTable;
    ASSERT_TRUE(ReadMessage(WriteMessage(table), readTable, "test"));
    int depth = 0;
    for (const auto* t = &readTable; t->value_table_size() > 0; t = &t->value_table(0)) ++depth;
    EXPECT_EQ(depth, kDeepestMessage);
}

TEST(MessageIO, ADamagedFileGivesWhatIsLeftOfIt) {
    engine::LogCapture log;
    Proto_OSO_SaveData save;
    for (const char* id : {"first", "second", "third"}) save.add_osolist()->set_metaid(id);
    save.set_genuniqueid(57);
    std::string bytes = WriteMessage(save);
    // Makes the text invalid but keeps its length, so the entries after it can still be found.
    bytes[bytes.find("second")] = '\xFF';

    Proto_OSO_SaveData read;
    EXPECT_FALSE(ReadMessage(bytes, read, "OSO.init"));
    // The strict reader leaves the message empty after a failure, not half filled.
    EXPECT_EQ(read.ByteSizeLong(), 0u);
    EXPECT_EQ(ReadStoredMessage(bytes, read, "OSO.init"), StoredState::Damaged);
    // Only the entry with the bad text is lost: "third" moves up to index 1, and the field after
    // the list is still read.
    ASSERT_EQ(read.osolist_size(), 2);
    EXPECT_EQ(read.osolist(1).metaid(), "third");
    EXPECT_EQ(read.genuniqueid(), 57u);
    EXPECT_TRUE(log.Has("OSO.init: 1 damaged"));

    // With the end cut off nothing is saved, and the entries from the call before are gone too.
    EXPECT_EQ(ReadStoredMessage(bytes.substr(0, bytes.size() - 4), read, "OSO.init"), StoredState::Unreadable);
    EXPECT_EQ(read.ByteSizeLong(), 0u);
    // No bytes at all are a valid message with no field set.
    EXPECT_EQ(ReadStoredMessage("", read, "OSO.init"), StoredState::Whole);
}

/// Whatever the bytes are, a reader neither fails nor takes what it couldn't write and read again.
TEST(MessageIO, BrokenBytesDoNoHarm) {
    engine::LogCapture log;
    Filler filler(2);
    const auto messages = AllMessages();
    // The bytes of the round before, a source of pieces for Mutate; empty in the first round.
    std::string former;
    int taken = 0;
    for (int round = 0; round < 4000; ++round) {
        const Message* prototype = messages[filler.Below(messages.size())];
        const std::unique_ptr<Message> message(prototype->New()), again(prototype->New());
        filler.Fill(*message);
        const std::string bytes = WriteMessage(*message);
        const std::string broken = filler.Mutate(bytes, former);
        former = bytes;

        const bool whole = ReadMessage(broken, *message, "test");
        // Reads into the same message as the line above, so what is written below is what this
        // reader took. Both must agree on whether the bytes are whole.
        const StoredState state = ReadStoredMessage(broken, *message, "test");
        ASSERT_EQ(whole, state == StoredState::Whole) << prototype->GetTypeName() << " in round " << round;
        // Even what was saved from damaged bytes must pass the strict reader once it is written.
        ASSERT_TRUE(ReadMessage(WriteMessage(*message), *again, "test"));
        ASSERT_EQ(WriteMessage(*message), WriteMessage(*again)) << prototype->GetTypeName() << " in round " << round;
        taken += whole;
    }
    // Between a tenth and nine tenths of the 4000 rounds must be read whole. Otherwise the damage
    // would be too heavy or too light to test both outcomes.
    EXPECT_GT(taken, 400);
    EXPECT_LT(taken, 3600);
}

}  // namespace
}  // namespace fg
