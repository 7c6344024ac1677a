#pragma once

#include "core/ui/ui_define.h"
#include "engine/draw/color.h"

// The colours of bars and maps.
struct CUIDefine::sImgProp {
    static constexpr engine::Color propBarNormalColor = engine::Rgb(0x595085);
    static constexpr engine::Color propBarLowColor = engine::Rgb(0xCA000E);
    // The picture of this bar takes a quarter of the green.
    static constexpr engine::Color hpBarNormalColor = engine::Rgb(0x74DC15);
    static constexpr engine::Color hpBarLowColor = engine::Rgb(0xCA000E);
    static constexpr engine::Color smallmapMask = engine::Rgb(0x5F5475).WithAlpha(0.65f);
    static constexpr engine::Color enduranceSliderNormal = engine::Rgb(0x355D8E);
    static constexpr engine::Color enduranceSliderLow = engine::Rgb(0xCA000E);
    static constexpr engine::Color smallmapAreaColor_Blue = engine::Rgb(0x6CA2DE).WithAlpha(0.302f);
    static constexpr engine::Color smallmapAreaColor_Yellow = engine::Rgb(0xEAE271).WithAlpha(0.3f);
    static constexpr engine::Color smallmapAreaColor_Red = engine::Rgb(0xF24F16).WithAlpha(0.3f);
    static constexpr engine::Color enduranceColor_Normal = engine::Rgb(0x584C71);
    static constexpr engine::Color enduranceColor_Low = engine::Rgb(0xBA7C1F);
    static constexpr engine::Color enduranceColor_Broke = engine::Rgb(0x8A2700);
};
