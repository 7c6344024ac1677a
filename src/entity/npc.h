#pragma once

#include "data/exchange_config.h"
#include "entity/monster.h"

// Somebody with a name, whom one can talk to and trade with. Whoever still lives when the player comes back is well again.
class CNPC : public CMonster {
public:
    // None when the table has no such person.
    static CNPC* create(const sEntityNPCBuild& build);

    CNPC() : CMonster(eEntityType::NPC, NPCPart_End) {}

    bool Active() override;

    // Each trade is done once. Mr. Quist keeps his questions there, too: they have no row in Exchange.csv.
    bool IsCanExchange(int32_t nExchangeID) const;
    void RecordExchangeID(int32_t nExchangeID);
    std::vector<const sExchangeConfig*> GetExchangeList() const; // what is left, in the order of the table

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;
    bool OnExportDataToDB(sDBEntityBase* pRecord) override;

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void RequestCreateDB() override;

private:
    std::vector<int32_t> m_listExchangeID;
};
