#include "persistence/net/net_util.h"
#include "persistence/net/server_records.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using namespace Server;

struct ServerRecords : testing::Test {
    ServerRecords() { CNetWorkDefine::szSign_Key = "0123456789abcdefghijkl"; }
    ~ServerRecords() override { CNetWorkDefine::szSign_Key.clear(); }
};

TEST_F(ServerRecords, HaveTheirSizeOnTheWire)
{
    EXPECT_EQ(RecordSize<sNetwork_Req_Base_v2>, 12u);
    EXPECT_EQ(RecordSize<sNetwork_Error_Res>, 516u);
    EXPECT_EQ(RecordSize<sNetwork_Login_Req>, 652u);
    EXPECT_EQ(RecordSize<sNetwork_Login_v2_Req>, 656u);
    EXPECT_EQ(RecordSize<sNetwork_Login_Res>, 404u);
    EXPECT_EQ(RecordSize<sNetwork_RequestPlayerData_Res>, 140u);
    EXPECT_EQ(RecordSize<sNetwork_RequestDownLoadDB_Res>, 132u);
    EXPECT_EQ(RecordSize<sNetwork_RequestUpLoadDB_Req>, 272u);
    EXPECT_EQ(RecordSize<sNetwork_RequestCloudDBInfo_Res>, 148u);
    EXPECT_EQ(RecordSize<sNetwork_RequestDeleteDB_Req>, 136u);
    EXPECT_EQ(RecordSize<sNetwork_SendAdvice_Req>, 940u);
    EXPECT_EQ(RecordSize<sNetwork_VoteData_Answer>, 808u);
    EXPECT_EQ(RecordSize<sNetwork_RequestBoard_Res>, 2052u);
    EXPECT_EQ(RecordSize<sNetwork_RequestChangeToken_Req>, 272u);
    EXPECT_EQ(RecordSize<sNetwork_RequestRegistUser_Req>, 388u);
    EXPECT_EQ(RecordSize<sNetwork_RequestReportCUser_Req>, 140u);
}

TEST_F(ServerRecords, LieInTheirBytesFieldAfterField)
{
    sNetwork_VoteData_Answer answer;
    answer.nVoteID = -2;
    answer.fUseTime = 1.5f;
    answer.szText = "A\u4F60\U0001F600";
    const auto bytes = CStreamUtil::StructToBytes(answer);
    const Bytes start = {0xFE, 0xFF, 0xFF, 0xFF, 0, 0, 0xC0, 0x3F, 'A', 0, 0x60, 0x4F, 0x3D, 0xD8, 0x00, 0xDE, 0, 0};
    EXPECT_EQ(Bytes(bytes.begin(), bytes.begin() + start.size()), start);

    const auto back = CStreamUtil::BytesToStuct<sNetwork_VoteData_Answer>(bytes);
    EXPECT_EQ(back->nVoteID, -2);
    EXPECT_EQ(back->fUseTime, 1.5f);
    EXPECT_EQ(back->szText, answer.szText);

    sNetwork_Login_v2_Req login;
    login.bConformChangeDevice = true;
    const auto tail = CStreamUtil::StructToBytes(login);
    EXPECT_EQ(Bytes(tail.end() - 4, tail.end()), (Bytes{1, 0, 0, 0}));
}

TEST_F(ServerRecords, CutTextsThatAreTooLongAndReadThoseWithoutAnEnd)
{
    sNetwork_RequestQQGroupKey_Res record{std::string(70, 'x')};
    auto bytes = CStreamUtil::StructToBytes(record);
    EXPECT_EQ(CStreamUtil::BytesToStuct<sNetwork_RequestQQGroupKey_Res>(bytes)->szKey, std::string(63, 'x'));

    record.szKey = std::string(62, 'x') + "\U0001F600"; // half a character is none
    bytes = CStreamUtil::StructToBytes(record);
    EXPECT_EQ(CStreamUtil::BytesToStuct<sNetwork_RequestQQGroupKey_Res>(bytes)->szKey, std::string(62, 'x'));

    bytes.assign(128, 0x41);
    EXPECT_EQ(CStreamUtil::BytesToStuct<sNetwork_RequestQQGroupKey_Res>(bytes)->szKey.size(), 64 * 3u);
}

