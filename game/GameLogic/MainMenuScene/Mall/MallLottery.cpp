#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTab.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/NetManager/NetEvents.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/Mall.h"
#include "names/texts/Free.h"
#include "names/texts/Hint.h"
#include "names/texts/Lottery.h"
#include "names/texts/Play.h"
#include "names/texts/Playing.h"

#include <array>
#include <deque>
#include <optional>

namespace UI {

constexpr unsigned lotteryPage = 1, lotteryRankActivity = 10, noticeOfLottery = 3;
constexpr int cells = 12, fullExp = 100;
constexpr float fastSeconds = 2, iconScale = 0.4f, markScale = 0.7f;
constexpr AudioCommonType tagSound = 10, stepSound = 14, stopSound = 15, dealSound = 62, trainSound = 66;

// What the cells hold besides prizes, as the server numbers it.
enum Mark : unsigned {
    Doubles = 901,
    FreeDraws,
    HalfPrice,
    Train,
    Surprise,
    FirstLottery,
    LastLottery = 909,
    SurePrize,
    HalfPriceCard,
    HalfPriceEquip,
    DoubleCard,
    DoubleEquip,
    LeastGold,
    MostGold = 918,
};

static const char* pictureOf(unsigned mark)
{
    constexpr const char* pictures[] = { "MallLotteryIconX2", "MallLotteryIconFree", "MallLotteryIconBanJia",
        "MallLotteryIconTrain", "MallLotteryIconRandom", "MallLotteryIconKaiXin", "MallLotteryIconXiuXian",
        "MallLotteryIconYuLe", "MallLotteryIconXingYun", "MallLotteryIconBiZhong",
        "MallLotteryIconCardBanJia", "MallLotteryIconEquipBanJia", "MallLotteryIconCardX2",
        "MallLotteryIconEquipX2", "MallLotteryIconGold1", "MallLotteryIconGold2", "MallLotteryIconGold3",
        "MallLotteryIconGold4" };
    return mark >= Doubles && mark <= MostGold ? pictures[mark - Doubles] : pictures[Surprise - Doubles];
}

// The ring of cells, clockwise from the upper left corner.
static engine::Point wayTo(int cell)
{
    constexpr float step = 112;
    constexpr int side = 3;
    const int along = cell % side;
    switch (cell / side) {
    case 0:
        return { step * along, 0 };
    case 1:
        return { step * side, -step * along };
    case 2:
        return { step * (side - along), -step * side };
    default:
        return { 0, -step * (side - along) };
    }
}

namespace {

// Boards of twelve prizes. A light runs around the ring and stops where the server says. Some cells hold no
// prize but something for the next draws.
class LotteryTab : public MallTab {
public:
    explicit LotteryTab(MallPage& page)
        : MallTab(page,
            { .list = Mall::Boards,
                .good = Mall::Board,
                .banner = "MallLottery",
                .notice = { Mall::LotteryNotice, Mall::LotteryNoticeIcon, Mall::LotteryNoticeText,
                    Mall::LotteryNoticePeriod, Mall::LotteryNoticeMore, noticeOfLottery },
                .ranking = { Mall::LotteryRanking, Mall::LotteryRankingPeriod, Mall::LotteryRankingMore,
                    Mall::LotteryPrize,
                    { .icon = Mall::LotteryPrizeIcon,
                        .name = Mall::LotteryPrizeName,
                        .count = Mall::LotteryPrizeCount },
                    Mall::LotteryTake, Mall::LotteryTakeText, lotteryPage, lotteryRankActivity } })
    {
    }

private:
    void request() override
    {
        board_ = highlightPos_ = 0;
        mall_->requestUserLotteryList();
    }

    void leave() override { leaveBoard(); }

    // --- Boards -------------------------------------------------------------------------------------------

    int goods() const override { return static_cast<int>(mall_->getLotteryList().size()); }
    const DB::MallLotteryOneInfo& lottery() const { return mall_->getLotteryList()[board_]; }
    // The row of the board in use; null when it was never in view.
    KsTableViewCell* board() const
    {
        return page_.getTableViewById(Mall::Boards)->cellAtIndex(rowOf(board_));
    }

