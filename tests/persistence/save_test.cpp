#include "core/text/language_mgr.h"
#include "engine/app/log.h"
#include "engine/app/posted.h"
#include "engine/app/preferences.h"
#include "engine/app/replace_file.h"
#include "persistence/db_server.h"
#include "support/no_files.h"
#include "support/sample_world.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include <pthread.h>
#include <signal.h>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using Bytes = std::string;

constexpr auto OWNER_ONLY = fs::perms::owner_read | fs::perms::owner_write;

struct sHandler : IDBServerHandler {
    explicit sHandler(std::vector<std::string>& list) : listTold(list) {}

    std::vector<std::string>& listTold;
    std::unique_ptr<sDBGameWorld> pLoaded;

    void OnDBDamaged(const sDBGameWorld&) override { listTold.push_back("damaged"); }
    void OnDBLoadSucc(std::unique_ptr<sDBGameWorld> pWorld, int nFlag) override
    {
        pLoaded = std::move(pWorld);
        listTold.push_back(fmt::format("loaded {}", nFlag));
    }
    void OnDBLoadError(const std::string& szReason, int) override { listTold.push_back("not loaded: " + szReason); }
    void OnDBSaveSucc(int nFlag) override { listTold.push_back(fmt::format("saved {}", nFlag)); }
    void OnDBSaveError(const std::string& szReason, int) override { listTold.push_back("not saved: " + szReason); }
};

class SaveTest : public testing::Test {
protected:
    SaveTest() { pServer->SetSettings(Settings()); }
    ~SaveTest() override
    {
        pServer.reset();
        fs::remove_all(folder);
    }

    CDBServer::sSettings Settings() const { return {folder, folder / "db_5000000001", 5'000'000'001}; }
    void Start(std::unique_ptr<sDBGameWorld> pWorld, int nFlag = 0)
    {
        pServer->SaveGameWorldDB(CDBServer::szDBName_GameWorld, &handler, std::move(pWorld), nFlag);
    }
    // What the handlers were told since the last time, once they were told something.
    std::vector<std::string> Told()
    {
        while (listTold.empty()) {
            std::this_thread::yield();
            engine::RunPosted();
        }
        return std::exchange(listTold, {});
    }
    std::string Save(std::unique_ptr<sDBGameWorld> pWorld)
    {
        listTold.clear();
        Start(std::move(pWorld));
        return Told().front();
    }
    void SaveAt(int nGameTime)
    {
        auto pWorld = SampleWorld(1);
        pWorld->pDBDirector->PropTable["DirectorField_GameTime"] = nGameTime;
        ASSERT_TRUE(pServer->SaveGameWorldNow(CDBServer::szDBName_GameWorld, std::move(pWorld)));
    }
    bool Load() { return pServer->LoadGameWorldDB(CDBServer::szDBName_GameWorld, &handler, 0); }

    Bytes ReadSave() const
    {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator(stream), {}};
    }
    void WriteSave(const Bytes& bytes) const
    {
        fs::remove(file); // a new file is quicker than one cut to nothing, which is flushed
        std::ofstream(file, std::ios::binary) << bytes;
    }

    const fs::path folder = fs::temp_directory_path() / fmt::format("save_test_{}", getpid());
    const fs::path file = folder / "db_5000000001" / CDBServer::szDBName_GameWorld;
    engine::log::Recorder log;
    std::vector<std::string> listTold;
    sHandler handler{listTold};
    std::unique_ptr<CDBServer> pServer = std::make_unique<CDBServer>();
};

TEST_F(SaveTest, ALargeWorldComesBackEqualAndInOrder)
{
    constexpr int EACH = 2500; // 20,000 records
    Start(SampleWorld(EACH), 7);
    EXPECT_EQ(Told(), std::vector<std::string>{"saved 7"});
    ASSERT_TRUE(Load());

    const auto pExpected = SampleWorld(EACH);
    pExpected->nUserID = 5'000'000'001;
    EXPECT_TRUE(*handler.pLoaded == *pExpected);

    EXPECT_EQ(pServer->GetUserIDFromDB(), 5'000'000'001);
    EXPECT_EQ(pServer->GetGameTimeFromDB(), pExpected->pDBDirector->PropTable.Get("DirectorField_GameTime"));
    EXPECT_EQ(pServer->GetUsedDiamondInGameFromDB(), pExpected->pDBDirector->PropTable.Get("DirectorField_UseDiamond"));
}

TEST_F(SaveTest, TheDiskHoldsOneScrambledFileForItsOwner)
{
    Save(SampleWorld(1));
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
    EXPECT_EQ(fs::status(file.parent_path()).permissions(), fs::perms::owner_all);
    EXPECT_EQ(fs::status(file).permissions(), OWNER_ONLY);
    EXPECT_EQ(fs::status(folder / "save_keys").permissions(), OWNER_ONLY);
    EXPECT_TRUE(ReadSave().starts_with("%$@3^"));
}

TEST_F(SaveTest, WithASharedPasswordASaveOpensOnOtherDevices)
{
    auto here = Settings();
    CDBServer::sSettings there{folder / "other device", folder / "other device/db_1", 1};
    const auto opensThere = [&](const std::string& szPassword) {
        here.szPassword = there.szPassword = szPassword;
        pServer->SetSettings(here);
        EXPECT_TRUE(!pServer->IsDBExist(CDBServer::szDBName_GameWorld) || Load())
            << "the old one, with the new password";
        EXPECT_EQ(Save(SampleWorld(1)), "saved 0");
        pServer->SetSettings(there);
        return pServer->ImportDB(CDBServer::szDBName_GameWorld, ReadSave());
    };
    EXPECT_FALSE(opensThere("")) << "without servers every device has keys of its own";
    EXPECT_TRUE(opensThere("shared"));
    EXPECT_TRUE(opensThere("changed"));
}

TEST_F(SaveTest, TheKeysSurviveADamagedOrMissingFile)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    const fs::path keys = folder / "save_keys", copy = folder / "save_keys.copy";
    const Bytes good = *engine::ReadBytes(keys);
    for (const fs::path& file : {keys, copy}) {
        for (size_t i = 0; i < good.size(); i += 9) {
            Bytes bytes = good;
            bytes[i] = bytes[i] == '7' ? '8' : '7';
            std::ofstream(file, std::ios::binary) << bytes;
            ASSERT_TRUE(Load()) << "character " << i;
        }
        fs::remove(file);
        EXPECT_TRUE(Load());
    }
    EXPECT_EQ(engine::ReadBytes(keys), good);
    EXPECT_EQ(engine::ReadBytes(copy), good);

    fs::remove(keys);
    std::ofstream(copy) << "x";
    EXPECT_FALSE(Load());
    EXPECT_EQ(Save(SampleWorld(1)), "not saved: the keys of the saves are lost") << "new ones would lock out the save";
    EXPECT_TRUE(pServer->DeleteDB(CDBServer::szDBName_GameWorld)); // a new game
    EXPECT_EQ(Save(SampleWorld(1)), "saved 0");
}

TEST_F(SaveTest, KeysThatCantBeReadForAMomentAreKept)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    {
        const NoFiles noFiles;
        EXPECT_EQ(Save(SampleWorld(1)), "not saved: the keys of the saves can't be read now");
    }
    EXPECT_TRUE(Load());
}

