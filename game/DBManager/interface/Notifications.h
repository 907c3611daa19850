#pragma once

namespace DB {

// The bus messages of the feature handlers. The poster travels as data; what stands in brackets comes as the
// first and the second object: `case DB::MailRead:` in onReceiveNotifyMsg.
enum Notification : int {
    // System
    ServerTimeSet = 7, // [server time]
    GameNoticesArrived = 8,
    CustomerServiceArrived = 9,
    ErrorText = 18, // [the server's text for a code]
    AnswerRefused = 30, // [route] [code]
    SystemMsgArrived = 3600,
    SystemMsgsLeft = 3601, // [how many]
    MarqueeMsgArrived = 3602,
    SpeakerMsgArrived = 3603,
    FeedbackSent = 4325,
    FeedbackRefused = 4326,
    DayOrNightChanged = 4328,
    SpeakerMsgAnswered = 4333, // [code]
    GiftCodeTaken = 4353,
    WarNewsArrived = 4374, // [team]

    // Achievements
    AchievementPrizeTaken = 11,
    AchievementPrizeRefused = 12,
    AchievementCountChanged = 14, // [how many prizes wait]
    AllAchievementsTaken = 15,

    // Login
    ChannelLoginWanted = 23,
    ChannelLoginDone = 24, // ["0" for success]
    ChannelLoggedOut = 25,
    GameEntered = 3008,
    AccountRegistered = 3011,
    RoleNameSuggested = 3012,
    GameServersArrived = 3013,
    LoginFailed = 3014, // the player has seen why
    RandomAccountArrived = 3015,
    RoleMissing = 3016, // the account has to create one
    AccountChecked = 3017, // [AccountState]
    AccountBound = 3018, // also when it was refused
    UpdateOffered = 3020, // [address]

    TutorialLeft = 1342, // the player came back to the login in the middle of it
    RechargeWanted = 3933, // [whether to open the mall where gold is bought]

    // Player
    PlayerChanged = 3100, // ["0" stamina, "1" gold] [old value]; without objects after a whole update
    PlayerLevelUp = 3101, // [new level]
    SocialInfoArrived = 3102,
    StaminaRegained = 3103,
    StaminaCountdown = 3104, // ["1" running, "0" stopped] [seconds left]
    BattleValueChanged = 3105, // [old] [new]
    ExpItemTimeArrived = 3106,
    ExpItemChecked = 3107, // [whether one would be overwritten]
    FightStarsSynchronised = 3108, // [old] [new]
    SocialInfoRefused = 3109,
    SocialInfoSaved = 3110,
    OtherPlayerArrived = 3111,
    GoldPoolTaken = 4304, // [gold]
    GoldPoolRefused = 4305,
    GoldPoolArrived = 4306,
    VipGiftTaken = 4309, // [VIP level]
    VipDailyGiftTaken = 4310,
    LoginRewardsArrived = 4311,
    LoginRewardTaken = 4312, // [day]
    NewServerGiftArrived = 4313,

    // Cards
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

    // Fights
    FightersArrived = 3300,
    BattleRecordsArrived = 3302,
    FightRequestTimedOut = 3303, // [code of a refusal, whose text was shown; 0 when nothing came]
    CardRelived = 3304, // [code] [card id]
    AllCardsRelived = 3305, // [code]
    FightOrderChanged = 3307,
    FightAgain = 3310, // heard by the fight handler
    FightNextBattle = 3311, // heard by the fight handler
    FightResultArrived = 3312, // of every fight type
    MilitaryRankUpClosed = 3317,
    FightNextWar = 3318, // heard by the fight handler
    FightSkipped = 3319,

    // Escort
    EscortIntercepted = 3314,
    EscortFriendsArrived = 3321,
    InterceptTargetsArrived = 3322,
    EscortRankingArrived = 3323,
    EscortDestinationChanged = 3324,
    EscortRankAwardSent = 5301, // by mail

    // Equipment
    EquipArrived = 3403,
    EquipExchanged = 3405,
    EquipTakenOff = 3406,
    EquipComposed = 3407, // [new equipment id]
    EquipTakenOn = 3408,
    EquipSlotBought = 3410,
    EquipDecomposed = 3411,
    EquipStrengthened = 3412,
    EquipStrengthenRefused = 3414,
    SpecialItemsArrived = 4404,
    EquipSetTakenOn = 4408,

    // Campaign
    ChaptersArrived = 3500,
    BattlesArrived = 3501, // [chapter]
    FightStopped = 3503,
    ChapterStarsChanged = 3504,
    PrizeBoxOpened = 3505, // [difficulty]
    BattleUpdated = 3506,
    StoriesArrived = 3507,
    DifficultiesArrived = 3508,
    ChallengesLeftChanged = 3509,
    SweepDone = 3510,
    SweepChecked = 3511,
    QuickLinksArrived = 4344,
    ChallengesBought = 4391,

    // Tasks and daily activity
    TaskSlotsArrived = 3610,
    TaskStepPlayed = 3611,
    DailyEntriesArrived = 4316,
    DailyBoxOpened = 4317,
    DailyExpTaken = 4318,
    DailyBadge = 4320,
    DailyEntriesRebuilt = 4321,
    QuestsArrived = 4381,
    QuestPrizeTaken = 4382,
    QuestsChanged = 4383,

    // Chat
    PrivateMsgSent = 3604,
    WorldMsgSent = 3605,
    GuildMsgSent = 3606,
    PrivateMsgArrived = 3607,
    WorldMsgArrived = 3608,
    GuildMsgArrived = 3609,
    CampMsgSent = 4392,
    CampMsgArrived = 4393,

