/*
 * Shows another player's profile: a row of places for his heroes, a sideways list with one page
 * for each hero, and a tab about himself. SetOffsetPostion is the one way to change the hero; taps
 * on a place and swipes both lead there, and it moves the list, marks the place and refreshes
 * combinations and equipment. The player's data is read from the handlers at each use and may be
 * absent, so the methods test for null. The friend button sends a request, and the answer comes
 * back as a message that updates the text and closes the layer.
 */
#include "names/OtherPlayer.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/FriendMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/FriendCount.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/OpeningMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Add.h"
#include "names/texts/Friend.h"
#include "names/texts/Merged.h"
#include "names/texts/Remove.h"

#include <algorithm>

namespace UI {

// pageWidth must match the width of one hero's page in the list, because SetOffsetPostion
// multiplies by it. Finger movements of up to swipe count as a tap.
constexpr float iconScale = 0.625f, cardScale = 0.55f, pageWidth = 640, pageSeconds = 0.3f, swipe = 20;
constexpr engine::Color active{ 0, 255, 0 }, inactive{ 166, 166, 166 };

namespace {

// Another player: his heroes with what they wear, what he tells of himself, and whether he is a friend.
class OtherPlayerInfoLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(OtherPlayer::Cards,
            { .count = [this] { return heroes(); },
                .fill = [this](KsTableViewCell& cell, int hero) { loadCardDetailInfo(cell, hero); } });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        loadViewUserInfo();
        // The friend list may not be there yet, so the text is set again when FriendsArrived
        // comes.
        showFriendship();
        loadFriendsOnce();
        // Goes over all places, not just the filled ones, so that empty ones are cleared and
        // disabled.
        for (int hero = 0; hero < static_cast<int>(std::size(OtherPlayer::Icon)); ++hero)
            showPlace(hero);
        // Starts at the first hero without a glide, and fills in his combinations and equipment.
        SetOffsetPostion(0, false);
    }

    // Asked for anew at each use instead of being kept, and null when there is no player to show.
    const DB::OtherPlayerInfo* player() const
    {
        return DB::handler<DB::OtherPlayerInfoHandler>()->getViewPlayerInfo();
    }