    static unsigned countOf(const DB::MallLotteryOneInfo& lottery, unsigned mark)
    {
        const auto found = std::ranges::find(lottery.specialItems, mark, &DB::Thing::id);
        return found != lottery.specialItems.end() ? found->count : 0;
    }

    engine::Point spot(int cell) const { return *corner_ + wayTo(cell); }

    void fillGood(KsTableViewCell& row, int index) override
    {
        const DB::MallLotteryOneInfo& lottery = mall_->getLotteryList()[index];
        const bool isSure = countOf(lottery, SurePrize) > 0;
        if (!corner_)
            corner_ = row.getControllById(Mall::Cell[0])->position();
        IconParts::setPicture(
            row.getImageById(Mall::BigPicture), "MallLotteryBigCell" + std::to_string(index + 1));
        for (int cell = 0; cell < cells; ++cell) {
            row.getControllById(Mall::Cell[cell])->setPosition(spot(cell));
            IconParts::setPicture(
                row.getImageById(Mall::Cell[cell]), "MallLotterySmallCell" + std::to_string(index + 1));
            const DB::Thing& prize = lottery.cells[cell];
            showPrize(row, { Mall::CellIcon[cell], Mall::CellName[cell], Mall::CellTag[cell] },
                isSure ? mall_->getBiZhongAwardItem() : prize);
        }
        row.getControllById(Mall::Light)->setPosition(spot(index == board_ ? highlightPos_ : 0));
        UpdateLotteryExp(row, lottery.exp, false);
        UpdateLotterySpecialItemCountShow(row, index);
        if (index == board_)
            showWon(row);
    }

    struct PrizeControls {
        Id<KsImageControll> icon;
        ControlId name;
        Id<KsImageControll> tag;
    };
    static void showPrize(const ControlAccess& place, const PrizeControls& ids, const DB::Thing& prize)
    {
        if (prize.kind == DB::ThingKind::LotteryMark) {
            KsImageControll* icon = place.getImageById(ids.icon);
            loadThingIcon(prize, icon, iconScale); // takes away what it had
            IconParts::setPicture(icon, pictureOf(prize.id), markScale);
            place.showCtrlById({ ids.name, ids.tag }, false);
            return;
        }
        place.getControllById(ids.icon)->setScale(1);
        showThing(place, { .icon = ids.icon, .name = ids.name, .mark = ids.tag }, prize, iconScale);
    }

    static void UpdateLotteryExp(KsTableViewCell& row, int exp, bool grows)
    {
        constexpr float fillSeconds = 0.1f, blinkSeconds = 0.5f;
        KsProgressTimer* bar = row.getProgressTimerById(Mall::LotteryExp);
        if (grows)
            bar->run(engine::blink(blinkSeconds, 5));
        bar->runProgressAction(engine::progressFromTo(fillSeconds, 0, static_cast<float>(exp)));
        row.setLabelStringWithFormat(Mall::LotteryExpText, "%d / %d", exp, fullExp);
    }

    static unsigned playCostOf(const DB::MallLotteryOneInfo& lottery)
    {
        return countOf(lottery, FreeDraws) > 0 ? 0
            : countOf(lottery, HalfPrice) > 0  ? lottery.playCost / 2u
                                               : lottery.playCost;
    }

    // What the next draw has going for it; the last one that applies is shown.
    static const char* tagOf(const DB::MallLotteryOneInfo& lottery)
    {
        constexpr const char* doubled[] = { nullptr, "MallLotteryTagX2", "MallLotteryTagX4",
            "MallLotteryTagX8" };
        if (countOf(lottery, SurePrize) > 0)
            return "MallLotteryTagBiZhong";
        if (countOf(lottery, FreeDraws) > 0)
            return "MallLotteryTagFree";
        if (countOf(lottery, HalfPrice) > 0)
            return "MallLotteryTagBanJia";
        return doubled[std::min<std::size_t>(countOf(lottery, Doubles), std::size(doubled) - 1)];
    }

