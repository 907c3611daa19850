/*
 * Runs the page of a story: the chapter list, the map of the chosen chapter, its chests, and what
 * a tap on a battle leads to. Opening is a chain of answers handled in onReceiveNotifyMsg: the
 * stories if none is chosen yet, then the chapters, then the battles. showChapter lays the map,
 * and showBattles follows a frame later with battles, stars and list. The chosen story, difficulty
 * and chapter live in the campaign handler, which the methods ask anew. A tapped battle leads to
 * an offer of another attempt, the details layer, a warning or the fight.
 */
#include "names/CopyMain.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Campaign/BattleEntrance.h"
#include "game/GameLogic/MainMenuScene/Campaign/BonusCountdown.h"
#include "game/GameLogic/MainMenuScene/Campaign/ChapterBoxes.h"
#include "game/GameLogic/MainMenuScene/Campaign/ChapterMap.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/DuplicationFightDataBase.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Attempts.h"
#include "names/texts/Battle.h"
#include "names/texts/Box.h"
#include "names/texts/Chapter.h"
#include "names/texts/Extra.h"
#include "names/texts/Link.h"

namespace UI {

// A fixed total for the label, not a sum over the battles: ten battles with 3 stars each make 30.
constexpr int mostStars = 30;
constexpr double easyPower = 1.2; // times the recommended one
constexpr int fingerTag = 15, fingerZ = 1000;

namespace {

// The chapters of a story: their maps, the battles on them and the stars won there. Every fight of the
// campaign starts here.
class DuplicationLayer : public UILayerBase {
    // --- Opening ------------------------------------------------------------------------------------------
    void onInit() override
    {
        // The base goes first, because create looks up the viewport among the page's controls.
        UILayerBase::onInit();
        map_.create(*this);
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
    }

    void onLayerShow(engine::Object* hint, engine::Object*) override
    {
        // Kept in a field because chooseChapter needs it only later, when the chapters have
        // arrived.
        hint_ = engine::intOf(hint);
        // Has to come before the index is read below: in the guide, or with no difficulty chosen,
        // it sets the first story of difficulty 1.
        if (guides_->getNewFlag() || campaign_->onGetOpenScriptDiff() == 0)
            campaign_->visitStory({ .difficulty = 1, .story = 1 });
        // Index 0 means that no story is chosen. The list is asked for first, and onStoriesArrived
        // goes on from there.
        if (campaign_->onGetOpenScriptIndex() == 0)
            campaign_->onRequestDupScriptInfo(campaign_->onGetOpenScriptDiff());
        else
            openStory();
        // The answer comes as ExpItemTimeArrived and starts the bonus countdown.
        players_->onRequestExpLeftTime();
        updatePlayerStrength();
    }

    void openStory()
    {
        // The answer is ChaptersArrived, which leads to chooseChapter.
        campaign_->onRequestDuplicationStatus(campaign_->onGetOpenScriptIndex());
        onSetDupDiffShow();
    }

    void onStoriesArrived()
    {
        DB::StoryVisit visit = campaign_->visitedStory();
        // With a story already chosen, a new list must not move the player to another one.
        if (visit.story != 0)
            return;
        // The loop does not stop at the first match, so the last story with a status wins: for ids
        // 1, 2, 3 with status 1, 1, 0 it is 2. If none has one, the player is told so and sent
        // back.
        for (const DB::DupScriptData& story : campaign_->onGetDupScriptData())
            if (story.status != 0)
                visit.story = static_cast<unsigned char>(story.id);
        if (visit.story == 0) {
            screens().showMovingText(DB::text(Texts::LinkClosed));
            return goBack();
        }
        campaign_->visitStory(visit);
        openStory();
    }

    void onLayerHide() override { map_.keepPlace(); }