    void loadViewUserInfo()
    {
        const DB::OtherPlayerInfo* him = player();
        if (!him)
            return;
        setLabelString(OtherPlayer::Name, him->getNickName());
        setLabelString(OtherPlayer::Power, him->getTotalPower());
        // Any value other than 1 or 2 hides both signs.
        showCtrlById(OtherPlayer::Man, him->getSex() == 1);
        showCtrlById(OtherPlayer::Woman, him->getSex() == 2);
        setLabelString(OtherPlayer::QQ, him->getQQ());
        setLabelString(OtherPlayer::Birthday, birthdayText(him->getBirthDay()));
        setLabelString(OtherPlayer::Hometown,
            DB::handler<DB::IPlayerInfoHandler>()->getProvinceAndCity(him->getProvince(), him->getCity()));
        setLabelString(OtherPlayer::Phone, him->getPhoneNumber());
        setLabelString(OtherPlayer::Signature, him->getSignature());
    }

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        showCtrlById(OtherPlayer::LineUp, tab == 0);
        showCtrlById(OtherPlayer::About, tab == 1);
    }

    // --- Heroes: one for each filled place of his line-up -------------------------------------------------

    int heroes() const { return static_cast<int>(cards_->onGetOtherPlayerFightCardsNum()); }
    // Heroes are numbered from 0, and the number serves as the place in the line-up. An empty
    // place gives null, which callers test for.
    const DB::PlayerSlotInfo* slotOf(int hero) const
    {
        return cards_->onGetOtherPlayerSlotInfoByPlace(static_cast<unsigned char>(hero));
    }

    void showPlace(int hero)
    {
        KsImageControll* icon = getImageById(OtherPlayer::Icon[hero]);
        const DB::PlayerSlotInfo* slot = slotOf(hero);
        // Cleared before the test, so an empty place does not keep an earlier hero's icon.
        CardIcon::clearCardIcon(icon, iconScale);
        enableCtrlById(OtherPlayer::Place[hero], slot != nullptr);
        if (slot)
            CardIcon::loadCardIconSGC(*slot->getCardInfo(), icon, iconScale);
    }

    void loadCardDetailInfo(const KsTableViewCell& cell, int hero)
    {
        const DB::PlayerSlotInfo* slot = slotOf(hero);
        if (!slot)
            return;
        const DB::CardInfo& card = *slot->getCardInfo();
        CardIcon::loadCardFace(card,
            { .portrait = OtherPlayer::Portrait,
                .frame = OtherPlayer::Frame,
                .attrType = OtherPlayer::Kind,
                .name = OtherPlayer::HeroName,
                .levelMark = OtherPlayer::LevelMark,
                .level = OtherPlayer::Level,
                .stars = OtherPlayer::Stars,
                .skill = OtherPlayer::Skill,
                .battleSum = OtherPlayer::CardPower },
            cell, cardScale);
        cell.setLabelString(OtherPlayer::Merged, DB::text(Texts::MergedCount, card.rebirthN));
        // changes counts from 1 and the controls from 0: with 2 only Rebirth[1] shows, and with 0
        // none does.
        for (int i = 0; i < static_cast<int>(std::size(OtherPlayer::Rebirth)); ++i)
            cell.showCtrlById(OtherPlayer::Rebirth[i], card.changes == i + 1);
    }

    // Pages lie side by side, so hero 2 sits at an x offset of -1280; y keeps its value.
    void SetOffsetPostion(int hero, bool animated)
    {
        engine::TableView& list = getTableViewById(OtherPlayer::Cards)->list();
        const engine::Point offset{ -pageWidth * static_cast<float>(hero), list.offset().y };
        // Ends any scrolling still under way, so that it does not work against the glide.
        list.stopScrolling();
        list.glideTo(offset, animated ? pageSeconds : 0);
        // Must be set before the two updates below, which read it to find the slot.
        hero_ = hero;
        for (int i = 0; i < static_cast<int>(std::size(OtherPlayer::Place)); ++i) {
            showCtrlById(OtherPlayer::Chosen[i], i == hero);
            setCheckButtonStatus(OtherPlayer::Place[i], i == hero);
        }
        updateCardAttr();
        updateEquipInfo();
    }

    // Without a slot the vector stays empty, and the loop then hides all the labels.
    void updateCardAttr()
    {
        std::vector<DB::CardCombination> combinations;
        const DB::PlayerSlotInfo* slot = slotOf(hero_);
        if (slot)
            slot->getCardInfo()->getCombinations(combinations);
        for (std::size_t i = 0; i < std::size(OtherPlayer::Combination); ++i) {
            KsLabelControll* label = getLabelById(OtherPlayer::Combination[i]);
            label->setVisible(i < combinations.size());
            // Also protects the use of slot below: there are combinations only if a slot was
            // found.
            if (i >= combinations.size())
                continue;
            const unsigned hero = slot->getCardInfo()->getResData().heroId();
            label->setString(combinations[i].getName());
            label->setColor(combinations[i].isOtherPlayerActivated(hero) ? active : inactive);
        }
    }

    void updateEquipInfo()
    {
        const DB::PlayerSlotInfo* slot = slotOf(hero_);
        for (unsigned char i = 0; i < std::size(OtherPlayer::SlotIcon); ++i) {
            const EquipIcon::stEquipIconCtrlSet icon{ OtherPlayer::SlotFrame[i], OtherPlayer::SlotIcon[i] };
            // Equipment places count from 1, so icon 0 shows place 1. An id of 0 stands for
            // nothing worn, and the icon stays cleared.
            const unsigned equip = slot ? slot->getEquipBaseIdByPlace(static_cast<unsigned char>(i + 1)) : 0;
            EquipIcon::clearEquipPortrait(icon, *this, iconScale);
            if (equip != 0)
                EquipIcon::loadEquipPortraitByBaseId(equip, icon, *this, iconScale);
        }
    }

    void onCheckButtonClicked(ControlId id, const char*, bool checked) override
    {
        const int hero = indexOf(OtherPlayer::Place, id);
        // Skips the hero already shown and places beyond the number of heroes.
        if (checked && hero != hero_ && hero < heroes())
            SetOffsetPostion(hero, false);
    }

    // Tells a tap from a swipe by the sideways distance. From x 300 to 315 is 15, a tap, which
    // opens the merged cards; from 300 to 200 is -100, which moves on to the next hero.
    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override
    {
        const float way = touch.now.x - touch.start.x;
        if (std::abs(way) <= swipe)
            return showMergedCards();
        // At either end the same hero is chosen again and the list glides back to his page. With
        // no heroes the upper bound would be -1, below the lower one, which std::clamp does not
        // allow; max keeps it at 0.
        SetOffsetPostion(std::clamp(hero_ + (way < 0 ? 1 : -1), 0, std::max(0, heroes() - 1)), true);
    }

    void showMergedCards()
    {
        const DB::PlayerSlotInfo* slot = slotOf(hero_);
        if (!slot)
            return;
        // The request needs the slot's card, so an empty place neither asks nor opens the layer.
        cards_->onRequestFightCard(player()->getUserGuid(), slot->getCardInfo()->getBaseId());
        showLayer("OtherFightCard");
    }

    // --- Friendship ---------------------------------------------------------------------------------------

    bool isFriend() const { return player() && friends_->isMyFriend(player()->getUserGuid()); }

    void showFriendship()
    {
        setLabelString(
            OtherPlayer::FriendText, DB::text(isFriend() ? Texts::RemoveFriend : Texts::AddFriend));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != OtherPlayer::Befriend || !player())
            return;
        const unsigned user = player()->getUserGuid();
        // Decided by the friendship at the moment of the click, not by the text on the button. The
        // player's own number is caught before a request to add is sent.
        if (isFriend())
            friends_->requestRemoveFriend(user, player()->getNickName());
        else if (user == DB::handler<DB::IPlayerInfoHandler>()->getSelfGuid())
            screens().showMovingText(DB::text(Texts::FriendSelf));
        else
            friends_->requestAddFriend(user, player()->getNickName());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::FriendsArrived:
            showFriendship();
            break;
        case DB::FriendAdded:
        case DB::FriendRemoved:
            showFriendship();
            close();
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::IFriendHandler* friends_ = DB::handler<DB::IFriendHandler>();
    // The hero on show, counted from 0; after the start only SetOffsetPostion changes it.
    int hero_ = 0;
};

} // namespace

// The line below uses the same name to tie the layer to OtherPlayerArrived, so the two strings
// must stay equal.
REGISTER_LAYER("OtherPlayer", OtherPlayerInfoLayer)
static const OpensOn opens(DB::OtherPlayerArrived, "OtherPlayer");

} // namespace UI
