#include "test_server.h"

#include "persistence/net/net_util.h"
#include "persistence/net/network_helper.h"

#include <random>
#include <stdexcept>

namespace test {

using namespace Server;
using Command = eNetworkCommand;

namespace {

struct BadRequest : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What the servers refuse, with an error code of the command.
struct Refusal {
    uint32_t code;
    std::string text;
};

template <class Record>
Bytes Joined(const Record& head, ByteSpan rest)
{
    auto bytes = CStreamUtil::StructToBytes(head);
    bytes.insert(bytes.end(), rest.begin(), rest.end());
    return bytes;
}

Bytes Refused(const Refusal& refusal)
{
    return Joined(sNetwork_Res_Base{false}, CStreamUtil::StructToBytes(sNetwork_Error_Res{refusal.code, refusal.text}));
}

ByteSpan AsBytes(const std::string& text)
{
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

template <class Record>
sMessage<Record> Take(ByteSpan body)
{
    auto message = CNetUtil::Unpack<Record>(body);
    if (!message)
        throw BadRequest(body.size() < RecordSize<Record> ? "too short" : "the signature doesn't hold");
    return *message;
}

template <class Record>
Record TakeAlone(ByteSpan body)
{
    auto message = Take<Record>(body);
    if (!message.trailing.empty())
        throw BadRequest("too long");
    return message.record;
}

// A request of the player who is logged in.
template <class Record>
Record TakeOf(const Account& account, ByteSpan body)
{
    auto record = TakeAlone<Record>(body);
    if (record.nUserID != account.userId)
        throw BadRequest("another user's id");
    return record;
}

Bytes Login(const TestServer& server, const Account& account, ByteSpan body)
{
    const auto request = Take<sNetwork_Login_v2_Req>(body).record;
    if (request.szToken != account.token)
        throw Refusal{sNetwork_Login_Res::Common, "Unknown account"};
    if (!account.device.empty() && request.szIMEI != account.device && !request.bConformChangeDevice)
        throw Refusal{sNetwork_Login_Res::ConfirmChangeIMEI, "Move your account<R>to this device?"};
    return CNetUtil::Pack(sNetwork_Login_Res{.szLogicUrl = server.GameUrl(),
                                             .szDBUrl = server.DBUrl(),
                                             .nUserID = account.userId,
                                             .nDataTime = account.loginTicks,
                                             .bTester = account.isTester},
                          AsBytes(account.sdkText));
}

Bytes PlayerData(const Account& account, ByteSpan body)
{
    TakeOf<sNetwork_RequestPlayerData_Req>(account, body);
    Bytes ids(account.bought.size() * 4);
    for (size_t i = 0; i < account.bought.size(); ++i)
        detail::Put(std::span(ids).subspan(i * 4, 4), account.bought[i]);
    const auto count = account.boughtCount.value_or(uint32_t(account.bought.size()));
    return CNetUtil::Pack(sNetwork_RequestPlayerData_Res{.nDiamondNum = account.diamonds, .nBuyNum = count}, ids);
}

Bytes DownLoad(const Account& account, ByteSpan body)
{
    TakeOf<sNetwork_RequestDownLoadDB_Req>(account, body);
    if (!account.save)
        return CNetUtil::Pack(sNetwork_RequestDownLoadDB_Res{});
    return CNetUtil::Pack(sNetwork_RequestDownLoadDB_Res{true, CStreamUtil::GetMD5Hash(*account.save)}, *account.save);
}

Bytes UpLoad(Account& account, ByteSpan body)
{
    const auto [record, archive] = Take<sNetwork_RequestUpLoadDB_Req>(body);
    if (record.nUserID != account.userId)
        throw BadRequest("another user's id");
    if (record.szMD5 != CStreamUtil::GetMD5Hash(archive))
        throw BadRequest("the archive has another checksum");
    account.save = archive;
    account.saveGameTime = record.nGameTime;
    return {};
}

Bytes CloudInfo(const Account& account, ByteSpan body)
{
    TakeOf<sNetwork_RequestCloudDBInfo_Req>(account, body);
    return CNetUtil::Pack(sNetwork_RequestCloudDBInfo_Res{.bExist = account.save.has_value(),
                                                          .nColdTimeSecond = account.coldSeconds,
                                                          .nFileTimeSpamp = account.saveTime,
                                                          .nGameTime = account.saveGameTime});
}

Bytes Delete(Account& account, ByteSpan body)
{
    TakeOf<sNetwork_RequestDeleteDB_Req>(account, body);
    account.save.reset();
    return {};
}

Bytes Switches(const Account& account, ByteSpan body)
{
    TakeAlone<sNetwork_RequestDataAfterLaunch_Req>(body);
    Bytes answer(1, uint8_t(account.switches.size()));
    for (const auto& [id, state] : account.switches) {
        answer.push_back(id);
        answer.push_back(state);
    }
    return answer;
}

Bytes ChangeToken(Account& account, ByteSpan body)
{
    const auto request = TakeOf<sNetwork_RequestChangeToken_Req>(account, body);
    if (request.szToken == account.tokenWithData && !request.bOverride)
        throw Refusal{sNetwork_RequestChangeToken_Res::HaveData, "That account has data"};
    account.token = request.szToken;
    return {};
}

Bytes Board(const Account& account, ByteSpan body)
{
    TakeAlone<sNetwork_RequestBoard_Req>(body);
    return CNetUtil::Pack(sNetwork_RequestBoard_Res{!account.board.empty(), account.board});
}

Bytes GroupKey(const Account& account, ByteSpan body)
{
    TakeAlone<sNetwork_RequestQQGroupKey_Req>(body);
    return CNetUtil::Pack(sNetwork_RequestQQGroupKey_Res{account.groupKey});
}

struct Desk {
    const char* path;
    std::function<Bytes(const TestServer&, Account&, ByteSpan)> answer;
};

template <class Function>
Desk At(const char* path, Function function)
{
    return {path, [function](const TestServer&, Account& account, ByteSpan body) { return function(account, body); }};
}

const std::map<Command, Desk>& Desks()
{
    static const std::map<Command, Desk> desks = {
        {Command::RequestDownLoadDB, At("/db", DownLoad)},
        {Command::RequestUpLoadDB, At("/db", UpLoad)},
        {Command::RequestPlayerData, At("/game", PlayerData)},
        {Command::RequestDeleteDB, At("/db", Delete)},
        {Command::RequestBoard, At("/game", Board)},
        {Command::RequestQQGroupKey, At("/game", GroupKey)},
        {Command::RequestCloudDBInfo, At("/db", CloudInfo)},
        {Command::RequestDataAfterLaunch, At("/enter", Switches)},
        {Command::Login_v2, {"/enter", Login}},
        {Command::RequestChangeToken, At("/enter", ChangeToken)},
    };
    return desks;
}

// Changes something that the client should notice: a signed field, a byte of the archive, a count, the end of a text.
void Falsify(Command command, Bytes& answer)
{
    const size_t head = RecordSize<sNetwork_Res_Base>;
    if (answer.size() == head)
        return;
    if (command == Command::RequestDownLoadDB)
        answer.back() ^= 1;
    else if (command == Command::RequestDataAfterLaunch)
        answer[head] = 255;
    else if (command == Command::RequestBoard || command == Command::RequestQQGroupKey)
        std::fill(answer.begin() + head, answer.end(), 0xD8);
    else
        answer[head] ^= 1;
}

} // namespace

TestServer::TestServer() : m_http([this](const HttpCall& call) { return Answer(call); })
{
    CNetWorkDefine::szSign_Key = "a-key-of-22-characters";
    CNetWorkDefine::szPassword_ZIP = "1234567";
    CNetworkHelper::Instance().SetSettings({.bPlainLoopback = true, .fTimeOut = 0.5f});
}

TestServer::~TestServer()
{
    CNetWorkDefine::szSign_Key.clear();
    CNetWorkDefine::szPassword_ZIP.clear();
    CNetworkHelper::Instance().SetSettings({});
}

void TestServer::SetMood(Mood mood)
{
    std::lock_guard lock(m_mutex);
    m_mood = mood;
    m_moods.clear();
}

void TestServer::SetMood(Mood mood, Command command)
{
    std::lock_guard lock(m_mutex);
    m_moods[command] = mood;
}

Account TestServer::Get() const
{
    std::lock_guard lock(m_mutex);
    return m_account;
}

void TestServer::Change(const std::function<void(Account&)>& change)
{
    std::lock_guard lock(m_mutex);
    change(m_account);
}

std::vector<Command> TestServer::Heard() const
{
    std::lock_guard lock(m_mutex);
    return m_heard;
}

std::vector<std::string> TestServer::Faults() const
{
    std::lock_guard lock(m_mutex);
    return m_faults;
}

HttpReply TestServer::Answer(const HttpCall& call)
{
    std::lock_guard lock(m_mutex);
    const auto command = Command(std::atoi(call.Header("command").c_str()));
    m_heard.push_back(command);
    const auto found = m_moods.find(command);
    const auto mood = found == m_moods.end() ? m_mood : found->second;
    try {
        const auto desk = Desks().find(command);
        if (desk == Desks().end() || call.path != desk->second.path)
            throw BadRequest("not a command of " + call.path);
        if (call.Header("CONTENT_TYPE") != "multipart/form-data")
            throw BadRequest("another content type");
        if (call.body.size() < RecordSize<sNetwork_Req_Base_v2>)
            throw BadRequest("no header");
        if (mood == Mood::Refuse)
            throw Refusal{m_account.errorCode, m_account.errorText};
        const auto body = ByteSpan(call.body).subspan(RecordSize<sNetwork_Req_Base_v2>);
        return InMood(mood, command, Joined(sNetwork_Res_Base{true}, desk->second.answer(*this, m_account, body)));
    } catch (const Refusal& refusal) {
        return InMood(mood, command, Refused(refusal));
    } catch (const BadRequest& fault) {
        m_faults.push_back(fmt::format("command {}: {}", int(command), fault.what()));
        return {.body = Refused({0, fault.what()})};
    }
}

HttpReply TestServer::InMood(Mood mood, Command command, Bytes answer) const
{
    HttpReply reply{.body = std::move(answer)};
    switch (mood) {
    case Mood::Honest:
    case Mood::Refuse: break;
    case Mood::Lie: Falsify(command, reply.body); break;
    case Mood::CutShort: reply.body.resize(reply.body.size() / 2); break;
    case Mood::HangUp: reply.hangsUp = true; break;
    case Mood::Noise: {
        static std::mt19937 random(1);
        std::generate(reply.body.begin(), reply.body.end(), [] { return uint8_t(random()); });
        break;
    }
    case Mood::Flood: reply.body.resize(65 << 20); break;
    case Mood::Fail: reply.status = 500; break;
    case Mood::Silent: reply.silent = true; break;
    }
    return reply;
}

} // namespace test
