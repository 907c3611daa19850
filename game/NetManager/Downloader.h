#pragma once

#include <atomic>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

struct stDownloadUrl {
    std::string name; // the caller's key
    std::string url, path;
    int tries = 0;
    // 0, an error code of the transfer, an HTTP status, or one of the two below.
    int result = -1;

    static constexpr int cannotOpen = -1, tooManyTries = -2;
};

// Downloads files one after another, in the background.
class Downloader {
public:
    Downloader() = default;
    ~Downloader();
    Downloader(const Downloader&) = delete;
    Downloader& operator=(const Downloader&) = delete;

    // False when one of them is missing.
    bool append(const char* name, const char* url, const char* path);
    // Takes the oldest that has ended, well or not.
    bool peekDownloaded(stDownloadUrl& finished);
    std::size_t getDownloadedSize();
    // In bytes; -1 without a file.
    static long getLocalFileSize(const char* path);

private:
    void Run();
    bool peekDownloading(stDownloadUrl& next);

    std::mutex lock_; // guards the lists and whether they are worked on
    std::deque<stDownloadUrl> pending_, finished_;
    bool running_ = false;
    std::atomic<bool> quit_ = false; // ends a transfer, too
    std::thread thread_;
};
