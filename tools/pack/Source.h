#pragma once

#include "tools/pack/Pack.h"

#include <vector>

namespace pack {

// A file that a person writes: words with blanks between them. Quotes hold blanks together; a # with a blank
// behind it begins a comment.
class Source {
public:
    struct Line {
        int number = 0;
        int indent = 0; // blanks before the first word
        std::vector<std::string> words;
    };
    explicit Source(const fs::path& file);

    const fs::path& file() const { return file_; }
    const std::vector<Line>& lines() const { return lines_; } // without empty ones

private:
    fs::path file_;
    std::vector<Line> lines_;
};

// Reads the words of a line from left to right. Whatever is missing or odd stops the build at that line.
class Words {
public:
    Words(const fs::path& file, const Source::Line& line)
        : file_(file)
        , line_(line)
    {
    }
    bool more() const { return next_ < line_.words.size(); }
    const std::string& peek() const;
    std::string take(const char* what);
    bool takeIf(const std::string& word);
    bool isNumber() const;
    int number(const char* what);
    [[noreturn]] void fail(const std::string& what) const { pack::fail(file_, line_.number, what); }
    void tell(const std::string& what) const { pack::tell(file_, line_.number, what); }

private:
    const fs::path& file_;
    const Source::Line& line_;
    std::size_t next_ = 0;
};

} // namespace pack