// As on a disk that can't be written. Root can write everywhere, so it steps down.
TEST_F(SaveTest, ASaveThatCantBeWrittenCanBeRead)
{
    if (geteuid() != 0)
        GTEST_SKIP() << "the test makes files that belong to somebody else";
    constexpr uid_t SOMEBODY = 65534;
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    for (const fs::path& path : {folder, file.parent_path(), folder / "save_keys", folder / "save_keys.copy", file})
        fs::permissions(path, fs::perms(0755));
    pServer = std::make_unique<CDBServer>();
    pServer->SetSettings(Settings());
    ASSERT_EQ(seteuid(SOMEBODY), 0);
    const bool bLoaded = Load();
    const std::string szSaved = Save(SampleWorld(1));
    ASSERT_EQ(seteuid(0), 0);
    EXPECT_TRUE(bLoaded);
    EXPECT_EQ(szSaved, "not saved: the file can't be written");
}

TEST_F(SaveTest, WithoutASaveThereIsNothingToReadOrDelete)
{
    EXPECT_FALSE(Load());
    EXPECT_EQ(Told(), std::vector<std::string>{"not loaded: db == null"});
    EXPECT_EQ(pServer->GetUserIDFromDB(), 0);
    EXPECT_EQ(pServer->GetUsedDiamondInGameFromDB(), 0);
    EXPECT_EQ(pServer->GetRealTimeWithDB(), std::chrono::system_clock::time_point::max());
    EXPECT_FALSE(pServer->DeleteDB(CDBServer::szDBName_GameWorld));
}

