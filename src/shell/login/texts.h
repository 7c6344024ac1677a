#pragma once

#include "core/text/language_mgr.h"

// Texts of the table that the login scene writes by itself.
enum class eLoginText : int32_t {
    SignedInAs = 3,
    SignedInAsGuest = 4,
    DamagedSave = 27,
    ForeignSave = 28,
    CouldNotStart = 29,
    WhyPhoneState = 109,
};

inline std::string TextOf(eLoginText eText)
{
    return TextOf(int32_t(eText));
}
