#pragma once

// UI_Game_NewGuide_Map: how one travels, in five steps. Talks turn its pages.
struct INewGuideMap {
    virtual ~INewGuideMap() = default;
    virtual void PlayNextAnim() = 0;
};
