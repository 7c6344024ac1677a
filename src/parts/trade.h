#pragma once

#include "data/exchange_config.h"

class CContainer;
class CNPC;

// Trading with somebody. What the player gives lies on offer until the trade is made; CPackPart_Director::TakeBackOffer() gives
// back what wasn't needed.
namespace Trade {

using ePayment = sExchangeConfig::eExchangeType;

CContainer& Offer();
// What is on offer is worth, in the trader's eyes: worn things are worth less.
int32_t GetOffered();
int32_t GetDiamonds();
// Whether he likes the player well enough for it.
bool IsFriendEnough(const CNPC& npc, const sExchangeConfig& exchange);
// The player pays, and has it, whether there is room or not. False when he doesn't offer it any more, or the price isn't there:
// then nothing changes hands.
bool Make(CNPC& npc, const sExchangeConfig& exchange, ePayment eHow);

} // namespace Trade
