#pragma once

#include "engine/object/callback.h"

#include <cstdint>
#include <string>

class CFurniture;
struct sMaterielConfig;
struct sProduceConfig;

// What is made at a table, fitted to it, mended and made better, out of what the player has at hand. It happens at once: who
// wants it to take its time waits first, and then it may be too late. All say whether it can be done, or was; if not, szReason
// may say why.
namespace Craft {

// Whether the player knows the drawing (0: none is needed) and has what a group of conditions asks for.
bool CanPay(int32_t nDrawingID, int32_t nConditionID, std::string& szReason, float fCount = 1);

// Of what a table makes, so many times what the row says. What is paid for is had, even if there is no room any more.
bool CanMake(const sProduceConfig& produce, int32_t nCount, std::string& szReason);
bool Make(const sProduceConfig& produce, int32_t nCount, std::string& szReason);

// A part that the player has, to a table: with it, it makes more. 0 is none, and always there.
bool IsFitted(const CFurniture& table, int32_t nPartID);
bool CanFit(const CFurniture& table, int32_t nPartID, std::string& szReason);
void Fit(const CFurniture& table, int32_t nPartID);

// As good as new, for the whole price, however little is missing. Of a stack one piece is mended. `onDone` hears of it first.
bool CanRepair(uint64_t uUID, std::string& szReason);
bool Repair(uint64_t uUID, std::string& szReason, const engine::Callback<void()>& onDone = {});

// What it becomes; none when it can't be made better. The new one is as worn as the old one was. `onPre` hears of the old one
// right before it goes; Upgrade gives the new one, or 0. It joins others like it when its pack is refreshed.
const sMaterielConfig* GetUpgraded(uint64_t uUID);
bool CanUpgrade(uint64_t uUID, std::string& szReason);
uint64_t Upgrade(uint64_t uUID, std::string& szReason, const engine::Callback<void(uint64_t)>& onPre = {});

} // namespace Craft
