#pragma once

#include "core/text/string_format.h"
#include "engine/object/callback.h"

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

// The languages that there are texts for, by the platform's numbers.
enum class eSystemLanguage : int32_t { Chinese = 6, English = 10, ChineseSimplified = 40, ChineseTraditional = 41 };

// Every text that the player sees, by its number, in the language of the moment. Labels with a text's number (the "id" of
// engine::Text) follow the language by themselves, and so do the rows of the tables.
class CLanguageMgr {
public:
    // No other language is offered, and the game begins in English whatever was chosen or the device speaks. So it is in
    // this edition, unless the start-up profile says otherwise.
    static inline bool isOnlyEnglish = true;

    static CLanguageMgr& Instance();

    // After the asset manager, and before whoever needs a text.
    bool Create();
    // False when the language's file isn't there or can't be read; then there are no texts.
    bool LoadLanguageDic();

    // Empty for 0 and for a number without a text.
    std::string GetString(int32_t nID) const;

    // False when it already is this language. One without texts becomes English.
    bool ChangeLanguage(eSystemLanguage eLanguage, const std::function<void()>& callback = nullptr);
    eSystemLanguage GetCurrentLanguage() const { return m_eCurrentLanguage; }

    // Told after the texts have changed.
    engine::Event<eSystemLanguage> OnLanguageChange;

private:
    static eSystemLanguage GetSavedLanguage();

    std::unordered_map<int32_t, std::string> m_dicString;
    eSystemLanguage m_eCurrentLanguage = eSystemLanguage::English;
    bool m_bInit = false;
};

// The text of that number, with its places filled: TextOf(5003, nDay, nHour, nMinute). Without values it stays as it is.
template <class... Values>
std::string TextOf(int32_t nID, const Values&... values)
{
    const std::string szText = CLanguageMgr::Instance().GetString(nID);
    if constexpr (sizeof...(values) == 0)
        return szText;
    else
        return CStringFormat::Fill(szText, values...);
}
