#pragma once

#include "data/save_records.h"
#include "engine/object/callback.h"

#include <memory>
#include <optional>

// What worlds and entities ask of the saves, which stand above them.
struct IWorldSave {
    virtual ~IWorldSave() = default;

    virtual bool IsDBExist() = 0;
    // Whose world the save is; none when it can't be read now.
    virtual std::optional<int64_t> GetUserIDFromDB() = 0;
    // What the saved world's director has spent; 0 without a save, none when it can't be read now.
    virtual std::optional<int32_t> GetUsedDiamondInGameFromDB() = 0;

    // None when it can't be loaded; the save stays as it is.
    virtual std::unique_ptr<sDBGameWorld> Load() = 0;
    // Written by another thread. The callback says, in a later frame, whether it was.
    virtual void Save(std::unique_ptr<sDBGameWorld> pDBGameWorld, engine::Callback<void(bool)> onSaved) = 0;
    // The same at once: whether it is written.
    virtual bool SaveNow(std::unique_ptr<sDBGameWorld> pDBGameWorld) = 0;
    virtual bool IsAutoSaveDB() = 0;

    // A new number that tells one entity from all others of its world's save. They begin anew with each world, above
    // those that its save knows already.
    virtual int32_t GetDBID() = 0;
    virtual void RecordDBID(int32_t nDBID) = 0;
    virtual void ResetDBID() = 0;
};
