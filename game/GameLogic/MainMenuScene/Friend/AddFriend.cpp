/*
 * Drives one list that shows either the people who asked to be friends or the results of a search.
 * A single flag, showsFound_, picks the source, and the row count, the row lookup and the large
 * button all read it, so they agree as long as it is set before they run. Searching, adding and
 * removing send requests through the friend handler, and the page follows when the matching
 * message reaches onReceiveNotifyMsg. The large button's state is worked out afresh from the flag,
 * the friend count and the number of rows.
 */
#include "names/AddFriend.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/FriendCount.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Friend.h"
#include "names/texts/Friends.h"
#include "names/texts/Is.h"
#include "names/texts/Refresh.h"
#include "names/texts/Requests.h"
#include "names/texts/Search.h"

namespace UI {

namespace {

// Who wants to be the player's friend, and whom he finds by name or number.
class AddFriendMenuLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The callbacks read showsFound_ when they run, so the list can change its source without
        // being set up again. A row's id is the user's number, the same kind of number
        // onFriendAdded hands to slideOut; a row with nobody behind it gives 0.
        setList(AddFriend::People,
            { .count = [this] { return people(); },
                .fill = [this](KsTableViewCell& cell, int row) { showRow(cell, personAt(row)); },
                .id = [this](int row) { return personAt(row) ? personAt(row)->getUserGuid() : 0; } });
        loadFriendsOnce();
        friends_->requestAddFriendsRequestList();
    }

    // onLoadOtherInfo enables the edit box again once the requests arrive.
    void onUnInstall() override
    {
        getEditBoxById(AddFriend::Wanted)->setEnabled(false); // closes the keyboard
        UILayerBase::onUnInstall();
    }

    // Must choose its source by the same flag as personAt, or rows would be counted in one list
    // and looked up in the other.
    int people() const
    {
        return static_cast<int>(
            showsFound_ ? friends_->getQueryResultCount() : friends_->getAppFriendsListCount());
    }

    // Leaves the range check to the handler, and callers test for null. A negative row becomes a
    // huge index here: -1 turns into 4294967295 with a 32-bit unsigned.
    const DB::MinUserInfo* personAt(int row) const
    {
        const auto index = static_cast<unsigned>(row);
        return showsFound_ ? friends_->getQueryResultByIndex(index) : friends_->getAppUserByIndex(index);
    }

    // --- What is shown ------------------------------------------------------------------------------------

    void onLoadOtherInfo()
    {
        // Reached through FriendRequestsArrived, so it runs for the first answer after onInit and
        // again for each later refresh.
        friends_->viewAddFriendReq();
        setLabelString(AddFriend::Number, DB::handler<DB::IPlayerInfoHandler>()->getSelfGuid());
        setLabelString(AddFriend::Fans, friends_->getMyFansCount());
        getEditBoxById(AddFriend::Wanted)->setEnabled(true);
        if (!isUpdate()) { // he may be searching
            showsFound_ = false;
            setLabelString(AddFriend::Wanted, "");
        }
        // With a full friend list and the requests chosen, showBigButton hides the list, so there
        // is nothing to open.
        if (!hasAllFriends())
            onRunHouseOpenAction(AddFriend::People);
        showBigButton();
    }

    void showRow(const KsTableViewCell& cell, const DB::MinUserInfo* him) const
    {
        if (!him)
            return;
        const bool isFriend = friends_->isMyFriend(him->getUserGuid());
        const std::string city = DB::handler<DB::IPlayerInfoHandler>()->getCityName(him->city);
        showPerson(cell, AddFriend::PersonControls, *him);
        cell.setLabelString(AddFriend::PersonFans, him->friendFans);
        cell.setLabelString(AddFriend::Hometown, city);
        cell.showCtrlById(AddFriend::HometownText, !city.empty());
        cell.showCtrlById(AddFriend::Online, him->online);
        // Exactly one of the two buttons shows, so a row offers either adding or removing.
        cell.showCtrlById(AddFriend::Add, !isFriend);
        cell.showCtrlById(AddFriend::Remove, isFriend);
        // The empty text matters: a cell that showed a friend before would otherwise keep his
        // mark.
        cell.setLabelString(AddFriend::IsFriend, isFriend ? DB::text(Texts::IsFriend) : "");
    }

    // The large button takes the place of the requests when there is none for more friends, or nobody asks.
    enum class Big { None, FriendsFull, AllHandled };
    // The order of the tests decides. Search results win over everything, then a full friend list,
    // then an empty list of requests. With a full friend list and 3 requests the answer is
    // FriendsFull; with room left and 0 requests it is AllHandled; with search results it is None
    // even if the friend list is full.
    Big big() const
    {
        if (showsFound_)
            return Big::None;
        if (hasAllFriends())
            return Big::FriendsFull;
        return people() == 0 ? Big::AllHandled : Big::None;
    }