    void UpdateLotterySpecialItemCountShow(KsTableViewCell& row, int index) const
    {
        const DB::MallLotteryOneInfo& lottery = mall_->getLotteryList()[index];
        const unsigned free = countOf(lottery, FreeDraws);
        const char* tag = tagOf(lottery);
        row.showCtrlById(
            Mall::LotteryTag, tag && IconParts::setPicture(row.getImageById(Mall::LotteryTag), tag));
        row.getSubScriptById(Mall::FreeDraws)->setInt(static_cast<int>(free));
        showPrice(row, Mall::PlayCost, playCostOf(lottery));
        showPrice(row, Mall::RefreshCost, lottery.refreshCost);
        row.showCtrlById({ Mall::PlayCoin, Mall::PlayCost }, free == 0);
    }

    // The tag comes down on the board.
    void showTag(const char* key)
    {
        constexpr float from = 6, seconds = 0.3f;
        KsTableViewCell* row = board();
        if (!row || !IconParts::setPicture(row->getImageById(Mall::LotteryTag), key))
            return;
        KsControllBase* tag = row->getControllById(Mall::LotteryTag);
        tag->setScale(from);
        tag->run(engine::exponentialIn(engine::scaleTo(seconds, 1)));
        play(tagSound);
    }

    static void play(AudioCommonType sound) { AudioVarnInstance::shareInstance()->playCommonMusic(sound); }

    // --- One board alone ----------------------------------------------------------------------------------

    void enterBoard(int index)
    {
        board_ = index;
        isAlone_ = true;
        ShowStartLotteryLayer(true);
        LayerBase::hideLayer("BottomMenu");
        AdjustLotteryOffset();
    }

    void leaveBoard()
    {
        if (!std::exchange(isAlone_, false))
            return;
        turning_.stop();
        won_.clear();
        flights_.clear();
        onSetLotteryBackAndMallBack(false);
        ShowStartLotteryLayer(false);
        showBarOfPage();
        refresh();
    }

    void ShowStartLotteryLayer(bool alone)
    {
        page_.showCtrlById(Mall::Header, !alone);
        page_.showCtrlById({ Mall::LotteryGround, Mall::BoardBack }, alone);
        page_.getTabListById(Mall::Tabs)->enableAllTab(!alone);
        page_.getTableViewById(Mall::Boards)->list().setTouchScrolls(!alone);
    }

    void AdjustLotteryOffset() { page_.showTableViewCellAtIndex(Mall::Boards, rowOf(board_), false); }

    // While a draw or a refresh is on its way there is no way back.
    void onSetLotteryBackAndMallBack(bool busy)
    {
        isBusy_ = busy;
        page_.enableCtrlById({ Mall::Back, Mall::BoardBack }, !busy);
        KsTableViewCell* row = board();
        if (!row)
            return;
        row->enableCtrlById({ Mall::Refresh, Mall::Play }, !busy);
        row->setLabelString(Mall::Play, DB::text(busy ? Texts::Playing : Texts::Play));
    }

    // --- A draw -------------------------------------------------------------------------------------------

    void clickGood(ControlId id, int index) override
    {
        if (id == Mall::Play)
            draw(index);
        if (id == Mall::Refresh && !isBusy_)
            refreshBoard(index);
    }

    void draw(int index)
    {
        if (isBusy_) { // a second press: enough of it
            skipFlag_ = true;
            return;
        }
        if (!hasRoomInBags() || !canPay(playCostOf(mall_->getLotteryList()[index])))
            return;
        enterBoard(index);
        onSetLotteryBackAndMallBack(true);
        skipFlag_ = false;
        sureShown_ = countOf(lottery(), SurePrize) > 0;
        board()->enableCtrlById(Mall::Play, true);
        mall_->requestPlayLottery(static_cast<unsigned char>(index + 1));
    }

    struct Turn {
        int targetCell = 0, spinSteps = 0, stepCount = 0;
        float stepUnit = 0, spinTime = 0, stepClock = 0;
    };

