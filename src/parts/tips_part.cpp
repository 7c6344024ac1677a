#include "parts/tips_part.h"

#include "core/client_global.h"
#include "engine/app/log.h"

static const CPartMaker<CTipsPart> s_maker{eEntityType::Director};

template <class Tips>
static Tips* Find(engine::Object* pWorldUI, std::string_view szNode, std::string_view szError)
{
    engine::Object* pNode = pWorldUI ? pWorldUI->Find(szNode, engine::Need::Optional) : nullptr;
    Tips* pTips = pNode ? pNode->Get<Tips>() : nullptr;
    if (!pTips)
        engine::log::Error("CTipsPart Active {} == null", szError);
    return pTips;
}

bool CTipsPart::Active()
{
    engine::Object* pRoot = Owner().GetPlayerWorldRoot();
    engine::Object* pWorldUI = pRoot ? pRoot->Find("WorldUI", engine::Need::Optional) : nullptr;
    m_pTipsGroup = Find<CUITipsGroup>(pWorldUI, "TipsGroup", "pTipsGroup");
    m_pTipsPermanent = Find<CUITipsPermanent>(pWorldUI, "Lb_PermanentTips", "pLb_PermanentTips");
    m_pTipsSide = Find<CPlayerSideTips>(pWorldUI, "Panel_SideTips", "pPanel_SideTips");
    if (!m_pTipsGroup || !m_pTipsPermanent || !m_pTipsSide)
        return false;
    m_pTipsPermanent->Hide();
    CClientGlobal::Instance()->GetTipsSystem().SetCharacterTips(this);
    return true;
}

void CTipsPart::DisActive()
{
    if (m_pTipsGroup)
        m_pTipsGroup->Release();
    CClientGlobal::Instance()->GetTipsSystem().SetCharacterTips(nullptr);
}

void CTipsPart::ShowFloatTips(eTipsUrgentType eType, std::string_view szText)
{
    if (m_pTipsGroup)
        m_pTipsGroup->AddTips(eType, szText);
}

void CTipsPart::ShowPermanentTips(eTipsUrgentType eType, std::string_view szText)
{
    if (!m_pTipsPermanent)
        return;
    m_pTipsPermanent->SetText(eType, szText);
    m_pTipsPermanent->Show();
}

void CTipsPart::HidePermanentTips()
{
    if (m_pTipsPermanent)
        m_pTipsPermanent->Hide();
}

void CTipsPart::ShowSideTips(eTipsUrgentType, std::string_view szText)
{
    if (m_pTipsSide)
        m_pTipsSide->AddTips(szText);
}
