/*
 * Shows the friend list and lets the player give, ask for and collect stamina. A click on one of
 * these writes the expected outcome into the friend's record, sends the request and redraws that
 * row without waiting. Messages then settle the matter: successes and stamina refusals alike fetch
 * the whole list again, and its arrival refreshes the labels and rows through onLoadOtherInfo. So
 * the handler's records are the shared state, and the layer itself keeps none beyond its pointer
 * to the handler.
 */
#include "names/FriendMenu.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/FriendCount.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Ask.h"
#include "names/texts/Asked.h"
#include "names/texts/Collect.h"
#include "names/texts/Collected.h"
#include "names/texts/Friend.h"
#include "names/texts/Give.h"
#include "names/texts/Stamina.h"
#include "names/texts/Taken.h"
#include "names/texts/Write.h"

namespace UI {

// Reaching the number already blocks: with 29 collected one more is allowed, with 30 none; giving
// stops at 20 in the same way.
constexpr unsigned mostCollected = 30, mostGiven = 20; // in a day
constexpr const char* giftSize = "+2";

namespace {

// The player's friends, and the stamina that goes to and fro between them.
class FriendMenuLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(FriendMenu::Friends,
            { .count = [this] { return static_cast<int>(friends_->getFriendsListCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showFriend(cell, friendAt(row)); },
                .id = [this](int row) { return friendAt(row) ? friendAt(row)->getUserGuid() : 0; },
                .page = FriendMenu::Page,
                .empty = FriendMenu::Nobody });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        // Nothing is filled in here; the labels and rows follow when FriendsArrived comes.
        friends_->requestFriendsList();
    }

    const DB::MinUserInfo* friendAt(int row) const
    {
        return friends_->getFriendsInfoByIndex(static_cast<unsigned>(row));
    }

    // --- What is shown ------------------------------------------------------------------------------------

    void onLoadOtherInfo()
    {
        setLabelString(FriendMenu::Number, DB::handler<DB::IPlayerInfoHandler>()->getSelfGuid());
        setLabelString(FriendMenu::Count, friendCountText());
        setLabelString(FriendMenu::Fans, friends_->getMyFansCount());
        getSubScriptById(FriendMenu::NewRequests)->showNew(friends_->getNewAddFriendRequestCount() > 0);
        setLabelString(FriendMenu::CollectedText, DB::text(Texts::CollectedToday));
        // After five gifts this reads "5/30".
        setLabelStringWithFormat(
            FriendMenu::Collected, "%d/%d", friends_->getGetStrengthCount(), mostCollected);
        setLabelString(FriendMenu::CountText, DB::text(Texts::FriendCount));
        // A visible list is only reloaded, so later arrivals, for example after each gift, do not
        // run the opening action again.
        if (getTableViewById(FriendMenu::Friends)->getCtrlIsVisible())
            reloadLists();
        else
            onRunHouseOpenAction(FriendMenu::Friends);
    }

    static void showFriend(const KsTableViewCell& cell, const DB::MinUserInfo* him)
    {
        if (!him)
            return;
        showPerson(cell, FriendMenu::FriendControls, *him);
        cell.setLabelString(FriendMenu::FriendFans, him->friendFans);
        cell.setLabelString(FriendMenu::WriteText, DB::text(Texts::WriteTo));
        // For somebody who is not marked as a friend the whole stamina part is hidden, so its
        // buttons and texts need not be set.
        cell.showCtrlById(FriendMenu::Stamina, him->isFriend);
        if (him->isFriend)
            showFriendStrength(cell, *him);
    }

