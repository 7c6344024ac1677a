#pragma once

#include "core/files/asset_node.h"
#include "data/config_base.h"
#include "engine/object/component.h"

#include <string>

class CMateriel;

// What a place in a grid shows.
struct sUIContainerNode {
    uint64_t nReceiptID = 0;              // who is told of a tap gets this
    const sConfigBase* pConfig = nullptr; // none: the place is empty
    std::string szIcon;                   // instead of the row's own
    int32_t nNum = 0;                     // 0 isn't written
    float fEndurance = -1;                // 0 to 1; less than that for what doesn't wear
    bool bIsHighlight = true;             // else it is half there, and stands last
    bool bIsLocked = false;               // an empty place can't be pressed then
    bool bLacksThings = false;            // so it is locked only for now, and has no padlock
    bool bIsSelectedDefault = false;
    bool bIsOwn = false;
    // Nobody asks for these yet.
    std::string szTimeCount; // how long it still takes
    bool bIsShowFinish = false;
    bool bIsBlockClick = false;
    bool bIsRedundant = false; // it lies there beyond what fits

    sUIContainerNode() = default;
    explicit sUIContainerNode(uint64_t uReceiptID, const sConfigBase* config = nullptr);
    explicit sUIContainerNode(const CMateriel& materiel);
};

// A place in a grid, with what lies there. Its template decides what of it can be seen: "Img_BGNormal" (the place itself),
// "Img_BG" (while it is empty), "Content", "Img_Icon", "Lb_Num", "Lb_Name", "Slider_Endurance", "Img_Lock", "Img_Selected",
// "Panel_Own"; and, hidden at first, "Lb_TimeCount", "Img_Finish", "Img_BGRedundant". A CUIPointerTrigger tells of the thing.
class CUIContainerNode : public engine::Component, IAssetRequstHandler {
public:
    void UpdateView(const sUIContainerNode& node);
    // A place that can't be used: the bag is smaller than what shows of it.
    void Block();
    // The picture, if it still isn't there.
    void RequestIcon();

    uint64_t GetReceiptID() const { return m_nReceiptID; }
    const sConfigBase* GetConfig() const { return m_pConfig; }

    void OnCreated() override;

private:
    void OnClick();
    void ShowProgress(const sUIContainerNode& node);
    void UpdateIcon(const std::string& szIcon);
    void OnAssetRequestSucc(std::string_view szName, engine::Tracked* obj) override;
    void OnAssetRequestFailed(std::string_view, std::string_view) override {}
    void Show(std::string_view szNode, bool bShow);
    void SetText(std::string_view szNode, std::string_view szText);
    class CUIContainer& GetContainer() const;

    uint64_t m_nReceiptID = 0;
    const sConfigBase* m_pConfig = nullptr;
    std::string m_szIconRes;
    bool m_bHasProgress = false;
};