    void showBigButton()
    {
        // False for None as well as for AllHandled, so the refresh texts are also set while the
        // button is hidden.
        const bool isFull = big() == Big::FriendsFull;
        setLabelString(AddFriend::Count, friendCountText());
        // The list gives way only to the full state. When all requests are handled it stays
        // visible, with no rows.
        showCtrlById(AddFriend::People, !isFull);
        showCtrlById({ AddFriend::Big, AddFriend::BigTitle }, big() != Big::None);
        showCtrlById(AddFriend::BigHint, big() == Big::AllHandled);
        setLabelString(AddFriend::BigText, DB::text(isFull ? Texts::FriendList : Texts::Refresh));
        setLabelString(AddFriend::BigTitle, DB::text(isFull ? Texts::FriendsFull : Texts::RequestsDone));
        setLabelString(AddFriend::BigHint, DB::text(Texts::RequestsDoneHint));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Buttons that belong to the page are handled first, as they need no person. The second
        // switch is reached only with a valid person for the row.
        switch (id) {
        case AddFriend::Back:
            return leavePage();
        case AddFriend::Search:
            return onClickQuery(getEditBoxById(AddFriend::Wanted)->getContent());
        case AddFriend::Requests:
            setLabelString(AddFriend::Wanted, "");
            // Shows the requests the handler already has; the answer to the request below then
            // refreshes them through onLoadOtherInfo.
            showFound(false);
            friends_->requestAddFriendsRequestList(); // somebody may have asked since
            return lockUntil(AddFriend::Requests, { DB::FriendRequestsArrived });
        case AddFriend::Big:
            return onBigFriendButtonClick();
        }
        const DB::MinUserInfo* him = personAt(row);
        if (!him)
            return;
        switch (id) {
        case AddFriend::Look:
            return lookAt(*him);
        case AddFriend::Remove:
            return friends_->requestRemoveFriend(him->getUserGuid(), him->getNickName());
        case AddFriend::Add:
            // While search results show, big() gives None and the full state stays hidden.
            // Switching back to the requests turns it into FriendsFull, and no request is sent.
            if (hasAllFriends())
                return showFound(false); // where the large button says it
            return friends_->requestAddFriend(him->getUserGuid(), him->getNickName());
        }
    }

    // Refuses an empty text and the player's own number, and leaves the box as it is in both
    // cases. The number is compared as text: for a player numbered 123, "123" is refused here but
    // "0123" is sent as a query.
    void onClickQuery(const std::string& wanted)
    {
        if (wanted.empty())
            return screens().showMovingText(DB::text(Texts::SearchEmpty));
        if (wanted == std::to_string(DB::handler<DB::IPlayerInfoHandler>()->getSelfGuid()))
            return screens().showMovingText(DB::text(Texts::SearchSelf));
        friends_->requestQueryUser(wanted);
        setLabelString(AddFriend::Wanted, "");
    }

    // Works out the state again at the click, because the friend count may have changed since the
    // button was drawn.
    void onBigFriendButtonClick()
    {
        if (big() == Big::FriendsFull)
            return leavePage(PageFriendMenu);
        friends_->requestAddFriendsRequestList();
        lockUntil(AddFriend::Big, { DB::FriendRequestsArrived });
    }

    void showFound(bool showsFound)
    {
        // Set first, because the reload and the button both read it.
        showsFound_ = showsFound;
        reloadLists();
        showBigButton();
    }

    // --- Messages -----------------------------------------------------------------------------------------

    void askAnew() override { friends_->requestAddFriendsRequestList(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::FriendRequestsArrived:
            onLoadOtherInfo();
            return true;
        case DB::UsersFound:
            // Only a search that found somebody switches the list to the results.
            if (friends_->getQueryResultCount() == 0)
                screens().showMovingText(DB::text(Texts::SearchNothing));
            else
                showFound(true);
            return true;
        case DB::FriendAdded:
            onFriendAdded(DB::numberOf(engine::textOf(msg->obj1.get())));
            return false;
        case DB::FriendRemoved:
        case DB::FriendRequestRejected:
            // The source stays as it is, but the button must be worked out again: rejecting the
            // last request leads to AllHandled, and removing a friend can end FriendsFull.
            reloadLists();
            showBigButton();
            return false;
        }
        return false;
    }

    // His row leaves, and the requests are shown again.
    void onFriendAdded(unsigned user)
    {
        // The change of source is left to the callback, so the flag still names the list on screen
        // when slideOut is called. The callback captures this and so must not run after the layer
        // is gone.
        slideOut(AddFriend::People, user, [this] {
            showsFound_ = false;
            showBigButton();
        });
    }

    // Fetched once when the layer is built; the layer does not own it.
    DB::IFriendHandler* friends_ = DB::handler<DB::IFriendHandler>();
    bool showsFound_ = false; // instead of the requests
};

} // namespace

REGISTER_LAYER("AddFriend", AddFriendMenuLayer)

} // namespace UI
