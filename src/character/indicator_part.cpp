#include "character/indicator_part.h"

#include "entity/played.h"

static const CPartMaker<CIndicatorPart> s_maker{eEntityType::Character};

template <class Preview>
Preview* CIndicatorPart::Find(std::string_view szNode)
{
    engine::Object* pRoot = Played::Director() ? Played::Director()->GetPlayerWorldRoot() : nullptr;
    engine::Object* pNode = pRoot ? pRoot->Find(szNode) : nullptr;
    return pNode ? pNode->Get<Preview>() : nullptr;
}

void CIndicatorPart::ShowRangeATK(sMaterielConfig::eOperateMode eOperationMode, float fAttackRange,
                                  float fAttackAngleStart, float fAttackAngleEnd, float fAttackChargeTime)
{
    using enum sMaterielConfig::eOperateMode;
    m_pOperateAttack = eOperationMode == AttackNear  ? Find<CUIOperationAttack>("Near")
                       : eOperationMode == AttackFar ? Find<CUIOperationAttack>("Far")
                                                     : nullptr;
    if (m_pOperateAttack)
        m_pOperateAttack->Show(fAttackRange, fAttackAngleStart, fAttackAngleEnd, fAttackChargeTime);
}

float CIndicatorPart::GetCurAttackAngle() const
{
    return m_pOperateAttack ? m_pOperateAttack->GetCurAngle() : 0;
}

float CIndicatorPart::GetCurChargePercent() const
{
    return m_pOperateAttack ? m_pOperateAttack->GetCurPercent() : 0;
}

void CIndicatorPart::Hide()
{
    if (m_pOperateAttack)
        m_pOperateAttack->Hide();
    if (CUIOperationPlace* pPlace = GetOperationPlace())
        pPlace->Hide();
}
