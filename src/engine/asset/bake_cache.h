#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What the bakers share: results are kept in files that are named after everything that went into them.
namespace engine {

// 16 letters that stand for the content; chain calls to mix several parts.
std::string ContentKey(std::string_view content, std::string_view before = {});

std::string ReadFile(const std::filesystem::path& file);

// Lets `make` write a temporary file and puts it in its place in one step, so that neither a run that was
// stopped nor a power cut leaves half a file behind. `make` answers whether it succeeded.
bool MakeFile(const std::filesystem::path& file, const std::function<bool(const std::filesystem::path&)>& make);

// Runs a program without a shell; its complaints are written to `errors`.
bool RunTool(std::vector<std::string> words, const std::filesystem::path& errors);

// Calls work(0) to work(count - 1) on all cores and returns when all are done.
void InParallel(size_t count, const std::function<void(size_t)>& work);

// The line, from 1, in which the byte at `offset` stands.
int LineAt(std::string_view text, size_t offset);

} // namespace engine
