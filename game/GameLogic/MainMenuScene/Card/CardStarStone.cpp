/*
 * Runs the page on which star stones of lower levels are put into slots and spent on a try for one
 * of the target level. The handler behind stones_ holds the target, the materials and the rates,
 * so the page changes them there and then redraws from it. A tap or hold on a stone queues it,
 * flies its picture to a slot and lets arrive settle it. The request for the making locks the
 * button until one of two messages comes, which starts the joining animation; meanwhile clicks
 * other than Back do nothing, and redraws wait while it plays.
 */
#include "names/CardStarStone.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/ClientSpriteDataBase.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/texts/No.h"
#include "names/texts/Slots.h"
#include "names/texts/Star.h"
#include "names/texts/Stone.h"
#include "names/texts/Stones.h"

#include <algorithm>
#include <cmath>

namespace UI {

using Level = DB::CardEvolutionHandler::Level;
// Targets run from 2 to 7, since a stone of level 1 has nothing below it to be made of. At most
// four levels beneath the target are offered.
constexpr int firstTarget = 2, lastTarget = 7, mostListed = 4;
constexpr float cellWidth = 180, stoneWidth = 146, swipe = 6;
constexpr float holdSeconds = 0.2f, flySeconds = 0.15f, joinSeconds = 0.5f;
constexpr float slotScale = 0.5f, stoneScale = 0.625f;
constexpr float smallChance = 0.3f, fairChance = 0.7f;

constexpr AudioCommonType successSound = 9;
constexpr engine::Color good{ 31, 138, 58 }, fair{ 190, 130, 10 }, poor{ 208, 32, 16 }, none{ 150, 138, 124 };

namespace {

// One star stone is made of several of lower levels, with a chance that grows with them.
class CardStarStoneLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        for (const auto id : CardStarStone::Slot)
            getButtonById(id)->setKeepTime(holdSeconds);
        for (const auto id : CardStarStone::Stone)
            getButtonById(id)->setKeepTime(holdSeconds);
        // The page is drawn without waiting for the list. Stones not yet known come back as null
        // and are left blank, and StarStonesArrived draws them later.
        if (!stones_->isStarStoneListReceived())
            stones_->requestStarStoneList();
        // A handler target below 2 is raised to 2, the lowest row of the list.
        chooseTarget(std::max<int>(firstTarget, stones_->getTargetStarLevel()), false);
    }

    void onUnInstall() override
    {
        // A flight cut off by leaving may never reach arrive, so what is still queued in the
        // handler is cleared with the page.
        stones_->clearDeque();
        UILayerBase::onUnInstall();
    }

    int target() const { return stones_->getTargetStarLevel(); }
    // From the request until the stones have come together.
    bool isMaking() const { return isPlaying_ || isLocked(CardStarStone::Make); }

    // --- The stone to make --------------------------------------------------------------------------------

