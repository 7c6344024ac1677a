/*
 * Chooses the language, loads its file into a table of texts by number, and hands them out. Create
 * takes the saved choice, or English when only that is offered, and loads the table.
 * ChangeLanguage saves the new choice, loads again and then tells the listeners. Labels reach the
 * same table through the function given to engine::Text.
 */
#include "core/text/language_mgr.h"

#include "core/files/asset_mgr.h"
#include "core/text/string_format.h"
#include "engine/app/app.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/asset/assets.h"
#include "engine/ui/text.h"

#include <charconv>

#include <pugixml.hpp>

namespace {

constexpr std::string_view SAVE_KEY = "LanguageType";

eSystemLanguage DeviceLanguage()
{
    const std::string szLanguage = engine::outside::Language();
    if (!szLanguage.starts_with("zh"))
        return eSystemLanguage::English;
    // "zh-TW" is traditional and "zh-CN" simplified; Chinese without one of these three endings
    // counts as simplified too.
    const bool bTraditional = szLanguage.ends_with("TW") || szLanguage.ends_with("HK") || szLanguage.ends_with("MO");
    return bTraditional ? eSystemLanguage::ChineseTraditional : eSystemLanguage::ChineseSimplified;
}

std::string_view FileOf(eSystemLanguage eLanguage)
{
    switch (eLanguage) {
    case eSystemLanguage::Chinese:
    case eSystemLanguage::ChineseSimplified: return "cn.xml";
    case eSystemLanguage::ChineseTraditional: return "hk.xml";
    case eSystemLanguage::English: break;
    }
    return "en.xml";
}

// FileOf falls back to the English file for a value it doesn't know, so getting that file for
// anything but English means there are no texts.
bool HasTexts(eSystemLanguage eLanguage)
{
    return eLanguage == eSystemLanguage::English || FileOf(eLanguage) != "en.xml";
}

std::string InnerText(const pugi::xml_node& node)
{
    std::string szText;
    for (const pugi::xml_node part : node.children())
        szText += part.value(); // an element has none
    return szText;
}

} // namespace

CLanguageMgr& CLanguageMgr::Instance()
{
    static CLanguageMgr _Instance;
    return _Instance;
}

bool CLanguageMgr::Create()
{
    if (m_bInit)
        return true;
    // Asked even when only English is offered, so the first start saves the device's language in
    // any case.
    const eSystemLanguage eSaved = GetSavedLanguage();
    m_eCurrentLanguage = isOnlyEnglish ? eSystemLanguage::English : eSaved;
    // Stays false after a failed load, so another Create tries again.
    m_bInit = LoadLanguageDic();
    return true;
}

eSystemLanguage CLanguageMgr::GetSavedLanguage()
{
    if (!engine::preferences::Has(SAVE_KEY))
        engine::preferences::SetInt(SAVE_KEY, int32_t(DeviceLanguage()));
    return eSystemLanguage(engine::preferences::GetInt(SAVE_KEY));
}

bool CLanguageMgr::LoadLanguageDic()
{
    m_dicString.clear();
    const std::string_view szFile = FileOf(m_eCurrentLanguage);
    const CTextAsset* pText = CAssetMgr::Load<CTextAsset>(szFile);
    pugi::xml_document document;
    // Text made only of spaces would be dropped without parse_ws_pcdata. The flag also keeps the
    // blanks between elements, which the loop below skips by their type.
    const bool bRead =
        pText && document.load_string(pText->szText.c_str(), pugi::parse_default | pugi::parse_ws_pcdata);
    if (!bRead || !document.child("content")) {
        engine::log::Error("CLanguageMgr LoadLanguageDic error : can't read {}", szFile);
        return false;
    }
    for (const pugi::xml_node text : document.child("content").children()) {
        if (text.type() != pugi::node_element)
            continue;
        const std::string_view szID = text.attribute("id").value();
        int32_t nID = 0;
        // The whole id must be a number: "12a" stops at the "a" and is refused. An empty id ends
        // where it begins, so it needs its own test. When an id comes twice, the later text stays.
        if (std::from_chars(szID.begin(), szID.end(), nID).ptr != szID.end() || szID.empty())
            engine::log::Error("CLanguageMgr LoadLanguageDic error : {} has a text with the id \"{}\"", szFile, szID);
        else
            m_dicString[nID] = CStringFormat::GetStringAfterReplace(InnerText(text));
    }
    // The font is looked up by the file's name without its ending, "cn" for "cn.xml". If there is
    // none, the default isn't changed here.
    if (const auto font = engine::FindAsset<engine::Font>(std::filesystem::path(szFile).stem().string()))
        engine::Font::SetDefault(font.Get());
    engine::Text::SetTable([](int nID) { return Instance().GetString(nID); });
    return true;
}

std::string CLanguageMgr::GetString(int32_t nID) const
{
    // 0 means no text and gives an empty string without a warning.
    const auto found = nID == 0 ? m_dicString.end() : m_dicString.find(nID);
    if (found != m_dicString.end())
        return found->second;
    if (nID != 0)
        engine::log::Warning("there is no text {}", nID);
    return {};
}

bool CLanguageMgr::ChangeLanguage(eSystemLanguage eLanguage, const std::function<void()>& callback)
{
    if (eLanguage == m_eCurrentLanguage)
        return false;
    m_eCurrentLanguage = HasTexts(eLanguage) ? eLanguage : eSystemLanguage::English;
    engine::preferences::SetInt(SAVE_KEY, int32_t(m_eCurrentLanguage));
    // The table is loaded before anyone is told, so listeners that fetch texts get the new ones.
    LoadLanguageDic();
    OnLanguageChange(m_eCurrentLanguage);
    if (callback)
        callback();
    return true;
}