    // Mail
    MailsArrived = 3700,
    NewMailArrived = 3701, // ["1" when the player wrote it] [mail id]
    MailDeleted = 3702, // [DeletedMail]
    MailAttachmentsTaken = 3703, // [mail id]
    MailRead = 3704, // [list type] [mail id]
    UnreadMailCount = 3705, // [how many]
    NewMailsSeen = 5300, // the count of unread ones begins anew

    // Friends
    FriendsArrived = 3800,
    FriendRequestsArrived = 3802,
    FriendAdded = 3803, // [user id]
    FriendRemoved = 3804, // [user id]
    FriendRequestRejected = 3805,
    UsersFound = 3806,
    StaminaTaken = 3807,
    AllStaminaTaken = 3808, // [how much]
    StaminaAskedFor = 3809,
    StaminaGiven = 3810,

    // Mall
    ChestsArrived = 3900,
    ChestOpened = 3901,
    TenChestsOpened = 3902,
    MallNoticeArrived = 3904,
    MallActivitiesArrived = 3905,
    ScoreRankingArrived = 3906,
    ScoreAwardTaken = 3907, // [chest id]
    MallItemBought = 3908, // [chest id] for the awards of rebate and recharge
    MallItemCountChanged = 3909,
    LotteriesArrived = 3911,
    LotteryRefreshed = 3912,
    LotteryPlayed = 3913,
    LotteryOpened = 3914,
    RechargeListArrived = 3915,
    Recharged = 3916,
    FirstRechargeAwardTaken = 3917,
    LotteryRankingArrived = 3918,
    LotteryAwardTaken = 3919, // [chest id]
    ActivityDescribed = 3920,
    NoticeDescribed = 3921,
    FastBuyDone = 3922, // [count]
    FastBuyRefused = 3923,
    LotteryPageOpened = 3924,
    MallBadge = 3925, // [0 or 1]
    FreeChestsArrived = 3926,
    RebateHistoryArrived = 3928,
    MallGoldMissing = 3929,
    BuyLimitTipChanged = 3930,
    RechargeMoneyChanged = 3931,

    // Gifts, month cards, mysterious shop
    UpgradeGiftBadge = 4331,
    UpgradeGiftTaken = 4332, // [gift id]
    NextRewardsArrived = 4339,
    MonthCardsArrived = 4348,
    ShopGoodsArrived = 4384,
    ShopGoodsRefreshed = 4385,
    ShopGoodBought = 4386,
    ShopNoticeArrived = 4387,

    // Arena
    ArenaInfoArrived = 4000,
    AdversariesArrived = 4001,
    AdversaryChanged = 4002, // [index]
    ArenaRankingArrived = 4003,
    HeroRankingArrived = 4004,
    ArenaNoticeSent = 4005,
    GuardsArrived = 4006,
    MasterArrived = 4007,
    GuardReleased = 4008,
    GuardHarvested = 4009,
    GuardDispatched = 4010,
    ArenaPayTaken = 4011,
    ArenaPayRefused = 4012,
    ArenaPayArrived = 4013,
    DefenseHistoryArrived = 4014,
    RevengeDone = 4015,
    RankAwardTaken = 4016, // [award id]
    RankAwardsArrived = 4017,
    FightNewsArrived = 4018,
    DragonPlayerArrived = 4019,
    ArenaItemBought = 4020,
    ArenaBadges = 4364,
    AttackedBadge = 4407,

    // Guild and dragon city
    GuildChecked = 4100,
    GuildRankingArrived = 4101,
    GuildCreated = 4102,
    GuildApplied = 4103,
    GuildApplicationsArrived = 4104,
    GuildApplicationDone = 4105,
    GuildApplicationRefused = 4106,
    GuildLeft = 4107,
    GuildDismissed = 4108,
    GuildDismissRefused = 4109,
    GuildHandedOver = 4110,
    GuildMembersArrived = 4111,
    GuildVicesAppointed = 4112,
    GuildMemberExpelled = 4113,
    GuildNoticeArrived = 4114,
    DragonCityArrived = 4200,
    DragonCitySignedUp = 4201,
    DragonCitySignUpRefused = 4202,
    DragonCityWaiting = 4203,
    DragonCityRankingArrived = 4205,
    DragonCityFightStarted = 4206,
    DragonCityBossHp = 4207,
    DragonCityReportArrived = 4208,
    DragonCityAwardTaken = 4209,
    DragonCityNormalAwardTaken = 4210,
    DragonCityGuildSignedUp = 4211,

    // Activities
    ActivitiesArrived = 4300,
    GamblingArrived = 4301,
    GamblingBought = 4302,
    GamblingStarted = 4303,
    CheeseArrived = 4307,
    CheeseTaken = 4308,
    HundredDaysArrived = 4314,
    HundredDaysTaken = 4315,
    RandomEventArrived = 4322,
    SystemAIStarted = 4323,
    BlackScreenHidden = 4324,
    HeroChallengeArrived = 4345,
    ChallengeBossArrived = 4346,
    AbyssArrived = 4349,
    AbyssRankingArrived = 4350, // [floor] [rank]
    AbyssSwept = 4351, // [gold] [experience]
    AbyssBuffTaken = 4352,
    AbyssRelived = 5010,
    FirstPayArrived = 4355,
    FirstPayTaken = 4356,

    // Camp war
    WarFieldEntered = 4365,
    WarTeamChosen = 4368, // [players of team 1] [of team 2]
    WarFortDefended = 4369, // [cool-down]
    WarFortChecked = 4370, // ["0" lets the attack begin]
    WarFortClosed = 4371,
    WarExploitChanged = 4372, // [exploit]
    WarRankingArrived = 4373,
    WarShopArrived = 4376, // [cool-down] [exploit]
    WarShopBought = 4377,
    WarEffect = 4378, // [fort] for the first effect
    WarKickedOut = 4380,
};

} // namespace DB
