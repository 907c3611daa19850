/*
 * Requests the abyss ranking, lists the players in it and lets the player claim the gift for his
 * own place. The same request serves for looking and for taking, told apart by its argument. Its
 * answer arrives as a message that reloads the list and sets the player's own place and the gift
 * button again. The rows are read straight from the activity handler, so this layer keeps no copy
 * of them.
 */
#include "names/AbyssRankingList.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/MainMenuScene/Abyss/AbyssView.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/TakeButton.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Abyss.h"

namespace UI {

constexpr float cardScale = 0.5f;
constexpr int medals = 3;
constexpr int look = 1, take = 2; // what is asked of the ranking

namespace {

// Who went deepest into the abyss, and the gifts for the player's own place.
class AbyssRankingListLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        abyss_->requestAbyssRanking(look);
        setList(AbyssRankingList::Ranks,
            { .count = [this] { return static_cast<int>(abyss_->getAbyssRankingPlayerInfo().size()); },
                .fill = [this](KsTableViewCell& cell, int rank) { showRank(cell, rank); },
                .empty = AbyssRankingList::Nobody });
        // At this point the button reflects what the handler already holds. It is set again when
        // the answer to the request above arrives.
        showGift();
    }

    void showRank(const KsTableViewCell& cell, int rank)
    {
        const DB::abyssRankingPlayerInfo& player =
            abyss_->getAbyssRankingPlayerInfo()[static_cast<std::size_t>(rank)];
        // Ranks count from 0 here, places from 1: rank 0 shows the picture AbyssRank1, and rank 3
        // is the first without a medal and shows the number 4.
        const bool hasMedal = rank < medals;
        cell.showCtrlById(AbyssRankingList::Medal, hasMedal);
        cell.showCtrlById(AbyssRankingList::Place, !hasMedal);
        if (hasMedal)
            IconParts::setPicture(
                cell.getImageById(AbyssRankingList::Medal), "AbyssRank" + std::to_string(rank + 1));
        cell.setLabelString(AbyssRankingList::Place, rank + 1);
        KsImageControll* card = cell.getImageById(AbyssRankingList::Card);
        // A reload fills the rows again, so the card of the previous player has to go before the
        // new one is loaded.
        CardIcon::clearCardIcon(card, cardScale);
        CardIcon::loadCardIconSGC(player.getPlayerCard(), card, cardScale);
        cell.setLabelString(AbyssRankingList::Name, player.getNickName());
        cell.setLabelString(AbyssRankingList::Floor, DB::text(Texts::AbyssFloor, player.floor));
    }

    void showOwn(int floor, int rank)
    {
        // The place is written only when floor and rank agree, both zero or both set. If just one
        // of them is zero, the label keeps its text, while the floor below is updated in every
        // case.
        if (floor == 0 && rank == 0)
            setLabelString(AbyssRankingList::OwnRank, DB::text(Texts::AbyssNoRank));
        else if (floor != 0 && rank != 0)
            setLabelString(AbyssRankingList::OwnRank, DB::text(Texts::AbyssRank, rank));
        setLabelString(AbyssRankingList::OwnFloor, DB::text(Texts::AbyssMyFloor, floor));
    }

    void showGift()
    {
        const DB::AbyssRankPersonInfo& own = abyss_->getAbyssRankPersonInf();
        // The gift can be taken only with a floor, a rank and isGet equal to 1. Anything else
        // shows the button as not yet ready.
        const bool isReady = own.floor != 0 && own.rank != 0 && own.isGet == 1;
        showTakeButton(*this, AbyssRankingList::Take, isReady ? PrizeState::Ready : PrizeState::NotYet,
            AbyssRankingList::Why);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case AbyssRankingList::Gifts:
            return showLayer("AbyssView", AbyssPlace, std::to_string(row + 1));
        case AbyssRankingList::Take:
            // Without room in the bags the request is not sent, so the gift stays unclaimed.
            if (!hasRoomInBags())
                return;
            return abyss_->requestAbyssRanking(take);
        case AbyssRankingList::Why:
            return screens().showMovingText(DB::text(Texts::AbyssNoRankGift));
        }
    }

    void askAnew() override { abyss_->requestAbyssRanking(look); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::AbyssRankingArrived:
            reloadLists();
            showOwn(engine::intOf(msg->obj1.get()), engine::intOf(msg->obj2.get()));
            showGift();
            break;
        case GainClosed:
            // Locks the button once the gains have been shown. The next ranking that arrives
            // decides its state again.
            enableCtrlById(AbyssRankingList::Take, false);
            break;
        }
        return false;
    }

    DB::IActivityHandler* const abyss_ = DB::handler<DB::IActivityHandler>();
};

} // namespace

REGISTER_LAYER("AbyssRankingList", AbyssRankingListLayer)

} // namespace UI
