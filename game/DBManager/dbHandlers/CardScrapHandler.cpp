/*
 * Keeps the card scraps as the server last listed them and gives them out by their place in the
 * list. A new list is put in order only when an item is first asked for by index, so isSorted_ has
 * to be cleared whenever the list is replaced. A combination is asked for by id, and its answer
 * takes the used pieces off the held list without a new query. The badge flag comes from an answer
 * of its own.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/common/SpecialItem/SpecialItem.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "game/base/SortByRank.h"
#include "names/tables/SpecialItemDataBase.h"

#include <tuple>

namespace DB {

class CardScrapHandler : public ICardScrapHandler {
public:
    void onRequestCardScrapBp() override { query("card.scrapBp"); }
    bool areScrapsKnown() const override { return areKnown_; }
    const std::vector<CardScrap>& getCardScrap() const override { return scraps_; }
    unsigned getScrapItemIdByIndex(unsigned index) override;
    void onRequestCardScrapCombing(unsigned scrapId) override;
    void onRequestCardScrapSub() override { query("card.showScrap"); }
    // Tells whether the last card.showScrap answer held a scrapId other than zero; it does not
    // return the id.
    bool getScrapId() const override { return hasNewScraps_; }

private:
    void registerProtocalPair() override;
    void reset() override;
    void askAnew() override
    {
        // The list is asked for again only if one has arrived since the last reset.
        if (areKnown_)
            onRequestCardScrapBp();
    }
    bool onSvrCardScrapBp(unsigned code, Json::Value* answer);
    bool onSvrCardScrapCombing(unsigned code, Json::Value* answer);
    bool onSvrCardScrapSub(unsigned code, Json::Value* answer);
    void sort();

    std::vector<CardScrap> scraps_;
    bool isSorted_ = true;
    bool areKnown_ = false;
    bool hasNewScraps_ = false;
};

void CardScrapHandler::registerProtocalPair()
{
    on("card.scrapBp", &CardScrapHandler::onSvrCardScrapBp);
    on("card.useScrap", &CardScrapHandler::onSvrCardScrapCombing);
    on("card.showScrap", &CardScrapHandler::onSvrCardScrapSub);
}

void CardScrapHandler::reset()
{
    scraps_.clear();
    isSorted_ = true;
    areKnown_ = hasNewScraps_ = false;
}

static CardScrap scrapOf(const Fields& fields)
{
    // The braces fill CardScrap by position, so the count must stay before the item id.
    return { fields.get<std::uint32_t>("count"), fields.get<std::uint32_t>("itemId") };
}

bool CardScrapHandler::onSvrCardScrapBp(unsigned code, Json::Value* answer)
{
    if (code == 0) {
        scraps_ = Base::recordsOf(Fields(answer).list("data"), scrapOf);
        isSorted_ = false;
        areKnown_ = true;
    }
    // Goes out for a refusal too; the old list and its flags then stand.
    notify(ScrapsArrived);
    return code == 0;
}

// Those that make a card, the best first; then the others, the most first.
void CardScrapHandler::sort()
{
    isSorted_ = true;
    // With 10 pieces to a card, 12 scraps of level 3 rank (0, -3, -12) and come before 9 scraps of
    // level 5, which rank (1, -9, -5).
    Base::sortByRank(scraps_, [](const CardScrap& scrap) {
        const SpecialItemDataBase row = SpecialItem::getSpecialItemDataById(scrap.itemId);
        const int level = -row.level();
        // Widened before the sign is turned, since an unsigned count would wrap round to a large
        // positive number.
        const auto count = -static_cast<std::int64_t>(scrap.count);
        const bool isCard = row.piecesPerCard() != 0 && scrap.count >= row.piecesPerCard();
        return isCard ? std::tuple<int, std::int64_t, std::int64_t>(0, level, count)
                      : std::tuple<int, std::int64_t, std::int64_t>(1, count, level);
    });
}

unsigned CardScrapHandler::getScrapItemIdByIndex(unsigned index)
{
    if (!isSorted_)
        sort();
    // An index past the end gives 0.
    return index < scraps_.size() ? scraps_[index].itemId : 0;
}

void CardScrapHandler::onRequestCardScrapCombing(unsigned scrapId)
{
    request("card.useScrap", { { "scrapId", scrapId } });
}

bool CardScrapHandler::onSvrCardScrapCombing(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const auto itemId = Fields(answer).get<unsigned short>("itemId");
    const auto scrap = std::ranges::find(scraps_, itemId, &CardScrap::itemId);
    if (scrap != scraps_.end()) {
        // The subtraction is capped at what is held, so the unsigned count cannot wrap: 5 held and
        // 10 used leaves 0.
        scrap->count -=
            std::min<unsigned>(scrap->count, SpecialItem::getSpecialItemDataById(itemId).piecesPerCard());
        // Erased last, because scrap is no longer valid afterwards.
        if (scrap->count == 0)
            scraps_.erase(scrap);
    }
    notify(ScrapsCombined, itemId);
    return true;
}

bool CardScrapHandler::onSvrCardScrapSub(unsigned, Json::Value* answer)
{
    // The code is not looked at; each answer sets the flag anew.
    hasNewScraps_ = Fields(answer).get<int>("scrapId") != 0;
    notify(ScrapBadge);
    return true;
}

REGISTER_HANDLER(36, CardScrapHandler)

} // namespace DB
