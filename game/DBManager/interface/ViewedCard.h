/*
 * Stores what is shown of another player together with the figures of one of his cards. Each
 * setter only overwrites its own field, without a check or a message. There is no reset, so an
 * object used again for another player needs every field set, or old figures mix with new ones.
 */
#pragma once

#include <cstdint>
#include <string>

namespace DB {

// Another player and one of his cards, as the rankings show them.
class ViewedCard {
public:
    std::uint32_t getTicoUserId() const { return userId_; }
    void setTicoUserId(std::uint32_t id) { userId_ = id; }
    const std::string& getTicoUserRole() const { return userRole_; }
    void setTicoUserRole(const std::string& name) { userRole_ = name; }
    int getTicoVipLevel() const { return vipLevel_; }
    void setTicoVipLevel(int level) { vipLevel_ = level; }
    int getTicolevel() const { return level_; }
    // The level of the player; that of the card goes through setTicoCardLevel().
    void setTicolevel(int level) { level_ = level; }
    std::uint32_t getTicoTotalPower() const { return totalPower_; }
    void setTicoTotalPower(std::uint32_t power) { totalPower_ = power; }

    int getTicocardLevel() const { return cardLevel_; }
    void setTicoCardLevel(int level) { cardLevel_ = level; }
    int getTicoCardStartLevel() const { return cardStarLevel_; }
    void setTicoCardStartLevel(int level) { cardStarLevel_ = level; }
    int getTicoCardBattle() const { return cardBattle_; }
    void setTicoCardBattle(int value) { cardBattle_ = value; }
    std::uint16_t getTicoChanges() const { return changes_; }
    // Sixteen bits wide, like the rebirth count: 65536 would arrive as 0.
    void setTicoChanges(std::uint16_t count) { changes_ = count; }
    std::uint16_t getTicoReBirth() const { return rebirth_; }
    void setTicoReBirth(std::uint16_t count) { rebirth_ = count; }

private:
    std::uint32_t userId_ = 0;
    std::string userRole_;
    int vipLevel_ = 0, level_ = 0;
    std::uint32_t totalPower_ = 0;
    int cardLevel_ = 0, cardStarLevel_ = 0, cardBattle_ = 0;
    std::uint16_t changes_ = 0, rebirth_ = 0;
};

} // namespace DB
