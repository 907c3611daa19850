/*
 * Shows four lists of messages under one row of tabs and sends the typed line to the channel whose
 * tab is open. The lists read straight from the chat handler and the saved store, so news needs a
 * reload and no copying. A notification goes through heard, which lights the mark of a closed tab,
 * refreshes at once for the player's own message, or leaves the reload to the next update. The
 * Private tab has two faces: with partner_ at 0 it lists the talks, otherwise it shows the talk
 * with that player, so partner_ must be set before the tab is shown.
 */
#include "names/Chat.h"
#include "engine/text/Keyboard.h"
#include "engine/text/Utf8.h"
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/interface/ChatMessages.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/FriendCount.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/Screen.h"
#include "game/base/EntryAt.h"
#include "game/base/GameFiles.h"
#include "game/base/TimeText.h"
#include "names/texts/Friend.h"
#include "names/texts/Message.h"
#include "names/texts/Person.h"

#include <algorithm>

namespace UI {

namespace {

// The order is shared: these numbers are the places of the tabs in the layout's tab list, in lists
// and in the marks of showNew. Camp is 2, so lists[2] is Chat::Camp; a tab put in between must be
// put in all of them.
enum Tab { World, Private, Camp, Guild };
constexpr Id<KsTableView> lists[] = { Chat::World, Chat::Private, Chat::Camp, Chat::Guild };
constexpr std::initializer_list<int> ownMessages = { DB::WorldMsgSent, DB::PrivateMsgSent, DB::CampMsgSent,
    DB::GuildMsgSent };

// The layout's part `message`.
struct MessageControls {
    Id<KsImageControll> rank;
    Id<KsLabelControll> name;
    Id<KsImageControll> sex;
    Id<KsLabelControll> time, text;
    Id<KsScale9SpriteControl> bubble;
    Id<KsButtonControll> speaker = {}; // lies over the name
};
constexpr MessageControls worldRow{ Chat::WorldRank, Chat::WorldName, Chat::WorldSex, Chat::WorldTime,
    Chat::WorldText, Chat::WorldBubble, Chat::WorldSpeaker };
constexpr MessageControls campRow{ Chat::CampRank, Chat::CampName, Chat::CampSex, Chat::CampTime,
    Chat::CampText, Chat::CampBubble };
constexpr MessageControls guildRow{ Chat::GuildRank, Chat::GuildName, Chat::GuildSex, Chat::GuildTime,
    Chat::GuildText, Chat::GuildBubble };
constexpr MessageControls privateRow{ Chat::PrivateRank, Chat::PrivateName, Chat::PrivateSex,
    Chat::PrivateTime, Chat::PrivateText, Chat::PrivateBubble };

std::string timeOf(std::int64_t seconds)
{
    constexpr int milliseconds = 1000;
    return Base::FormatTime(seconds * milliseconds, false);
}

// What players say to the world, to one another, to their camp and to their guild. Their words are shown as
// they are: markup would let them speak as the system.
class ChatSystem : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // The lambda returns auto&, so count and fill look into the handler's own container at
        // each call and see what has arrived since. A plain auto would copy the whole of it for
        // every row.
        listMessages(
            World, worldRow, [this]() -> auto& { return chat_->getChatRecevieWorldMessage(); });
        listMessages(
            Camp, campRow, [this]() -> auto& { return chat_->getChatRecevieCampMessage(); });
        listMessages(
            Guild, guildRow, [this]() -> auto& { return chat_->getChatRecevieConsortiaMessage(); });
        // One table serves two lists: the messages of the open talk, or the talks themselves while
        // none is open. count and fill must both ask isTalking, or the number of rows would belong
        // to the other list.
        setList(Chat::Private,
            { .count = [this] { return static_cast<int>(isTalking() ? talk().size() : talks().size()); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        if (isTalking())
                            showMessage(cell, privateRow, Base::entryAt(talk(), row));
                        else if (const DB::ChatPrivateMessage* talk = Base::entryAt(talks(), row))
                            showTalk(cell, *talk);
                    },
                .empty = Chat::Nobody,
                .tabs = Chat::Tabs,
                .tab = Private });
    }