TEST_F(ServerRecords, TakeEveryNumberButZeroForTrue)
{
    for (const uint32_t value : {0u, 1u, 2u, 0x100u, 0xFFFFFFFFu}) {
        Bytes bytes(4);
        detail::Put(std::span(bytes), value);
        EXPECT_EQ(CStreamUtil::BytesToStuct<sNetwork_Res_Base>(bytes)->bSucc, value != 0);
    }
}

TEST_F(ServerRecords, AreSignedOverTheirFieldsInOrder)
{
    const std::string key = CNetWorkDefine::szSign_Key;
    sNetwork_Login_v2_Req login;
    login.szToken = "token";
    login.nVersion = 1;
    login.szIMEI = "device";
    login.ePlatform = 2;
    login.nChannel = 7;
    login.bConformChangeDevice = true;
    const Bytes data = {'s', 'd', 'k'};

    EXPECT_EQ(CNetUtil::Unpack<sNetwork_Login_v2_Req>(CNetUtil::Pack(login))->record.szSignMD5,
              CNetUtil::MD5("token1device27True" + key));
    const auto message = CNetUtil::Unpack<sNetwork_Login_v2_Req>(CNetUtil::Pack(login, data));
    EXPECT_EQ(message->record.szSignMD5, CNetUtil::MD5("token1device27True" + CNetUtil::MD5("sdk") + key));
    EXPECT_EQ(message->trailing, data);
    login.szToken = std::string(70, 'x'); // is cut
    EXPECT_TRUE(CNetUtil::Unpack<sNetwork_Login_v2_Req>(CNetUtil::Pack(login)));

    sNetwork_RequestPlayerData_Req request{.nUserID = -5};
    EXPECT_EQ(CNetUtil::Unpack<sNetwork_RequestPlayerData_Req>(CNetUtil::Pack(request, data))->record.szMD5,
              CNetUtil::MD5("-5" + key));
    EXPECT_EQ(CNetUtil::MD5(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST_F(ServerRecords, AreRefusedWhenShortForgedOrWithoutAKey)
{
    const auto good = CNetUtil::Pack(sNetwork_RequestCloudDBInfo_Res{.bExist = true, .nGameTime = 9});
    ASSERT_TRUE(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(good));

    EXPECT_FALSE(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(ByteSpan(good).first(147)));
    auto forged = good;
    forged[12] ^= 1;
    EXPECT_FALSE(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(forged));
    auto upperCase = good;
    for (size_t i = 20; i < upperCase.size(); ++i)
        upperCase[i] = uint8_t(std::toupper(upperCase[i]));
    EXPECT_FALSE(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(upperCase));

    CNetWorkDefine::szSign_Key.clear();
    EXPECT_FALSE(CNetUtil::Unpack<sNetwork_RequestCloudDBInfo_Res>(
        CNetUtil::Pack(sNetwork_RequestCloudDBInfo_Res{.bExist = true})));
}

TEST_F(ServerRecords, StandRandomBytes)
{
    std::mt19937 random(7);
    for (int i = 0; i < 20000; ++i) {
        Bytes bytes(random() % 700);
        std::generate(bytes.begin(), bytes.end(), [&] { return uint8_t(random()); });
        const auto login = CStreamUtil::BytesToStuct<sNetwork_Login_Res>(bytes);
        EXPECT_EQ(login.has_value(), bytes.size() >= 404);
        EXPECT_FALSE(CNetUtil::Unpack<sNetwork_Login_Res>(bytes));
        if (!login)
            continue;
        // What was read once is a fixed point: writing it and reading it again changes nothing.
        const auto again = CStreamUtil::BytesToStuct<sNetwork_Login_Res>(CStreamUtil::StructToBytes(*login));
        EXPECT_EQ(CStreamUtil::StructToBytes(*again), CStreamUtil::StructToBytes(*login));
    }
}

TEST(CStreamWritter, RefusesWhatDoesNotFit)
{
    CStreamWritter writer(6);
    EXPECT_TRUE(writer.Push(sNetwork_Res_Base{true}));
    EXPECT_FALSE(writer.Push(sNetwork_Res_Base{true}));
    EXPECT_TRUE(writer.Push(Bytes{5, 6}));
    EXPECT_EQ(writer.GetBuffer(), (Bytes{1, 0, 0, 0, 5, 6}));

    CStreamReader reader(writer.GetBuffer());
    EXPECT_TRUE(reader.Pop<sNetwork_Res_Base>()->bSucc);
    EXPECT_FALSE(reader.Pop<sNetwork_Res_Base>());
    EXPECT_EQ(reader.GetBuffer(), (Bytes{5, 6}));
}

} // namespace
