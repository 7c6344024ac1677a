/*
 * Caps a text's preferred width at a limit and leaves the other axis alone.
 */
#include "core/text/text_adjust_width.h"

#include "engine/object/register.h"

void CTextAdjustWidth::Correct(int nAxis, engine::Wanted& wanted)
{
    if (nAxis != 0)
        return;
    // 0 means not yet measured; later calls keep the first width.
    if (m_fLimitWidth == 0)
        m_fLimitWidth = GetObject().GetRect()->Width();
    wanted.preferred = std::min(wanted.preferred, m_fLimitWidth);
    wanted.fits = true;
}
static const engine::Registered<CTextAdjustWidth> s_textAdjustWidth;
