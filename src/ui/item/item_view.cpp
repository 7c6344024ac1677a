#include "ui/item/item_view.h"

#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/game_config.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/ui_base.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/materiel.h"
#include "engine/object/rect.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "script/condition_group.h"
#include "ui/item/container.h"

namespace {

enum eText : int32_t { NoRoom = 1083, NothingThere = 1122 };

} // namespace

std::vector<sUIContainerNode> NodesOf(const CContainer& container, uint64_t uSelected)
{
    std::vector<sUIContainerNode> listNode;
    for (const uint64_t uUID : container.GetAllMateriel()) {
        if (const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID))
            listNode.emplace_back(*pMateriel).bIsSelectedDefault = uUID == uSelected;
    }
    return listNode;
}

void ShowPack(const CUIBase& wnd)
{
    ShowPack(wnd, NodesOf(GetDirectorPack()->GetCurrentPack()));
}

void ShowPack(const CUIBase& wnd, std::vector<sUIContainerNode> listNode)
{
    constexpr engine::Color HAS_ROOM = engine::Rgb(0xD9C59C), IS_FULL = engine::Rgb(0xFF7A7D);
    const int32_t nSize = GetDirectorPack()->GetCurrentPack().GetGridSize();
    if (const engine::Object* pSize = wnd.GetRootNode()->Find("Lb_PackSize", engine::Need::Optional)) {
        pSize->Get<engine::Text>()->SetText(fmt::format("( {} / {} )", listNode.size(), nSize));
        pSize->Get<engine::Text>()->SetColor(int32_t(listNode.size()) < nSize ? HAS_ROOM : IS_FULL);
    }
    if (engine::Object* pEmpty = wnd.GetRootNode()->Find("Lb_EmptyTips", engine::Need::Optional))
        pEmpty->SetActive(listNode.empty());
    wnd.GetNode<CUIContainer>("Container_Pack")->Refresh(std::move(listNode), nSize);
}

// What changed sides is seen on its way.
static void ShowWay(const CUIBase& wnd, const sConfigBase& thing, glm::vec2 v2From, glm::vec2 v2To)
{
    constexpr float SIZE = 86, SECONDS = 0.18f;
    engine::Object& picture = engine::Object::Make("OnItsWay", wnd.GetRootNode());
    auto& image = picture.Add<engine::Image>();
    image.SetSprite(CAssetMgr::Load<engine::Sprite>(thing.szIcon));
    image.SetTakesHits(false);
    picture.GetRect()->SetSize({SIZE, SIZE});
    picture.SetPosition(v2From);
    engine::TweenTo(picture, engine::TweenKind::Position, v2To, SECONDS).Then(picture, [&picture] {
        picture.Destroy();
    });
}

bool TakeAll(CContainer& from, bool bDrawingsFirst)
{
    std::vector<uint64_t> listUID = from.GetAllMateriel();
    std::ranges::stable_partition(listUID, [bDrawingsFirst](uint64_t uUID) {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        return (pMateriel && pMateriel->GetConfig().eClass == sMaterielConfig::eMaterielClass::eDrawing) ==
               bDrawingsFirst;
    });
    int32_t nMoved = 0;
    for (const uint64_t uUID : listUID)
        nMoved += from.MoveMateriel(uUID, CContainer::ALL, GetDirectorPack()->GetCurrentPack());
    if (nMoved == 0)
        ShowErrorTips(TextOf(listUID.empty() ? NothingThere : NoRoom));
    return nMoved > 0;
}

void ChangeSides(const CUIBase& wnd, uint64_t uUID, int32_t nNum, sSide from, sSide to,
                 const std::function<void()>& refresh)
{
    const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
    if (!pMateriel)
        return;
    const sMaterielConfig& config = pMateriel->GetConfig();
    const auto v2From = wnd.GetNode<CUIContainer>(from.szNode)->FindPlace(uUID, config);
    const bool bMoved = from.container.MoveMateriel(uUID, nNum, to.container) > 0;
    refresh();
    if (!bMoved)
        return ShowErrorTips(TextOf(NoRoom));
    const auto v2To = wnd.GetNode<CUIContainer>(to.szNode)->FindPlace(uUID, config);
    if (v2From && v2To)
        ShowWay(wnd, config, *v2From, *v2To);
}

