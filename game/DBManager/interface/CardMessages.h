#pragma once

namespace DB {

enum CardMessage : int {
    CardImproved = 1317,
    CardUpgraded = 2600, // [place + 10 x level] ["100"] for a card of the line-up
    CardSkillUpgraded = 2601,
    CardAdded = 3200, // [card]
    CardRemoved = 3201, // [its former index]
    CardsLoaded = 3202,
    CardChanged = 3203, // [copy from before] [card]; without a copy after an inheritance
    CardPlaced = 3205, // [card]
    CombinationsActivated = 3206,
    CardsDecomposed = 3207,
    FightCardsArrived = 3208,
    CardEvolved = 3209,
    CardReincarnated = 3211,
    RebornSkillRefreshed = 3212,
    RebornSkillSaved = 3213,
    CardBagBought = 3214,
    CardBagRefused = 3215, // with code 134
    CardBagAtLimit = 3216, // with code 154
    EnchantAttrArrived = 3217,
    CardEnchanted = 3218,
    EnchantAttrRefreshed = 3219,
    CardAdvanced = 3220,
    StarStonesArrived = 3221,
    StarStoneMade = 3222,
    StarStoneFailed = 3223,
    StarStoneTakenOut = 3224,
    StarStoneRefused = 3225,
    FightCardEquipped = 3226,
    FightCardsExchanged = 3227,
    FormationUsed = 3229,
    FormationsArrived = 3230,
    CardLocked = 3231, // [card id]
    StarStoneBadge = 4319,
    CardUnlocked = 4335, // [card id]
    ScrapsCombined = 4338, // [item id]
    RebirthCardPutIn = 4357,
    RebirthCardTakenOut = 4358,
    IllustrationsArrived = 4359,
    IllustrationLit = 4360,
    IllustrationPrizeTaken = 4361,
    ScrapsArrived = 4390,
    CampaignRankingArrived = 4394,
    CardRankingArrived = 4395,
    OtherCampaignArrived = 4396,
    OtherCardArrived = 4397,
    ScrapBadge = 4399,
    OtherRebirthCardsArrived = 4400,
    CardSkillRefused = 4409,
    CardsUpdated = 5012, // the server told new values, whatever they came of
    EnchantAttrsLoaded = 5013,
};

} // namespace DB