    void onSetDupDiffShow()
    {
        const auto row = PlayConfigDataBase::find(campaign_->onGetOpenScriptIndex());
        changeImageById(CopyMain::Banner, row.banner());
        setLabelString(CopyMain::Title, DB::text(row.nameId()));
        setLabelString(CopyMain::Subtitle, DB::text(row.subtitleId()));
        // The map reads the footer's visibility when it fits its view, so this has to be set
        // before GenerateChapterMap runs.
        showCtrlById(CopyMain::Footer, !isActivity());
    }

    bool isActivity() const { return campaign_->onGetOpenScriptDiff() > DB::lastNormalDifficulty; }

    // --- Messages -----------------------------------------------------------------------------------------
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::StoriesArrived:
            onStoriesArrived();
            break;
        case DB::ChaptersArrived:
            chooseChapter();
            break;
        case DB::BattlesArrived:
            // The message carries the chapter id, by which onBattlesArrived tells a late answer
            // from the wanted one.
            onBattlesArrived(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            break;
        case DB::PrizeBoxOpened:
            boxes_.showPrize();
            break;
        case DB::ChallengesBought:
            // Refreshes just the battle that was bought for. The same message ends the lock that
            // offerAttempt put on the battles.
            map_.refresh(campaign_->getBossHomeBuyCount().battleId);
            break;
        case DB::PlayerChanged:
        case DB::StaminaRegained:
            updatePlayerStrength();
            break;
        case DB::ExpItemTimeArrived:
            bonus_.start();
            break;
        }
        return false;
    }

    // Activities show a hint about attempts in place of the stamina, though the bar and its text
    // are filled either way.
    void updatePlayerStrength()
    {
        showCtrlById(CopyMain::Stamina, !isActivity());
        showCtrlById(CopyMain::AttemptsHint, isActivity());
        unsigned stamina = 0, limit = 0;
        players_->getPlayerStrengthInfo(stamina, limit);
        getProgressTimerById(CopyMain::StaminaBar)->setShare(stamina, limit);
        setLabelStringWithFormat(CopyMain::StaminaText, "%d/%d", stamina, limit);
    }

    // --- Chapters -----------------------------------------------------------------------------------------
    int GetTableViewCellsNumber(ControlId) override
    {
        return static_cast<int>(campaign_->GetCurShowChapterList().size());
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        const DB::DuplicationChapterStatus& chapter = campaign_->GetCurShowChapterList()[row];
        cell.setLabelString(CopyMain::ChapterName, DB::text(campaign_->GetChapterNameId(chapter.chapterId)));
        cell.showCtrlById(CopyMain::Chapter, chapter.open);
        cell.showCtrlById(CopyMain::ChapterClosed, !chapter.open);
        // Compares with the chapter on the map, so the list has to be reloaded after the map has
        // changed, as showBattles does.
        cell.showCtrlById(CopyMain::ChapterChosen, chapter.chapterId == map_.chapter());
    }

    // A quick link comes first, then the last fight, then what another screen asked for.
    void chooseChapter()
    {
        // Maps the hint given to onLayerShow to a chapter id: hint 1001 leads to chapter 1006 if
        // that is open, and otherwise to the last chapter that can be entered.
        static const std::map<int, unsigned> chaptersOfHints = { { 1000, 1001 }, { 1001, 1006 },
            { 1002, 1010 }, { 2000, 1011 } };
        const DB::DupQuickLinkStatus& link = campaign_->getDupQuickLinkStatus();
        if (link.on && link.chapterId != 0) {
            campaign_->onSetScriptChangeFlag(true);
            return campaign_->SetCurrentShowChapterID(link.chapterId);
        }
        const unsigned last = campaign_->GetLastCanEnterChapterID();
        // Without such a chapter nothing is chosen, and the page stays without a new map.
        if (last == 0)
            return engine::log(engine::LogLevel::Error, "no chapter can be entered");
        if (const unsigned fought = campaign_->GetCurChallengeBattleInfo().chapterId;
            campaign_->IsChapterOpen(fought))
            return campaign_->SetCurrentShowChapterID(fought);
        const auto hinted = chaptersOfHints.find(hint_);
        const bool isThere = hinted != chaptersOfHints.end() && campaign_->IsChapterOpen(hinted->second);
        campaign_->SetCurrentShowChapterID(isThere ? hinted->second : last);
        campaign_->onSetScriptChangeFlag(false);
    }

