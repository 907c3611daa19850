#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IRoleChooseHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/ITiedAccountHandle.h"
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
    EXPECT_EQ(server.refused, Texts());
    EXPECT_GT(get<DB::IPlayerInfoHandler>().getSelfGuid(), 0u);
    EXPECT_GT(get<DB::ICardInfoHandler>().getAllCardsCount(), 5u);
    EXPECT_NE(get<DB::ICardInfoHandler>().GetCaptainCard(), nullptr);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagEquipCount(), 0u);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagFightEquipCount(), 0u);
}

// The server knows every field of every request and refuses what does not fit with code 1.
TEST_F(Practice, RequestsHaveTheFieldsThatTheServerAsksFor)
{
    server.enter("emperor");

    auto& cards = get<DB::ICardInfoHandler>();
    const unsigned captain = cards.GetCaptainCard()->autoId;
    const unsigned other = cards.getCardInfoByIndex(cards.getAllCardsCount() - 1)->autoId;
    cards.requestCardLock(other);
    cards.requestCardUnLock(other);
    cards.requestEquipCard(other, 5);
    cards.requestExchangeFightCard(captain, other);
    cards.requestBuyCardBag();
    for (const auto work :
        { &DB::ICardInfoHandler::setCurStrengthCardInfo, &DB::ICardInfoHandler::setCurEvolutionCardInfo })
        (cards.*work)(static_cast<int>(captain));
    cards.getUpgradeMaterialList().push_back(cards.GetCardInfoByID(other));
    cards.requestCardStrength();
    cards.requestCardEvolution();
    cards.setCurAdvanceCardInfo(captain);
    cards.onReuqestCardAdvance();
    cards.setTargetRebornCardGuid(captain);
    cards.requestCardReincarnation();
    cards.requestTweleRebornMaterial(captain, other, 1);
    cards.requestTweleRebornMaterialUnload(captain, other, 1);
    cards.requestRefreshRebornSkill();
    cards.requestSaveRebornSkill();
    cards.requestInitBigCard(1);
    cards.requestBigCardCB(1);
    cards.requestPrize(1);
    cards.onRequestDupBattleRank();
    cards.onRequestUserPower();
    cards.onRequestDupInfo(1);
    cards.onRequestOneCardShowInfo(1, 1);
    cards.onRequestFightCard(1, 1);
    cards.RequestCardResolve({ cards.GetCardInfoByID(other) });

    auto& scraps = get<DB::ICardScrapHandler>();
    scraps.onRequestCardScrapBp();
    scraps.onRequestCardScrapCombing(1);
    scraps.onRequestCardScrapSub();
    auto& skills = get<DB::CardSkillHandler>();
    skills.requestUpgradeSkill(captain, other);
    skills.requestResetSkillPoint(captain);
    skills.requestResetSkill(captain);
    auto& enchant = get<DB::CardEnchantHandler>();
    enchant.requestEnchant(captain);
    enchant.requestEnchantUpdate(captain);
    enchant.requestCardEnchantAttr(captain);
    auto& stones = get<DB::CardEvolutionHandler>();
    stones.requestStarStoneList();
    stones.requestSyntheticStarStone(true);
    stones.onRequestUninstallStarStone(captain);
    get<DB::FormationHandler>().requestUseFormation(1001);
    get<DB::OtherPlayerInfoHandler>().requestPlayerInfo(1);

    auto& equips = get<DB::IBagEquipHandler>();
    const DB::BagEquip* stack = equips.getBagEquipByIndex(0);
    const DB::BagEquip* piece = equips.getBagFightEquipmByIndex(0);
    equips.recommendEquipByPlace({ 1, 1 });
    equips.requestTakeOnEquip(stack->getBaseId(), 0, 0, 0);
    equips.requestUndoEquip(piece);
    equips.requestChangeEquip(piece, stack, 0);
    equips.addChangeEquip({ 1, 1, stack->getBaseId() });
    equips.requestEquipTakeOne();
    equips.RequestEquipStrong(stack->getBaseId(), 1, 0, 0, 0);
    equips.RequestEquipDecompose(stack->id, 1);
    equips.requestBuyEquipField();

    auto& campaign = get<DB::IDuplicationHandler>();
    campaign.onRequestDuplicationStatus(1);
    campaign.onRequestChapterStatus(1, 1);
    campaign.onRequestDupChapterStars(1, 1);
    campaign.RequestGetChapterPrize(1, 1);
    campaign.RequestGetBuyDupTimes(1);
    campaign.onRequestDupScriptInfo(1);
    campaign.onRequestDupDiffOpenState();
    campaign.onRequestDupActivityLeftNum();
    campaign.onRequestDupJingyingLeftNum();
    campaign.onRequestDupWipeOutCheck(1, 1);
    campaign.onRequestDupWipeOut(1, 1);
    campaign.requestQuickLinks(1);

    auto& player = get<DB::IPlayerInfoHandler>();
    player.onRequestUserInfo();
    player.onRequestModifyUserInfo();
    player.requestBuyStrength();
    player.requestGetGoldPool();
    player.requestAcceptGoldPool();
    player.requestVipSystem(1);
    player.requestVipEveryDay();
    player.onRequestExpLeftTime();
    player.onRequestValidateOverrideExpItem(1);
    player.onRequestLoginRewardShow();
    player.onRequestLoginRewardGet(1);
    player.onRequestNewServerGift();
    player.requestSysServerNewGuid("1");

    auto& system = get<DB::ISystemInfoHandler>();
    system.requestSynServerTime();
    system.requestSendSpeakerMsg("hello");
    system.requestNewAdvertice();
    system.requestAssistNumberList();
    system.requestSendBugFeedBack("a bug");
    system.requestExChangeCdkey("code");
    auto& guide = get<DB::IGuideHander>();
    guide.requestNoviceWizardStep(2);
    guide.requestSysServerSystemGuid("1");
    guide.requestSystemGuidReward(1);
    auto& tasks = get<DB::ITaskHandler>();
    tasks.requestTaskInfo();
    tasks.requestTaskList();
    tasks.requestTaskComplete(1);
    auto& daily = get<DB::IDailyActiveValueHandler>();
    daily.requestDailyActiveValueList();
    daily.requestDailyActiveValueGetBox(1);
    daily.requestDailyActiveValueGetExp(1);

    auto& login = get<DB::ILoginHandler>();
    login.requestEnterCheck("player1", "secret1", 1);
    login.requestRegister("player1", "secret1");
    login.requestRandomAccount();
    get<DB::IRoleChooseHandler>().requestRandRoleName();
    get<DB::IRoleChooseHandler>().requestCreateRole({});
    get<DB::ITiedAccountHandle>().sendMessage("player1", "secret1");
    server.deliver();
    tasks.requestDoTask();
    server.deliver();

    static constexpr const char* badRequest = " 1";
    for (const std::string& refusal : server.refused)
        EXPECT_FALSE(refusal.ends_with(badRequest)) << refusal;
}