    template <class Messages> void listMessages(Tab tab, const MessageControls& controls, Messages messages)
    {
        setList(lists[tab],
            { .count = [messages] { return static_cast<int>(messages().size()); },
                .fill = [this, controls, messages](KsTableViewCell& cell,
                            int row) { showMessage(cell, controls, Base::entryAt(messages(), row)); },
                .empty = Chat::Nobody,
                .tabs = Chat::Tabs,
                .tab = tab });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // heard leaves reloads to update, so without updates the messages of others would not
        // appear in the open list.
        setUpdating(true);
        loadFriendsOnce();
    }

    // Without arguments the world is shown; a friend's place in the list of friends opens the talk with him.
    void onLayerShow(engine::Object* tab, engine::Object* friendIndex) override
    {
        const auto* friends = DB::handler<DB::IFriendHandler>();
        // meet comes before the tab is selected, because showTab reads partner_ to choose between
        // a talk and the list of talks. An index that finds no friend leaves partner_ as it was.
        if (friendIndex)
            if (const auto* him =
                    friends->getFriendsInfoByIndex(static_cast<unsigned>(engine::intOf(friendIndex))))
                meet(*him);
        tablistSelected(Chat::Tabs, engine::intOf(tab));
    }

    void onUnInit() override
    {
        store_->save();
        ModelLayerBase::onUnInit();
    }

    // --- Talks --------------------------------------------------------------------------------------------

    std::vector<DB::ChatPrivateMessage>& talks() const { return store_->getPrivateRecord(); }
    bool isTalking() const { return partner_ != 0; }

    // Gives a reference, so callers read the stored talk itself. A partner with whom nothing was
    // said yet has no entry and gets none, which is shared by all such calls and must stay empty:
    // a message put there would show in every new talk.
    std::vector<DB::ReceivePrivateMsgData>& talk() const
    {
        static std::vector<DB::ReceivePrivateMsgData> none;
        const auto found = std::ranges::find(talks(), partner_, &DB::ChatPrivateMessage::userId);
        return found != talks().end() ? found->messages : none;
    }

    // The talk with him is the one that is shown.
    void meet(const DB::OtherPlayerInfoBase& him)
    {
        partner_ = him.getUserGuid();
        store_->getMapInfoBase().try_emplace(partner_, him);
    }

    // What is saved names only those who wrote. Of the others the friends are known, else their number is.
    DB::OtherPlayerInfoBase personOf(unsigned user) const
    {
        // Asks the store first, then the list of friends. A user in neither, say 1234, gets the
        // nickname "1234", so that his row is not nameless. The result is a copy, as the stranger
        // lives only in this call.
        const auto met = store_->getMapInfoBase().find(user);
        if (met != store_->getMapInfoBase().end())
            return met->second;
        if (const DB::MinUserInfo* known = DB::handler<DB::IFriendHandler>()->getMinUserInfo(user))
            return *known;
        DB::OtherPlayerInfoBase stranger;
        stranger.setNickName(std::to_string(user));
        return stranger;
    }

    void showTalk(const KsTableViewCell& cell, const DB::ChatPrivateMessage& talk) const
    {
        showPerson(cell, { .name = Chat::TalkName, .sex = Chat::TalkSex, .rank = Chat::TalkRank },
            personOf(talk.userId));
        cell.getSubScriptById(Chat::Unread)->setInt(talk.unRead);
        if (talk.messages.empty())
            return;
        cell.setLabelString(Chat::LastTime, timeOf(talk.messages.back().time));
        cell.setLabelString(Chat::LastText, talk.messages.back().content);
    }

    // --- Messages -----------------------------------------------------------------------------------------

    template <class Message>
    void showMessage(KsTableViewCell& cell, const MessageControls& ids, const Message* said) const
    {
        if (!said)
            return;
        const Message& message = *said;
        enum { OfOthers = 53, Own, Loud }; // bubbles
        // Loud means paid for at the present price of a loudspeaker. If that is 20, a message that
        // cost 20 is loud and one that cost 10 is not. The test against 0 keeps a free message
        // from being loud even if the price is 0.
        const bool isLoud = costOf(message) != 0 && costOf(message) == priceOf(Price::Loudspeaker, 1);
        const bool isOwn = message.sender.getUserGuid() == players_->getSelfGuid();
        showPerson(cell, { .name = ids.name, .sex = ids.sex, .rank = ids.rank }, message.sender);
        cell.setLabelString(ids.time, isLoud ? "" : timeOf(message.time));
        cell.setLabelString(ids.text, message.content);
        cell.getScale9ById(ids.bubble)
            ->changeImageSprite("game_data/sprite/Tongyong2.sprite",
                isLoud      ? Loud
                    : isOwn ? Own
                            : OfOthers);
        growRow(cell, ids, excessOf(message.content));
    }

