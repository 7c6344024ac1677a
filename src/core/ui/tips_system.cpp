#include "core/ui/tips_system.h"

#include "core/ui/ui_mgr.h"

void CTipsSystem::ShowFlowTips(eTipsFlowLocate eLocate, eTipsUrgentType eType, std::string_view szText)
{
    if (eLocate == eTipsFlowLocate::Window) {
        if (auto* pWnd = CUIMgr::GetInstance().GetWnd<IFlowTips>(CUIDefine::UI_Common_Tips))
            pWnd->ShowTips(eType, szText);
    } else if (ICharacterTips* pTips = GetCharacterTips()) {
        pTips->ShowFloatTips(eType, szText);
    }
}

void CTipsSystem::ShowWndTips(eTipsUrgentType eType, std::string_view szTitle, std::string_view szText,
                              engine::Callback<void()> onClickYes, engine::Callback<void()> onClickNo,
                              eTipsAnchor eAnchor)
{
    if (auto* pWnd = CUIMgr::GetInstance().GetWnd<IWndTips>(CUIDefine::UI_Common_TipsWnd))
        pWnd->ShowTips(eType, szTitle, szText, std::move(onClickYes), std::move(onClickNo), eAnchor);
}

void CTipsSystem::PlayCommonTips(eCommonTipType eType, int32_t nID, int32_t nNum)
{
    if (auto* pWnd = CUIMgr::GetInstance().GetWnd<ICommonTips>(CUIDefine::UI_Game_CommonTips))
        pWnd->PlayTips(eType, nID, nNum);
}

void CTipsSystem::ShowCharacterPermanentTips(eTipsUrgentType eType, std::string_view szText)
{
    if (ICharacterTips* pTips = GetCharacterTips())
        pTips->ShowPermanentTips(eType, szText);
}

void CTipsSystem::HideCharacterPermanentTips()
{
    if (ICharacterTips* pTips = GetCharacterTips())
        pTips->HidePermanentTips();
}

void CTipsSystem::ShowCharacterSideTips(eTipsUrgentType eType, std::string_view szText)
{
    if (ICharacterTips* pTips = GetCharacterTips())
        pTips->ShowSideTips(eType, szText);
}

void CTipsSystem::SetCharacterTips(ICharacterTips* pCharacterTips)
{
    m_pCharacterTips = pCharacterTips;
    m_characterLife = pCharacterTips ? engine::AnyRef(pCharacterTips->m_tipsLife) : engine::AnyRef();
}
