#pragma once

#include "engine/object/object.h"

#include <string>
#include <vector>

// The handbook's topics. Each shows its number and its title; a click on one that isn't open tells which page it is.
class CUISurvivalGroup : public engine::Component {
public:
    struct sSurvivalNode {
        int32_t nIndex; // the number shown
        int32_t nConfigID;
        std::string szTitle;
        bool bSelected;
    };

    void SetOnClickCallback(engine::Callback<void(int32_t nConfigID)> onClick) { m_onClickDetail = std::move(onClick); }
    void Refresh(const std::vector<sSurvivalNode>& listNode);

private:
    engine::Ref<engine::Object> m_pGrid;
    engine::Callback<void(int32_t)> m_onClickDetail;

    friend void Register(engine::ClassOf<CUISurvivalGroup>& c);
};

// One of them.
class CUISurvivalItem : public engine::Component {
public:
    void SetDetailCallback(engine::Callback<void(int32_t)> onClick) { m_onClickDetail = std::move(onClick); }
    void Refresh(const CUISurvivalGroup::sSurvivalNode& node);
    void OnClickDetail() { m_onClickDetail(m_nConfigID); }

private:
    int32_t m_nConfigID = 0;
    engine::Callback<void(int32_t)> m_onClickDetail;

    friend void Register(engine::ClassOf<CUISurvivalItem>& c);
};

// A page of the handbook: headings, paragraphs and small pictures, as its table has them.
class CUISurvivalContent : public engine::Component {
public:
    // Empty for a page that isn't there.
    void Refresh(int32_t nConfigID);

private:
    bool AddBlock(std::string_view szCell);
    engine::Object* AddTemplate(std::string_view szTemplate);

    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUISurvivalContent>& c);
};
