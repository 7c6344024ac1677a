#include "persistence/net/network_helper.h"

#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "engine/app/log.h"
#include "engine/net/http.h"
#include "persistence/net/server_records.h"
#include "persistence/net/stream_util.h"

using namespace Server;
using engine::HttpResult;

namespace {

constexpr int Text_NoConnection = 30;
constexpr int Text_BadAnswer = 31;

Bytes WithHeader(ByteSpan reqStream)
{
    sNetwork_Req_Base_v2 header;
    header.nChannel = CAccountUtil::GetChannel();
    header.nVersion = CAccountUtil::GetServerVersion();
    header.nLanguage = uint32_t(CLanguageMgr::Instance().GetCurrentLanguage());
    CStreamWritter writer(RecordSize<sNetwork_Req_Base_v2> + reqStream.size());
    writer.Push(header);
    writer.Push(reqStream);
    return writer.GetBuffer();
}

// Only a downloaded save is large.
size_t AnswerLimit(eNetworkCommand eCommand)
{
    return eCommand == eNetworkCommand::RequestDownLoadDB ? 64 << 20 : 1 << 20;
}

// A request under way, and who waits for it.
struct sRequest {
    INetworkHandler* pHandler;
    eNetworkCommand eCommand;
    Bytes reqStream;

    void OnError(const std::string& szText) const
    {
        pHandler->OnHttpRequestError(eCommand, eNetworkClientError::TimeOut, szText, reqStream);
    }
    void OnError(std::string_view szReason, int nTextID) const
    {
        engine::log::Error("CGameServerMgr SendMessageCoroutine error = {}", szReason);
        OnError(TextOf(nTextID));
    }

    void OnResult(const HttpResult& result) const
    {
        if (result.kind == HttpResult::Kind::NetworkFailure)
            return OnError(result.reason, Text_NoConnection);
        if (result.kind == HttpResult::Kind::Refused)
            return OnError(fmt::format("status {}", result.status), Text_BadAnswer);

        CStreamReader reader(result.body);
        const auto head = reader.Pop<sNetwork_Res_Base>();
        if (head && head->bSucc)
            return pHandler->OnHttpRequestSucc(eCommand, reader.GetBuffer(), reqStream);
        const auto error = head ? reader.Pop<sNetwork_Error_Res>() : std::nullopt;
        if (!error)
            return OnError("the answer was cut short", Text_BadAnswer);
        pHandler->OnHttpRequestFail(eCommand, error->errorCode, error->szError, reqStream);
    }
};

} // namespace

CNetworkHelper& CNetworkHelper::Instance()
{
    static CNetworkHelper s_instance;
    return s_instance;
}

void CNetworkHelper::SendUrlMessage(INetworkHandler* pHandler, const std::string& szURL, eNetworkCommand eCommand,
                                    Bytes reqStream)
{
    const sRequest request{pHandler, eCommand, std::move(reqStream)};
    if (szURL.empty())
        return request.OnError("");

    // A destroyed component is gone at once, though its memory stays for the rest of the frame.
    const auto* pComponent = dynamic_cast<const engine::Tracked*>(pHandler);
    const engine::Tracked& owner = pComponent ? *pComponent : pHandler->m_life;
    const auto szCommand = fmt::format("{}: {}", CNetWorkDefine::szHeader_Command, int(eCommand));
    engine::SendHttp({.url = szURL,
                      .headers = {"CONTENT_TYPE: multipart/form-data", szCommand},
                      .body = WithHeader(request.reqStream),
                      .seconds = m_settings.fTimeOut,
                      .answerLimit = AnswerLimit(eCommand),
                      .allowPlainLoopback = m_settings.bPlainLoopback},
                     {owner, [request](const HttpResult& result) { request.OnResult(result); }});
}
