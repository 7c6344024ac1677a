#pragma once

#include "entity/operate_point.h"
#include "sceneobj/scene_obj.h"

class CSceneShadow;

// What a thing looks like in its place: of the children of its "View" the one shows that the present state names. The operate
// button uses it, until it has come to its end.
class CSceneObjRoot : public COperateRoot {
public:
    void Create(CSceneObj& entity);
    virtual void Release() {}

    void UpdateView();     // it has come into another state
    void UpdateViewSelf(); // it looks at once as its state does
    // For those who decide whether it is there at all.
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

    void OnClickOperate() override;
    bool CanShowOperate() const override { return m_pEntity && GetViewOrder() != DSceneObjOrder::szEnd; }
    std::string_view GetViewOrder() const;

protected:
    virtual void ShowView(std::string_view szViewOrder, bool bImmediately);
    void SetShown(bool bShown);
    void UpdatePointView(bool bIsOver); // its sign

private:
    engine::Ref<CSceneObj> m_pEntity;
};

// Whatever is searched, and what plots and triggers use, is like all the others.
struct CSceneObjRoot_Box : CSceneObjRoot {};
struct CSceneObjRoot_Collect : CSceneObjRoot {};
struct CSceneObjRoot_PlotTrigger : CSceneObjRoot {};

// Somebody who needs help.
class CSceneObjRoot_Bodeng : public CSceneObjRoot {
public:
    enum class eAnimType { Idle = 0, Health = 1, Weak = 2 };
    void PlayAnim(eAnimType eAnim);
};

// Opens when it comes to its end, and is found open by those who come later. The dark behind it goes with it.
class CSceneObjRoot_Door : public CSceneObjRoot {
public:
    void BindShadow(int32_t nShadowID);
    void OnClickUnOperation() override;

protected:
    void ShowView(std::string_view szViewOrder, bool bImmediately) override;

private:
    engine::Ref<CSceneShadow> m_pShadow;
};
