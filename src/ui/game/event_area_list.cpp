#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "sceneobj/event_area.h"
#include "ui/item/item_view.h"
#include "ui/item/pointer_trigger.h"

// A goal of an area. Its tick closes when it is reached while one looks; pressed, it tells more of the thing that it is about.
class CEventAreaItem : public engine::Component {
public:
    void Refresh(const CEventAreaCondition& condition, bool bPlayFinish)
    {
        const bool bReached = condition.IsReach();
        engine::Object& ring = *GetObject().Find("Img_Finish");
        engine::Object& tick = *GetObject().Find("Img_FinishFG");
        SetIcon(GetObject(), "Img_Icon", condition.GetIcon());
        GetObject().Get<CUIPointerTrigger>()->SetConfig(
            Table<CMaterielConfigLoader>().GetConfig(condition.GetBindMateriel()));
        GetObject().Find("Img_Icon")->SetActive(!bReached);
        GetObject().Find("Lb_Desc")->Get<engine::Text>()->SetText(condition.GetDesc());
        ring.SetActive(bReached);
        tick.SetActive(bReached);
        if (bReached && bPlayFinish && m_bWasReached == false) {
            ring.Get<engine::Image>()->SetFill(0);
            engine::TweenTo(ring, engine::TweenKind::Fill, 1, 0.5f);
            tick.Get<engine::Image>()->SetAlpha(0);
            engine::TweenTo(tick, engine::TweenKind::Alpha, 1, 0.2f).After(0.5f);
        }
        m_bWasReached = bReached;
    }

private:
    std::optional<bool> m_bWasReached; // none while it is new
};
static const engine::Registered<CEventAreaItem> s_item;

// The goals of the area in which the player stands. They fold while the attack stick is held, and go when all is done.
class CEventAreaGroup : public engine::Component {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Input_ShowEventAreaUI>(*this, &CEventAreaGroup::OnShow);
        On<eMSG::Game_Input_UpdateEventAreaUI>(*this, &CEventAreaGroup::OnUpdate);
        On<eMSG::Game_Input_HideEventAreaUI>(*this, &CEventAreaGroup::OnHide);
        On<eMSG::Game_Input_FinishEventArea>(*this, &CEventAreaGroup::OnFinish);
        On<eMSG::Game_Character_Exit_Scene>(*this, &CEventAreaGroup::Hide);
        On<eMSG::Game_Input_AttackJoystickDown>(*this, &CEventAreaGroup::Pause);
        OnAny<eMSG::Game_Input_AttackJoystickUp, eMSG::Game_Character_OnAttackCancel>(*this, &CEventAreaGroup::Resume);
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { Refresh(false); });
        GetObject().SetActive(false);
    }

private:
    static constexpr float FOLD_SECONDS = 0.35f, QUICK_SECONDS = 0.15f, FADE_SECONDS = 0.5f, STAY_SECONDS = 2;

    void OnShow(const eMSG::sEventArea_ShowUI& show)
    {
        m_nCurEventArea = show.nEventAreaID;
        m_hiding.End();
        if (!Refresh(false))
            return;
        GetObject().SetActive(true);
        FadeTitle(1, FOLD_SECONDS);
        Fold(false, FOLD_SECONDS);
    }
    void OnUpdate(const eMSG::sEventArea_UpdateUI& update)
    {
        if (update.nEventAreaID == m_nCurEventArea)
            Refresh(true);
    }
    void OnHide(const eMSG::sEventArea_HideUI& hide)
    {
        if (hide.nEventAreaID == m_nCurEventArea)
            Hide();
    }
    void OnFinish(const eMSG::sEventArea_Finish& finish)
    {
        if (finish.nEventAreaID != m_nCurEventArea)
            return;
        Refresh(true);
        m_hiding = After(STAY_SECONDS, *this, &CEventAreaGroup::Hide);
    }
    void Hide()
    {
        m_hiding.End();
        m_nCurEventArea = 0;
        FadeTitle(0, FADE_SECONDS, FOLD_SECONDS);
        Fold(true, FOLD_SECONDS);
    }
    void Pause()
    {
        if (m_nCurEventArea != 0 && !m_hiding.IsActive())
            Fold(true, QUICK_SECONDS);
    }
    void Resume()
    {
        if (m_nCurEventArea != 0 && !m_hiding.IsActive())
            Fold(false, QUICK_SECONDS);
    }

    bool Refresh(bool bPlayFinish)
    {
        const CEventArea* pArea = FindArea();
        if (!pArea)
            return false;
        GetObject().Find("Lb_Title")->Get<engine::Text>()->SetText(pArea->GetConfig().szStringTitle);
        const std::vector<CEventAreaCondition>& listCondition = pArea->GetConditionList();
        SetIcon(GetObject(), "Img_Area", pArea->GetConfig().szIcon);
        engine::Object& content = *GetObject().Find("Content");
        const auto listRow = FillRows(content, "ui_eventarea_item", listCondition.size());
        for (size_t i = 0; i < listRow.size(); ++i)
            listRow[i]->NeedBelow<CEventAreaItem>()->Refresh(listCondition[i], bPlayFinish);
        engine::RebuildLayout(content);
        return true;
    }
    // Also one that has just been finished: its last goal is ticked off, too.
    const CEventArea* FindArea() const
    {
        const auto* pArea = EntitySystem().FindFirst<CEventArea>(CEntitySystem::EventArea, m_nCurEventArea);
        return pArea && pArea->GetState() >= CEventArea::eAreaState::Show ? pArea : nullptr;
    }

    void FadeTitle(float fAlpha, float fSeconds, float fDelay = 0)
    {
        engine::Object& title = *GetObject().Find("Title");
        engine::KillTweens(title);
        title.Get<engine::CanvasGroup>()->SetTakesHits(fAlpha > 0);
        engine::TweenTo(title, engine::TweenKind::Alpha, fAlpha, fSeconds).After(fDelay);
    }
    void Fold(bool bFolded, float fSeconds)
    {
        engine::Object& view = *GetObject().Find("Viewport");
        engine::Object& content = *view.Find("Content");
        const float fHeight = content.GetRect()->Height();
        engine::KillTweens(view);
        engine::KillTweens(content);
        engine::TweenTo(view, engine::TweenKind::Height, bFolded ? 0 : fHeight, fSeconds);
        engine::TweenTo(content, engine::TweenKind::AnchoredY, bFolded ? fHeight : 0, fSeconds);
    }

    int32_t m_nCurEventArea = 0;
    engine::Token m_hiding; // soon
};
static const engine::Registered<CEventAreaGroup> s_group;
