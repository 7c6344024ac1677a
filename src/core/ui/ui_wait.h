#pragma once

// Windows that tell the player to wait. What lies below the windows finds them by CUIMgr::GetInstance().GetWnd<...>().

// UI_Common_NetBlock, which always shows, and UI_Game_Block: they keep the player's fingers from the screen while anyone holds a
// lock. Whoever takes one gives it back on every road.
struct IBlockWnd {
    virtual ~IBlockWnd() = default;
    virtual void AddLock() = 0;
    virtual void SubLock() = 0; // one too many changes nothing
};

// UI_Game_AutoSave: the note that the world is being saved, and then, that it was.
struct ISaveNotice {
    enum eViewType { Saving, SaveSucc };

    virtual ~ISaveNotice() = default;
    virtual void SetViewType(eViewType eType) = 0;
    virtual void HideAfterTime(float fTime) = 0; // it slides out after so many seconds
};