namespace {

// The answer with something else in the place of every value, and lists with more elements than a byte
// counts.
Json::Value spoiled(const Json::Value& sample, const Json::Value& junk, int elements = 300)
{
    if (sample.isObject()) {
        Json::Value result(Json::objectValue);
        for (const std::string& key : sample.getMemberNames())
            result[key] = spoiled(sample[key], junk, elements);
        return result;
    }
    if (sample.isArray() && !sample.empty()) {
        Json::Value result(Json::arrayValue);
        for (int i = 0; i < elements; ++i)
            result.append(spoiled(sample[0], junk, 2));
        result.append(junk);
        return result;
    }
    return junk;
}

} // namespace

TEST_F(Practice, OddAnswersDoNoHarm)
{
    const practice::RouteBook routes(PRACTICE_FILES "routes/");
    const Json::Value junk[] = { Json::Value(), "text", -1, 4294967295u, 1e300, true, json("[[]]"),
        json("{\"a\": 1}") };
    server.enter("emperor");
    for (const auto& [name, route] : routes.all()) {
        SCOPED_TRACE(name);
        const Json::Value& sample = route.answers.empty() ? route.pushes : route.answers;
        for (const Json::Value& odd : junk)
            for (Json::Value answer : { odd, spoiled(sample, odd) }) {
                DB::DBHandlerManager::getInstance()->onReceiveNetMsg(name, 0, &answer);
                pass(0.1f);
                posted();
            }
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(name, 0, nullptr);
    }
}

TEST_F(Practice, ARefusalChangesNothingAndIsNotShownAsDone)
{
    const practice::RouteBook routes(PRACTICE_FILES "routes/");
    server.enter("emperor");
    posted();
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
        DB::ChallengesLeftChanged, DB::SweepChecked };
    for (const auto& [name, route] : routes.all()) {
        SCOPED_TRACE(name);
        for (const std::string& told : answer(name, "{}", 7))
            EXPECT_TRUE(allowed.contains(std::stoi(told))) << told;
        EXPECT_EQ(state(), before);
    }
}
