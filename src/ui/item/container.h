#pragma once

#include "engine/object/callback.h"
#include "ui/item/container_node.h"

#include <optional>
#include <set>
#include <span>
#include <vector>

namespace engine {
class ScrollView;
}
class CUIContainerPage;

// A grid of things: a bag, what a table can make, what someone offers. It is flat, with places that are still empty, or has
// a section for each kind of things, which can be folded. Tabs below it (CUIContainerPage) divide it into pages; those
// without anything hide.
class CUIContainer : public engine::Component {
public:
    // How large the bag is counts only for flat ones. What doesn't fit in shows all the same.
    void Refresh(std::vector<sUIContainerNode> listNode, int32_t nUseSize = 0);
    // The callback gets the receipt id of whatever is tapped.
    void SetNodeCallback(engine::Callback<void(uint64_t)> onClick) { m_onClick = std::move(onClick); }
    bool IsClickable() const { return bool(m_onClick); }
    void OnClickNode(uint64_t nReceiptID) { m_onClick(nReceiptID); }

    // What stands first on this page, in a section that opens for it. 0 when nothing is there.
    uint64_t OpenFirst();
    void ScrollToTop();

    // Where that thing lies, or else others like it; as near to it as the view reaches. None when none shows.
    std::optional<glm::vec2> FindPlace(uint64_t nReceiptID, const sConfigBase& config) const;

    // Sections stay folded as long as the container lives.
    bool IsItemHide(eConfigClassSubType eType) const { return m_setHide.contains(eType); }
    void SetItemIsHide(eConfigClassSubType eType, bool bHide);

    // For what is in it.
    using NodeList = std::span<const sUIContainerNode* const>;
    void FillGrid(engine::Object& grid, NodeList listNode, size_t nUse, size_t nAll) const;
    void SetActivePage(CUIContainerPage& page);

    // A place whose picture must be loaded first waits for its turn: one in each frame.
    void InsertAsyncRequest(CUIContainerNode& node);
    void OnLate() override;

private:
    void InitPages();
    void UpdateView();
    void UpdateSections(NodeList listNode);
    std::vector<const sUIContainerNode*> GetPageNodes() const;

    std::string m_szSlot = "ui_slot"; // templates
    std::string m_szSection;          // none: it is flat
    engine::Ref<engine::Object> m_pGrid;

    engine::Callback<void(uint64_t)> m_onClick;
    std::vector<sUIContainerNode> m_listNode;
    size_t m_nUseSize = 0;
    std::vector<engine::Ref<CUIContainerNode>> m_listAsyncRequest; // the oldest first
    std::set<eConfigClassSubType> m_setHide;
    std::vector<CUIContainerPage*> m_arrayPage;
    CUIContainerPage* m_pCurPage = nullptr;
    bool m_bInitPage = false;

    friend void Register(engine::ClassOf<CUIContainer>&);
};

// A section: its heading, how many there are, and their grid.
class CUIContainerItem : public engine::Component {
public:
    void Refresh(const CUIContainer& container, CUIContainer::NodeList listNode);
    void OnClickTitle();

private:
    eConfigClassSubType m_eMaterielSubType{};
};

// The tab of a page, which shows some kinds of things. It keeps how far the page was scrolled. No grid has tabs yet.
class CUIContainerPage : public engine::Component {
public:
    bool Shows(const sUIContainerNode& node) const;
    void SetNum(size_t nNum);

    float m_fScrollPercent = 1; // 1 is the top

private:
    std::vector<eConfigClassType> m_eClassType;

    friend void Register(engine::ClassOf<CUIContainerPage>&);
};
