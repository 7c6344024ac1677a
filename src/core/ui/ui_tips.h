#pragma once

#include "core/ui/tips_system.h"
#include "engine/object/object.h"

#include <string>
#include <vector>

class CPlayerSideTipsItem;
class CUITipsItem;

// Shows short messages that rise and fade. The newest stands at the bottom and pushes the older ones up. All of them
// rise above the object `over` while that is shown.
class CUITipsGroup : public engine::Component {
public:
    void AddTips(eTipsUrgentType eType, std::string_view szText);
    void RemoveTips(const CUITipsItem& item);
    void Release();

    void OnFrame() override;

private:
    void Refresh();

    float m_fDestroyDistance = 300; // height above which a tip is removed
    float m_fSpeed = 50;            // units per second
    std::string m_szTemplateName = "ui_tips_item";
    engine::Ref<engine::Object> m_pOver;
    std::vector<engine::Ref<CUITipsItem>> m_listItems; // newest first

    friend void Register(engine::ClassOf<CUITipsGroup>& c);
};

// One of these messages. Its template says how it looks and fades.
class CUITipsItem : public engine::Component {
public:
    void Create(CUITipsGroup& master, float fDestroyDistance, float fSpeed);
    void SetText(eTipsUrgentType eType, std::string_view szText);

    float GetY() const;
    void SetY(float fY);
    float GetHeight() const;

    void OnFrame() override;

private:
    engine::Ref<CUITipsGroup> m_pMaster;
    float m_fDestroyDistance = 0;
    float m_fSpeed = 0;
};

// Lines that slide in beside the player: what one has found. There are as many as its template has; while all of them show,
// a new one is dropped.
class CPlayerSideTips : public engine::Component {
public:
    void AddTips(std::string_view szText);

    void OnCreated() override;

private:
    std::vector<engine::Ref<CPlayerSideTipsItem>> m_arrayItems;
};

// One of them. Its template says when it hides.
class CPlayerSideTipsItem : public engine::Component {
public:
    void Show(std::string_view szText);
    void Hide() { GetObject().SetActive(false); }

    void OnCreated() override;

private:
    glm::vec2 m_v2DefaultPos{0, 0};
};

// A label with a message that stays.
class CUITipsPermanent : public engine::Component {
public:
    void SetText(eTipsUrgentType eType, std::string_view szText);
    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }
};
