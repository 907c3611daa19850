#pragma once

#include "game/DBManager/common/CardInfo/CardInfoBase.h"
#include "game/DBManager/common/Player/PlayerInfoBase.h"

namespace DB {

// Another player in a list, with the card that leads the line-up.
class OtherPlayerInfoBase : public PlayerInfoBase {
public:
    OtherPlayerInfoBase() = default;
    explicit OtherPlayerInfoBase(const Json::Value& json) { OtherPlayerInfoBase::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    CardInfoBase& getPlayerCard() { return card_; }
    const CardInfoBase& getPlayerCard() const { return card_; }
    void setPlayerCard(const CardInfoBase& card) { card_ = card; }
    unsigned char getAcitveStarLevel() const { return activeStarLevel_; }

private:
    CardInfoBase card_;
    unsigned char activeStarLevel_ = 0;
};

} // namespace DB
