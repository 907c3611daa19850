#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/SpecialItem/StarStone.h"

#include <array>
#include <deque>
#include <map>
#include <optional>

namespace DB {

// The player's star stones, and the making of one from others of lower levels. Stones on their way into a
// material slot fly on the screen first.
class CardEvolutionHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "cardEvolution";
    static constexpr unsigned char slotCount = 4;
    using Level = unsigned char;

    struct FlyStoneInfo {
        Level starLevel = 0;
        unsigned count = 0;
    };

    void requestStarStoneList() { query("card.starStoneList"); }
    bool isStarStoneListReceived() const { return listReceived_; }
    StarStone* getStarStoneById(unsigned short id);
    StarStone* getStarStoneByStarLevel(Level level);
    StarStone* getTargetStarStone() { return getStarStoneByStarLevel(targetLevel_); }
    void setStarStoneCount(StarStone& stone, unsigned count);
    void updateStarStoneList(const Json::Value& stones);
    void initStarStoneMap();
    void checkStarStoneMap();

    Level getTargetStarLevel() const { return targetLevel_; }
    void setTargetStarLevel(Level level);

    // Material slots, one for each level used.
    const StarStone* getMaterialStoneByIndex(unsigned char slot) const;
    const StarStone* getMaterialStoneByStarLevel(Level level) const;
    unsigned char getMaterialIndexByStarLevel(Level level) const; // 4 for none
    unsigned getMaterialCount(Level level) const;
    unsigned getAvailableStoneCount(Level level); // neither in a slot nor flying
    bool isAbleToAddMaterial(Level level);
    bool isAbleToRemoveMaterial(Level level) const;
    // Returns the change that was possible.
    int alterMaterialCount(Level level, int delta);

    // Stones that fly.
    void pushToMaterialDeque(Level level, unsigned count);
    void popFrontToMaterial();
    void clearDeque();

    // With `flying`, the stones that are still on their way count too.
    unsigned getTotalMaterialWeight(bool flying) const;
    float getSuccessRate(bool flying) const;
    float getStarStoneOfferSuccessRate(Level level) const;
    unsigned getNeedStarStoneCount(const StarStone& stone) const;

    void requestSyntheticStarStone(bool buy);
    void onRequestUninstallStarStone(unsigned cardId);

private:
    void registerProtocalPair() override;
    void onPageOpens(int page) override;
    void askAnew() override;
    void reset() override;
    bool onSvrSynStarStonesList(unsigned code, Json::Value* answer);
    bool onSvrSyntheticResult(unsigned code, Json::Value* answer);
    bool onSvrEvolutionResult(unsigned code, Json::Value* answer);

    unsigned takeOut(Level level, unsigned count);
    unsigned putIn(Level level, unsigned count);
    unsigned flyingCount(Level level) const;
    unsigned usedSlots() const;
    void spendMaterial();

    std::map<unsigned short, StarStone> stones_; // by item id
    std::array<std::optional<StarStone>, slotCount> slots_;
    std::deque<FlyStoneInfo> flying_;
    Level targetLevel_ = firstTarget;
    bool listReceived_ = false;

    static constexpr Level firstTarget = 2;
};

} // namespace DB
