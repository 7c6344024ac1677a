/*
 * Gives the bakers what they share: keys made from content, files that appear whole, outside
 * programs and work spread over threads. A baker hashes its inputs, names a file after the key and
 * lets it be made when it is missing. Between calls only the counter for temporary names is kept.
 */
#include "engine/asset/bake_cache.h"

#include "engine/app/replace_file.h"

#include <atomic>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace engine {

std::string ContentKey(std::string_view content, std::string_view before)
{
    uint64_t hash = 0xcbf29ce484222325; // FNV-1a
    // The earlier key goes in first, so the order of chained parts changes the result.
    for (std::string_view part : {before, content})
        for (unsigned char byte : part)
            hash = (hash ^ byte) * 0x100000001b3;
    return fmt::format("{:016x}", hash);
}

std::string ReadFile(const std::filesystem::path& file)
{
    return ReadBytes(file).value_or("");
}

bool MakeFile(const std::filesystem::path& file, const std::function<bool(const std::filesystem::path&)>& make)
{
    std::filesystem::path half = file;
    static std::atomic<int> number = 0;
    // It lies beside the target, so that the rename stays in one folder; the number keeps threads
    // of this process apart.
    half += fmt::format(".half{}", number++);
    std::error_code error;
    if (make(half) && Flush(half))
        std::filesystem::rename(half, file, error);
    else
        std::filesystem::remove(half, error);
    return !error && std::filesystem::exists(file);
}

bool RunTool(std::vector<std::string> words, const std::filesystem::path& errors)
{
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, errors.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    pid_t process = 0;
    int status = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // A status of 0 means that the program ended by itself with code 0; a signal gives another
    // value.
    return status == 0 && waitpid(process, &status, 0) == process && status == 0;
}

void InParallel(size_t count, const std::function<void(size_t)>& work)
{
    std::atomic<size_t> next = 0;
    const auto run = [&] {
        for (size_t i = next++; i < count; i = next++)
            work(i);
    };
    std::vector<std::jthread> threads;
    // Starts at 1 because the caller works too: 3 items on 8 cores start 2 threads, which are
    // joined when the vector goes.
    for (size_t i = 1; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(run);
    run();
}

int LineAt(std::string_view text, size_t offset)
{
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, offset), '\n'));
}

} // namespace engine
