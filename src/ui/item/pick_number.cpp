#include "ui/item/pick_number.h"

#include "core/ui/ui_mgr.h"
#include "engine/object/register.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/item/item_view.h"

static const CWndMaker<CUI_Game_PickNumber> s_maker("UI_Game_PickNumber");

static constexpr int32_t TEXT_YOU_HAVE = 5025;

bool CUI_Game_PickNumber::OnLoadWidget()
{
    const auto bind = [this](std::string_view szButton, auto onClick) {
        OnButtonClick(GetNode<engine::Button>(szButton), {*this, onClick});
    };
    bind("Bt_Reduce", [this] { SetNumber(m_nCurNumber - 1); });
    bind("Bt_Add", [this] { SetNumber(m_nCurNumber + 1); });
    bind("Bt_All", [this] { Confirm(m_pCurData->nMaxNum); });
    bind("Bt_Confirm", [this] { Confirm(m_nCurNumber); });
    GetNode<engine::InputField>("InputField_Num")->ended.Add(*this, [this](const std::string& szText) {
        OnInputEnd(szText);
    });
    GetNode<engine::Slider>("Slider_Number")->changed.Add(*this, [this](float fValue) { SetNumber(int32_t(fValue)); });
    return true;
}

bool CUI_Game_PickNumber::OnShowPre(const sPickNumberData& data)
{
    if (data.nMaxNum < 1)
        return false;
    SetIcon(*m_pRootNode, "Img_Icon", data.szIcon);
    GetNode<engine::Text>("Lb_Title")->SetText(data.szName);
    GetNode<engine::Text>("Lb_Own")->SetText(TextOf(TEXT_YOU_HAVE, data.nMaxNum));
    GetNode<engine::Slider>("Slider_Number")->SetLimits(1, float(data.nMaxNum));
    SetNumber(1);
    return true;
}

void CUI_Game_PickNumber::SetNumber(int32_t nNumber)
{
    if (!m_pCurData)
        return;
    m_nCurNumber = std::clamp(nNumber, 1, m_pCurData->nMaxNum);
    GetNode<engine::Slider>("Slider_Number")->SetValue(float(m_nCurNumber));
    GetNode<engine::Button>("Bt_Reduce")->SetInteractable(m_nCurNumber > 1);
    GetNode<engine::Button>("Bt_Add")->SetInteractable(m_nCurNumber < m_pCurData->nMaxNum);
    GetNode<engine::InputField>("InputField_Num")->SetContent(std::to_string(m_nCurNumber));
}

// What is no number changes nothing.
void CUI_Game_PickNumber::OnInputEnd(std::string szText)
{
    int32_t nNumber = m_nCurNumber;
    engine::ReadValue(szText, nNumber);
    SetNumber(nNumber);
}

void CUI_Game_PickNumber::Confirm(int32_t nNumber)
{
    const auto callback = m_pCurData->callback;
    Hide();
    callback(nNumber);
}
