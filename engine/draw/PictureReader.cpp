/*
 * Reads pictures on a thread of its own, in the order in which they were asked for. read queues a
 * job and returns its future; readNow takes a job that has not begun out of the queue and does it
 * on the caller's thread. lock_ guards the queue only and is never held while a file is read.
 */
#include "engine/draw/PictureReader.h"

#include "engine/base/Log.h"

#include <SDL_thread.h>

#include <algorithm>

namespace engine {

PictureReader::PictureReader()
    : thread_([this](const std::stop_token& stop) { work(stop); })
{
}

// What goes wrong here must not end the program where the pixels are taken.
static Texels texelsOf(const std::string& fullPath)
{
    try {
        return readPicture(fullPath);
    } catch (const std::exception& error) {
        log(LogLevel::Error, "cannot read the picture %s: %s", fullPath.c_str(), error.what());
        return Pixels();
    }
}

std::future<Texels> PictureReader::read(std::string fullPath)
{
    // The task has its own copy of the path, because the original moves into the job for readNow
    // to find.
    std::packaged_task<Texels()> task([fullPath] { return texelsOf(fullPath); });
    auto pixels = task.get_future();
    {
        const std::lock_guard guard(lock_);
        jobs_.push_back({ std::move(fullPath), std::move(task) });
    }
    asked_.notify_one();
    return pixels;
}

Texels PictureReader::readNow(const std::string& fullPath, std::future<Texels> pixels)
{
    std::packaged_task<Texels()> waiting;
    {
        const std::lock_guard guard(lock_);
        const auto found = std::ranges::find(jobs_, fullPath, &Job::path);
        if (found != jobs_.end()) {
            waiting = std::move(found->read);
            jobs_.erase(found);
        }
    }
    // If the job was no longer queued, the thread has already taken it, and get waits for its
    // result.
    if (waiting.valid())
        waiting();
    return pixels.get();
}

void PictureReader::work(const std::stop_token& stop)
{
    std::unique_lock guard(lock_);
    // A stop ends the loop even with jobs left; those are never read, and their futures get a
    // broken promise.
    while (asked_.wait(guard, stop, [this] { return !jobs_.empty(); }) && !stop.stop_requested()) {
        Job job = std::move(jobs_.front());
        jobs_.pop_front();
        guard.unlock();
        job.read();
        guard.lock();
    }
    SDL_TLSCleanup(); // what SDL noted of errors on this thread
}

} // namespace engine
