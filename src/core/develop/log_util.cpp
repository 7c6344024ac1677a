#include "core/develop/log_util.h"

#include "engine/app/app.h"
#include "engine/app/guard.h"

#include <execinfo.h>
#include <fcntl.h>
#include <fmt/chrono.h>
#include <poll.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

using engine::log::Level;

namespace {

// --- A crash is told to the file at once: nothing else in the game can be relied on any more. A signal's handler may neither take
// a lock nor ask for memory.

int s_nCrashFile = -1;
const std::terminate_handler s_terminate = std::get_terminate(); // tells the terminal, and ends the game

void OnSignal(int nSignal)
{
    poll(nullptr, 0, 500); // the file's thread still writes what was logged before
    for (const char* szText : {"the game crashed by SIG", sigabbrev_np(nSignal), "; addr2line knows these places:\n"})
        std::ignore = write(s_nCrashFile, szText, std::strlen(szText));
    void* listPlace[64];
    backtrace_symbols_fd(listPlace, backtrace(listPlace, std::size(listPlace)), s_nCrashFile);
    std::signal(nSignal, SIG_DFL);
    std::raise(nSignal);
}

void OnTerminate()
{
    if (std::current_exception())
        engine::LogThrown("the game");
    s_terminate();
}

void HearCrashes(const std::filesystem::path& file)
{
    s_nCrashFile = open(file.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    std::set_terminate(OnTerminate);
    void* pPlace = nullptr;
    backtrace(&pPlace, 1); // the first call loads a library

    static char s_stack[1 << 16]; // who calls himself without end has none left
    const stack_t stack{.ss_sp = s_stack, .ss_size = sizeof(s_stack)};
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_handler = OnSignal;
    action.sa_flags = SA_ONSTACK;
    for (const int nSignal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) {
        struct sigaction former {};
        sigaction(nSignal, nullptr, &former);
        if (former.sa_handler == SIG_DFL) // a sanitizer tells more
            sigaction(nSignal, &action, nullptr);
    }
}

} // namespace

QFileLogOutput::QFileLogOutput(const std::filesystem::path& mDevicePersistentPath)
{
    const std::filesystem::path folder = mDevicePersistentPath / "Log";
    std::error_code error; // the file that can't be opened then tells
    std::filesystem::create_directories(folder, error);
    std::ofstream(folder / "gamelog.txt"); // begins anew
    mLogWriter.open(folder / "gamelog.txt", std::ios::app);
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
    HearCrashes(engine::outside::DataFolder() / "Log/gamelog.txt");
    m_listener.emplace([this](const engine::log::Line& line) {
        for (const auto& pOutput : logOutputList)
            pOutput->Log(line);
    });
}