    template <class Message> static unsigned costOf(const Message& message)
    {
        // Message types without a field money give 0 here, so showMessage can serve every list and
        // such messages are never loud.
        if constexpr (requires { message.money; })
            return message.money;
        return 0;
    }

    // By how much a text is higher than its row. What players type here always fits.
    float excessOf(const std::string& text) const
    {
        // Making a label just to measure it costs time, so short texts skip it. A line break
        // forbids the shortcut: "a\nb\nc\nd" has 7 characters but needs four lines.
        constexpr int sureToFit = 40;
        if (engine::utf8::length(text) <= sureToFit && text.find('\n') == std::string::npos)
            return 0;
        // The label of the world list is the measure for all lists, which holds as long as the
        // others have the same width, height and font.
        const ControlRecord record = findRecord(Chat::WorldText);
        const auto& label = static_cast<const LabelData&>(*record);
        engine::TextStyle style;
        style.font = Base::getFontNameById(static_cast<unsigned char>(label.font));
        style.size = label.fontSize;
        // With the width alone set, the text wraps and the label grows as high as it needs. A
        // height of 60 against 40 in the layout gives 20; anything lower than the layout gives 0.
        style.box.width = label.width;
        return std::max(0.f, engine::make<engine::Label>(text, style)->size().height - label.height);
    }

    // The row's new height is above what it shows.
    static void growRow(KsTableViewCell& cell, const MessageControls& ids, float excess)
    {
        // A cell higher than its layout has been grown before. Growing it again would raise its
        // controls a second time, since raise adds to their present position.
        if (excess <= 0 || cell.size().height > cell.getControlHeight())
            return;
        const auto raise = [&cell](ControlId id, float by) {
            if (KsControllBase* control = cell.getControllById(id))
                control->setPosition(control->position() + engine::Point{ 0, by });
        };
        cell.setSize({ cell.getControlWidth(), cell.getControlHeight() + excess });
        for (const ControlId id :
            std::initializer_list<ControlId>{ ids.rank, ids.name, ids.sex, ids.time, ids.speaker })
            raise(id, excess);
        // Text and bubble get higher themselves, so they rise by half. With an excess of 20, a
        // bubble of 60 around a middle at 40 becomes 80 around 50, and its lower edge stays at 10.
        raise(ids.text, excess / 2);
        raise(ids.bubble, excess / 2);
        KsScale9SpriteControl* bubble = cell.getScale9ById(ids.bubble);
        bubble->setPanelSize({ bubble->getControlWidth(), bubble->getControlHeight() + excess });
        const KsLabelControll* text = cell.getLabelById(ids.text);
        text->getTTFLabel()->setBox({ text->getControlWidth(), text->getControlHeight() + excess });
    }

    const std::string& textAt(ControlId table, int row) const
    {
        switch (table) {
        case Chat::Camp:
            return chat_->getChatRecevieCampMessage()[row].content;
        case Chat::Guild:
            return chat_->getChatRecevieConsortiaMessage()[row].content;
        case Chat::Private:
            return talk()[row].content;
        }
        return chat_->getChatRecevieWorldMessage()[row].content;
    }

    // Runs the same excessOf on the same text as showMessage, so the room the table gives a row
    // agrees with the height growRow gives its cell. An empty size stands for a row that does not
    // grow.
    engine::Size getTableViewCellSize(ControlId table, int row) override
    {
        if (table == Chat::Private && !isTalking())
            return {};
        const float excess = excessOf(textAt(table, row));
        if (excess <= 0)
            return {};
        const ControlRecord cell = findRecord(Chat::WorldMessage);
        return { float(cell->width), float(cell->height) + excess };
    }

