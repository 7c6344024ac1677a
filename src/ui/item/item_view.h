#pragma once

#include "core/text/language_mgr.h"
#include "engine/draw/color.h"
#include "parts/container.h"
#include "parts/pack_part.h"
#include "ui/item/container_node.h"

#include <functional>
#include <vector>

class CUIBase;

// What the windows for things have in common.

std::vector<sUIContainerNode> NodesOf(const CContainer& container, uint64_t uSelected = 0);

// Shows what the player has at hand, the bag or the store at home, in a window's "Container_Pack"; and how full the bag is
// ("Lb_PackSize"), or that there is nothing in the store ("Lb_EmptyTips").
void ShowPack(const CUIBase& wnd);
void ShowPack(const CUIBase& wnd, std::vector<sUIContainerNode> listNode); // as it would be

// One side of a window in which things are moved over: what lies there, and the node of the window that shows it.
struct sSide {
    CContainer& container;
    std::string_view szNode;
};
// So many of a stack, or as many as there is room for. `refresh` shows the new order; then one sees which way it went.
void ChangeSides(const CUIBase& wnd, uint64_t uUID, int32_t nNum, sSide from, sSide to,
                 const std::function<void()>& refresh);
// As much as there is room for of all that lies there goes to what the player has at hand, drawings first or last. If that is
// nothing, a line says why.
bool TakeAll(CContainer& from, bool bDrawingsFirst);

// What it is good for, and on a line of its own, in a softer colour, what there is to say about it.
std::string DescriptionOf(const sConfigBase& config, std::string_view szAside = "#6B4A2B");

// Only the first kind of hits that its row names counts for the number that is shown: points and percent alike.
int32_t DefenceOf(const CMateriel& materiel);

// On the object of that name below the root.
void SetIcon(engine::Object& root, std::string_view szImage, std::string_view szIcon);
// Red, or like all others.
void ShowAsMain(engine::Object& button, bool bIsMain);
// A bar of the fragment "bar", from 0 to 1.
void ShowBar(engine::Object& bar, float fPart, engine::Color color);
// How much of a thing is left. It turns red when that is little.
void ShowEndurance(engine::Object& bar, float fPart);

// In "Panel_Endurance", which goes for things that don't wear: the number and the bar.
void ShowCondition(engine::Object& root, const CMateriel& materiel);

// Whether a group of conditions holds. If not, a line says what is missing.
bool CanPay(int32_t nConditionID);
// The button that pays for it; or, in its place, what is missing.
void ShowPayOr(const CUIBase& wnd, std::string_view szButton, std::string_view szTips, int32_t nConditionID);

// Lines in front of a window: what was done, and why something can't be (nothing is shown when nobody knows).
void ShowDoneTips(std::string_view szText);
void ShowErrorTips(std::string_view szText);
