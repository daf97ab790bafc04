/*
 * Pins down the byte layouts of the network code by comparing results with bytes written out by
 * hand. Server streams are built with Answer and cut by DataBuffer; client packets are built with
 * Change and taken apart again. Values written to one ByteStreamBuff are read back from another.
 */
#include "net/packets.h"

#include <google/protobuf/wrappers.pb.h>

#include "net/byte_stream_buff.h"
#include "net/encryption.h"
#include "net/messages.h"
#include "net/net_data_format_change.h"
#include "tests/net/game_server.h"

using namespace QV;
using Change = NetDataFormatChange;

// Makes a string of a literal that may contain zeros.
template <std::size_t N>
std::string B(const char (&bytes)[N]) {
  // N counts the zeros inside the literal too; only the terminator is dropped.
  return {bytes, N - 1};
}

TEST(Packets, AreCutFromTheStreamHoweverItComes) {
  const std::string stream = Answer(1, "0123456789") + Answer(2, "", 5) + Answer(3, std::string(20000, 'x'));
  // 0x1A is 26, a head of 16 and a body of 10. The length is big-endian, the index little-endian.
  EXPECT_EQ(stream.substr(0, 14), B("\0\0\0\x1A\x07\0\x01\0\0\0\0\0\0\0"));
  // Pieces of 7 and 9 both split the second packet's length field, which starts at byte 26: they
  // end at 28 and 27. A piece of 40,000 holds the whole stream, so one AddBuffer may yield several
  // packets.
  for (const std::size_t piece : {1, 7, 9, 8192, 40000}) {
    SCOPED_TRACE(piece);
    DataBuffer buffer(8192);
    std::vector<sSocketData> packets;
    for (std::size_t at = 0; at < stream.size(); at += piece) {
      buffer.AddBuffer(std::string_view(stream).substr(at, piece));
      for (sSocketData packet; buffer.GetData(packet);) packets.push_back(packet);
    }
    ASSERT_EQ(packets.size(), 3);
    EXPECT_EQ(packets[0]._data, "0123456789");
    EXPECT_EQ(packets[0]._buffLength, 26);
    EXPECT_EQ(packets[1]._errorCode, 5);
    EXPECT_EQ(packets[1]._dataLength, 0);
    EXPECT_EQ(packets[2]._msgIndex, 3);
    // The third packet takes 20,016 bytes, yet the buffer ends at its first size.
    EXPECT_EQ(buffer.capacity(), 8192);
  }
}

TEST(Packets, ThatCannotBeAreErrors) {
  // Read as big-endian, these are 0, 15, the largest int and, if signed, -1. The smallest valid
  // length is 16, the head alone.
  for (const std::string& length :
       {B("\0\0\0\0"), B("\0\0\0\x0F"), B("\x7F\xFF\xFF\xFF"), B("\xFF\xFF\xFF\xFF")}) {
    DataBuffer buffer(0);
    sSocketData packet;
    buffer.AddBuffer(length);
    // A bad length is no error until the 16 bytes of the head are complete.
    EXPECT_FALSE(buffer.GetData(packet));
    buffer.AddBuffer(std::string(12, 0));
    EXPECT_THROW(buffer.GetData(packet), std::runtime_error);
    EXPECT_EQ(buffer.capacity(), 1024);
  }
}

TEST(Packets, ToTheServerCarryTheUser) {
  sSocketData data{._data = "hello",
                   ._msgIndex = 0x0102,
                   ._userid = std::string(35, 'u').append("é?"),
                   ._buffLength = 55,
                   ._dataLength = 5};
  const std::string packet = Change::SocketDataToBytes(data);
  // 0x37 is 55: 14 bytes of numbers, 36 of user id and 5 of body. The length is little-endian,
  // unlike in a server's packet. The é is not ASCII and goes out as ? in place 36; the rest of the
  // id is cut.
  EXPECT_EQ(packet, B("\x37\0\0\0\0\0\x02\x01\0\0\0\0\0\0") + std::string(35, 'u') + "?hello");
  const std::string later = Change::modifySeq(packet, 9);
  const auto head = Change::BytesToStruct<PackHead>(later);
  EXPECT_EQ(head.lenth, 55);
  EXPECT_EQ(head.seq, 9);
  EXPECT_EQ(Change::StructToBytes(head) + later.substr(14), later);
  EXPECT_EQ(later.substr(14), packet.substr(14));
  data._userid = "short";
  EXPECT_THROW(Change::SocketDataToBytes(data), std::invalid_argument);
  EXPECT_THROW(Change::BytesToStruct<PackHead>(packet.substr(0, 13)), std::out_of_range);
}

