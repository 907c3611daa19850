#pragma once

#include "engine/base/Log.h"

#include <algorithm>
#include <mutex>
#include <string>
#include <vector>

// Keeps the log of a test instead of printing it; other threads may write to it.
class RecordedLog {
public:
    RecordedLog()
    {
        present = this;
        engine::setLogListener([](engine::LogLevel, std::string_view line) {
            const std::lock_guard guard(present->lock_);
            present->lines_.emplace_back(line);
        });
    }
    ~RecordedLog() { engine::setLogListener(nullptr); }

    std::vector<std::string> lines() const
    {
        const std::lock_guard guard(lock_);
        return lines_;
    }
    void clear()
    {
        const std::lock_guard guard(lock_);
        lines_.clear();
    }
    // How many lines begin like that.
    std::size_t count(std::string_view beginning) const
    {
        const std::lock_guard guard(lock_);
        return static_cast<std::size_t>(std::ranges::count_if(
            lines_, [&](const std::string& line) { return line.starts_with(beginning); }));
    }

private:
    static inline RecordedLog* present = nullptr;
    mutable std::mutex lock_;
    std::vector<std::string> lines_;
};
