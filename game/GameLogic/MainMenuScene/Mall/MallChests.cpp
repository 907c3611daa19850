/*
 * Shows the chests for sale with their prices, free openings and marks, and passes a press on to
 * the pop-up "OpenBox". The tab stores whether one or ten are to be opened, shows the pop-up and
 * notifies it; it sends no request to open a chest itself. The answer comes back through hear: if
 * the pop-up is still there it is told, otherwise the prizes are shown directly. Rows are filled
 * from the lists of the shared handler, so most messages only ask for a redraw or for fresh data.
 */
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Mall/ChestGate.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/SceneManager/BaseScene.h"
#include "names/Mall.h"
#include "names/texts/Chest.h"
#include "names/texts/Limited.h"
#include "names/texts/Named.h"
#include "names/texts/Price.h"
#include "names/texts/Saving.h"

namespace UI {

constexpr unsigned noticeOfChests = 5;

namespace {

// Chests, to be opened one by one or ten at a time. The pop-up "OpenBox" shows what lies in them.
class ChestTab : public MallTab {
public:
    explicit ChestTab(MallPage& page)
        : MallTab(page,
            { .list = Mall::Chests,
                .good = Mall::Chest,
                .banner = "MallChest",
                .notice = { Mall::ChestNotice, Mall::ChestNoticeControls, noticeOfChests },
                .ranking = { Mall::ChestRanking, Mall::ChestRankingPeriod, Mall::ChestRankingMore,
                    Mall::ChestPrizePlace,
                    { .icon = Mall::ChestPrizeIcon,
                        .name = Mall::ChestPrizeName,
                        .count = Mall::ChestPrizeCount },
                    Mall::ChestTake, Mall::ChestTakeText, chestPage, ChestRanking } })
    {
    }

private:
    void request() override
    {
        mall_->onRequestMallChestFreeCount();
        mall_->requestChestList();
    }
    // Takes back the flag that the page sets when it opens this tab.
    void leave() override { mall_->setIsInBoxLayer(false); }

    int goods() const override { return static_cast<int>(mall_->getChestList().size()); }
    bool hasRows() const override { return goods() > 0; }
    // A guide points at the first chests.
    bool showsHeaders() const override
    {
        // Either of the two flags is enough to hide the headers.
        const auto* guides = DB::handler<DB::IGuideHander>();
        return !guides->getNewFlag() && !guides->getSysFlag();
    }

    void fillGood(KsTableViewCell& cell, int index) override
    {
        const DB::ChestInfo& chest = mall_->getChestList()[index];
        const unsigned free = freeOpeningsOf(chest);
        cell.changeImageById(Mall::ChestPicture, { chest.icon.c_str(), chest.iconIndex });
        cell.setLabelString(Mall::ChestName, DB::text(chest.nameId));
        cell.setLabelString(Mall::ChestText, DB::text(chest.descrip));
        showPrice(cell, Mall::ChestPrice, chest.price, DB::text(Texts::Price));
        showPrice(cell, Mall::ChestTenPrice, chest.tenPrice);
        // What ten at once save against ten single openings: at a price of 100 and a price for ten
        // of 900, this is 10 * 100 - 900 = 100.
        cell.setLabelString(Mall::ChestSaving,
            DB::text(Texts::NamedPrice, DB::text(Texts::Saving), 10 * chest.price - chest.tenPrice));
        cell.getSubScriptById(Mall::ChestFree)->setInt(static_cast<int>(free));
        // Free openings change only the count and the text of the button; both prices stay in
        // view.
        cell.setLabelString(Mall::ChestOpenText, DB::text(free > 0 ? Texts::ChestFree : Texts::ChestOpen));
        fillMarks(cell, chest, index);
    }

    void fillMarks(KsTableViewCell& cell, const DB::ChestInfo& chest, int index)
    {
        const bool isLimited = takesPart(chest, LimitedChests), isDoubled = takesPart(chest, DoubleChests);
        // The count from the last opening goes before that of the activity: with 50 in the
        // activity and 12 after an opening, 12 is shown. A count of 0, as before the first
        // opening, falls back to the activity. That one is looked up only for a limited chest, so
        // its pointer is followed only when the chest takes part.
        const unsigned left = !isLimited ? 0
            : remainChestCount_ > 0      ? remainChestCount_
                                         : chestActivity(LimitedChests)->count;
        cell.showCtrlById(Mall::ChestIsLimited, isLimited);
        cell.setLabelString(Mall::ChestLimit, isLimited ? DB::text(Texts::LimitedChest, left) : "");
        cell.showCtrlById(Mall::ChestDouble, isDoubled);
        // The mark is kept in the handler under the index of the chest, which has to fit into one
        // byte.
        mall_->SetChestIsDouble(static_cast<unsigned char>(index), isDoubled);
    }

