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

    void AutoSave() override { Begin(&CSavePart::Write, &CSavePart::OnAutoSaveEnd, {}); }
    // Whoever asks for a save gets all of what has begun: a scene or a talk is waited for, what follows comes at once.
    void SaveClient(const OnEnd& onEnd) { Begin(&CSavePart::WriteOnceQuiet, &CSavePart::OnSaveClicntEnd, onEnd); }
    // It is saved here first; the end is the server's answer.
    void SaveServer(const OnEnd& onEnd);

    bool IsSaving() const override { return m_nSaveLock > 0; }

private:
    void Begin(void (CSavePart::*write)(), void (CSavePart::*onSaved)(), const OnEnd& onEnd);
    void WriteOnceQuiet();
    void Write();
    void OnAutoSaveEnd() { EndSave(); }
    void OnSaveClicntEnd();
    void OnSaveServerEnd();
    bool EndSave();
    void TellFailure();
    void Upload(const OnEnd& onEnd);

    int32_t m_nSaveLock = 0; // until the world is written
    bool m_bSaveSucc = false;
    void (CSavePart::*m_onSaved)() = nullptr;
    OnEnd m_onSaveEndCallback;
    CMaskedRequest m_upload;
};
