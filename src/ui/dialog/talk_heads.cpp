#include "ui/dialog/talk_heads.h"

#include "core/files/asset_mgr.h"
#include "data/portrait_config.h"
#include "data/table.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

struct sSide {
    CUITalkHeads::Slot eSlot;
    const char* szHead;
    const char* szName;
    glm::vec2 v2Enter;
    glm::vec2 v2Exit;
    glm::vec2 v2Outside; // from there
};
constexpr sSide SIDES[]{{CUITalkHeads::Slot::Left, "Img_Head_Left", "Name_Left", {155, 0}, {110, -40}, {-200, 0}},
                        {CUITalkHeads::Slot::Right, "Img_Head_Right", "Name_Right", {-155, 0}, {-110, -40}, {200, 0}}};

void ShowName(engine::Object& plate, const std::string& szIcon_Head)
{
    const auto listPortrait = Table<CPortraitConfigLoader>().GetAllConfig();
    const auto itPortrait = std::ranges::find(listPortrait, szIcon_Head, &sPortraitConfig::szPicture);
    plate.SetActive(itPortrait != listPortrait.end());
    if (plate.IsActive())
        plate.Find("Lb_Name")->Get<engine::Text>()->SetText((*itPortrait)->szStringName);
}

} // namespace

void CUITalkHeads::Clear(bool bSlideIn)
{
    m_bSlideIn = bSlideIn;
    for (const sSide& side : SIDES) {
        GetObject().Find(side.szHead)->SetActive(false);
        GetObject().Find(side.szName)->SetActive(false);
    }
}

void CUITalkHeads::Speak(Slot eSlot, const std::string& szIcon_Head)
{
    constexpr float MOVE_TIME = 0.1f, COME_TIME = 0.2f;
    constexpr engine::Color GREY{0.5f, 0.5f, 0.5f, 1};
    for (const sSide& side : SIDES) {
        engine::Object& head = *GetObject().Find(side.szHead);
        const bool bSpeaks = side.eSlot == eSlot;
        float fTime = MOVE_TIME;
        if (auto* pSprite = bSpeaks && !szIcon_Head.empty() ? CAssetMgr::Load<engine::Sprite>(szIcon_Head) : nullptr) {
            if (!head.IsActive()) {
                engine::KillTweens(head);
                head.GetRect()->SetAnchoredPosition(m_bSlideIn ? side.v2Exit + side.v2Outside : side.v2Exit);
                head.SetActive(true);
                fTime = COME_TIME;
            }
            head.Get<engine::Image>()->SetSprite(pSprite);
            ShowName(*GetObject().Find(side.szName), szIcon_Head);
        }
        engine::TweenTo(head, engine::TweenKind::AnchoredPosition, bSpeaks ? side.v2Enter : side.v2Exit, fTime);
        engine::TweenTo(head, engine::TweenKind::Color, bSpeaks ? engine::Color::White : GREY, fTime);
    }
}

static const engine::Registered<CUITalkHeads> s_registered;
