#pragma once

#include "engine/draw/Texture.h"

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

namespace engine {

// Reads picture files on another thread, one after the other.
class PictureReader {
public:
    PictureReader();

    // Without pixels when the file cannot be read.
    std::future<Texels> read(std::string fullPath);
    // The same, for who cannot wait for the files before it.
    Texels readNow(const std::string& fullPath, std::future<Texels> pixels);

private:
    struct Job {
        std::string path;
        std::packaged_task<Texels()> read;
    };

    void work(const std::stop_token& stop);

    std::mutex lock_;
    std::condition_variable_any asked_;
    std::deque<Job> jobs_;
    std::jthread thread_; // the last member: it ends before the others go
};

} // namespace engine
