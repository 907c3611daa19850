#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/CardRecords.h"

namespace DB {

// The pieces of cards that the player has collected.
class ICardScrapHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "scrap";

    virtual void onRequestCardScrapBp() = 0;
    virtual bool areScrapsKnown() const = 0; // whether they have been asked for and came
    virtual const std::vector<CardScrap>& getCardScrap() const = 0;
    // The sorted list, those that make a card first; 0 past the end.
    virtual unsigned getScrapItemIdByIndex(unsigned index) = 0;
    virtual void onRequestCardScrapCombing(unsigned scrapId) = 0;
    // Whether there are new pieces to show.
    virtual void onRequestCardScrapSub() = 0;
    virtual bool getScrapId() const = 0;
};

} // namespace DB
