#pragma once

#include <cstdint>
#include <limits>
#include <string>

// How heavy a hit is.
enum class eFightStrength : int32_t { None = 0, Slight = 1, Normal = 2, Heavy = 3 };

enum class eConfigClassType : int32_t {
    Null = 0,
    Wuqi = 1,       // weapon
    ZhuangBei = 2,  // equipment
    Shiwu = 3,      // food
    Cailiao = 4,    // material
    Jiaoyi = 5,     // trade good
    Renwuwupin = 6, // task item
};

enum class eConfigClassSubType : int32_t {
    Null = 0,
    JinZhan = 101,           // melee
    Yuancheng = 102,         // ranged
    DanYao = 103,            // ammunition
    XianJing = 104,          // trap
    Zhuangbei_Maozi = 201,   // hat
    Zhuangbei_YiFu = 202,    // clothes
    Zhuangbei_WaiTao = 203,  // coat
    Zhuangbei_ShouTao = 204, // gloves
    Zhuangbei_KuZi = 205,    // trousers
    Zhuangbei_XieZi = 206,   // shoes
    ShiWu = 301,             // food
    YaoPin = 302,            // medicine
    JianZhuCaiLiao = 401,    // building material
    ShengWuCaiLiao = 402,    // biological material
    ShengJiCaiLiao = 403,    // upgrade material
    JiaoYi = 501,            // trade good
    RenWu = 601,             // task item
};

// What items, characters and furniture have in common.
struct sConfigBase {
    int32_t nID = 0;
    int32_t nStringName = 0;
    std::string szStringName;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    int32_t nStringDesc_Short = 0;
    std::string szStringDesc_Short;
    std::string szIcon;
    std::string szIconSlot;     // in a slot
    std::string szSound_Create; // when it is crafted
    eConfigClassType eType = eConfigClassType::Null;
    eConfigClassSubType eSubType = eConfigClassSubType::Null;
    int32_t nSubPriority = std::numeric_limits<int32_t>::max(); // place in lists, smaller first
};
