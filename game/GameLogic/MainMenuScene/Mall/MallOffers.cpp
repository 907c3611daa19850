#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/sales/OfferTab.h"
#include "names/Mall.h"

namespace UI {

std::unique_ptr<MallTab> makeMallOffers(MallPage& page)
{
    return makeOfferTab(page,
        { .list = Mall::Offers,
            .good = Mall::Offer,
            .notice = { Mall::OfferNotice, Mall::OfferNoticeIcon, Mall::OfferNoticeText,
                Mall::OfferNoticePeriod, Mall::OfferNoticeMore },
            .ranking = { Mall::OfferRanking, Mall::OfferRankingPeriod, Mall::OfferRankingMore,
                Mall::OfferPrizePlace,
                { .icon = Mall::OfferPrizeIcon,
                    .name = Mall::OfferPrizeName,
                    .count = Mall::OfferPrizeCount },
                Mall::OfferTake, Mall::OfferTakeText } },
        { .picture = Mall::OfferPicture,
            .tag = Mall::OfferTag,
            .name = Mall::OfferName,
            .text = Mall::OfferText,
            .left = Mall::OfferLeft,
            .period = Mall::OfferPeriod,
            .plate = Mall::OfferPlate,
            .coin = Mall::OfferCoin,
            .strike = Mall::OfferStrike,
            .less = Mall::OfferLess,
            .price = Mall::OfferPrice,
            .newPrice = Mall::OfferNewPrice,
            .buy = Mall::BuyOffer,
            .contents = Mall::OfferContents,
            .glow = Mall::OfferGlow,
            .totalText = Mall::OfferTotalText,
            .total = Mall::OfferTotal,
            .tiers = Mall::OfferTier });
}

} // namespace UI