    int GetTableViewCellsNumber(ControlId) override { return lastTarget - firstTarget + 1; }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        // Row 0 stands for level 2 and row 5 for level 7. The stone may be null, which gives an
        // empty name.
        const DB::StarStone* stone = stones_->getStarStoneByStarLevel(static_cast<Level>(row + firstTarget));
        CardIcon::loadStarStoneIcon(cell.getImageById(CardStarStone::TargetStone), stone, 1);
        cell.setLabelString(
            CardStarStone::TargetName, stone ? DB::text(Texts::StoneSlot, stone->getName()) : "");
    }

    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override
    {
        if (isMaking())
            return showTarget(true);
        // A touch moves the target by one level at most, however long the swipe. From x 100 to 90
        // the way is -10, so level 4 becomes 5; a shift of less than 6 either way lets the list
        // glide back to where it was. The clamp keeps level 7 at 7.
        const float way = touch.now.x - touch.start.x;
        const int step = std::abs(way) < swipe ? 0 : way < 0 ? 1 : -1;
        chooseTarget(std::clamp(target() + step, firstTarget, lastTarget), true);
    }

    void chooseTarget(int level, bool animated)
    {
        // The handler must have the new level before the two calls below, because both read it
        // back through target().
        stones_->setTargetStarLevel(static_cast<Level>(level));
        showTarget(animated);
        reloadUI();
    }

    void showTarget(bool animated)
    {
        engine::TableView& list = getTableViewById(CardStarStone::Targets)->list();
        // One cell is 180 wide, so target 4 stands two cells along and gives an offset of -360.
        const engine::Point offset{ -cellWidth * static_cast<float>(target() - firstTarget),
            list.offset().y };
        // Scrolling left over from the finger is ended first, or it would work against the glide.
        list.stopScrolling();
        list.glideTo(offset, animated ? holdSeconds : 0);
    }

    void reloadUI()
    {
        showCtrlById(CardStarStone::LeftArrow, target() > firstTarget);
        showCtrlById(CardStarStone::RightArrow, target() < lastTarget);
        onPaintColorPoint();
        updateMaterials();
    }

    void onPaintColorPoint()
    {
        // Dot 0 belongs to level 2, as row 0 of the list does.
        for (int i = 0; i < static_cast<int>(std::size(CardStarStone::Dot)); ++i)
            getImageById(CardStarStone::Dot[i])
                ->changeImageSprite(ClientSpriteDataBase::find(
                    i == target() - firstTarget ? "SlideInstructionDot2" : "SlideInstructionDot1")
                                        .picture());
    }

    // --- The materials ------------------------------------------------------------------------------------

    void updateMaterials()
    {
        for (int level = 1; level <= static_cast<int>(std::size(CardStarStone::Stone)); ++level)
            showAvailable(level);
        for (int slot = 0; slot < DB::CardEvolutionHandler::slotCount; ++slot)
            showSlot(slot);
        updateSuccessRate();
        showPrice(*this, CardStarStone::Price, price());
        checkSyntheticButtonEnable();
    }

    unsigned price() const { return priceOf(Price::StarStone, static_cast<unsigned>(target())); }

    void checkSyntheticButtonEnable()
    {
        // Outside the animation WhyNot is visible exactly when Make is disabled, so the player can
        // ask for the reason. During the animation Make is off and WhyNot is hidden as well.
        const bool canMake = hasMaterial() && hasGold(price()) && !isPlaying_;
        enableCtrlById(CardStarStone::Make, canMake);
        showCtrlById(CardStarStone::WhyNot, !canMake && !isPlaying_);
    }

    bool hasMaterial() const { return stones_->getTotalMaterialWeight(true) > 0; }

    static std::string percentOf(float rate)
    {
        // A rate of 0.25 gives 25 and takes the text for whole numbers; 0.125 gives 12.5 and takes
        // the exact one.
        const float percent = rate * 100;
        return DB::text(percent == std::floor(percent) ? Texts::StoneOffer : Texts::StoneOfferExact, percent);
    }

    // The next lower levels stand in the middle.
    void showAvailable(int level)
    {
        // For target 7 the first level is 3 and four are listed, 3 to 6. For target 3 the first is
        // held at 1 and only levels 1 and 2 are listed.
        const int index = level - 1, first = std::max(1, target() - mostListed), count = target() - first;
        const bool isListed = level >= first && level < target();
        KsControllBase* button = getControllById(CardStarStone::Stone[index]);
        // Visibility is set before the return below, so that buttons of levels no longer listed
        // disappear when the target changes.
        button->setCtrlIsVisible(isListed);
        const DB::StarStone* stone = stones_->getStarStoneByStarLevel(static_cast<Level>(level));
        if (!isListed || !stone)
            return;
        // Centres the row whatever its length. Four stones get -1.5, -0.5, 0.5 and 1.5, which put
        // them 219 and 73 to either side of the middle; a single stone gets 0.
        const float fromMiddle = static_cast<float>(level - first) - static_cast<float>(count - 1) / 2;
        button->setPosition({ Base::getWinMiddle().x + stoneWidth * fromMiddle, button->position().y });
        const unsigned available = stones_->getAvailableStoneCount(static_cast<Level>(level));
        KsImageControll* icon = getImageById(CardStarStone::StoneIcon[index]);
        CardIcon::loadStarStoneIcon(icon, stone, 1);
        icon->setScale(stoneScale);
        // A stone that has run out is only dimmed. Its button still works, since touching it leads
        // to the question in askForCampaign.
        icon->setOpacity(available ? 255 : 120);
        const bool isWanted = stones_->getSuccessRate(false) < fairChance;
        (available ? showPulsing : showPulsingSlowly)(getControllById(CardStarStone::Add[index]), isWanted);
        setLabelString(CardStarStone::StoneName[index], stone->getName());
        setLabelString(CardStarStone::StoneCount[index], "X" + base::numberSpecialShow(available));
        getLabelById(CardStarStone::StoneCount[index])->setColor(available ? good : none);
        setLabelString(CardStarStone::StoneOffer[index],
            percentOf(stones_->getStarStoneOfferSuccessRate(static_cast<Level>(level))));
    }

    void showSlot(int slot)
    {
        const DB::StarStone* stone = stones_->getMaterialStoneByIndex(static_cast<unsigned char>(slot));
        // A slot counts as empty both without a stone and with a count of 0. Its button is then
        // disabled, so there is nothing to remove by touch.
        const bool isFilled = stone && stone->count > 0;
        KsImageControll* icon = getImageById(CardStarStone::SlotStone[slot]);
        icon->setCtrlIsVisible(isFilled);
        showCtrlById(CardStarStone::SlotMark[slot], isFilled);
        setLabelString(CardStarStone::SlotCount[slot], isFilled ? "X" + std::to_string(stone->count) : "");
        enableCtrlById(CardStarStone::Slot[slot], isFilled);
        if (!isFilled)
            return;
        CardIcon::loadStarStoneIcon(icon, stone, 1);
        icon->setScale(stoneScale);
    }

    void updateSuccessRate()
    {
        const float rate = stones_->getSuccessRate(false);
        setLabelString(CardStarStone::Rate, percentOf(rate));
        // The limits belong to the better colour: exactly 0.3 is already fair and exactly 0.7 is
        // good.
        getLabelById(CardStarStone::Rate)
            ->setColor(rate < smallChance ? poor
                    : rate < fairChance   ? fair
                                          : good);
        showPulsing(getControllById(CardStarStone::AddHint), rate < fairChance);
        // The hint goes only when the chance is full. At 0.8 it stands still, because pulsing ends
        // at 0.7, but it remains visible.
        showCtrlById(CardStarStone::AddHint, rate < 1);
    }

    // A long hold moves more at once.
    static int getNumberDeltaByTimes(int times)
    {
        // Repeats 1 to 5 move one stone each, 6 to 10 five, 11 to 15 ten, 16 to 20 twenty, and
        // later ones forty.
        return times < 6 ? 1 : times < 11 ? 5 : times < 16 ? 10 : times < 21 ? 20 : 40;
    }

    // What is added flies to its slot first.
    bool onClickAvailableStarStone(int level, int count)
    {
        const auto stone = static_cast<Level>(level);
        if (stones_->getAvailableStoneCount(stone) == 0) {
            askForCampaign();
            return false;
        }
        // A result of 0 or less means that nothing was added, which is told to the player as full
        // slots.
        if (stones_->alterMaterialCount(stone, count) <= 0) {
            screens().showMovingText(DB::text(Texts::SlotsFull));
            return false;
        }
        // This has to follow alterMaterialCount, because the flight asks the handler for the slot
        // of this level.
        runAddMaterialAction(stone);
        updateMaterials();
        return true;
    }

    // Goes through stage coordinates, since the controls may have other parents while the flying
    // pictures are children of the layer itself.
    engine::Point placeOf(ControlId id) const { return fromStage(getControllById(id)->toStage({})); }

    // A picture of the stone over the page; null without one.
    engine::RefPtr<Kestrin::KSSprite> addStone(Level level, engine::Point place)
    {
        constexpr int front = 100;
        const TablePicture icon = stones_->getStarStoneByStarLevel(level)->getResData().icon();
        const auto sprite = UIManager::loadSpriteWithSpriteId(icon.path(), icon.index);
        if (sprite) {
            sprite->setPosition(place);
            addChildToLayer(sprite, front);
        }
        return sprite;
    }

    void runAddMaterialAction(Level level)
    {
        const auto stone = addStone(level, placeOf(CardStarStone::StoneIcon[level - 1]));
        // With no picture there is no flight to call arrive at its end, so it is called at once;
        // otherwise the queued material would never be moved on.
        if (!stone)
            return arrive();
        stone->setScale(slotScale);
        // The picture removes itself last, because the sequence runs on it and arrive must be
        // called before it goes.
        stone->run(engine::sequence(
            { engine::moveTo(
                  flySeconds, placeOf(CardStarStone::SlotStone[stones_->getMaterialIndexByStarLevel(level)])),
                engine::call(this, &CardStarStoneLayer::arrive), engine::removeSelf() }));
    }

    void arrive()
    {
        // Takes the front of the queue without asking which stone landed. Flights all last 0.15
        // seconds, so they end in the order in which they began.
        stones_->popFrontToMaterial();
        updateMaterials();
    }

    void onClickRemoveMaterial(int slot, int count)
    {
        const DB::StarStone* stone = stones_->getMaterialStoneByIndex(static_cast<unsigned char>(slot));
        const Level level = stone ? stone->getResData().level() : 0;
        if (!stone || !stones_->isAbleToRemoveMaterial(level))
            return;
        // Adding and removing share one handler call; the sign decides, so a hold that moves 5
        // passes -5 here.
        stones_->alterMaterialCount(level, -count);
        updateMaterials();
    }

    // The lowest stones first, until the chance is full.
    void fillSlots()
    {
        // Asked before the loop, so that a full chance is told as full slots and not as used up
        // stones.
        if (stones_->getSuccessRate(true) >= 1)
            return screens().showMovingText(DB::text(Texts::SlotsFull));
        const int first = std::max(1, target() - mostListed);
        bool hasAny = false;
        // The rate is asked again before each level, since the stones just added have raised it.
        // The loop ends as soon as it reaches 1, leaving higher levels untouched.
        for (int level = first; level < target() && stones_->getSuccessRate(true) < 1; ++level)
            if (const unsigned available = stones_->getAvailableStoneCount(static_cast<Level>(level))) {
                // Set even if the call below adds nothing, because that call then shows its own
                // text and the one about used up stones would contradict it.
                hasAny = true;
                onClickAvailableStarStone(level, static_cast<int>(available));
            }
        if (!hasAny)
            screens().showMovingText(DB::text(Texts::StonesUsedUp));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    bool onButtonTouchBegin(ControlId, const char*, int) override
    {
        // Each touch begins as a possible tap. Without this reset, one hold would make the page
        // ignore the taps on stones that follow it.
        isHeld_ = false;
        return true;
    }

    void onButtonKepped(ControlId id, const char*, int times, int) override
    {
        isHeld_ = true;
        if (!isMaking())
            touchStone(id, getNumberDeltaByTimes(times));
    }

    void touchStone(ControlId id, int count)
    {
        // A hold goes on repeating while the question is open, and without this test each repeat
        // on a used up stone would ask again.
        if (isAsking_)
            return;
        // Levels begin at 1 and the index at 0, hence the added one. A negative index means that
        // the button is not in that row.
        if (const int stone = indexOf(CardStarStone::Stone, id); stone >= 0)
            onClickAvailableStarStone(stone + 1, count);
        if (const int slot = indexOf(CardStarStone::Slot, id); slot >= 0)
            onClickRemoveMaterial(slot, count);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        // Tested before isMaking, so the player can leave even while the answer is awaited or the
        // animation plays.
        if (id == CardStarStone::Back)
            return leavePage();
        if (isMaking())
            return;
        switch (id) {
        case CardStarStone::LeftArrow:
            return chooseTarget(std::max(target() - 1, firstTarget), true);
        case CardStarStone::RightArrow:
            return chooseTarget(std::min(target() + 1, lastTarget), true);
        case CardStarStone::Fill:
            return fillSlots();
        case CardStarStone::Make:
            if (!canPay(price()))
                return;
            // From the lock on, isMaking is true, so materials and target cannot be changed by
            // touch between the request and its answer. Either message ends the wait.
            stones_->requestSyntheticStarStone(false);
            return lockUntil(CardStarStone::Make, { DB::StarStoneMade, DB::StarStoneFailed });
        case CardStarStone::WhyNot:
            // Lack of stones is given as the reason only when the price can be paid.
            if (canPay(price()))
                screens().showMovingText(DB::text(Texts::StarStoneShort));
            return;
        }
        // Only buttons not handled above get here, which are the stones and slots. After a hold
        // the stones have already been moved, so its end adds none.
        if (!isHeld_)
            touchStone(id, 1);
    }

    void askForCampaign()
    {
        // Stays set until the box is answered, and goForStones clears it first, whatever the
        // answer was.
        isAsking_ = true;
        screens().ShowMessageBox({ .content = DB::text(Texts::NoStarStones),
            .buttons = BoxGotoDungeon,
            .answered = { this, &CardStarStoneLayer::goForStones } });
    }

    void goForStones(unsigned button)
    {
        constexpr int stonesHint = 2000;
        isAsking_ = false;
        if (button == BoxOk)
            return showUI(PageMall, MallTopUps);
        if (button == BoxContinue || button == BoxGotoDungeon)
            showMaterialBattles(stonesHint);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::StarStonesArrived:
        case DB::CardEvolved: // with one of them
        case DB::FastBuyDone:
        case DB::PlayerChanged: // there may be gold now
            // A redraw now would disturb the icons in mid-flight. It is not lost, since
            // onSyntheticActionOver reloads everything at the end.
            if (isPlaying_)
                break;
            getTableViewById(CardStarStone::Targets)->refreshVisibleCell();
            reloadUI();
            break;
        case DB::StarStoneMade:
        case DB::StarStoneFailed:
            isForOthers() ? reloadUI() : runSyntheticAction(msg->id == DB::StarStoneMade);
            break;
        }
        return false;
    }

    // --- The making is played -----------------------------------------------------------------------------

    void runSyntheticAction(bool succeeded)
    {
        isPlaying_ = true;
        enableCtrlById(CardStarStone::Make, false);
        // Kept in a field because the end of the animation is called later and without an
        // argument.
        succeeded_ = succeeded;
        if (succeeded)
            AudioVarnInstance::shareInstance()->playCommonMusic(successSound);
        const engine::Point goal = getControllById(CardStarStone::Targets)->toStage({});
        for (int slot = 0; slot < DB::CardEvolutionHandler::slotCount; ++slot) {
            KsImageControll* icon = getImageById(CardStarStone::SlotStone[slot]);
            setLabelString(CardStarStone::SlotCount[slot], "");
            showCtrlById(CardStarStone::SlotMark[slot], false);
            const engine::Point home = icon->position();
            icon->setImageLight(true, 0, 10);
            // The goal is in stage coordinates and each icon moves within its own parent, so it is
            // converted for each. The icon is put back home while hidden, but its scale stays 0
            // until showSlot sets it for a filled slot.
            icon->run(engine::sequence(
                { engine::together({ engine::moveTo(joinSeconds, icon->parent()->fromStage(goal)),
                      engine::scaleTo(joinSeconds, 0) }),
                    engine::hide(), engine::place(home) }));
        }
        delayToCallFun(joinSeconds, { this, &CardStarStoneLayer::onSyntheticActionOver });
    }

    void onSyntheticActionOver()
    {
        constexpr engine::Point rise{ 0, 60 };
        // Must be cleared before reloadUI, which would otherwise leave Make disabled and WhyNot
        // hidden.
        isPlaying_ = false;
        getTableViewById(CardStarStone::Targets)->refreshVisibleCell();
        reloadUI();
        KsControllBase* caption =
            getControllById(succeeded_ ? CardStarStone::Succeeded : CardStarStone::Failed);
        const engine::Point home = caption->position();
        caption->stopCtrlAllActions();
        // The fade of the caption's last showing left it transparent, so it would stay unseen
        // without this.
        caption->setOpacity(255);
        // The caption stands for 0.6 seconds, then rises by 60 while it fades for one second, and
        // goes back home hidden, ready for the next try.
        caption->run(engine::sequence({ engine::show(), engine::delay(0.6f),
            engine::together({ engine::moveBy(1, rise), engine::fadeOut(1) }), engine::hide(),
            engine::place(home) }));
        if (succeeded_)
            onSyntheticSuccessTargetAction();
    }

    // The new stone sinks, then shoots up.
    void onSyntheticSuccessTargetAction()
    {
        constexpr int precious = 3;
        const engine::Point place = placeOf(CardStarStone::Targets);
        playEffect(*this, "StarStoneComposeEffect", place);
        if (const auto stone = addStone(static_cast<Level>(target()), place))
            stone->run(engine::sequence({ engine::moveBy(0.3f, { 0, -80 }), engine::moveBy(0.7f, { 0, 400 }),
                engine::removeSelf() }));
        // Targets 4 to 7 get a screen of their own on top of the effect; 2 and 3 do not.
        if (target() > precious)
            screens().showCOStarStoneLayer(
                stones_->getTargetStarStone()->getId(), static_cast<unsigned short>(target()));
    }

    DB::CardEvolutionHandler* stones_ = DB::handler<DB::CardEvolutionHandler>();
    bool isHeld_ = false; // the touch was a hold, so its end is no tap
    bool isAsking_ = false, isPlaying_ = false, succeeded_ = false;
};

} // namespace

REGISTER_LAYER("CardStarStone", CardStarStoneLayer)

} // namespace UI
