/*
 * Shows the salary of the player's military rank in a row of slots and requests the payment. The
 * player's rank decides which slots are open, and the paid flag decides whether an open slot shows
 * the sum or the taken mark. A press sends a request without touching the slots; they are redrawn
 * when the handler reports the pay as arrived or taken.
 */
#include "names/ArenaOfficer.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/UILayer/Screen.h"
#include "names/texts/No.h"
#include "names/texts/Rank.h"
#include "names/texts/Salary.h"

namespace UI {

// Runs from the highest slot to the lowest, and getSelfPayIndex depends on that order. At rank 12
// slots 1, 2 and 3 are open and slot 0 is not.
constexpr unsigned char lowestRanks[] = { 14, 12, 11, 1 }; // of the slots
constexpr int slots = std::size(lowestRanks);

namespace {

// What the player's military rank pays him. Every slot up to his rank is open; the highest one pays.
class ArenaOfficerLayer : public UILayerBase {
    void onInstall() override
    {
        setLabelString(ArenaOfficer::RankName, DB::player().getMilitaryRankName());
        // A higher rank is the better one.
        ArenaCommon::loadArenaRankArrow(*this, ArenaOfficer::RankControls, DB::player().getMilitaryRank(),
            DB::player().getLastMilitaryRank());
        updateOfficerButton();
        arena_->requestSlefPayInfo();
    }

    bool isOpen(int slot) const { return DB::player().getMilitaryRank() >= lowestRanks[slot]; }

    void updateOfficerButton()
    {
        // The last slot needs the lowest rank, so if it is closed all the others are too and there
        // is no salary.
        setLabelString(ArenaOfficer::Status,
            isOpen(slots - 1) ? DB::text(Texts::RankSalary, DB::player().getMilitaryRankName())
                              : DB::text(Texts::NoSalary));
        const bool isPaid = DB::player().getHasReceivedPay();
        for (int slot = 0; slot < slots; ++slot) {
            // Every slot gets the same sum, as the pay depends on the player and not on the slot.
            setLabelString(ArenaOfficer::Pay[slot], DB::player().getArenaPay());
            showCtrlById(ArenaOfficer::Pay[slot], isOpen(slot) && !isPaid);
            showCtrlById(ArenaOfficer::Taken[slot], isOpen(slot) && isPaid);
            enableCtrlById(ArenaOfficer::Take[slot], isOpen(slot) && !isPaid);
        }
    }

    // Finds the first open slot, which is the highest: rank 13 fails the 14 of slot 0 and passes
    // the 12 of slot 1, giving 1. The loop stops at the last slot, so the result is a valid index
    // even when none is open.
    int getSelfPayIndex() const
    {
        int slot = 0;
        while (slot < slots - 1 && !isOpen(slot))
            ++slot;
        return slot;
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ArenaOfficer::Back)
            return leavePage();
        if (id == ArenaOfficer::Flaunt)
            return showLayer("ArenaFlaunt");
        // Lower open slots are enabled too, so a press on one is answered with a hint instead of a
        // request.
        if (id != ArenaOfficer::Take[getSelfPayIndex()])
            return screens().showMovingText(DB::text(Texts::SalaryAtHighest));
        arena_->requestGetPay();
    }

    void askAnew() override { arena_->requestSlefPayInfo(); } // he may be paid already

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::ArenaPayTaken)
            screens().showMovingText(DB::text(Texts::SalaryTaken));
        if (msg->id == DB::ArenaPayTaken || msg->id == DB::ArenaPayArrived)
            updateOfficerButton();
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("ArenaOfficer", ArenaOfficerLayer)

} // namespace UI