    // Turns the record's flags into three pairs of a button and a state text. With ableGain 0 and
    // ask 0 the Ask button shows; with ask 1 its text replaces it. With ableGain 1 both are gone
    // and Collect shows; with ableGain 2 the collected mark stands there instead. Giving depends
    // on present alone.
    static void showFriendStrength(const KsTableViewCell& cell, const DB::MinUserInfo& him)
    {
        // The order gives the values 0, 1 and 2 of ableGain. onFriendClicked writes the 2 as a
        // plain number, so a change here must be made there too.
        enum { NoGift, GiftWaits, GiftCollected };
        const bool hasGift = him.ableGain != NoGift;
        // Sets the state text in every case, so an empty one wipes what the cell showed before.
        const auto show = [&cell](ControlId button, bool isOffered, ControlId state, const char* done) {
            cell.showCtrlById(button, isOffered);
            cell.setLabelString(state, done);
        };
        // Kept in named strings so that the c_str() pointers below stay valid during the calls.
        const std::string asked = DB::text(Texts::StaminaAskedDone),
                          given = DB::text(Texts::StaminaGivenDone), collected = DB::text(Texts::TakenMark);
        cell.setLabelString(FriendMenu::GiveText, DB::text(Texts::GiveStamina));
        cell.setLabelString(FriendMenu::AskText, DB::text(Texts::AskStamina));
        cell.setLabelString(FriendMenu::Gift, giftSize);
        // Here asked marks a wish of the friend's, while ask is set when the player asks him. The
        // mark goes once his gift has been collected.
        cell.setLabelString(FriendMenu::Asked,
            him.asked && him.ableGain != GiftCollected ? DB::text(Texts::AskedForStamina) : "");
        show(FriendMenu::Give, !him.present, FriendMenu::GiveState, him.present ? given.c_str() : "");
        show(FriendMenu::Ask, !hasGift && !him.ask, FriendMenu::AskState,
            !hasGift && him.ask ? asked.c_str() : "");
        show(FriendMenu::Collect, him.ableGain == GiftWaits, FriendMenu::CollectState,
            him.ableGain == GiftCollected ? collected.c_str() : "");
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case FriendMenu::Back:
            return leaveToProfile();
        case FriendMenu::Add:
            return showUI(PageAddFriend);
        case FriendMenu::CollectAll:
            if (!mayCollect())
                return;
            return friends_->requestAkeyGetStrength();
        }
        // friendAt gives a read-only record, so his number is used to get one that onFriendClicked
        // can change.
        if (const DB::MinUserInfo* him = friendAt(row))
            onFriendClicked(id, row, *friends_->getMinUserInfo(him->getUserGuid()));
    }

    // What was asked for shows at once; a refusal brings back the truth.
    void onFriendClicked(ControlId id, int row, DB::MinUserInfo& him)
    {
        const unsigned user = him.getUserGuid();
        switch (id) {
        // Looking and writing change nothing in the row, so they return and skip the redraw at the
        // end.
        case FriendMenu::Look:
            friends_->setCurViewUserGuid(user);
            return lookAt(him);
        case FriendMenu::Write:
            return showLayer("FriendChat", std::to_string(user));
        case FriendMenu::Collect:
            if (!mayCollect())
                return;
            // The value of GiftCollected in showFriendStrength, so the redraw swaps the Collect
            // button for the mark.
            him.ableGain = 2;
            friends_->requestGetStrength(user);
            break;
        case FriendMenu::Give:
            // Tested before the record is touched, so a refused gift leaves the row as it was.
            if (friends_->getPresenttimes() >= mostGiven)
                return screens().showMovingText(DB::text(Texts::GiveLimit));
            him.present = 1;
            friends_->requestPresentStrength(user);
            break;
        case FriendMenu::Ask:
            him.ask = 1;
            friends_->requestDemandStrength(user);
            break;
        }
        // Must come after the change to the record, since the row is drawn from the handler's
        // data.
        getTableViewById(FriendMenu::Friends)->updateCellAtIndex(row);
    }

    // Not a silent test: at the limit it also tells the player, so it belongs in the handling of a
    // click.
    bool mayCollect() const
    {
        if (friends_->getGetStrengthCount() < mostCollected)
            return true;
        screens().showMovingText(DB::text(Texts::CollectLimit));
        return false;
    }

    // --- Messages -----------------------------------------------------------------------------------------

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::FriendsArrived:
            onLoadOtherInfo();
            return false;
        case DB::FriendRemoved:
            setLabelString(FriendMenu::Count, friendCountText());
            // The message carries the user's number as text, and the list finds its row by the id
            // callback from onInit.
            slideOut(FriendMenu::Friends, DB::numberOf(engine::textOf(msg->obj1.get())));
            return true;
        case DB::AllStaminaTaken:
            // Zero means nothing was collected, so the list is still right and a notice is enough.
            // Any other number falls through to fetch it again.
            if (engine::intOf(msg->obj1.get()) == 0) {
                screens().showMovingText(DB::text(Texts::CollectNothing));
                return false;
            }
            [[fallthrough]];
        case DB::FriendAdded: // from the chat: of him nothing is known yet
        case DB::StaminaTaken:
        case DB::StaminaGiven:
            friends_->requestFriendsList();
            return false;
        case DB::AnswerRefused:
            // Undoes the marks that onFriendClicked set early, by fetching the true records.
            // Refusals with any other ending leave the list alone.
            if (engine::textOf(msg->obj1.get()).ends_with("Spritpot"))
                friends_->requestFriendsList();
            return false;
        }
        return false;
    }

    DB::IFriendHandler* friends_ = DB::handler<DB::IFriendHandler>();
};

} // namespace

REGISTER_LAYER("FriendMenu", FriendMenuLayer)

} // namespace UI
