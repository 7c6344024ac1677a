#include "core/develop/log_util.h"

#include "engine/app/app.h"

#include <fmt/chrono.h>

using engine::log::Level;

QFileLogOutput::QFileLogOutput(const std::filesystem::path& mDevicePersistentPath)
{
    const std::filesystem::path folder = mDevicePersistentPath / "Log";
    std::error_code error; // the file that can't be opened then tells
    std::filesystem::create_directories(folder, error);
    mLogWriter.open(folder / "gamelog.txt", std::ios::trunc);
    if (!mLogWriter)
        engine::log::Error("QFileLogOutput error : can't write {}", (folder / "gamelog.txt").string());
    mFileLogThread = std::thread([this] { WriteAll(); });
}

void QFileLogOutput::Log(const engine::log::Line& logData)
{
    const std::lock_guard lock(mLogLock);
    if (!mIsRunning)
        return;
    mWaitingLogQueue.push_back({std::time(nullptr), logData});
    mHasWork.notify_one();
}

void QFileLogOutput::Close()
{
    {
        const std::lock_guard lock(mLogLock);
        mIsRunning = false;
        mHasWork.notify_one();
    }
    if (mFileLogThread.joinable())
        mFileLogThread.join();
    mLogWriter.close();
}

void QFileLogOutput::WriteAll()
{
    std::unique_lock lock(mLogLock);
    while (mIsRunning || !mWaitingLogQueue.empty()) {
        mHasWork.wait(lock, [this] { return !mIsRunning || !mWaitingLogQueue.empty(); });
        const std::vector<sEntry> mWritingLogQueue = std::exchange(mWaitingLogQueue, {});
        lock.unlock();
        for (const sEntry& entry : mWritingLogQueue)
            Write(entry);
        mLogWriter.flush();
        lock.lock();
    }
}

void QFileLogOutput::Write(const sEntry& entry)
{
    const std::string szLine =
        fmt::format("{:%Y-%m-%d %H:%M:%S}\t{}\n", fmt::localtime(entry.nTime), entry.logData.text);
    if (entry.logData.level != Level::Error) {
        mLogWriter << szLine;
        return;
    }
    const std::string szRule = std::string(117, '-') + '\n'; // errors are found at a glance
    const std::string& szPlace = entry.logData.place;
    mLogWriter << szRule << szLine << szPlace << (szPlace.empty() ? "" : "\n") << szRule;
}

CLogUtil& CLogUtil::Instance()
{
    static CLogUtil instance;
    return instance;
}

void CLogUtil::Create()
{
    m_listener.reset();
    logOutputList.clear();
    logOutputList.push_back(std::make_unique<QFileLogOutput>(engine::outside::DataFolder()));
    m_listener.emplace([this](const engine::log::Line& line) {
        for (const auto& pOutput : logOutputList)
            pOutput->Log(line);
    });
}
