#pragma once

#include "entity/part_needs.h"
#include "persistence/net/masked_request.h"

class CDirector;

// Runs the player's saves: by themselves at home, at a save point, and into the cloud. There is one at a time, and who asks
// meanwhile is refused. The player sees that the world is being saved, and hears when that fails.
class CSavePart : public CPart<CDirector, DirectorPart_SavePart>, public ISavePart {
public:
    using ISavePart::SLOT;
    // Hears it once, unless the part is gone by then.
    using OnEnd = engine::Callback<void(bool bSucc)>;

    void AutoSave() override { Start(&CSavePart::OnAutoSaveEnd, {}); }
    void SaveClient(const OnEnd& onEnd) { Start(&CSavePart::OnSaveClicntEnd, onEnd); }
    // It is saved here first; the end is the server's answer.
    void SaveServer(const OnEnd& onEnd);

    bool IsSaving() const override { return m_nSaveLock > 0; }

private:
    void Start(void (CSavePart::*onSaved)(), const OnEnd& onEnd);
    void OnAutoSaveEnd() { EndSave(); }
    void OnSaveClicntEnd();
    void OnSaveServerEnd();
    bool EndSave();
    void TellFailure();
    void Upload(const OnEnd& onEnd);

    int32_t m_nSaveLock = 0; // while the world is being written
    bool m_bSaveSucc = false;
    OnEnd m_onSaveEndCallback;
    CMaskedRequest m_upload;
};
