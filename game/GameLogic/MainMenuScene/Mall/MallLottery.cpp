/*
 * Runs the lottery boards: a press on Play puts one board alone in view, asks the server for a
 * draw and lets LotteryMoves show what came of it. The path is draw, onDrawn, the turning light,
 * ShowLotteryEnd, the flying prizes and then onDrawShown, which frees the buttons again. Two flags
 * steer the whole: isAlone_ while one board fills the page, isBusy_ from the request until
 * everything has come to rest. While either is set, tabs and scrolling are held and the rows are
 * not rearranged. The boards and the drawn cell live in the shared handler and are read anew at
 * each step.
 */
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/MainMenuScene/Mall/LotteryMoves.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/NetManager/NetEvents.h"
#include "names/Mall.h"
#include "names/texts/Free.h"
#include "names/texts/Hint.h"
#include "names/texts/Lottery.h"
#include "names/texts/Play.h"
#include "names/texts/Playing.h"

namespace UI {

constexpr unsigned lotteryPage = 1, lotteryRankActivity = 10, noticeOfLottery = 3;
constexpr int fullExp = 100;
constexpr float iconScale = 0.35f, markScale = 0.62f;

// What the cells hold besides prizes, as the server numbers it.
enum Mark : unsigned {
    // The numbers run from 901 to 918 without a gap, and pictureOf relies on that: its table holds
    // one picture for each, in this order.
    Doubles = 901,
    FreeDraws,
    HalfPrice,
    Train,
    Surprise,
    // From here to LastLottery a mark stands for a board: the mark less FirstLottery is its index,
    // so 907 means index 1, the second board.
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
    // Train, 904, takes picture 904 - 901 = 3. A number outside the range gets the picture of the
    // surprise instead of reading past the table.
    return mark >= Doubles && mark <= MostGold ? pictures[mark - Doubles] : pictures[Surprise - Doubles];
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
                .notice = { Mall::LotteryNotice, Mall::LotteryNoticeControls, noticeOfLottery },
                .ranking = { Mall::LotteryRanking, Mall::LotteryRankingPeriod, Mall::LotteryRankingMore,
                    Mall::LotteryPrizePlace,
                    { .icon = Mall::LotteryPrizeIcon,
                        .name = Mall::LotteryPrizeName,
                        .count = Mall::LotteryPrizeCount },
                    Mall::LotteryTake, Mall::LotteryTakeText, lotteryPage, lotteryRankActivity } })
    {
    }

