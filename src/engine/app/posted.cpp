/*
 * Keeps work in a locked list until RunPosted() takes it all at once.
 */
#include "engine/app/posted.h"

#include "engine/app/guard.h"

#include <mutex>
#include <vector>

namespace engine {

namespace {

std::mutex s_mutex;
std::vector<std::function<void()>> s_posted;

} // namespace

void Post(std::function<void()> work)
{
    std::lock_guard lock(s_mutex);
    s_posted.push_back(std::move(work));
}

void RunPosted()
{
    // Taken out under the lock but run without it: work that calls Post() would otherwise wait for
    // itself.
    std::vector<std::function<void()>> due;
    {
        std::lock_guard lock(s_mutex);
        due.swap(s_posted);
    }
    for (const auto& work : due)
        Guard("posted work", work);
}

} // namespace engine
