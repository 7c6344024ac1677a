/*
 * Swaps the image's sprite whenever the language changes, and once on enabling to catch up with
 * the present language.
 */
#include "core/text/language_image.h"

#include "engine/object/register.h"
#include "engine/ui/image.h"

void CLanguageImage::OnEnabled()
{
    // Taken only once: on a later enabling the image may already show the traditional picture,
    // which would then pass for its own.
    if (!m_pOwn)
        m_pOwn = GetObject().Get<engine::Image>()->GetSprite();
    m_change = CLanguageMgr::Instance().OnLanguageChange.Add(*this, &CLanguageImage::UpdateImage);
    UpdateImage(CLanguageMgr::Instance().GetCurrentLanguage());
}

void CLanguageImage::UpdateImage(eSystemLanguage eLanguage)
{
    GetObject().Get<engine::Image>()->SetSprite(eLanguage == eSystemLanguage::ChineseTraditional ? m_pTraditional
                                                                                                 : m_pOwn);
}

void Register(engine::ClassOf<CLanguageImage>& c)
{
    c.Field("traditional", &CLanguageImage::m_pTraditional);
}
static const engine::Registered<CLanguageImage> s_image;