std::string DescriptionOf(const sConfigBase& config, std::string_view szAside)
{
    const std::string& szUse = config.szStringDesc_Short;
    const std::string& szText = config.szStringDesc;
    if (szUse.empty() || szText.empty())
        return szUse + szText;
    return fmt::format("{}\n<color={}>{}</color>", szUse, szAside, szText);
}

int32_t DefenceOf(const CMateriel& materiel)
{
    const sMaterielConfig& config = materiel.GetConfig();
    const auto first = [](const IntMap& dicDefence) { return dicDefence.empty() ? 0 : dicDefence.begin()->second; };
    return materiel.IsBroken() ? first(config.dicDefenseValue_Broke) + first(config.dicDefensePercent_Broke)
                               : first(config.dicDefenseValue_Normal) + first(config.dicDefensePercent_Normal);
}

void SetIcon(engine::Object& root, std::string_view szImage, std::string_view szIcon)
{
    root.Find(szImage)->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(szIcon));
}

void ShowAsMain(engine::Object& button, bool bIsMain)
{
    button.Get<engine::Image>()->SetSprite(
        CAssetMgr::Load<engine::Sprite>(bIsMain ? "ui_button_red.png" : "ui_button.png"));
    button.NeedBelow<engine::Text>()->SetColor(bIsMain ? engine::Rgb(0xFBF4E2) : CUIDefine::sTextProp::defaultColor);
}

void ShowBar(engine::Object& bar, float fPart, engine::Color color)
{
    auto* pFill = bar.Find("Img_Fill")->Get<engine::Image>();
    pFill->SetFill(fPart);
    pFill->SetColor(color);
}

void ShowEndurance(engine::Object& bar, float fPart)
{
    const bool bLow = fPart <= DGameConfig::fEnduraceLowPercent;
    ShowBar(bar, fPart, bLow ? CUIDefine::sImgProp::enduranceSliderLow : CUIDefine::sImgProp::enduranceSliderNormal);
}

void ShowCondition(engine::Object& root, const CMateriel& materiel)
{
    constexpr int32_t TEXT_CONDITION = 5017;
    const int32_t nNew = materiel.GetConfig().nEndurance;
    const int32_t nLeft = materiel.GetPropNum(CPropValue::AfterCul, MaterielField_Endurance);
    const float fLeft = float(materiel.GetEndurancePercent()) / 100;
    const bool bLow = fLeft <= DGameConfig::fEnduraceLowPercent;
    const std::string szLeft = bLow ? fmt::format("<CR>{}<CEND>", nLeft) : std::to_string(nLeft);
    engine::Object& panel = *root.Find("Panel_Endurance");
    panel.SetActive(nNew != 0);
    panel.Find("Lb_Endurance")
        ->Get<engine::Text>()
        ->SetText(CStringFormat::GetStringAfterReplace(TextOf(TEXT_CONDITION, szLeft, nNew)));
    ShowEndurance(*panel.Find("Slider_Endurance"), fLeft);
}

bool CanPay(int32_t nConditionID)
{
    std::string szReason;
    if (CConditionGroup::Judge(nConditionID, szReason))
        return true;
    ShowErrorTips(szReason);
    return false;
}

void ShowPayOr(const CUIBase& wnd, std::string_view szButton, std::string_view szTips, int32_t nConditionID)
{
    std::string szReason;
    const bool bCan = CConditionGroup::Judge(nConditionID, szReason);
    wnd.GetNode(szButton)->SetActive(bCan);
    wnd.GetNode(szTips)->SetActive(!bCan);
    wnd.GetNode<engine::Text>(szTips)->SetText(szReason);
}

void ShowDoneTips(std::string_view szText)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Normal, szText);
}

void ShowErrorTips(std::string_view szText)
{
    if (!szText.empty())
        CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Error,
                                                                szText);
}