    // The Private table shows two kinds of cell: PrivateMessage in an open talk, while 0 is given
    // for the list of talks and for the other tables.
    ControlId getTableViewCellCtrlId(ControlId table, int) override
    {
        return table == Chat::Private && isTalking() ? Chat::PrivateMessage : ControlId(0);
    }

    // --- Tabs ---------------------------------------------------------------------------------------------

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        tab_ = static_cast<Tab>(tab);
        // Leaving the Private tab ends the talk, so coming back shows the list of talks. Selecting
        // Private keeps partner_, on which meet relies.
        if (tab_ != Private)
            partner_ = 0;
        showTab();
    }

    // Others may take him into their guild, or expel him.
    void showTabs()
    {
        const unsigned team = DB::player().getTeam();
        const bool isInGuild = !DB::player().getGuildName().empty();
        // World does not meet this condition, so selecting it from here cannot lead back here.
        if (tab_ == Guild && !isInGuild) {
            engine::closeKeyboard(); // the world need not read what he is writing
            setLabelString(Chat::Line, "");
            return tablistSelected(Chat::Tabs, World);
        }
        showCtrlById(Chat::WorldTab, !isTalking());
        showCtrlById(Chat::CampTab, !isTalking() && (team == 1 || team == 2));
        showCtrlById(Chat::GuildTab, !isTalking() && isInGuild);
        // The camp's tab stands beside the last that is shown.
        const engine::Point second = getControllById(Chat::PrivateTab)->position();
        // With World at 100 and Private at 180 the step is 80, so the camp's tab goes to 340
        // beside a guild tab, or to 260 without one.
        const engine::Point step = second - getControllById(Chat::WorldTab)->position();
        getControllById(Chat::CampTab)->setPosition(second + step * (isInGuild ? 2 : 1));
    }

    void showTab()
    {
        showTabs();
        showCtrlById(Chat::Back, isTalking());
        setLabelString(Chat::Partner, isTalking() ? personOf(partner_).getNickName() : std::string());
        showCtrlById({ Chat::Ground, Chat::Line, Chat::Send }, tab_ != Private || isTalking());
        // For Private this holds just until refresh, which lights the mark again if other talks
        // have unread messages.
        showNew(tab_, false);
        getTableViewById(lists[tab_])->onClearCell();
        refresh(true);
    }

    void showNew(Tab tab, bool isNew) const
    {
        constexpr Id<KsSubScript> marks[] = { Chat::WorldNew, Chat::PrivateNew, Chat::CampNew,
            Chat::GuildNew };
        getSubScriptById(marks[tab])->showNew(isNew);
    }

    // Shows the latest message, unless the player reads older ones.
    void refresh(bool goesToLatest)
    {
        constexpr int keptCells = 200;
        isStale_ = false;
        // Must come before hasUnread, or the messages the player is looking at would light the
        // mark.
        if (isTalking())
            store_->readAllOf(partner_);
        showNew(Private, store_->hasUnread());
        KsTableView* list = getTableViewById(lists[tab_]);
        engine::TableView& rows = list->list();
        // Taken before the reload, which may move the rows. The 1 forgives rounding: with the
        // highest offset at 0, an offset of -0.5 counts as the latest and -120 as reading older
        // ones.
        const bool readsOlder = rows.offset().y < rows.highestOffset().y - 1;
        // The rows of a talk move up, and in the other lists cells would pile up.
        if (tab_ == Private || GetTableViewCellsNumber(lists[tab_]) % keptCells == 0)
            list->onClearCell();
        list->reloadData();
        if (readsOlder && !goesToLatest)
            return;
        // A scroll still under way would carry the list off again after the offset is set.
        rows.stopScrolling();
        rows.setOffset({ rows.offset().x, rows.highestOffset().y });
    }

    // However many messages a frame brings, the list is loaded once.
    void update(float) override
    {
        if (isStale_)
            refresh(false);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Chat::Send:
            return onSendChatMsg();
        case Chat::Back:
            partner_ = 0;
            return showTab();
        case Chat::OpenTalk:
            if (const DB::ChatPrivateMessage* talk = Base::entryAt(talks(), row)) {
                partner_ = talk->userId;
                showTab();
            }
            return;
        case Chat::WorldSpeaker:
            if (const auto* message = Base::entryAt(chat_->getChatRecevieWorldMessage(), row))
                showSpeaker(message->sender);
            return;
        case Chat::LookAtHim:
            return lookAt(speaker_);
        case Chat::BefriendHim:
            return befriendSpeaker();
        case Chat::TalkToHim:
            meet(speaker_);
            tablistSelected(Chat::Tabs, Private);
            [[fallthrough]];
        case Chat::Beside:
        case Chat::CloseSpeaker:
            return showCtrlById({ Chat::Speaker, Chat::Beside }, false);
        }
    }

    void onSendChatMsg()
    {
        const std::string content = getEditBoxById(Chat::Line)->getContent();
        setLabelString(Chat::Line, "");
        if (content.empty())
            return screens().showMovingText(DB::text(Texts::MessageEmpty));
        // Built for all four channels, sent to one. The requests get pointers to these locals,
        // which end with this method.
        const DB::SendWorldMsgData toWorld{ content };
        const DB::SendPrivateMsgData toFriend{ partner_, content, 0, true };
        const DB::SendCampMsgData toCamp{ toWorld };
        const DB::SendConsortiaMsgData toGuild{ content };
        switch (tab_) {
        case World:
            chat_->requestWordMsg(&toWorld);
            break;
        case Private:
            chat_->requestPrivateMsg(&toFriend);
            break;
        case Camp:
            chat_->requestCampMsg(&toCamp);
            break;
        case Guild:
            chat_->requestConsortiaMsg(&toGuild);
            break;
        }
        lockUntil(Chat::Send, {}); // who goes on writing need not wait
    }

    void showSpeaker(const DB::OtherPlayerInfoBase& speaker)
    {
        if (speaker.getUserGuid() == players_->getSelfGuid())
            return;
        // Copied, since the message it came from may move or go while the menu is open.
        speaker_ = speaker;
        setLabelString(Chat::SpeakerName, speaker.getNickName());
        setLabelString(Chat::LevelText, "Lv:");
        setLabelString(Chat::Level, speaker.getlevel());
        setLabelString(Chat::Question, DB::text(Texts::PersonMenu));
        showCtrlById({ Chat::Speaker, Chat::Beside }, true);
    }

    void befriendSpeaker() const
    {
        auto* friends = DB::handler<DB::IFriendHandler>();
        if (friends->isMyFriend(speaker_.getUserGuid()))
            return screens().showMovingText(DB::text(Texts::FriendAlready));
        friends->requestAddFriend(speaker_.getUserGuid(), speaker_.getNickName());
    }

    // --- What arrives -------------------------------------------------------------------------------------

    void heard(Tab tab, int message)
    {
        // A closed tab gets its mark. Private asks the store as well, because the arrival of
        // friends comes this way too and need not bring anything unread. In the open tab the
        // player's own message jumps to the end at once, others wait for update.
        if (tab != tab_)
            showNew(tab, tab != Private || store_->hasUnread());
        else if (std::ranges::count(ownMessages, message) > 0)
            refresh(true);
        else
            isStale_ = true;
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::WorldMsgSent:
        case DB::WorldMsgArrived:
            heard(World, msg->id);
            break;
        case DB::CampMsgSent:
        case DB::CampMsgArrived:
            heard(Camp, msg->id);
            break;
        case DB::GuildMsgSent:
        case DB::GuildMsgArrived:
            heard(Guild, msg->id);
            break;
        case DB::PrivateMsgSent:
        case DB::PrivateMsgArrived:
        case DB::FriendsArrived: // with their names
            heard(Private, msg->id);
            break;
        case DB::PlayerChanged:
            showTabs();
            break;
        }
        return false;
    }

    DB::IChatHandler* chat_ = DB::handler<DB::IChatHandler>();
    DB::IPlayerInfoHandler* players_ = DB::handler<DB::IPlayerInfoHandler>();
    ChatPlist* store_ = ChatPlist::shareInstance();
    Tab tab_ = World;
    unsigned partner_ = 0; // whose talk is shown; 0 shows all talks
    DB::OtherPlayerInfoBase speaker_; // whose name was tapped
    // Set by heard and cleared by refresh, so ten messages in one frame cost one reload.
    bool isStale_ = false;
};

} // namespace

REGISTER_LAYER("Chat", ChatSystem)

} // namespace UI