// Holds whoever writes to a file, until somebody reads it.
class CHeldFile {
public:
    explicit CHeldFile(fs::path path) : m_path(std::move(path)) { mkfifo(m_path.c_str(), 0600); }
    void LetGo()
    {
        m_reader = std::jthread([path = m_path] { engine::ReadBytes(path); });
    }

private:
    const fs::path m_path;
    std::jthread m_reader;
};

TEST_F(SaveTest, WhoComesWhileASaveRunsWaitsForIt)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    const fs::path old = file.parent_path() / "TempGameWorld_1.db.before"; // is kept before the new one is written
    CHeldFile first(old);
    Start(SampleWorld(1), 1);
    Start(SampleWorld(1), 2);
    ASSERT_EQ(Told(), std::vector<std::string>{"not saved: " + CLanguageMgr::Instance().GetString(1951)});
    EXPECT_TRUE(pServer->IsDBLocked());
    first.LetGo();
    EXPECT_EQ(pServer->GetUserIDFromDB(), 5'000'000'001);
    EXPECT_FALSE(pServer->IsDBLocked());
    EXPECT_EQ(Told(), std::vector<std::string>{"saved 1"});

    CHeldFile second(old);
    Start(SampleWorld(1), 3);
    second.LetGo();
    EXPECT_TRUE(pServer->DeleteDB(CDBServer::szDBName_GameWorld));
    EXPECT_EQ(Told(), std::vector<std::string>{"saved 3"});
    EXPECT_FALSE(pServer->IsDBExist(CDBServer::szDBName_GameWorld));
}

TEST_F(SaveTest, NobodyIsToldOnceTheHandlerIsGone)
{
    auto pGone = std::make_unique<sHandler>(listTold);
    pServer->SaveGameWorldDB(CDBServer::szDBName_GameWorld, pGone.get(), SampleWorld(1), 1);
    pGone.reset();
    EXPECT_EQ(pServer->GetUserIDFromDB(), 5'000'000'001); // it was saved
    Start(SampleWorld(1), 2);
    EXPECT_EQ(Told(), std::vector<std::string>{"saved 2"});
}

TEST_F(SaveTest, ASaveThatFailsLeavesTheOldOne)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    const Bytes old = ReadSave();

    const auto ExpectFailure = [&](const char* szCase) {
        SCOPED_TRACE(szCase);
        const int nErrors = log.Count(engine::log::Level::Error);
        EXPECT_TRUE(Save(SampleWorld(100, 2)).starts_with("not saved: "));
        EXPECT_EQ(log.Count(engine::log::Level::Error), nErrors + 1);
        EXPECT_EQ(ReadSave(), old);
        EXPECT_FALSE(fs::exists(file.parent_path() / "TempGameWorld_1.db"));
        EXPECT_FALSE(pServer->IsDBLocked());
    };
    {
        const auto previous = signal(SIGXFSZ, SIG_IGN);
        rlimit unlimited;
        getrlimit(RLIMIT_FSIZE, &unlimited);
        const rlimit small{100'000, unlimited.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
        ExpectFailure("no room on the disk");
        setrlimit(RLIMIT_FSIZE, &unlimited);
        signal(SIGXFSZ, previous);
    }
    {
        pthread_attr_t usual, huge;
        pthread_getattr_default_np(&usual);
        pthread_attr_init(&huge);
        pthread_attr_setstacksize(&huge, size_t(1) << 46);
        pthread_setattr_default_np(&huge);
        ExpectFailure("no thread");
        pthread_setattr_default_np(&usual);
    }
    {
        auto pWorld = SampleWorld(1);
        pWorld->list_DBMateriel[0].PropTable["a\" INTEGER); DROP TABLE \"DB_Data"] = 1;
        EXPECT_TRUE(Save(std::move(pWorld)).starts_with("not saved: "));
        EXPECT_EQ(ReadSave(), old);
    }
}

TEST_F(SaveTest, TwoGamesDontShareAFolder)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    const auto pFirst = std::exchange(pServer, std::make_unique<CDBServer>());
    pServer->SetSettings(Settings());
    EXPECT_TRUE(Save(SampleWorld(1)).starts_with("not saved: another game"));
    EXPECT_FALSE(Load());
    EXPECT_FALSE(pServer->DeleteDB(CDBServer::szDBName_GameWorld));
    pFirst->SetSettings({folder, folder / "db_2", 2});
    EXPECT_TRUE(Load());
}

