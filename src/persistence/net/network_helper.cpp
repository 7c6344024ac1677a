#include "persistence/net/network_helper.h"

#include "engine/app/log.h"
#include "engine/net/http.h"
#include "persistence/net/stream_util.h"

using namespace Server;
using engine::HttpResult;

namespace {

constexpr int Text_NoConnection = 30;
constexpr int Text_BadAnswer = 31;

Bytes WithHeader(const sNetwork_Req_Base_v2& header, ByteSpan reqStream)
{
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

} // namespace

CNetworkHelper& CNetworkHelper::Instance()
{
    static CNetworkHelper s_instance;
    return s_instance;
}

void CNetworkHelper::SendUrlMessage(INetworkHandler* pHandler, const std::string& szURL, eNetworkCommand eCommand,
                                    Bytes reqStream)
{
    engine::HttpRequest request{
        .url = szURL,
        .headers = {"CONTENT_TYPE: multipart/form-data",
                    fmt::format("{}: {}", CNetWorkDefine::szHeader_Command, int(eCommand))},
        .body = WithHeader(m_settings.getHeader ? m_settings.getHeader() : sNetwork_Req_Base_v2(), reqStream),
        .seconds = m_settings.fTimeOut,
        .answerLimit = AnswerLimit(eCommand),
        .allowPlainLoopback = m_settings.bPlainLoopback,
    };
    const auto report = [this, pHandler, eCommand, bHasServer = !szURL.empty(),
                         reqStream = std::move(reqStream)](const HttpResult& result) {
        const auto fail = [&](std::string_view szReason, int nText) {
            if (bHasServer)
                engine::log::Error("CGameServerMgr SendMessageCoroutine error = {}", szReason);
            pHandler->OnHttpRequestError(eCommand, eNetworkClientError::TimeOut, bHasServer ? GetText(nText) : "",
                                         reqStream);
        };
        if (result.kind == HttpResult::Kind::NetworkFailure)
            return fail(result.reason, Text_NoConnection);
        if (result.kind == HttpResult::Kind::Refused)
            return fail(fmt::format("status {}", result.status), Text_BadAnswer);

        CStreamReader reader(result.body);
        const auto head = reader.Pop<sNetwork_Res_Base>();
        if (head && head->bSucc)
            return pHandler->OnHttpRequestSucc(eCommand, reader.GetBuffer(), reqStream);
        const auto error = head ? reader.Pop<sNetwork_Error_Res>() : std::nullopt;
        if (!error)
            return fail("the answer was cut short", Text_BadAnswer);
        pHandler->OnHttpRequestFail(eCommand, error->errorCode, error->szError, reqStream);
    };
    // A destroyed component is gone at once, though its memory stays for the rest of the frame.
    const auto* pComponent = dynamic_cast<const engine::Tracked*>(pHandler);
    engine::SendHttp(std::move(request), {pComponent ? *pComponent : pHandler->m_life, report});
}
