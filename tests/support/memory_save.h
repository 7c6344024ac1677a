/*
 * Takes the place of the game's save for as long as it lives, by registering itself with the
 * entity system. A saved world is moved into `record`, and loading gives out copies of it. The
 * fields are open, so that a test can set what the game will find and look at what it has saved.
 */
#pragma once

#include "entity/entity_system.h"

// A save that is kept in memory, for tests that need no files.
struct MemorySave : IWorldSave {
    // One at a time: the destructor clears the registration whoever holds it.
    MemorySave() { CEntitySystem::SetWorldSave(this); }
    ~MemorySave() override { CEntitySystem::SetWorldSave(nullptr); }

    bool IsDBExist() override { return record.has_value(); }
    std::optional<int64_t> GetUserIDFromDB() override { return user; }
    // Counts the question, then answers it.
    std::optional<int32_t> GetUsedDiamondInGameFromDB() override { return ++asked, diamonds; }
    // A copy, so the same save can be loaded again.
    std::unique_ptr<sDBGameWorld> Load() override { return record ? std::make_unique<sDBGameWorld>(*record) : nullptr; }
    // As a file gives them back: with the numbers of their tables beside their properties.
    void Save(std::unique_ptr<sDBGameWorld> world, engine::Callback<void(bool)> done) override
    {
        record = std::move(*world);
        const auto number = [](auto& list) {
            for (sDBEntityBase& one : list) {
                one.nConfigID = one.PropTable.Get("EntityBaseField_ConfigID");
                one.nDBID = one.PropTable.Get("EntityBaseField_DBID");
            }
        };
        number(record->list_DBMateriel), number(record->list_DBScene), number(record->list_DBFurniture);
        number(record->list_DBSceneObj), number(record->list_DBMonster), number(record->list_DBNpc);
        number(record->list_DBCharacter), number(record->list_DBEventArea);
        // Called before Save returns.
        done(true);
    }
    bool SaveNow(std::unique_ptr<sDBGameWorld> world) override
    {
        // When not writable, the earlier record stays as it was.
        if (isWritable)
            Save(std::move(world), {});
        return isWritable;
    }
    bool IsAutoSaveDB() override { return autoSave; }
    // The first number is 1. After RecordDBID(40) the next is 41, and recording a smaller one
    // changes nothing.
    int32_t GetDBID() override { return ++last; }
    void RecordDBID(int32_t id) override { last = std::max(last, id); }
    void ResetDBID() override { last = 0; }

    std::optional<sDBGameWorld> record;
    std::optional<int64_t> user = 0;
    std::optional<int32_t> diamonds = 0;
    int asked = 0;
    bool autoSave = false;
    bool isWritable = true;
    int32_t last = 0;
};