    void onBattlesArrived(unsigned chapter)
    {
        // The player may have chosen another chapter while this answer was on its way; it is
        // dropped then.
        if (chapter != campaign_->GetCurrentShowChapterID())
            return;
        // For data asked anew about the chapter on show, the controls are refreshed in place,
        // which keeps the map and its scroll position. Anything else builds the map from the
        // start.
        if (!isAskedAnew() || chapter != map_.chapter())
            return showChapter();
        map_.refresh();
        boxes_.show(chapter);
    }

    // The battles follow a frame later: the map is there at once.
    void showChapter()
    {
        // If the chapter has no map, showBattles is not scheduled either, and the list and stars
        // stay as they were.
        if (map_.GenerateChapterMap(campaign_->GetCurrentShowChapterID()))
            delayToCallFun(0, { this, &DuplicationLayer::showBattles });
    }

    void showBattles()
    {
        // The battles come before the star count, which sums over the placed ones, and before the
        // quick link is reset at the end, since they read it for their mark. A second run for the
        // same map places nothing new, because GenerateBattleCtrls returns when battles are there.
        map_.GenerateBattleCtrls();
        setLabelStringWithFormat(CopyMain::Stars, "%d/%d", map_.stars(), mostStars);
        boxes_.show(map_.chapter());
        getTableViewById(CopyMain::Chapters)->reloadData();
        showTableViewCellAtIndex(CopyMain::Chapters, shownRow(), false);
        // A frame after the reload and the scrolling, as onSetChapterSelected reads the place of a
        // cell in the list.
        delayToCallFun(0, { this, &DuplicationLayer::onSetChapterSelected });
        // A link serves once; left in place, it would win again the next time chooseChapter runs.
        campaign_->setDupQuickLinkStatus({});
    }

    int shownRow() const
    {
        const auto& chapters = campaign_->GetCurShowChapterList();
        const auto shown =
            std::ranges::find(chapters, map_.chapter(), &DB::DuplicationChapterStatus::chapterId);
        // A chapter that is not in the list, or an empty list, gives row 0.
        return shown == chapters.end() ? 0 : static_cast<int>(shown - chapters.begin());
    }

    // A finger points at a chapter that has just opened, until the player goes there.
    void onSetChapterSelected()
    {
        // The old finger goes first in every case, so the early returns below leave none behind.
        removeChildFromLayer(fingerTag);
        const auto& chapters = campaign_->GetCurShowChapterList();
        const auto newest = std::find_if(
            chapters.rbegin(), chapters.rend(), [](const auto& chapter) { return chapter.open; });
        if (!campaign_->onGetOpenNewChapterFlag() || newest == chapters.rend())
            return;
        // The player has got there, so the flag is cleared and the finger does not come back.
        if (newest->chapterId == map_.chapter())
            return campaign_->onSetOpenNewChapterFlag(false);
        // Turns the reverse iterator into a normal index: if the first three of five chapters are
        // open, rend - newest is 3 and the row is 2.
        const auto row = static_cast<int>(chapters.rend() - newest) - 1;
        const KsTableViewCell* cell = getTableViewById(CopyMain::Chapters)->cellAtIndex(row);
        const auto finger = UIManager::loadAnimateWithClientSpriteConfig("NewWizardFinger");
        // The flag stays set here, so a later call tries again.
        if (!cell || !finger)
            return;
        const KsControllBase* button = cell->getControllById(CopyMain::Chapter);
        // The finger is a child of the page and not of the cell, so the button's place goes over
        // stage coordinates into those of the page.
        finger->setPosition(fromStage(button->toStage({})));
        finger->start(true);
        addChildToLayer(finger, fingerZ, fingerTag);
    }

