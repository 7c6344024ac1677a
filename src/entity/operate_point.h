#pragma once

#include "engine/anim/animator.h"
#include "engine/draw/sprite_renderer.h"

#include <vector>

class COperatePointView;

// Stands on everything that the operate button can be used on: things, ways out, neighbours, bodies. It says whether that is
// possible now, and does it.
class COperateRoot : public engine::Component {
public:
    virtual void OnClickOperate() {}
    virtual void OnClickUnOperation() {} // what it answers while it can't be used; nobody asks for it yet
    virtual bool CanShowOperate() const { return true; }

    int32_t GetRootID() const { return m_nRootID; }
    // Its sign, if it has one. Of several the one that is out now: a thing can have one for each look.
    COperatePointView* GetPointView() const;

protected:
    friend void Register(engine::ClassOf<COperateRoot>&);

    int32_t m_nRootID = 0; // each kind gives it a meaning
};

// The sign over something that can be used. It comes out when the player is near, and grows when the operate button means
// it. Whatever the thing does, it stands upright: its pictures hang on an object of their own.
class COperatePointView : public engine::Component {
public:
    // For whoever shows the operate button. Both may be told again and again.
    void UpdateShowState(float fDist);
    void ChangeToActiveState();
    void ChangeToDisActiveState();
    virtual bool IsCanShow() const { return m_pOperateRoot && m_pOperateRoot->CanShowOperate(); }
    float GetDistToPlayer(glm::vec2 v2Pos) const;
    bool IsInActiveDistance(glm::vec2 v2Pos) const;
    void OnClick(); // does nothing when it can't be used now, whatever the button still shows

    void Active() { GetObject().SetActive(true); }
    void Shutdown() { GetObject().SetActive(false); }

    // Of the button. Empty names change nothing.
    engine::Sprite* GetUISprite() const;
    void SetUISprite(std::string_view szName);
    // Of the sign.
    void SetSceneSprite(std::string_view szName);
    // Somewhere else than over its thing.
    void SetEffectPosition(glm::vec2 v2Pos);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLate() override;
    void OnDestroyed() override;

protected:
    friend void Register(engine::ClassOf<COperatePointView>&);
    enum class eState { Null, Enter, Show, Exit, Shutdown };

    void ChangeState(eState eNext, std::string_view szTrigger);

    float m_fShowDistance = 0;   // within it one sees the sign; see CUnitUtil
    float m_fActiveDistance = 0; // within it one can use the thing
    std::string m_szSpriteName = "new_ui_caozuo_tongyongcaozuo.png";
    engine::Ref<engine::SpriteRenderer> m_pSpriteRenderer;
    engine::Ref<engine::Animator> m_pEffectAnimator;
    bool m_bBlockRotate = true;
    engine::Ref<COperateRoot> m_pOperateRoot;
    eState m_eState = eState::Null;
    engine::Ref<engine::Object> m_pRoot;
};

// All signs that are switched on, in the order in which they were. Their pictures stand below it.
class CPointViewMgr : public engine::Component {
public:
    static CPointViewMgr& Instance();

    void InsertPointView(COperatePointView& pointView);
    void RemovePointView(COperatePointView& pointView) { std::erase(m_listPointView, &pointView); }
    std::vector<COperatePointView*> GetList() const { return m_listPointView; }

private:
    std::vector<COperatePointView*> m_listPointView;
    static inline engine::Ref<CPointViewMgr> _Instance;
};
