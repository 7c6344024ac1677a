#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/layout.h"
#include "core/ui/ui_stage.h"
#include "core/ui/words.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

// One of these arrows. It keeps off what is read and pressed there.
class CUITrackArrow : public CUIWords {
public:
    // In pixels of the screen. What can be seen itself needs no arrow.
    void Point(glm::vec2 v2Target);

private:
    float GetTurn() const override { return ARROW; }
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t, glm::vec2 v2Aside) override { m_v2Aside = v2Aside; }

    glm::vec2 m_v2Aside{0, 0};
};
static const engine::Registered<CUITrackArrow> s_arrow;

// Arrows at the edge of the screen, each pointing to a place that lies beyond it.
class CUI_Game_TrackPosition : public CUIBase, public ITrackPosition {
public:
    int32_t InsertNode(glm::vec2 v2TargetPos, std::string_view szIcon) override;
    void RemoveNode(int32_t nIndex) override;

protected:
    void OnFreeWidget() override { m_dicNode.clear(); }
    bool OnShowPre() override
    {
        m_follow = EachFrame(*this, &CUI_Game_TrackPosition::UpdateNode);
        return true;
    }
    void OnHideEnd() override { m_follow.End(); }

private:
    struct sNode {
        glm::vec2 v2TargetPos;
        engine::Ref<CUITrackArrow> pArrow;
    };

    void UpdateNode();

    std::map<int32_t, sNode> m_dicNode;
    engine::Token m_follow;
};
static const CWndMaker<CUI_Game_TrackPosition> s_maker(CUIDefine::UI_Game_TrackPosition, "UI_Game_TrackPosition");

int32_t CUI_Game_TrackPosition::InsertNode(glm::vec2 v2TargetPos, std::string_view szIcon)
{
    auto* pArrow = m_pRootNode ? CAssetMgr::Load<engine::Object>("ui_trackposition_node") : nullptr;
    if (!pArrow)
        return 0;
    pArrow->SetParent(m_pRootNode.Get());
    pArrow->SetActive(false);
    if (auto* pIcon = CAssetMgr::Load<engine::Sprite>(szIcon))
        pArrow->Find("Img_Icon")->Get<engine::Image>()->SetSprite(pIcon);
    int32_t nIndex = 1;
    while (m_dicNode.contains(nIndex))
        ++nIndex;
    m_dicNode[nIndex] = {v2TargetPos, pArrow->Get<CUITrackArrow>()};
    return nIndex;
}

void CUI_Game_TrackPosition::RemoveNode(int32_t nIndex)
{
    const auto node = m_dicNode.extract(nIndex);
    if (node && node.mapped().pArrow)
        node.mapped().pArrow->GetObject().Destroy();
}

void CUI_Game_TrackPosition::UpdateNode()
{
    const engine::Camera* pCamera = engine::Camera::OnTop();
    if (!pCamera)
        return;
    for (const auto& [nIndex, node] : m_dicNode)
        node.pArrow->Point(pCamera->ToScreen(node.v2TargetPos));
}

std::vector<CUIWords::sPlace> CUITrackArrow::GetPlaces() const
{
    const engine::Box box = BoxOnScreen(*GetObject().Find("Img_Sign"));
    const glm::vec2 v2Far(engine::Screen::Size().y / 2);
    return {{0, {box.min - m_v2Aside, box.max - m_v2Aside}, {-v2Far, v2Far}}};
}

void CUITrackArrow::Point(glm::vec2 v2Target)
{
    const glm::vec2 v2Screen = engine::Screen::Size();
    const bool bOutside = v2Target.x < 0 || v2Target.y < 0 || v2Target.x > v2Screen.x || v2Target.y > v2Screen.y;
    GetObject().SetActive(bOutside);
    if (!bOutside)
        return;
    const glm::vec2 v2Half = glm::ivec2(v2Screen) / 2;
    const glm::vec2 v2Way = v2Target - v2Half;
    const glm::vec2 v2Dir = glm::normalize(v2Way);
    const glm::vec2 v2Beyond = glm::abs(v2Way) / v2Half;
    const float fToEdge = glm::length(v2Way) / std::max(v2Beyond.x, v2Beyond.y);
    const float fInset = GetObject().GetRect()->Width() / 2 / std::max(std::abs(v2Dir.x), std::abs(v2Dir.y));
    const float fFactor = CLayoutMgr::GetInstance().GetCanvasFactoryScale();
    GetObject().GetRect()->SetAnchoredPosition(v2Dir * (fToEdge / fFactor - fInset) + m_v2Aside / fFactor);
    GetObject().Find("Img_Arrow")->SetLocalRotation(glm::degrees(std::atan2(v2Dir.y, v2Dir.x)));
}
