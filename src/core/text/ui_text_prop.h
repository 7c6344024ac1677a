#pragma once

#include "core/ui/ui_define.h"
#include "engine/draw/color.h"

// The colours of texts. Those called Format are tags for parts of a text; on dark panels they need the lighter variants.
struct CUIDefine::sTextProp {
    static constexpr engine::Color defaultColor = engine::Rgb(0x3D375A);
    static constexpr engine::Color redColor = engine::Rgb(0x973B23);
    static constexpr engine::Color tipsNormalColor = defaultColor;
    static constexpr engine::Color tipsWarningColor = engine::Rgb(0x894A00);
    static constexpr engine::Color tipsErrorColor = engine::Rgb(0x880000);

    static constexpr std::string_view szFormatDefault = "<color=#3D375AFF>";
    static constexpr std::string_view szFormatBlue = "<color=#06457b>";
    static constexpr std::string_view szFormatBlue_BlackPanel = "<color=#43baff>";
    static constexpr std::string_view szFormatRed = "<color=#880000>";
    static constexpr std::string_view szFormatRed_BlackPanel = "<color=#ff7a7d>";
    static constexpr std::string_view szFormatGreen = "<color=#285437>";
    static constexpr std::string_view szFormatGreen_BlackPanel = "<color=#00e54e>";
    static constexpr std::string_view szFormatYellow = "<color=#894a00>";
    static constexpr std::string_view szFormatYellow_BlackPanel = "<color=#ebb44b>";
    static constexpr std::string_view szFormatGray = "<color=#9795a2>";

    static constexpr engine::Color flyHpColor_Reduce = engine::Rgb(0xF25537);
    static constexpr engine::Color flyHpColor_Weak = engine::Rgb(0xF9C21D);
    static constexpr engine::Color flyHpColor_Health = engine::Rgb(0x84E420);
    static constexpr engine::Color flyHpOutlineColor_Reduce = engine::Rgb(0x3F0A00);
    static constexpr engine::Color flyHpOutlineColor_Weak = engine::Rgb(0x3F0A00);
    static constexpr engine::Color flyHpOutlineColor_Health = engine::Rgb(0x0D3400);
    static constexpr engine::Color buffOutline_Good = {0.1765f, 0.3020f, 0.0625f, 1};
    static constexpr engine::Color buffOutline_Bad = {0.4902f, 0.1647f, 0.1055f, 1};
};