    void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) override
    {
        showLeaders(cell, { Mall::ChestLeader, Mall::ChestScore, Mall::ChestTakeLater, Mall::ChestOwnScore },
            activity);
    }

    void clickGood(ControlId id, int index) override
    {
        if (id == Mall::OpenOne || id == Mall::OpenTen)
            open(index, id == Mall::OpenTen);
    }

    void open(int index, bool ten)
    {
        // The handler may have no chest at this index; then nothing opens, and the same goes when
        // mayOpenChest refuses.
        DB::ChestInfo* chest = mall_->getBoxChestInfoByIndex(static_cast<unsigned>(index));
        if (!chest || !mayOpenChest(*chest, ten))
            return;
        // Stored before the pop-up is shown and before ChestOpens goes out, so that both already
        // find the right choice.
        mall_->onSetOpenBoxIsTen(ten);
        LayerBase::showLayer("OpenBox");
        notifyMsg(ChestOpens);
    }

    void clickOther(ControlId id) override
    {
        if (indexOf(Mall::ChestTakeLater, id) >= 0) {
            mall_->requestActivityDescribe(ranking()->activeId); // the rules say when
            page_.lockUntil(id, { DB::ActivityDescribed });
        }
        // Room in the bags is checked only for a press on one of the ChestTake buttons; any other
        // id ends here without that question.
        if (indexOf(Mall::ChestTake, id) < 0 || !hasRoomInBags())
            return;
        mall_->requestScoreRankAward(ranking()->activeId);
    }

    void hear(const NotificationMsg& msg) override
    {
        switch (msg.id) {
        case DB::ChestsArrived:
            return reload();
        case DB::ChestOpened:
            remainChestCount_ = mall_->getOpenOneInfo().remainCount;
            // A single opening may have used up a free one, so the free counts are asked for
            // again. Ten at a time don't need this.
            mall_->onRequestMallChestFreeCount();
            return showOpened(msg);
        case DB::TenChestsOpened:
            remainChestCount_ = mall_->getOpenTenInfo().remainCount;
            return showOpened(msg);
        case DB::MallActivitiesArrived:
            if (ranking())
                mall_->requestScoreRank();
            return;
        case DB::ScoreAwardTaken:
            notifyMsg(MallRankGiftSent);
            mall_->requestScoreRank(); // says that it is taken
            return;
        case DB::ScoreRankingArrived:
        case DB::FreeChestsArrived:
        case DB::PlayerChanged: // the prices
        case ChestsSeen:
            return refresh();
        }
    }

    void showOpened(const NotificationMsg& msg)
    {
        // The player may have closed the pop-up before the answer came. The prizes are then shown
        // as if the tab were not open, so they don't go unseen.
        if (!page_.GetParentScene()->layerIsShow("OpenBox"))
            return hearLate(msg);
        // The kind of answer decides here, whatever was stored when the button was pressed.
        mall_->onSetOpenBoxIsTen(msg.id == DB::TenChestsOpened);
        notifyMsg(ChestAnswered);
    }

    // Reached in two ways: from the page while another tab is open or the mall is left, and from
    // showOpened when the pop-up is gone. Other messages are ignored.
    void hearLate(const NotificationMsg& msg) override
    {
        if (msg.id == DB::ChestOpened)
            showPrizes({ mall_->getOpenOneInfo().item });
        if (msg.id == DB::TenChestsOpened)
            showPrizes(mall_->getOpenTenInfo().items);
    }

    unsigned remainChestCount_ = 0; // of a limited chest, after the last opening
};

} // namespace

// The only way to get this tab from outside, as its class is local here. The caller owns it, and
// the page has to outlive it.
std::unique_ptr<MallTab> makeChestTab(MallPage& page)
{
    return std::make_unique<ChestTab>(page);
}

} // namespace UI