TEST(Packets, CarryMessagesOfTheProtocolBuffersCompiler) {
  google::protobuf::StringValue name;
  name.set_value("Vad");
  const std::string bytes = NetMessages::Message_Serializer(&name);
  EXPECT_EQ(NetMessages::Message_Deserialize<google::protobuf::StringValue>(bytes).value(), "Vad");
  EXPECT_EQ(NetMessages::Message_Serializer<google::protobuf::StringValue>(nullptr), "");
  // The message takes 5 bytes: a tag, the length 3 and three letters. The cut leaves one letter.
  EXPECT_THROW(NetMessages::Message_Deserialize<google::protobuf::StringValue>(bytes.substr(0, 3)),
               std::runtime_error);
}

TEST(Packets, AreEncipheredWithTheKeyFromTheStart) {
  const std::string plain = "twenty-five letters, so.";
  Encryption::key = "0123456789";
  EXPECT_EQ(Encryption::NetMsgEncryp(plain), plain);
  Encryption::_isUseEncryption = true;
  const std::string secret = Encryption::NetMsgEncryp(plain);
  // The key's 10 characters repeat, so byte 11 meets key[1], which is '1'.
  EXPECT_EQ(secret[11], plain[11] ^ '1');
  EXPECT_EQ(Encryption::NetMsgDecryp(secret), plain);
  Encryption::key.clear();
  EXPECT_EQ(Encryption::NetMsgEncryp(plain), "") << "never in the clear";
}

TEST(Packets, TextsKeepWhatTheirEncodingHas) {
  EXPECT_EQ(Change::utf8FixedLengthByteArrayToString(B("ab\0c")), "ab");
  // 0xE7 opens a sequence of three bytes, which b cannot continue. Only the broken byte is
  // replaced.
  EXPECT_EQ(Change::utf8ByteListToString({'a', 0xE7, 'b'}), "a\uFFFDb");
  EXPECT_EQ(Change::ASCIIByteArrayToString("a\xE7"), "a?");
  EXPECT_EQ(Change::byteToUInt16("\x34\x12"), 0x1234);
  EXPECT_THROW(Change::byteToInt("abc"), std::out_of_range);
}

TEST(ByteStream, WritesWhatItReads) {
  ByteStreamBuff out;
  EXPECT_EQ(out.ToArray(), "");
  out.Write_Int(1);
  out.Write_Bool(true);
  out.Write_Float(1);
  out.Write_Double(1);
  out.Write_UTF8String("é");
  out.Write_UniCodeString("瓦a");
  out.Write_uLong(~0ULL);
  // Integers are bare and little-endian, but float and double are big-endian behind a 4-byte
  // length. Text lengths count bytes: 2 for é, 4 for the two UTF-16 characters.
  EXPECT_EQ(out.ToArray(), B("\x01\0\0\0\x01"
                             "\x04\0\0\0\x3F\x80\0\0"
                             "\x08\0\0\0\x3F\xF0\0\0\0\0\0\0"
                             "\x02\0\0\0\xC3\xA9"
                             "\x04\0\0\0\xE6\x74\x61\0"
                             "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"));
  // A stream made empty cannot be read, and one made from bytes cannot be written.
  EXPECT_THROW(out.Read_Int(), std::logic_error);
  ByteStreamBuff in(out.ToArray());
  EXPECT_EQ(in.Read_Int(), 1);
  EXPECT_TRUE(in.Read_Bool());
  EXPECT_EQ(in.Read_Float(), 1);
  EXPECT_EQ(in.Read_Double(), 1);
  EXPECT_EQ(in.Read_UTF8String(), "é");
  EXPECT_EQ(in.Read_UniCodeString(), "瓦a");
  EXPECT_EQ(in.Read_Long(), -1);
  EXPECT_THROW(in.Read_Byte(), std::runtime_error);
  EXPECT_THROW(in.Write_Int(1), std::logic_error);
}

TEST(ByteStream, BlocksEndWithTheData) {
  // The claimed 0x7FFFFFFF bytes shrink to the 2 that remain. The literal is split because \x
  // would take a and b for hex digits.
  EXPECT_EQ(ByteStreamBuff(B("\xFF\xFF\xFF\x7F"
                             "ab"))
                .Read_Bytes(),
            "ab");
  EXPECT_THROW(ByteStreamBuff(B("\x04\0\0\0ab")).Read_Float(), std::out_of_range);
  // This length is -1 as a signed number, which is an error and not cut to fit.
  EXPECT_THROW(ByteStreamBuff(B("\xFF\xFF\xFF\xFF")).Read_Bytes(), std::runtime_error);
}
