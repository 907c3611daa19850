#pragma once

#include "game/DBManager/common/CardInfo/CardInfoBase.h"
#include "game/DBManager/common/Player/PlayerInfoBase.h"
#include "game/base/Fields.h"

#include <vector>

namespace DB {

// Another player, with the card that leads his line-up: a friend, a member of a guild, an opponent, whoever
// wrote a message or stands in a ranking. What a list knows of him besides is in a record that derives from
// this one.
//
//     members_ = playersOf<ConsortiaMembersData>(list, [](const Fields& fields, ConsortiaMembersData& member)
//     {
//         fields.read("roleId", member.roleId); // the list has more than the usual keys
//     });
//     label->setString(member.getNickName());
//     CardIcon::loadCardIconSGC(member.getPlayerCard(), icon, 0.8f);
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
    unsigned getOtherPlayerVipLevel() const { return vipLevel_; }

private:
    CardInfoBase card_;
    unsigned char activeStarLevel_ = 0;
    unsigned vipLevel_ = 0;
};

template <class Player>
std::vector<Player> playersOf(
    const Json::Value& list, void (*readMore)(const Base::Fields&, Player&) = [](const auto&, auto&) {})
{
    std::vector<Player> players;
    for (const Json::Value& json : Base::listOf(list)) {
        Player& player = players.emplace_back();
        player.updateByJsonValue(json);
        readMore(Base::Fields(json), player);
    }
    return players;
}

} // namespace DB