TEST_F(SaveTest, WhatCantBeReadIsNoWorldAndIsKept)
{
    ASSERT_EQ(Save(SampleWorld(1)), "saved 0");
    const Bytes good = ReadSave();
    for (const Bytes& bytes : {Bytes(), Bytes("%$@3^"), good.substr(0, good.size() / 2), Bytes(good.size(), 'x')}) {
        WriteSave(bytes);
        const int nErrors = log.Count(engine::log::Level::Error);
        EXPECT_FALSE(Load());
        EXPECT_TRUE(Told().front().starts_with("not loaded: "));
        EXPECT_EQ(log.Count(engine::log::Level::Error), nErrors + 1);
        EXPECT_FALSE(pServer->ImportDB(CDBServer::szDBName_GameWorld, bytes));
        EXPECT_EQ(pServer->GetUserIDFromDB(), std::nullopt);
        EXPECT_EQ(pServer->GetUsedDiamondInGameFromDB(), std::nullopt);
        EXPECT_EQ(ReadSave(), bytes);
    }
}

TEST_F(SaveTest, TheSaveBeforeADamagedOneIsTaken)
{
    const auto flipBit = [this] {
        Bytes bytes = ReadSave();
        bytes[bytes.size() / 2] ^= 1;
        WriteSave(bytes);
        return bytes;
    };
    SaveAt(1);
    SaveAt(2);
    const Bytes damaged = flipBit();
    EXPECT_EQ(pServer->GetGameTimeFromDB(), 1) << "the menu says so, too";
    EXPECT_TRUE(Load());
    EXPECT_EQ(Told(), (std::vector<std::string>{"damaged", "loaded 0"}));
    EXPECT_EQ(handler.pLoaded->pDBDirector->PropTable.Get("DirectorField_GameTime"), 1);

    SaveAt(3);
    EXPECT_EQ(engine::ReadBytes(engine::Aside(file)), damaged) << "somebody may still find the keys for it";
    flipBit();
    EXPECT_EQ(pServer->GetGameTimeFromDB(), 1) << "the damaged one took the place of a good one";
    EXPECT_TRUE(pServer->DeleteDB(CDBServer::szDBName_GameWorld));
    EXPECT_TRUE(fs::is_empty(file.parent_path()));
}

TEST_F(SaveTest, TheSaveBeforeAMissingOneIsTaken)
{
    SaveAt(1);
    SaveAt(2);
    fs::remove(file);
    EXPECT_TRUE(pServer->IsDBExist(CDBServer::szDBName_GameWorld));
    EXPECT_LT(pServer->GetRealTimeWithDB(), std::chrono::system_clock::time_point::max());
    EXPECT_TRUE(Load());
    EXPECT_EQ(Told(), (std::vector<std::string>{"damaged", "loaded 0"}));
    SaveAt(3);
    EXPECT_EQ(pServer->GetGameTimeFromDB(), 3);
    fs::remove(file);
    EXPECT_EQ(pServer->GetGameTimeFromDB(), 1) << "it stays until there are two again";
    EXPECT_TRUE(pServer->DeleteDB(CDBServer::szDBName_GameWorld));
    EXPECT_FALSE(pServer->IsDBExist(CDBServer::szDBName_GameWorld));
}

// Root can open everything, so it steps down.
TEST_F(SaveTest, ASaveThatCantBeOpenedNowIsLeftAlone)
{
    SaveAt(1);
    SaveAt(2);
    const Bytes good = ReadSave();
    const bool bIsRoot = geteuid() == 0;
    if (bIsRoot) {
        constexpr uid_t SOMEBODY = 65534;
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            ASSERT_EQ(chown(entry.path().c_str(), SOMEBODY, gid_t(-1)), 0);
        ASSERT_EQ(chown(folder.c_str(), SOMEBODY, gid_t(-1)), 0);
        ASSERT_EQ(seteuid(SOMEBODY), 0);
    }
    fs::permissions(file, fs::perms::none);
    EXPECT_FALSE(Load());
    EXPECT_EQ(Told(), std::vector<std::string>{"not loaded: it can't be opened now"});
    EXPECT_EQ(Save(SampleWorld(1)), "not saved: it can't be opened now");
    fs::permissions(file, OWNER_ONLY);
    EXPECT_EQ(ReadSave(), good);
    EXPECT_TRUE(Load());
    EXPECT_TRUE(!bIsRoot || seteuid(0) == 0);
}

TEST_F(SaveTest, WhoLeavesWaitsHoweverLongItTakes)
{
    CDBServer::s_longestWait = {};
    Start(SampleWorld(1000));
    EXPECT_FALSE(pServer->WaitForSave());
    EXPECT_TRUE(pServer->SaveGameWorldNow(CDBServer::szDBName_GameWorld, SampleWorld(1000)));
    CDBServer::s_longestWait = std::chrono::seconds(3);
}

