/*
 * Builds the offers tab of the mall from a shared tab: this page supplies only the ids of its
 * controls, and makeOfferTab does the rest.
 */
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/sales/OfferTab.h"
#include "names/Mall.h"

namespace UI {

std::unique_ptr<MallTab> makeMallOffers(MallPage& page)
{
    // Designated initializers must follow the order in which the fields are declared, or the code
    // does not compile.
    return makeOfferTab(page,
        { .list = Mall::Offers,
            .good = Mall::Offer,
            .notice = { Mall::OfferNotice, Mall::OfferNoticeControls },
            .ranking = { Mall::OfferRanking, Mall::OfferRankingPeriod, Mall::OfferRankingMore,
                Mall::OfferPrizePlace,
                { .icon = Mall::OfferPrizeIcon,
                    .name = Mall::OfferPrizeName,
                    .count = Mall::OfferPrizeCount },
                Mall::OfferTake, Mall::OfferTakeText } },
        Mall::OfferControls, { Mall::OfferTotalText, Mall::OfferTotal, Mall::OfferTier });
}

} // namespace UI