private:
    // What a draw brings is added to the boards when it is shown: until then they are not asked for.
    void request() override
    {
        // A request that comes during a draw is only remembered; onSetLotteryBackAndMallBack makes
        // up for it when the draw is over.
        isOutdated_ = isBusy_;
        if (isBusy_)
            return;
        // With all boards in view the list goes back to the first one. A board that stands alone
        // remains the one in use.
        if (!isAlone_)
            board_ = 0;
        mall_->requestUserLotteryList();
    }

    void leave() override
    {
        // The order matters: the light stops and the callback is dropped first, so that
        // onDrawShown can't run for a tab that was left. isBusy_ must be down before leaveBoard,
        // or its call of rearrange would do nothing.
        moves_.stopTurning();
        moves_.then({});
        onSetLotteryBackAndMallBack(false);
        leaveBoard();
    }

    // --- Boards -------------------------------------------------------------------------------------------

    int goods() const override { return static_cast<int>(mall_->getLotteryList().size()); }
    // Needs board_ to be below goods(); nothing is checked here.
    const DB::MallLotteryOneInfo& lottery() const { return mall_->getLotteryList()[board_]; }
    // The row of a board; null when it was never in view.
    KsTableViewCell* rowOfBoard(int index) const
    {
        return page_.getTableViewById(Mall::Boards)->cellAtIndex(rowOf(index));
    }

    // Gives 0 when the board doesn't have the mark, so callers need not tell a missing mark from
    // one that is used up.
    static unsigned countOf(const DB::MallLotteryOneInfo& lottery, unsigned mark)
    {
        const auto found = std::ranges::find(lottery.specialItems, mark, &DB::Thing::id);
        return found != lottery.specialItems.end() ? found->count : 0;
    }

    void fillGood(KsTableViewCell& row, int index) override
    {
        const DB::MallLotteryOneInfo& lottery = mall_->getLotteryList()[index];
        // While a sure prize waits, all cells show that same prize in place of their own.
        const bool isSure = countOf(lottery, SurePrize) > 0;
        const std::string number = std::to_string(index + 1);
        IconParts::setPicture(row.getImageById(Mall::BigPicture), "MallLotteryBigCell" + number);
        for (std::size_t cell = 0; cell < std::size(Mall::Cell); ++cell) {
            IconParts::setPicture(row.getImageById(Mall::Cell[cell]), "MallLotterySmallCell" + number);
            // A board with fewer cells than the ring has places gets an empty prize in the rest.
            const DB::Thing prize = cell < lottery.cells.size() ? lottery.cells[cell] : DB::MallLotteryInfo{};
            showPrize(row, { Mall::CellIcon[cell], Mall::CellName[cell], Mall::CellTag[cell] },
                isSure ? mall_->getBiZhongAwardItem() : prize);
        }
        UpdateLotteryExp(row, lottery.exp);
        UpdateLotterySpecialItemCountShow(row, index);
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
        // The same control may have held a mark before, which is drawn at a scale of its own, so
        // the scale is set back first.
        place.getControllById(ids.icon)->setScale(1);
        showThing(place, { .icon = ids.icon, .name = ids.name, .mark = ids.tag }, prize, iconScale);
    }

    static void UpdateLotteryExp(KsTableViewCell& row, int exp)
    {
        constexpr float fillSeconds = 0.1f;
        // The bar fills from zero each time, not from its former value, so every redraw of the row
        // plays this short run.
        row.getProgressTimerById(Mall::LotteryExp)
            ->runProgressAction(engine::progressFromTo(fillSeconds, 0, static_cast<float>(exp)));
        row.setLabelStringWithFormat(Mall::LotteryExpText, "%d / %d", exp, fullExp);
    }

    static unsigned playCostOf(const DB::MallLotteryOneInfo& lottery)
    {
        // A free draw goes before half price. Half is rounded down: a cost of 45 becomes 22.
        return countOf(lottery, FreeDraws) > 0 ? 0
            : countOf(lottery, HalfPrice) > 0  ? lottery.playCost / 2u
                                               : lottery.playCost;
    }

    // What the next draw has going for it; the last one that applies is shown.
    static const char* tagOf(const DB::MallLotteryOneInfo& lottery)
    {
        // The checks go by rank: sure prize, free draw, half price, and only then doubles. One
        // double gives X2, two give X4, three or more stay at X8; without any the result is null
        // and the row shows no tag.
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

    // --- One board alone ----------------------------------------------------------------------------------

    void enterBoard(int index)
    {
        // board_ comes first, as the steps below read it. Scrolling has to precede moves_.use,
        // because a row that was never in view doesn't exist yet and rowOfBoard would give null.
        board_ = index;
        AdjustLotteryOffset();
        moves_.use(*rowOfBoard(index));
        ShowStartLotteryLayer(true);
        LayerBase::hideLayer("BottomMenu");
    }

    void leaveBoard()
    {
        // Does nothing when no board is alone, so leave can call it at any time.
        if (!isAlone_)
            return;
        moves_.clearWon();
        // Lowers isAlone_, without which rearrange below would return at once.
        ShowStartLotteryLayer(false);
        showBarOfPage();
        rearrange();
    }

    void ShowStartLotteryLayer(bool alone)
    {
        isAlone_ = alone;
        page_.showCtrlById(Mall::Header, !alone);
        page_.showCtrlById({ Mall::LotteryGround, Mall::WonPlate, Mall::BoardBack }, alone);
        // Headers and other boards are hidden by row. Rows that were never in view have no cell
        // and are passed over.
        for (int row = 0; row < rows(); ++row)
            if (KsTableViewCell* cell = page_.getTableViewById(Mall::Boards)->cellAtIndex(row))
                cell->setVisible(!alone || row == rowOf(board_));
        holdPage();
    }

    // While a draw or new prizes are on their way there is no way back, and nothing else to press.
    void onSetLotteryBackAndMallBack(bool busy)
    {
        isBusy_ = busy;
        page_.enableCtrlById({ Mall::Back, Mall::BoardBack }, !busy);
        for (int index = 0; index < goods(); ++index)
            if (KsTableViewCell* row = rowOfBoard(index)) {
                row->enableCtrlById({ Mall::Refresh, Mall::Play }, !busy);
                // Undoes the text that a draw puts on its button, so draw has to set that after
                // calling this.
                row->setLabelString(Mall::Play, DB::text(Texts::Play));
            }
        holdPage();
        // Now the request that had to wait is made; isBusy_ is already down, so it goes through.
        if (!busy && isOutdated_)
            request();
    }

    void holdPage()
    {
        // Both reasons must be gone before the page moves again: after a draw the board still
        // stands alone and keeps holding it.
        const bool isHeld = isAlone_ || isBusy_;
        page_.getTabListById(Mall::Tabs)->enableAllTab(!isHeld);
        page_.getTableViewById(Mall::Boards)->list().setTouchScrolls(!isHeld);
    }

    // Rows stay where they are until then.
    void rearrange() override
    {
        // What is skipped for a board that stands alone is caught up when leaveBoard calls this
        // again.
        if (isAlone_ || isBusy_)
            return;
        MallTab::rearrange();
        AdjustLotteryOffset();
    }

    // The whole wheel is in view, whatever stands above it.
    void AdjustLotteryOffset()
    {
        // board_ may point past the end while the list is empty or has become shorter.
        if (board_ < goods())
            page_.showTableViewCellAtIndex(Mall::Boards, rowOf(board_), false);
    }

    // --- A draw -------------------------------------------------------------------------------------------

    void clickGood(ControlId id, int index) override
    {
        if (id == Mall::Play)
            draw(index);
        if (id == Mall::Refresh)
            refreshBoard(index);
    }

    void draw(int index)
    {
        if (isBusy_) // a second press: enough of it
            return moves_.hurry();
        if (!hasRoomInBags() || !canPay(playCostOf(mall_->getLotteryList()[index])))
            return;
        enterBoard(index);
        onSetLotteryBackAndMallBack(true);
        // Remembered at the press, since the marks of the board may have changed by the time the
        // prize is shown.
        isSure_ = countOf(lottery(), SurePrize) > 0;
        // The call above has disabled Play on all boards. This one is enabled again, so that a
        // second press can reach hurry.
        rowOfBoard(index)->enableCtrlById(Mall::Play, true);
        rowOfBoard(index)->setLabelString(Mall::Play, DB::text(Texts::Playing));
        // The server counts boards from 1, so index 0 is sent as 1.
        mall_->requestPlayLottery(static_cast<unsigned char>(index + 1));
    }

    void onDrawn()
    {
        const DB::MallLotteryInfo& drawn = mall_->getLotteryCell();
        // No draw is waiting for this answer, or something still moves. The prizes are shown at
        // once without the light, and the boards are asked for again.
        if (!isBusy_ || moves_.isMoving()) { // he waited no longer
            showPrizes(prizes());
            return mall_->requestUserLotteryList();
        }
        // A cell beyond the ring can't be shown, so the draw ends here and the buttons are freed.
        if (drawn.index > std::size(Mall::Cell))
            return onSetLotteryBackAndMallBack(false);
        // The answer counts cells from 1, the ring from 0: an index of 12 is the last cell, 11.
        moves_.turnTo(drawn.index - 1, { &page_, [this] { ShowLotteryEnd(); } });
    }

    // --- What came of it ----------------------------------------------------------------------------------

    // The mark that was drawn, or 0. A surprise can be another one.
    unsigned markDrawn() const
    {
        const DB::MallLotteryInfo& drawn = mall_->getLotteryCell();
        const DB::MallWonItem& won = mall_->getSpecialItenCard();
        if (drawn.kind != DB::ThingKind::LotteryMark)
            return 0;
        // A surprise that turns out to be the train counts as Train from here on. If it holds a
        // card or something else that is no mark, it stays Surprise and prizes() takes what was
        // won.
        return drawn.id == Surprise && won.kind == DB::ThingKind::LotteryMark ? won.id : drawn.id;
    }

    // The train wins the next two cards or pieces of equipment on its way around.
    std::vector<int> cellsOfTrain() const
    {
        constexpr std::size_t wins = 2;
        std::vector<int> won;
        if (board_ >= goods() || lottery().cells.size() != std::size(Mall::Cell))
            return won;
        const auto& ring = lottery().cells;
        for (std::size_t step = 0; step < ring.size() && won.size() < wins; ++step) {
            // The index counts from 1, so used as it is it already names the cell after the light.
            // At 12 the first step gives 12 % 12 = 0 and the ride goes on at the start of the
            // ring.
            const std::size_t cell = (mall_->getLotteryCell().index + step) % ring.size();
            if (ring[cell].kind == DB::ThingKind::Card || ring[cell].kind == DB::ThingKind::Equip)
                won.push_back(static_cast<int>(cell));
        }
        return won;
    }

    std::vector<DB::Thing> prizes() const
    {
        // One amount for each mark from LeastGold to MostGold: 916 takes the second, 1000. The
        // texts in ShowLotteryEnd stand in the same order and have to change together with these.
        constexpr unsigned amounts[] = { 100, 1000, 10000, 100000 };
        const DB::MallWonItem& won = mall_->getSpecialItenCard();
        const unsigned mark = markDrawn();
        std::vector<DB::Thing> prizes;
        // No mark was drawn, so the prize itself is won: once with no doubles, twice with one,
        // four times with two.
        if (mark == 0)
            prizes.assign(std::max(1, 2 * won.doubleItemCount),
                isSure_ ? mall_->getBiZhongAwardItem() : mall_->getLotteryCell());
        else if (mark == Train)
            for (const int cell : cellsOfTrain())
                prizes.push_back(lottery().cells[cell]);
        else if (mark >= LeastGold)
            prizes.push_back(DB::Thing::gold(amounts[std::min(mark, +MostGold) - LeastGold]));
        else if (mark == Surprise || mark >= HalfPriceCard)
            prizes.push_back(won);
        // Stays empty for marks that only help later draws or name a board; they bring nothing to
        // carry away.
        return prizes;
    }

    void ShowLotteryEnd()
    {
        const int gained = mall_->getLotteryCell().exp;
        std::vector<std::string> numbers{ Base::format("+%d", gained) };
        // Stored before the redraw, so that the bar already shows the gain. The sum may pass 100,
        // say 95 + 10 = 105; CalculateLotteryExp takes the full bar off later.
        mall_->SetLotteryExp(
            static_cast<unsigned char>(board_), static_cast<unsigned char>(lottery().exp + gained));
        refresh();
        const unsigned mark = markDrawn();
        if (mark == Train) {
            moves_.ride(cellsOfTrain(), prizes());
        } else if (mark >= LeastGold) {
            constexpr const char* amounts[] = { "+100", "+1000", "+1W", "+10W" };
            numbers.push_back(amounts[std::min(mark, +MostGold) - LeastGold]);
            moves_.rainGold();
        } else {
            // Each copy flies on its own, so a doubled prize is seen twice.
            for (const DB::Thing& prize : prizes())
                moves_.ShowCardFly(prize);
            if (mark != 0)
                moves_.dropTag();
        }
        moves_.rise(numbers);
        moves_.then({ &page_, [this] { onDrawShown(); } });
    }

    void onDrawShown()
    {
        if (!isBusy_)
            return;
        // The buttons are freed before the next board is offered, because the answer to that
        // question is ignored while isBusy_ is set.
        onSetLotteryBackAndMallBack(false);
        const unsigned mark = markDrawn();
        // A mark that names the board in use opens nothing new: 907 on the second board gives 1,
        // which equals board_.
        const bool opensOther = mark >= FirstLottery && mark <= LastLottery
            && mark - FirstLottery != static_cast<unsigned>(board_);
        // The bar is settled on the left side on purpose of order: with the operands swapped, a
        // mark for another board would skip it and leave the full bar standing.
        if (CalculateLotteryExp() || opensOther)
            offerNext();
    }

    // A full bar brings a free draw: on the second board at once, on others with the next one.
    bool CalculateLotteryExp()
    {
        // The result says whether the next board should be offered, not whether the bar was full:
        // the second board settles its free draw itself and returns false.
        if (lottery().exp < fullExp)
            return false;
        // What is above 100 is kept: 105 leaves 5 for the next bar.
        mall_->SetLotteryExp(
            static_cast<unsigned char>(board_), static_cast<unsigned char>(lottery().exp - fullExp));
        KsTableViewCell& row = *rowOfBoard(board_);
        UpdateLotteryExp(row, lottery().exp);
        if (board_ != 1)
            return true;
        row.showCtrlById(Mall::LotteryTag,
            IconParts::setPicture(row.getImageById(Mall::LotteryTag), "MallLotteryTagFree"));
        moves_.dropTag();
        screens().showMovingText(DB::text(Texts::FreeDrawWon));
        return false;
    }

    void offerNext()
    {
        const auto answered = [this](unsigned button) {
            // Checked when the answer comes, not when the question is put, since the player may
            // have left the board or begun another draw meanwhile. On the last board there is no
            // next one to enter.
            if (button != BoxYes || board_ + 1 >= goods() || !isAlone_ || isBusy_)
                return;
            page_.getTableViewById(Mall::Boards)->reloadData(); // the next one may have opened just now
            enterBoard(board_ + 1);
        };
        screens().ShowMessageBox({ .title = DB::text(Texts::Hint),
            .content = DB::text(Texts::FreeDrawAsk),
            .buttons = BoxYes | BoxClose,
            .answered = { &page_, answered } });
    }

    // --- New prizes ---------------------------------------------------------------------------------------

    void refreshBoard(int index)
    {
        if (!canPay(mall_->getLotteryList()[index].refreshCost))
            return;
        // New prizes need no board alone: isAlone_ stays as it is, and only the buttons and the
        // scrolling are held until the cells are dealt.
        board_ = index;
        moves_.use(*rowOfBoard(index));
        onSetLotteryBackAndMallBack(true);
        mall_->requestRefreshLottery(static_cast<unsigned char>(index + 1));
        if (ranking())
            mall_->requestPlayLotteryScoreRank();
    }

    void onRefreshed()
    {
        // The new prizes are put into the cells first and dealt afterwards. An answer that nobody
        // waits for still gets this redraw, but no movement.
        refresh();
        if (!isBusy_ || moves_.isMoving())
            return;
        moves_.deal();
        moves_.then({ &page_, [this] { onSetLotteryBackAndMallBack(false); } });
    }

    // --- The ranking, buttons and messages ----------------------------------------------------------------

    void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) override
    {
        // The empty entry stands where the chests name their button for taking a prize later; the
        // lottery has none.
        showLeaders(cell, { Mall::LotteryLeader, Mall::LotteryScore, {}, Mall::LotteryOwnScore }, activity);
    }

    void clickOther(ControlId id) override
    {
        if (indexOf(Mall::LotteryTake, id) < 0 || !hasRoomInBags())
            return;
        mall_->requestPlayLotteryScoreRankAward(ranking()->activeId);
    }

    void back() override
    {
        leaveBoard();
        if (ranking())
            mall_->requestPlayLotteryScoreRank();
    }

    void hear(const NotificationMsg& msg) override
    {
        // A broken line is dealt with before the switch, as no answer can be counted on to free
        // the buttons.
        if (NET::isBreak(msg.id))
            giveUp();
        switch (msg.id) {
        case DB::LotteriesArrived:
            // During a draw or on a single board the rows are only redrawn; a reload is left for
            // when all boards are in view.
            return isAlone_ || isBusy_ ? refresh() : reload();
        case DB::LotteryPlayed:
            return onDrawn();
        case DB::LotteryRefreshed:
            return onRefreshed();
        case DB::LotteryOpened:
            // Two boards or fewer are not announced; four name the fourth, any other number the
            // third.
            if (goods() > 2)
                screens().showMovingText(DB::text(goods() == 4 ? Texts::LotteryFourth : Texts::LotteryThird));
            return rearrange();
        case DB::MallActivitiesArrived:
            if (ranking())
                mall_->requestPlayLotteryScoreRank();
            return;
        case DB::PlayerChanged: // the prices
            // No redraw while busy: ShowLotteryEnd and onRefreshed do it themselves when it is
            // time to show the result.
            return isBusy_ ? void() : refresh();
        case DB::LotteryRankingArrived:
            return refresh();
        case DB::LotteryAwardTaken:
            notifyMsg(MallRankGiftSent);
            mall_->requestPlayLotteryScoreRank();
            return;
        case DB::AnswerRefused:
            // Only refusals whose text ends in "Lottery" concern a draw or new prizes; others
            // leave a running draw alone.
            if (engine::textOf(msg.obj1.get()).ends_with("Lottery"))
                giveUp();
            return;
        }
    }

    void hearLate(const NotificationMsg& msg) override
    {
        // With the tab closed there is no light to wait for, so what was won is shown directly.
        if (msg.id == DB::LotteryPlayed)
            showPrizes(prizes());
    }

    // Refused, or the line broke: everything can be pressed again.
    void giveUp()
    {
        // Once something moves, the answer is already there and the end of the movement frees the
        // buttons. The board stays alone in view either way.
        if (isBusy_ && !moves_.isMoving())
            onSetLotteryBackAndMallBack(false);
    }

    int board_ = 0; // the one in use
    // isAlone_ outlasts a draw and ends with leaveBoard; isBusy_ also covers new prizes, which can
    // come with all boards in view.
    bool isAlone_ = false, isBusy_ = false;
    bool isOutdated_ = false; // since the draw began
    bool isSure_ = false; // the draw wins the sure prize, whatever its cell held
    LotteryMoves moves_{ page_ };
};

} // namespace

// Hands the new tab to the caller. Its moves keep a reference to the page, which therefore has to
// live longer than the tab.
std::unique_ptr<MallTab> makeLotteryTab(MallPage& page)
{
    return std::make_unique<LotteryTab>(page);
}

} // namespace UI