TEST_F(SaveTest, NoChangedByteGoesUnnoticed)
{
    ASSERT_EQ(Save(SampleWorld(3)), "saved 0");
    const Bytes good = ReadSave();
    for (size_t i = 0; i < good.size(); i += i < 200 ? 1 : 211) {
        Bytes bytes = good;
        bytes[i] = char(~bytes[i]);
        EXPECT_FALSE(pServer->ImportDB(CDBServer::szDBName_GameWorld, bytes)) << "byte " << i;
    }
    EXPECT_EQ(ReadSave(), good);
    EXPECT_TRUE(pServer->ImportDB(CDBServer::szDBName_GameWorld, good));
}

// Runs work in a process of its own and kills that at a system call. False when it had ended before.
template <class Work>
bool KillAtCall(int nCall, Work work)
{
    const pid_t child = fork();
    if (child == 0) {
        if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) != 0)
            _exit(1);
        raise(SIGSTOP);
        work();
        _exit(0);
    }
    int nStatus = 0;
    waitpid(child, &nStatus, 0);
    ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACECLONE | PTRACE_O_EXITKILL);
    pid_t stopped = child;
    bool bEnded = !WIFSTOPPED(nStatus);
    for (int i = 0; i < nCall && !bEnded; ++i) {
        ptrace(PTRACE_SYSCALL, stopped, nullptr, nullptr);
        stopped = waitpid(-1, &nStatus, __WALL);
        bEnded = stopped == child && WIFEXITED(nStatus);
    }
    kill(child, SIGKILL);
    while (waitpid(-1, &nStatus, __WALL) > 0) {
    }
    return !bEnded;
}

TEST_F(SaveTest, AKilledSaveLeavesTheOldOrTheNewWorld)
{
    ASSERT_EQ(Save(SampleWorld(1, 1)), "saved 0");
    pServer.reset(); // the other process wants the folder
    const Bytes old = ReadSave();
    int nOld = 0, nNew = 0;
    for (int nCall = 1;; nCall += 2) { // a call is seen when it begins and when it ends
        const bool bKilled = KillAtCall(nCall, [&] {
            CDBServer server;
            server.SetSettings(Settings());
            server.SaveGameWorldDB(CDBServer::szDBName_GameWorld, nullptr, SampleWorld(1, 2), 0);
        });
        if (ReadSave() == old) {
            ++nOld;
        } else {
            CDBServer server;
            server.SetSettings(Settings());
            ASSERT_TRUE(server.LoadGameWorldDB(CDBServer::szDBName_GameWorld, &handler, 0)) << "call " << nCall;
            const auto pNew = SampleWorld(1, 2);
            pNew->nUserID = 5'000'000'001;
            ASSERT_TRUE(*handler.pLoaded == *pNew) << "call " << nCall;
            WriteSave(old);
            ++nNew;
        }
        if (!bKilled)
            break;
    }
    EXPECT_GT(nOld, 20);
    EXPECT_GT(nNew, 1);
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 2); // the last one cleaned up
}

TEST_F(SaveTest, QuittingWaitsForASave)
{
    pServer.reset();
    const pid_t child = fork();
    if (child == 0) {
        CDBServer::Instance().SetSettings(Settings());
        CDBServer::Instance().SaveGameWorldDB(CDBServer::szDBName_GameWorld, nullptr, SampleWorld(1000), 0);
        std::exit(0);
    }
    int nStatus = 0;
    waitpid(child, &nStatus, 0);
    EXPECT_EQ(nStatus, 0);
    pServer = std::make_unique<CDBServer>();
    pServer->SetSettings(Settings());
    EXPECT_TRUE(Load());
}

TEST_F(SaveTest, DBIDsGoOnAfterTheLargestKnown)
{
    EXPECT_EQ(pServer->GetDBID(), 1u);
    pServer->RecordDBID(50);
    pServer->RecordDBID(10);
    EXPECT_EQ(pServer->GetDBID(), 51u);
    pServer->ResetDBID();
    EXPECT_EQ(pServer->GetDBID(), 1u);
}

TEST_F(SaveTest, SavesByItselfUntilToldOtherwise)
{
    engine::preferences::Open({});
    EXPECT_TRUE(pServer->IsAutoSaveDB());
    EXPECT_EQ(engine::preferences::GetInt("auto_save_db"), 1);
    pServer->SetSaveDBEnable(false);
    EXPECT_FALSE(pServer->IsAutoSaveDB());
}

} // namespace