    void onDrawn()
    {
        const DB::MallLotteryInfo& drawn = mall_->getLotteryCell();
        if (!isBusy_ || drawn.index < 1 || drawn.index > cells)
            return onSetLotteryBackAndMallBack(false);
        constexpr int fewest = 5;
        turn_ = { .targetCell = drawn.index - 1 };
        turn_.spinSteps = turn_.targetCell - highlightPos_ + cells;
        if (turn_.spinSteps <= fewest)
            turn_.spinSteps += cells;
        turn_.stepUnit = 2.f / static_cast<float>(turn_.spinSteps * (turn_.spinSteps + 1));
        turning_.everyFrame({ &page_, [this](float seconds) { turn(seconds); } });
    }

    // Fast at first; then each step takes longer than the one before, until the light is where it has to be.
    void turn(float seconds)
    {
        turn_.spinTime += seconds;
        if (turn_.spinTime < fastSeconds && !skipFlag_)
            return moveLight();
        if (turn_.stepCount == 0)
            board()->enableCtrlById(Mall::Play, false);
        if (highlightPos_ == turn_.targetCell && turn_.stepCount >= turn_.spinSteps) {
            turning_.stop();
            play(stopSound);
            return ShowLotteryEnd();
        }
        turn_.stepClock += seconds;
        if (turn_.stepClock < static_cast<float>(turn_.stepCount) * turn_.stepUnit)
            return;
        turn_.stepClock = 0;
        ++turn_.stepCount;
        moveLight();
    }

    void moveLight()
    {
        highlightPos_ = (highlightPos_ + 1) % cells;
        board()->getControllById(Mall::Light)->setPosition(spot(highlightPos_));
        play(stepSound);
    }

    // --- What came of it ----------------------------------------------------------------------------------

    void ShowLotteryEnd()
    {
        const DB::MallLotteryInfo& drawn = mall_->getLotteryCell();
        const int exp = lottery().exp + drawn.exp;
        mall_->SetLotteryExp(static_cast<unsigned char>(board_), static_cast<unsigned char>(exp));
        riseNumber(Base::format("+%d", drawn.exp));
        UpdateLotteryExp(*board(), exp, true);
        onSetLotteryBackAndMallBack(false);
        if (drawn.kind == DB::ThingKind::LotteryMark)
            followMark(drawn.id);
        else
            ShowCardFly(sureShown_ ? mall_->getBiZhongAwardItem() : drawn,
                std::max(1, 2 * mall_->getSpecialItenCard().doubleItemCount));
        refresh();
        if (flights_.empty())
            CalculateLotteryExp();
    }

    void followMark(unsigned mark)
    {
        const DB::MallWonItem& won = mall_->getSpecialItenCard();
        if (mark >= FirstLottery && mark <= LastLottery)
            return mark - FirstLottery == static_cast<unsigned>(board_) ? showTag("MallLotteryTagFree")
                                                                        : offerNext();
        if (mark >= LeastGold && mark <= MostGold) {
            constexpr const char* amounts[] = { "+100", "+1000", "+1W", "+10W" };
            constexpr float rain = 1;
            auto& middle = *board()->getControllById(Mall::BigPicture);
            if (auto* gold = playClientSprite(middle, "GoldDropSprite", {}, 1, goldTag))
                gold->run(engine::sequence({ engine::delay(rain), engine::removeSelf() }));
            return riseNumber(amounts[mark - LeastGold]);
        }
        switch (mark) {
        case FreeDraws:
            return showTag("MallLotteryTagFree");
        case HalfPrice:
            return showTag("MallLotteryTagBanJia");
        case Train:
            return runTrain();
        case Surprise:
            if (won.kind != DB::ThingKind::LotteryMark)
                return ShowCardFly(won, 1);
            return won.id != Surprise ? followMark(won.id) : void();
        case SurePrize:
            return showTag("MallLotteryTagBiZhong");
        case HalfPriceCard:
        case HalfPriceEquip:
            showTag("MallLotteryTagBanJia");
            [[fallthrough]];
        case DoubleCard:
        case DoubleEquip:
            return ShowCardFly(won, 1);
        }
    }

