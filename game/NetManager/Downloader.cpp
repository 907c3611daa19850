/*
 * Fetches queued files over HTTP on one background thread and holds the results until they are
 * asked for. append puts a request into pending_ and starts the thread if none runs; Run takes the
 * requests in turn and moves what has ended to finished_, where the caller collects it with
 * peekDownloaded. Both lists and running_ are touched only under lock_, but a transfer runs
 * without it.
 */
#include "game/NetManager/Downloader.h"

#include "engine/base/Log.h"

#include <curl/curl.h>

#include <cstdio>
#include <memory>
#include <optional>
#include <sys/stat.h>

using engine::log;
using engine::LogLevel;

static constexpr int mostTries = 4;
static constexpr long timeOut = 120; // seconds
static constexpr long httpOk = 200;

using Curl = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;

Downloader::~Downloader()
{
    {
        // The lock has to be free again before the join, because the thread takes it once more to
        // find that nothing is left.
        const std::lock_guard guard(lock_);
        quit_ = true;
        pending_.clear();
    }
    if (thread_.joinable())
        thread_.join();
}

bool Downloader::append(const char* name, const char* url, const char* path)
{
    for (const char* text : { name, url, path })
        if (!text || !*text)
            return false;
    const std::lock_guard guard(lock_);
    pending_.push_back({ name, url, path });
    if (running_)
        return true;
    // Joining under the lock cannot hang: running_ went false in the thread's last use of it.
    // Without the join, assigning to a joinable std::thread would end the program.
    if (thread_.joinable())
        thread_.join(); // it has left its loop already
    running_ = true;
    thread_ = std::thread([this] { Run(); });
    return true;
}

bool Downloader::peekDownloaded(stDownloadUrl& finished)
{
    const std::lock_guard guard(lock_);
    if (finished_.empty())
        return false;
    finished = std::move(finished_.front());
    finished_.pop_front();
    return true;
}

std::size_t Downloader::getDownloadedSize()
{
    const std::lock_guard guard(lock_);
    return finished_.size();
}

long Downloader::getLocalFileSize(const char* path)
{
    struct stat file = {};
    return path && stat(path, &file) == 0 ? static_cast<long>(file.st_size) : -1;
}

// The thread ends when nothing is left to do.
bool Downloader::peekDownloading(stDownloadUrl& next)
{
    const std::lock_guard guard(lock_);
    // Set under the lock that append holds, so a new request is either found here or starts a new
    // thread.
    running_ = !pending_.empty();
    if (!running_)
        return false;
    next = std::move(pending_.front());
    pending_.pop_front();
    return true;
}

static int isOver(void* quit, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    // Anything but zero makes curl abort the transfer.
    return *static_cast<const std::atomic<bool>*>(quit);
}

static Curl transferOf(const stDownloadUrl& download, std::FILE* file, std::atomic<bool>& quit)
{
    Curl curl(curl_easy_init(), curl_easy_cleanup);
    curl_easy_setopt(curl.get(), CURLOPT_URL, download.url.c_str());
    // Redirects are not followed, so a 302 becomes the result 302.
    curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, timeOut);
    // Keeps curl from using signals for its timeouts, which does not work with several threads.
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, file);
    // Without this curl would not call isOver.
    curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, isOver);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, &quit);
    return curl;
}

// Returns the result, or nothing when the file is not as long as the server said.
static std::optional<int> download(const stDownloadUrl& wanted, std::atomic<bool>& quit)
{
    // With tries at 0, 1, 2 and 3 the file is fetched; at 4 it ends here.
    if (wanted.tries >= mostTries)
        return stDownloadUrl::tooManyTries;
    const char *const url = wanted.url.c_str(), *const path = wanted.path.c_str();
    std::FILE* const file = std::fopen(path, "wb");
    if (!file) {
        log(LogLevel::Error, "error: could not open download file:%s when downloading url:%s", path, url);
        return stDownloadUrl::cannotOpen;
    }
    const Curl curl = transferOf(wanted, file, quit);
    const CURLcode error = curl_easy_perform(curl.get());
    // Closing writes out the buffer, so it must come before the size is read.
    const bool isWritten = std::fclose(file) == 0;
    long status = 0;
    // Stays below zero when the server names no length; then the length is not compared.
    curl_off_t remote = -1;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(curl.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &remote);

    const long local = Downloader::getLocalFileSize(path);
    if (isWritten && error == CURLE_OK && status == httpOk && (remote < 0 || remote == local)) {
        log(LogLevel::Information,
            "downloaded file:[%s] from url:[%s] remoteFileLength:[%ld] localFileLength[%ld]", path, url,
            static_cast<long>(remote), local);
        return 0;
    }
    // No partial file is left behind under the wanted name.
    std::remove(path);
    if (error != CURLE_OK) {
        log(LogLevel::Error, "error: could not downdload url:%s to file%s", url, path);
        return error;
    }
    if (status != httpOk)
        return static_cast<int>(status);
    log(LogLevel::Error, "ERROR: download file:%s locallength:%ld is not match remotelength:%ld", path, local,
        static_cast<long>(remote));
    return std::nullopt;
}

void Downloader::Run()
{
    for (stDownloadUrl next; peekDownloading(next);) {
        const std::optional<int> result = download(next, quit_);
        const std::lock_guard guard(lock_);
        if (result) {
            next.result = *result;
            finished_.push_back(std::move(next));
        } else if (!quit_) {
            // Goes to the back, so one bad file does not hold up the others.
            ++next.tries;
            pending_.push_back(std::move(next));
        }
    }
}
