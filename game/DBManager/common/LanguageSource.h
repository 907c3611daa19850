#pragma once

namespace DB {

// Knows the language of the texts. The handler "sys" derives from it, besides its own interface.
class LanguageSource {
public:
    virtual ~LanguageSource() = default;
    virtual int getLanguageType() = 0; // 1 traditional Chinese, 2 English, else simplified Chinese
};

} // namespace DB
