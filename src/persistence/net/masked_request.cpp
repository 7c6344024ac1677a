/*
 * Passes one request at a time to CNetworkHelper, with itself as the handler, and turns the answer
 * into one of two callbacks. m_bLocked stands for both the waiting and the lock on the mask, so
 * Send and Unlock change them together.
 */
#include "persistence/net/masked_request.h"

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_wait.h"

static IBlockWnd* GetMask()
{
    return CUIMgr::GetInstance().GetWnd<IBlockWnd>(CUIDefine::UI_Common_NetBlock);
}

void CMaskedRequest::Send(const std::string& szURL, Server::eNetworkCommand eCommand, const Server::Bytes& record,
                          OnSucc onSucc, OnFail onFail)
{
    if (std::exchange(m_bLocked, true))
        return;
    if (IBlockWnd* pMask = GetMask())
        pMask->AddLock();
    m_onSucc = std::move(onSucc);
    m_onFail = std::move(onFail);
    CNetworkHelper::Instance().SendUrlMessage(this, szURL, eCommand, record);
}

void CMaskedRequest::Unlock()
{
    // The destructor comes here too, also when nothing is awaited.
    if (!std::exchange(m_bLocked, false))
        return;
    if (IBlockWnd* pMask = GetMask())
        pMask->SubLock();
}

// What is told may free this one.
void CMaskedRequest::OnHttpRequestSucc(Server::eNetworkCommand, const Server::Bytes& resStream, const Server::Bytes&)
{
    // Unlocking first lets the callback send the next request, and the exchange keeps the callback
    // alive in a temporary should it free this object.
    Unlock();
    std::exchange(m_onSucc, nullptr)(resStream);
}

void CMaskedRequest::OnHttpRequestFail(Server::eNetworkCommand, uint32_t nErrorCode, const std::string& szMsg,
                                       const Server::Bytes&)
{
    Fail(nErrorCode, szMsg);
}

void CMaskedRequest::OnHttpRequestError(Server::eNetworkCommand, Server::eNetworkClientError, const std::string& szMsg,
                                        const Server::Bytes&)
{
    Fail({}, szMsg);
}

void CMaskedRequest::Fail(std::optional<uint32_t> nErrorCode, const std::string& szMsg)
{
    Unlock();
    std::exchange(m_onFail, nullptr)(nErrorCode, szMsg);
}
