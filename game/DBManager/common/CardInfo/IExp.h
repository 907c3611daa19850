#pragma once

#include <memory>

namespace DB {

constexpr int maxExpLevel = 240;

// Experience as a level and what was gathered within it. The level tables say how much a level needs.
class IExp {
public:
    virtual ~IExp() = default;
    virtual std::unique_ptr<IExp> clone() const = 0;

    virtual void setTotalExp(unsigned long long total) = 0;
    virtual unsigned long long getTotalExp() const = 0;
    // What the level needs, 0 where it ends.
    virtual unsigned long long getMaxLevelExp() const = 0;
    // Rises through the levels. Returns how much of it could be used.
    virtual unsigned long long addExp(unsigned exp) = 0;

    void setExp(unsigned short level, unsigned exp)
    {
        level_ = level;
        levelExp_ = exp;
    }
    unsigned short getLevel() const { return level_; }
    virtual unsigned short getDisplayLevel() const { return level_; }
    unsigned getLevelExp() const { return levelExp_; }
    float getLevelExpPercentage() const; // 0 to 100

protected:
    unsigned short level_ = 0;
    unsigned levelExp_ = 0;
};

} // namespace DB
