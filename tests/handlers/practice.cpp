/*
 * Drives the game's DB handlers through a PracticeNetwork and checks what the handlers then hold.
 * The first two tests go the whole way: log in, send requests through the handler interfaces, let
 * the server deliver, then read the getters. The other two go round the requests and hand answers
 * straight to the handlers for the routes of a RouteBook, first with spoiled values and then as
 * refusals. They need the login before them, so that there is a player whose data could be
 * damaged.
 */
#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/interface/AchievementMessages.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "practice/RouteBook.h"

namespace {

class Practice : public HandlerTest {
protected:
    PracticeNetwork server;
};

} // namespace

TEST_F(Practice, APlayerEntersWithAllThatHeHas)
{
    server.enter("emperor");
    // An empty list means that nothing asked for during the login was turned down; the counts
    // below could pass even if one answer had been a refusal.
    EXPECT_EQ(server.refused, Texts());
    EXPECT_GT(get<DB::IPlayerInfoHandler>().getSelfGuid(), 0u);
    EXPECT_GT(get<DB::ICardInfoHandler>().getAllCardsCount(), 5u);
    EXPECT_NE(get<DB::ICardInfoHandler>().GetCaptainCard(), nullptr);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagEquipCount(), 0u);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagFightEquipCount(), 0u);
}

TEST_F(Practice, ShopsAndPeopleHaveWhatTheServerSends)
{
    server.enter("emperor");
    auto& mall = get<DB::IMallHandler>();
    // The requests go out together and are answered by the one deliver() below. The checks must
    // stay after it, because the getters read what the answers have left in the handlers.
    mall.requestChestList();
    mall.requestActivity(1);
    mall.requestUserLotteryList();
    mall.requestRechargeList();
    get<DB::IMonthCardHandler>().onRequestMonthCardInfo();
    get<DB::IMysteriousShopHandler>().requestMysteriousShopList(3);
    get<DB::IFriendHandler>().requestFriendsList();
    get<DB::IConsortiaHandler>().requestConsortiaMembers();
    const DB::SendWorldMsgData message = { "大家好", 0, 5 };
    get<DB::IChatHandler>().requestWordMsg(&message);
    server.deliver();

    // The pointer is used without a check, so a missing chest ends the run here instead of failing
    // one expectation. The at(0) calls below throw on an empty list, which gtest reports as a
    // failure.
    EXPECT_NE(mall.getBoxChestInfoByIndex(2)->tenPrice, 0u);
    EXPECT_FALSE(mall.getActivityList().at(0).awards.empty());
    EXPECT_EQ(mall.getLotteryList().at(0).cells.size(), 12u);
    EXPECT_NE(mall.getRechargeInfoByAppleProductId("gold60"), nullptr);
    EXPECT_NE(mall.getItemPriceByItemId(100), 0u);
    EXPECT_NE(get<DB::IMonthCardHandler>().getMonthCardInfoByProductId(1), nullptr);
    EXPECT_NE(get<DB::IMysteriousShopHandler>().getEquipInfoMessage().goods.at(0).price, 0u);
    EXPECT_NE(get<DB::IFriendHandler>().getFriendsInfoByIndex(0)->getPlayerCard().getBaseId(), 0u);
    EXPECT_TRUE(get<DB::IConsortiaHandler>().checkTransferPermission());
    // No mail is requested above, so this letter has to arrive with the login or as a companion of
    // another answer.
    EXPECT_EQ(get<DB::IMailHandler>().getMailByIndex(DB::ReceivedMails, 0)->gold, 500u);
    const auto& said = get<DB::IChatHandler>().getChatRecevieWorldMessage();
    // Asserted rather than expected, because said[1] is read next. The player's own message comes
    // first and the reply second.
    ASSERT_EQ(said.size(), 2u); // somebody has an answer
    EXPECT_EQ(said[0].content, "大家好");
    EXPECT_NE(said[1].sender.getPlayerCard().getBaseId(), 0u);
}

namespace {

// The answer with something else in the place of every value, and lists with more elements than a byte
// counts.
Json::Value spoiled(const Json::Value& sample, const Json::Value& junk, int elements = 300)
{
    // Objects keep their member names, so a handler still finds the fields it looks for and meets
    // the odd value where it reads a field, not merely an absent one.
    if (sample.isObject()) {
        Json::Value result(Json::objectValue);
        for (const std::string& key : sample.getMemberNames())
            result[key] = spoiled(sample[key], junk, elements);
        return result;
    }
    // The first element serves as the pattern for the new list. Lists inside it get 2 elements
    // instead of 300, otherwise a list within a list would grow to 300 times 300. An empty list
    // has no pattern and falls through to the plain junk value.
    if (sample.isArray() && !sample.empty()) {
        Json::Value result(Json::arrayValue);
        for (int i = 0; i < elements; ++i)
            result.append(spoiled(sample[0], junk, 2));
        // One bare junk value ends the list, so an element of the wrong kind also follows the
        // well-shaped ones: the outermost list has 301 elements.
        result.append(junk);
        return result;
    }
    return junk;
}

} // namespace