    // A number rises from the middle of the board.
    void riseNumber(const std::string& number)
    {
        constexpr float seconds = 0.6f;
        constexpr engine::Point way{ 0, 60 };
        KsControllBase* label = board()->getControllById(Mall::Gained);
        board()->setLabelString(Mall::Gained, number);
        label->setVisible(true);
        label->run(engine::sequence({ engine::scaleTo(0, 2),
            engine::together({ engine::moveBy(seconds, way), engine::scaleTo(seconds, 1) }),
            engine::moveBy(0, engine::Point{} - way), engine::hide() }));
    }

    // The train wins the next two cards or pieces of equipment on its way around.
    void runTrain()
    {
        constexpr float halfStep = 0.5f;
        constexpr int wins = 2;
        KsControllBase* train = board()->getControllById(Mall::TrainMark);
        std::vector<engine::RefPtr<engine::Action>> way = { engine::place(spot(highlightPos_)),
            engine::show() };
        int won = 0, last = highlightPos_;
        for (int step = 1; step <= cells && won < wins; ++step) {
            const int cell = (highlightPos_ + step) % cells;
            const DB::MallLotteryInfo prize = lottery().cells[cell];
            const bool isWon = prize.kind == DB::ThingKind::Card || prize.kind == DB::ThingKind::Equip;
            won += isWon;
            way.push_back(engine::rotateTo(0, static_cast<float>(last / 3 * 90)));
            way.push_back(engine::moveTo(halfStep, spot(cell)));
            way.push_back(engine::call(&page_, [this, prize, isWon] {
                play(trainSound);
                if (isWon)
                    ShowCardFly(prize, 1);
            }));
            last = cell;
        }
        way.push_back(engine::hide());
        way.push_back(engine::call(&page_, [this] { onSetLotteryBackAndMallBack(false); }));
        onSetLotteryBackAndMallBack(true);
        train->run(engine::sequence(way));
    }

    // --- Prizes fly to the row of what was won ------------------------------------------------------------

    void ShowCardFly(const DB::Thing& prize, int times)
    {
        constexpr float blinkSeconds = 1;
        const bool isFlying = !flights_.empty();
        board()->getControllById(Mall::Light)->run(engine::blink(blinkSeconds, 4));
        flights_.insert(flights_.end(), static_cast<std::size_t>(times), prize);
        if (!isFlying)
            onLotteryShowRecordCard();
    }

    void onLotteryShowRecordCard()
    {
        constexpr float seconds = 0.6f, turns = 360 * 2;
        KsTableViewCell* row = board();
        if (flights_.empty() || !row)
            return;
        won_.push_front(flights_.front());
        won_.resize(std::min(won_.size(), std::size(Mall::Won)));
        showWon(*row);
        KsControllBase* icon = row->getControllById(Mall::Won[0]);
        const engine::Point place = icon->position();
        icon->setPosition(spot(highlightPos_));
        icon->run(engine::sequence(
            { engine::together({ engine::moveTo(seconds, place), engine::rotateBy(seconds, turns) }),
                engine::call(&page_, [this] {
                    if (flights_.empty()) // he left meanwhile
                        return;
                    flights_.pop_front();
                    if (flights_.empty())
                        CalculateLotteryExp();
                    onLotteryShowRecordCard();
                }) }));
    }

    void showWon(KsTableViewCell& row) const
    {
        showThings(row, { .icon = Mall::Won }, { won_.begin(), won_.end() }, iconScale);
    }

    // --- Experience opens the next board ------------------------------------------------------------------

    void CalculateLotteryExp()
    {
        if (lottery().exp < fullExp)
            return;
        mall_->SetLotteryExp(
            static_cast<unsigned char>(board_), static_cast<unsigned char>(lottery().exp - fullExp));
        UpdateLotteryExp(*board(), lottery().exp, false);
        if (board_ != 1)
            return offerNext();
        showTag("MallLotteryTagFree");
        screens().showMovingText(DB::text(Texts::FreeDrawWon));
    }

    void offerNext()
    {
        screens().showMessageBox({ .title = DB::text(Texts::Hint),
            .content = DB::text(Texts::FreeDrawAsk),
            .buttons = BoxYes | BoxClose,
            .answered = { &page_, [this](unsigned button) {
                             if (button != BoxYes || board_ + 1 >= goods() || isBusy_)
                                 return;
                             page_.getTableViewById(Mall::Boards)->reloadData();
                             ++board_;
                             highlightPos_ = 0;
                             AdjustLotteryOffset();
                         } } });
    }