    void onChapterClicked(int row)
    {
        const auto& chapters = campaign_->GetCurShowChapterList();
        // The row may come from a list that has since become shorter, so it is checked against the
        // present one.
        if (row < static_cast<int>(chapters.size()) && chapters[row].open)
            campaign_->SetCurrentShowChapterID(chapters[row].chapterId);
    }

    // --- Buttons ------------------------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case CopyMain::Chapter:
            return onChapterClicked(row);
        case CopyMain::ChapterClosed:
            return screens().showMovingText(DB::text(Texts::ChapterClosed));
        case CopyMain::Battle:
            // The row is the index on the map. A wrong one gives a missing battle, which
            // onBattleClicked ignores.
            return onBattleClicked(map_.battle(row));
        case CopyMain::Box1:
            return openBox(ChapterBoxes::Small);
        case CopyMain::Box2:
            if (hasRoomInBags())
                openBox(ChapterBoxes::Big);
            return;
        case CopyMain::BoxTaken1:
        case CopyMain::BoxTaken2:
            return screens().showMovingText(DB::text(Texts::BoxTaken));
        case CopyMain::BoxPreview1:
            boxes_.onMoveDupBoxAwardsImg(ChapterBoxes::Small);
            return screens().showMovingText(DB::text(Texts::BoxPreview1));
        case CopyMain::BoxPreview2:
            boxes_.onMoveDupBoxAwardsImg(ChapterBoxes::Big);
            return screens().showMovingText(DB::text(Texts::BoxPreview2));
        case CopyMain::BuyStamina:
            return onBuyStrengthBtnClicked();
        case CopyMain::Back:
            return goBack();
        }
    }

    // One after the other: the next answer takes the place of the last.
    void openBox(unsigned char box)
    {
        campaign_->RequestGetChapterPrize(map_.chapter(), box);
        // Both boxes are locked, whichever was asked for, until the prize has arrived.
        lockUntil({ CopyMain::Box1, CopyMain::Box2 }, { DB::PrizeBoxOpened });
    }

    bool onTouchBegin(engine::Point) override
    {
        boxes_.hidePreview();
        return false;
    }

    void goBack()
    {
        // With a page to return to, the base finds the way. Otherwise the difficulty decides: the
        // special one leads to PageCopyBoss, the others to PageScriptCopy.
        if (UIMapInstance::shareInstance()->getLastUI() != NoPage)
            return leavePage();
        leavePage(campaign_->onGetOpenScriptDiff() == DB::specialDifficulty ? PageCopyBoss : PageScriptCopy);
    }

    // --- The way into a battle ----------------------------------------------------------------------------
    void onBattleClicked(DuplicationBattleDataBase battle)
    {
        if (!battle)
            return;
        const int difficulty = campaign_->onGetOpenScriptDiff();
        const bool hasDetails = DuplicationFightDataBase::find(battle.battleId()).showsDetail();
        const bool isOver =
            campaign_->onGetBattleGameData(battle.chapterId(), battle.battleId())->leftNum == 0;
        // With no attempts left, a battle with details is stopped here only at the special
        // difficulty, and one without details only at the elite one. An elite battle with details
        // goes on to its layer, which shows the price of the fight itself.
        if (isOver && difficulty == (hasDetails ? DB::specialDifficulty : DB::eliteDifficulty))
            return offerAttempt(battle);
        if (hasDetails)
            return showDetails(battle);
        if (difficulty == DB::eliteDifficulty && isTooStrong(battle))
            return warn(battle);
        onBattleEnterBtnClick(battle);
    }

    bool isTooStrong(DuplicationBattleDataBase battle) const
    {
        // No warning while either guide flag is set. For a recommended 1000 the limit is 1200: a
        // player with 1100 is warned, one with 1300 is not.
        return !guides_->getNewFlag() && !guides_->getSysFlag()
            && DB::player().getTotalBattleValue() <= battle.battleValue() * easyPower;
    }

    void warn(DuplicationBattleDataBase battle)
    {
        const auto answered = [this, battle](unsigned button) {
            // Only Continue goes into the battle; any other answer leaves the player on the map.
            if (button == BoxContinue)
                onBattleEnterBtnClick(battle);
        };
        screens().ShowFullBagBox({ .content = DB::text(Texts::BattleTooStrong),
            .buttons = BoxOk | BoxCancel | BoxClose | BoxContinue,
            .answered = { this, answered } });
    }

    void showDetails(DuplicationBattleDataBase battle)
    {
        enum { Once = 1, TenTimes = 2 };
        const auto id = static_cast<int>(battle.battleId());
        campaign_->onRequestDupWipeOutCheck(id, Once);
        // The check for ten goes out last, as the layer offers ten sweeps only while the latest
        // check is of that type.
        campaign_->onRequestDupWipeOutCheck(id, TenTimes);
        showLayer("CopyInformation", battle.chapterId(), battle.battleId());
    }

    void offerAttempt(DuplicationBattleDataBase battle)
    {
        const int bought = campaign_->onGetBattleGameData(battle.chapterId(), battle.battleId())->ablepur;
        const unsigned vip = DB::player().getVipLevel();
        if (vipSystemDataBase::find(vip).extraAttempts() > bought) {
            // The price depends on which purchase it is: with 1 bought and 3 allowed, this asks
            // for the price of the second.
            const unsigned price = priceOf(Price::ExtraAttempt, static_cast<unsigned>(bought) + 1);
            // The purchase is requested by fight id, not by battle id.
            const auto fight = static_cast<int>(DuplicationFightDataBase::find(battle.battleId()).fightId());
            return ask(
                DB::text(Texts::ExtraAttemptAsk, price),
                [this, battle, bought, price, fight] {
                    // Another may have come meanwhile, over a line that was cut: the next one costs more. Until the
                    // page knows, its battles are locked.
                    const auto& now = *campaign_->onGetBattleGameData(battle.chapterId(), battle.battleId());
                    if (getControllById(CopyMain::Battle)->isLocked() || now.ablepur != bought
                        || !canPay(price))
                        return;
                    campaign_->RequestGetBuyDupTimes(fight);
                    lockUntil(CopyMain::Battle, { DB::ChallengesBought });
                },
                BoxYes | BoxClose);
        }
        // At the highest level no more purchases can be gained, so the player is only told; below
        // it he is offered the way to the mall.
        if (vip >= DB::highestVipLevel)
            return screens().showMovingText(DB::text(Texts::AttemptsUsedUp));
        ask(
            DB::text(Texts::ExtraAttemptVip), [] { showUI(PageMall, MallTopUps); }, BoxYes | BoxClose);
    }

    void onBattleEnterBtnClick(DuplicationBattleDataBase battle)
    {
        if (!battle)
            return;
        notifyMsg(BattleChosen, this);
        const auto& state = *campaign_->onGetBattleGameData(battle.chapterId(), battle.battleId());
        // An activity battle with 0 left is turned away only if it has no price either; with a
        // needCoin it goes on to enterBattle.
        if (isActivity() && state.leftNum == 0 && state.needCoin == 0)
            return screens().showMovingText(DB::text(Texts::AttemptsUsedUp));
        // Locked only when enterBattle succeeds, since otherwise neither message might come to end
        // the lock.
        if (enterBattle(battle))
            lockUntil(CopyMain::Battle, { DB::FightersArrived, DB::FightRequestTimedOut });
    }

    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    DB::IGuideHander* const guides_ = DB::handler<DB::IGuideHander>();
    ChapterMap map_;
    ChapterBoxes boxes_{ *this };
    BonusCountdown bonus_{ *this, CopyMain::Bonus, CopyMain::BonusTime };
    int hint_ = 0;
};

} // namespace

REGISTER_LAYER("CopyMain", DuplicationLayer)

} // namespace UI