TEST_F(Practice, OddAnswersDoNoHarm)
{
    const practice::RouteBook routes(practice::ownFiles() + "routes/");
    // One value for each kind of trouble: null, text where a number belongs, a negative, the
    // largest 32-bit unsigned, a double beyond the range of any integer type, a bool, a nested
    // list and an unexpected object.
    const Json::Value junk[] = { Json::Value(), "text", -1, 4294967295u, 1e300, true, json("[[]]"),
        json("{\"a\": 1}") };
    server.enter("emperor");
    for (const auto& [name, route] : routes.all()) {
        SCOPED_TRACE(name);
        // A route without answers is one that the server pushes unasked, so its push is the
        // sample.
        const Json::Value& sample = route.answers.empty() ? route.pushes : route.answers;
        // Each value is tried twice: as the whole answer, and in the place of the values within a
        // well-shaped answer. The copy is not const because the handler takes a pointer to a
        // changeable value.
        for (const Json::Value& odd : junk)
            for (Json::Value answer : { odd, spoiled(sample, odd) }) {
                DB::DBHandlerManager::getInstance()->onReceiveNetMsg(name, 0, &answer);
                pass(0.1f);
                posted();
            }
        // The last try has no body at all. The loop holds no expectation of its own: what counts
        // is that each call returns.
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(name, 0, nullptr);
    }
}

TEST_F(Practice, ARefusalChangesNothingAndIsNotShownAsDone)
{
    const practice::RouteBook routes(practice::ownFiles() + "routes/");
    server.enter("emperor");
    posted();
    // A snapshot of what a false success would change, as plain numbers that compare in one step.
    // The handlers are asked anew on each call, so nothing is remembered from an earlier one.
    const auto state = [this] {
        const DB::PlayerInfo& player = *get<DB::IPlayerInfoHandler>().GetPlayerInfo();
        auto& cards = get<DB::ICardInfoHandler>();
        auto& equips = get<DB::IBagEquipHandler>();
        return std::vector<unsigned>{ player.getGold(), player.getStrength(), player.getLevel(),
            player.getBuyCardBagCount(), cards.getAllCardsCount(),
            static_cast<unsigned>(cards.GetAllFightCard().size()), equips.getBagEquipCount(),
            equips.getBagFightEquipCount(), equips.getUnlockSlotNumber(),
            get<DB::IDuplicationHandler>().getBattleGameData().empty() };
    };
    const auto before = state();
    // What a refusal may tell: the error itself, its own message, or a list or a count that is read in any
    // case.
    const std::set<int> allowed = { DB::ErrorText, DB::AnswerRefused, DB::LoginFailed, DB::GoldPoolRefused,
        DB::EquipStrengthenRefused, DB::CardBagRefused, DB::StarStoneRefused, DB::CardSkillRefused,
        DB::AccountBound, DB::RoleNameSuggested, DB::SpeakerMsgAnswered, DB::EquipSetTakenOn,
        DB::FeedbackSent, DB::GameNoticesArrived, DB::GoldPoolArrived, DB::NewServerGiftArrived,
        DB::StaminaCountdown, DB::ScrapsArrived, DB::ScrapBadge, DB::NextRewardsArrived,
        DB::ChallengesLeftChanged, DB::SweepChecked, DB::AchievementPrizeRefused, DB::DragonCitySignUpRefused,
        DB::CardRelived, DB::AllCardsRelived, DB::GamblingArrived, DB::GamblingBought, DB::RandomEventArrived,
        DB::GuildChecked, DB::GuildApplicationRefused, DB::GuildDismissRefused, DB::FriendRequestsArrived,
        DB::FastBuyRefused, DB::UpgradeGiftBadge, DB::ShopGoodsArrived, DB::ShopNoticeArrived };
    for (const auto& [name, route] : routes.all()) {
        SCOPED_TRACE(name);
        // Refused with code 7 and an empty body. The answer comes back as event numbers in text
        // form, hence the conversion.
        for (const std::string& told : answer(name, "{}", 7))
            EXPECT_TRUE(allowed.contains(std::stoi(told))) << told;
        // The snapshot is compared with the one from before the loop, not from before this route.
        // A lasting change therefore fails here for the route that made it and for those after it:
        // look at the first trace.
        EXPECT_EQ(state(), before);
    }

    // What the player has done himself is refused with a word.
    for (const char* name : { "card.equip", "card.exchange", "card.advance", "card.refrenshEnchantPro",
             "equip.takeonEquip_multi", "task.doTask", "user.DelFriend", "user.CancelAppFriend" }) {
        // Cleared for each name, or a line shown for the previous route would count for this one.
        screens.lines.clear();
        answer(name, "{}", 7);
        EXPECT_FALSE(screens.lines.empty()) << name;
    }
}
