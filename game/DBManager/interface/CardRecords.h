#pragma once

#include "game/DBManager/common/CardInfo/HeroCardInfo.h"
#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

#include <cstdint>

namespace DB {

// What a card can reach.
constexpr unsigned highestCardLevel = 240, highestQuality = 5;
constexpr int mostRebirths = 12, mostStars = 7;

using CardList = std::vector<engine::RefPtr<CardInfo>>;
using FightCards = std::map<std::uint8_t, engine::RefPtr<HeroCardInfo>>; // by fight place, 1 to 5

// What a card change comes from.
enum CardUpdateType { CardUpdated = 0, CardEquipUpdated = 1 };

// Filled and read by the screens of the illustrations.
struct stBigCardBass {
    std::uint32_t cardId = 0;
    std::uint32_t heroId = 0;
    std::uint8_t quality = 0;
    bool owned = false;
};

// A row of the campaign ranking.
struct stPlayerBattleRank : OtherPlayerInfoBase {
    std::uint32_t rank = 0;
    std::uint32_t battle = 0, play = 0, chapter = 0, difficulty = 0;
};

// A row of the ranking of cards by power.
struct stUserCardBattle : OtherPlayerInfoBase {
    std::uint32_t rank = 0, cardBattleSum = 0;
    std::uint32_t autoId = 0; // of the card
};

// A piece of equipment that a viewed card wears.
struct EquipFightCard {
    std::uint32_t equipId = 0;
    std::uint32_t place = 0;
};

// A card in the summary of a viewed player.
struct CardItemLvel {
    std::uint32_t id = 0;
    std::uint32_t level = 0;
};

struct stItemCardList {
    std::uint32_t cardId = 0, level = 0;
    std::string name;
    std::uint8_t changes = 0, type = 0, starLevel = 0;
};

// Another player's fight card with the cards that its rebirth took.
struct stFightCardItem {
    std::uint32_t cardId = 0, userId = 0, starLevel = 0;
    std::string name;
    std::uint8_t changes = 0, rebirth = 0;
    std::uint32_t cardBattleSum = 0, level = 0;
    std::uint8_t type = 0;
    std::vector<stItemCardList> rebirthCards;
};

// Pieces of a card that combine into it.
struct CardScrap {
    std::uint32_t count = 0;
    std::uint32_t itemId = 0;
};

} // namespace DB
