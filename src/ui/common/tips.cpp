#include "core/files/asset_mgr.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_tips.h"
#include "core/ui/words.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

#include <glm/common.hpp>

// Round a CUITipsGroup: as long as one can read there, all of it steps aside for what else has to be read.
class CTipsAside : public CUIStepsAside {
public:
    using CUIWords::NeedRoom;
    void OnEnabled() override {} // there is nothing to read yet

private:
    float GetTurn() const override { return NOTE - 1; }
    engine::Box GetBox() const override
    {
        constexpr float RISES = 30; // while one reads
        // The newest is the last.
        std::vector<CUITipsItem*> listItem = GetObject().GetAllBelow<CUITipsItem>();
        std::erase_if(listItem, [](const CUITipsItem* pItem) {
            return pItem->GetObject().NeedBelow<engine::Text>()->Alpha() == 0;
        });
        if (listItem.empty())
            return NOT_IN_SIGHT;
        engine::Box box = BoxOnScreen(listItem.back()->GetObject());
        for (const CUITipsItem* pItem : listItem) {
            const engine::Box item = BoxOnScreen(pItem->GetObject());
            box = {glm::min(box.min, item.min), glm::max(box.max, item.max)};
        }
        const float fPixels = PixelsOfUnit(GetObject()), fRisen = listItem.back()->GetY();
        return {box.min - glm::vec2(0, fRisen * fPixels), box.max + glm::vec2(0, (RISES - fRisen) * fPixels)};
    }

    static constexpr engine::Box NOT_IN_SIGHT{glm::vec2(-1e6f), glm::vec2(-1e6f)}; // then it goes back to its place
};
static const engine::Registered<CTipsAside> s_aside;

// Lines that rise and fade.
class CUI_Commom_Tips : public CUIBase, public IFlowTips {
public:
    CUI_Commom_Tips() { m_bIgnoreEscape = true; }

    void ShowTips(eTipsUrgentType eType, std::string_view szText) override
    {
        if (!m_pTipsGroup)
            return;
        m_pTipsGroup->AddTips(eType, szText);
        m_pRootNode->NeedBelow<CTipsAside>()->NeedRoom();
    }

protected:
    bool OnLoadWidget() override
    {
        m_pTipsGroup = GetNode<CUITipsGroup>("TipsGroup");
        return true;
    }
    void OnFreeWidget() override { m_pTipsGroup->Release(); }

private:
    engine::Ref<CUITipsGroup> m_pTipsGroup;
};
static const CWndMaker<CUI_Commom_Tips> s_tips(CUIDefine::UI_Common_Tips, "UI_Common_Tips");

// A message that waits for an answer. The Escape key says no. A newer message takes the place of the one that shows; then
// only the newer one is answered.
class CUI_Common_TipsWnd : public CUIBase_SecondWnd, public IWndTips {
public:
    CUI_Common_TipsWnd() { ClickOnEscape({*this, &CUI_Common_TipsWnd::OnClickNo}); }

    void ShowTips(eTipsUrgentType eType, std::string_view szTitle, std::string_view szText,
                  engine::Callback<void()> onClickYes, engine::Callback<void()> onClickNo,
                  eTipsAnchor eAnchor) override;

protected:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Yes", &CUI_Common_TipsWnd::OnClickYes);
        OnClick("Bt_No", &CUI_Common_TipsWnd::OnClickNo);
        return true;
    }
    void OnFreeWidget() override { m_onClickYes = m_onClickNo = {}; }
    void OnHideEnd() override { m_onClickYes = m_onClickNo = {}; }

private:
    void ShowUrgency(eTipsUrgentType eType);
    void OnClickYes() { Answer(m_onClickYes); }
    void OnClickNo() { Answer(m_onClickNo); }
    void Answer(engine::Callback<void()> onAnswer);

    engine::Callback<void()> m_onClickYes;
    engine::Callback<void()> m_onClickNo;
    bool m_bAnswered = false;
};
static const CWndMaker<CUI_Common_TipsWnd> s_tipsWnd(CUIDefine::UI_Common_TipsWnd, "UI_Common_TipsWnd");

void CUI_Common_TipsWnd::ShowTips(eTipsUrgentType eType, std::string_view szTitle, std::string_view szText,
                                  engine::Callback<void()> onClickYes, engine::Callback<void()> onClickNo,
                                  eTipsAnchor eAnchor)
{
    if (!Show())
        return;
    m_bAnswered = false;
    ShowUrgency(eType);
    GetNode<engine::Text>("Lb_Title")->SetText(szTitle);
    auto* pContent = GetNode<engine::Text>("Lb_Content");
    pContent->SetText(szText);
    pContent->SetAlign(eAnchor == eTipsAnchor::MiddleLeft ? engine::Align::Left : engine::Align::Center);
    // Where nothing hangs on the answer there is nothing to refuse.
    GetNode("Bt_No")->SetActive(onClickYes || onClickNo);
    m_onClickYes = std::move(onClickYes);
    m_onClickNo = std::move(onClickNo);
}

void CUI_Common_TipsWnd::ShowUrgency(eTipsUrgentType eType)
{
    using Prop = CUIDefine::sTextProp;
    static constexpr struct {
        engine::Color color;
        const char* szIcon;
    } LOOKS[] = {
        {Prop::tipsNormalColor, "new_ui_tishi_tishi.png"},
        {Prop::tipsWarningColor, "new_ui_tishi_jinggao.png"},
        {Prop::tipsErrorColor, "new_ui_tishi_cuowu.png"},
    };
    if (size_t(eType) >= std::size(LOOKS))
        return;
    const auto& look = LOOKS[size_t(eType)];
    GetNode<engine::Text>("Lb_Content")->SetColor(look.color);
    GetNode<engine::Image>("Img_Icon")->SetSprite(CAssetMgr::Load<engine::Sprite>(look.szIcon));
}

// The answer may ask the next question, which then stays.
void CUI_Common_TipsWnd::Answer(engine::Callback<void()> onAnswer)
{
    m_onClickYes = m_onClickNo = {};
    m_bAnswered = true;
    onAnswer();
    if (m_bAnswered)
        Hide();
}
