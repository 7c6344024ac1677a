#include "parts/trade.h"

#include "core/event/listen.h"
#include "data/fields/unit.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "entity/player.h"
#include "parts/pack_part.h"
#include "script/condition_group.h"

namespace {

int32_t ValueOf(const CMateriel& materiel)
{
    const sMaterielConfig& config = materiel.GetConfig();
    const auto fPrice = float(int32_t(config.nExchangePriceSale));
    const float fLeft = config.nEndurance != 0 ? float(materiel.GetEndurancePercent()) / 100 : 1;
    return std::max(int32_t(fLeft * fPrice), 0) * materiel.GetNum();
}

bool Pay(const sExchangeConfig& exchange, Trade::ePayment eHow)
{
    switch (eHow) {
    case Trade::ePayment::Diamond: return Played::Director()->UseDiamondInGame(exchange.nDiamond);
    case Trade::ePayment::Value:
        if (Trade::GetOffered() < exchange.nValue)
            return false;
        Trade::Offer().DeleteAllMateriel();
        return true;
    case Trade::ePayment::Condition:
        if (!CConditionGroup::Judge(exchange.nCondition))
            return false;
        CConditionGroup::Execute(exchange.nCondition);
        return true;
    }
    return false;
}

} // namespace

CContainer& Trade::Offer()
{
    return *GetDirectorPack()->GetContainer(eContainerType::Exchange);
}

int32_t Trade::GetOffered()
{
    int32_t nValue = 0;
    for (const uint64_t uUID : Offer().GetAllMateriel()) {
        if (const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID))
            nValue += ValueOf(*pMateriel);
    }
    return nValue;
}

int32_t Trade::GetDiamonds()
{
    CPlayer* pPlayer = EntitySystem().GetPlayer();
    return pPlayer ? pPlayer->GetDiamondNum() : 0;
}

bool Trade::IsFriendEnough(const CNPC& npc, const sExchangeConfig& exchange)
{
    return npc.GetPropNum(CPropValue::AfterCul, UnitField_Friendliness) >= exchange.nFriendliness;
}

bool Trade::Make(CNPC& npc, const sExchangeConfig& exchange, ePayment eHow)
{
    if (!npc.IsCanExchange(exchange.nID) || !Pay(exchange, eHow))
        return false;
    GetDirectorPack()->TakeBackOffer(); // what wasn't needed
    GetDirectorPack()->AddMateriel(ePackType::Auto, exchange.nMaterielID, exchange.nNum, 100, true);
    if (!exchange.bLimitless)
        npc.RecordExchangeID(exchange.nID);
    Fire<eMSG::Game_Character_Exchange>({exchange.nID, eHow == ePayment::Diamond});
    return true;
}
