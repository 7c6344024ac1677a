#pragma once

#include "engine/app/log.h"

#include <condition_variable>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <memory>
#include <thread>

struct ILogOutput {
    virtual ~ILogOutput() = default;
    virtual void Log(const engine::log::Line& logData) = 0; // on any thread
    virtual void Close() = 0;
};

// Writes the log to a file of its own, "Log/gamelog.txt" in the app's folder, which begins anew with every start. A thread
// does the writing, so nobody who logs waits for the disk.
class QFileLogOutput : public ILogOutput {
public:
    explicit QFileLogOutput(const std::filesystem::path& mDevicePersistentPath);
    ~QFileLogOutput() override { Close(); }

    void Log(const engine::log::Line& logData) override;
    // Returns when all is written that came before.
    void Close() override;

private:
    struct sEntry {
        std::time_t nTime;
        engine::log::Line logData;
    };

    void WriteAll();
    void Write(const sEntry& entry);

    std::ofstream mLogWriter; // the thread's alone
    std::mutex mLogLock;      // guards what follows
    std::condition_variable mHasWork;
    std::vector<sEntry> mWaitingLogQueue;
    bool mIsRunning = true;
    std::thread mFileLogThread;
};

// Hands every line of the log to outputs, and has the file tell of a crash. Only builds for developers start it.
class CLogUtil {
public:
    static CLogUtil& Instance();

    void Create();

    static void Assert(bool condition, std::string_view info)
    {
        if (!condition)
            engine::log::Write(engine::log::Level::Error, std::string(info));
    }

private:
    std::vector<std::unique_ptr<ILogOutput>> logOutputList;
    std::optional<engine::log::Listener> m_listener;
};