    // --- New prizes ---------------------------------------------------------------------------------------

    void refreshBoard(int index)
    {
        if (!canPay(mall_->getLotteryList()[index].refreshCost))
            return;
        board_ = index;
        onSetLotteryBackAndMallBack(true);
        mall_->requestRefreshLottery(static_cast<unsigned char>(index + 1));
        if (ranking())
            mall_->requestPlayLotteryScoreRank();
    }

    // The cells gather in the middle and are dealt anew.
    void deal()
    {
        constexpr float gather = 0.5f, pause = 0.1f, back = 0.15f;
        refresh();
        play(dealSound);
        const engine::Point middle = *corner_ + engine::Point{ 168, -168 };
        for (int cell = 0; cell < cells; ++cell) {
            std::vector<engine::RefPtr<engine::Action>> way = { engine::backInOut(
                                                                    engine::moveTo(gather, middle)),
                engine::delay(static_cast<float>(cell) * pause),
                engine::backIn(engine::moveTo(back, spot(cell))) };
            if (cell + 1 == cells)
                way.push_back(engine::call(&page_, [this] { onSetLotteryBackAndMallBack(false); }));
            board()->getControllById(Mall::Cell[cell])->run(engine::sequence(way));
        }
    }

    // --- The ranking, buttons and messages ----------------------------------------------------------------

    void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) override
    {
        showLeaders(cell, { Mall::LotteryLeader, Mall::LotteryScore, {}, Mall::LotteryOwnScore }, activity);
    }

    void clickOther(ControlId id) override
    {
        if (placeOf(Mall::LotteryTake, id) < 0 || !hasRoomInBags())
            return;
        mall_->requestPlayLotteryScoreRankAward(ranking()->activeId);
        page_.lockUntil(id, { DB::LotteryAwardTaken });
    }

    void back() override
    {
        leaveBoard();
        if (ranking())
            mall_->requestPlayLotteryScoreRank();
    }

    void hear(const NotificationMsg& msg) override
    {
        if (msg.id >= NET::ConnectionUp && msg.id <= NET::RequestTimedOut)
            giveUp();
        switch (msg.id) {
        case DB::LotteriesArrived:
            return reload();
        case DB::LotteryPlayed:
            return onDrawn();
        case DB::LotteryRefreshed:
            return deal();
        case DB::LotteryOpened:
            return screens().showMovingText(
                DB::text(goods() == 4 ? Texts::LotteryFourth : Texts::LotteryThird));
        case DB::MallActivitiesArrived:
            if (ranking())
                mall_->requestPlayLotteryScoreRank();
            return;
        case DB::LotteryRankingArrived:
            return refresh();
        case DB::LotteryAwardTaken:
            showPrizeOf(static_cast<unsigned>(engine::intOf(msg.obj1.get())));
            mall_->requestPlayLotteryScoreRank();
            return;
        case DB::AnswerRefused:
            if (engine::textOf(msg.obj1.get()).ends_with("Lottery"))
                giveUp();
            return;
        }
    }

    // Refused, or the line broke: nothing turns, and everything can be pressed again.
    void giveUp()
    {
        if (isBusy_ && !turning_.running())
            onSetLotteryBackAndMallBack(false);
    }

    static constexpr int goldTag = 139;

    int board_ = 0; // the one in use
    int highlightPos_ = 0; // its cell
    std::optional<engine::Point> corner_; // of the ring
    bool isAlone_ = false, isBusy_ = false, skipFlag_ = false;
    bool sureShown_ = false; // the draw wins the sure prize, whatever its cell held
    Turn turn_;
    std::deque<DB::Thing> flights_, won_; // on their way, and there: the last one first
    engine::Timer turning_;
};

} // namespace

std::unique_ptr<MallTab> makeLotteryTab(MallPage& page)
{
    return std::make_unique<LotteryTab>(page);
}

} // namespace UI
