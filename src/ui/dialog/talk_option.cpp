#include "ui/dialog/talk_option.h"

#include "core/ui/head_talk.h"
#include "core/ui/ui_base.h"
#include "core/ui/ui_parts.h"
#include "data/character_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "ui/dialog/talk_heads.h"

namespace {

class CUITalkOptionItem : public engine::Component {
public:
    void OnCreated() override
    {
        OnButtonClick(GetObject().NeedBelow<engine::Button>(), {*this, &CUITalkOptionItem::OnClickButton});
    }
    void Refresh(const CUITalkOptionGroup::sOptionNode& node, size_t nIndex)
    {
        m_config = node;
        GetObject().SetName(fmt::format("Bt_Option_{}", nIndex));
        GetObject().Find("Lb_Index")->Get<engine::Text>()->SetText(std::to_string(nIndex));
        GetObject().Find("Lb_Text")->Get<engine::Text>()->SetText(node.szTitle);
    }

private:
    // What it does may take the list away.
    void OnClickButton()
    {
        const CUITalkOptionGroup::sOptionNode node = m_config;
        node.onClickCallback(node.nReceiptID);
    }

    CUITalkOptionGroup::sOptionNode m_config;
};
const engine::Registered<CUITalkOptionItem> s_item;

} // namespace

void CUITalkOptionGroup::Refresh(const std::vector<sOptionNode>& listNode)
{
    const auto listRow = FillRows(*m_pGrid, "ui_talkoption_choose_item", listNode.size());
    for (size_t i = 0; i < listRow.size(); ++i)
        listRow[i]->Get<CUITalkOptionItem>()->Refresh(listNode[i], i + 1);
    engine::RebuildLayout(GetObject());
}

void Register(engine::ClassOf<CUITalkOptionGroup>& c)
{
    c.Field("grid", &CUITalkOptionGroup::m_pGrid);
}
static const engine::Registered<CUITalkOptionGroup> s_registered;

void ShowMeeting(const CUIBase& wnd, const std::string& szOtherHead,
                 const std::vector<CUITalkOptionGroup::sOptionNode>& listNode)
{
    CUIHeadTalk::EndMurmurs();
    const CCharacter* pHero = Played::MainCharacter();
    const auto* pCharacter = pHero ? Table<CCharacterConfigLoader>().GetConfig(pHero->GetConfigID()) : nullptr;
    auto* pHeads = wnd.GetNode<CUITalkHeads>("Heads");
    pHeads->Clear();
    pHeads->Speak(CUITalkHeads::Slot::Left, pCharacter ? pCharacter->szIcon_HeadBody : "");
    pHeads->Speak(CUITalkHeads::Slot::Right, szOtherHead);
    wnd.GetNode("Options")->SetActive(!listNode.empty());
    wnd.GetNode<CUITalkOptionGroup>("Panel_Option")->Refresh(listNode);
    wnd.GetNode("Panel_Empty")->SetActive(listNode.empty());
    wnd.GetNode<engine::Button>("BG_Mask")->SetEnabled(listNode.empty());
}
