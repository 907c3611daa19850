/*
 * Shows the level gifts as pages: page 0 is the introduction, and page n belongs to entry n - 1 of
 * levels(). Showing the layer refreshes the gift states, rebuilds the pages and turns to the one
 * that matters most. Tapping a gift sends a request; when UpgradeGiftTaken arrives, showGain
 * redraws the page, hands the gifts to the Gain layer and remembers whether a chest was among
 * them. A later GainClosed then brings the question whether to go to the chests in the mall.
 */
#include "names/LevelAward.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/tables/UpgradeGiftDataBase.h"
#include "names/texts/Chest.h"
#include "names/texts/Gift.h"

namespace UI {

constexpr float giftScale = 0.55f;

namespace {

// An introduction, then a page for each level with a gift: what it holds, and what opens at that level.
class UpgradeGiftLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(LevelAward::Levels,
            { .count = [this] { return 1 + static_cast<int>(levels().size()); },
                .fill = [this](KsTableViewCell& cell, int page) { showLevel(cell, page); },
                .turnsPages = true });
    }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        // The states have to be fresh before the next two lines, because both the page contents
        // and the choice of the first page depend on them.
        gifts_->refreshGiftReceiveState();
        reloadLists();
        showTableViewCellAtIndex(LevelAward::Levels, firstPage(), false);
    }

    ControlId getTableViewCellCtrlId(ControlId, int page) override
    {
        return page == 0 ? LevelAward::Introduction : LevelAward::Level;
    }

    const std::vector<unsigned char>& levels() const { return gifts_->getAllCanReceiveGiftLevel(); }

    // What can be taken comes first, then the next level.
    int firstPage() const
    {
        // The order of the states is the priority: a locked level is looked at only if no gift
        // waits. If the first level found has list index 3, the result is page 4, as the
        // introduction takes page 0. With neither state present the introduction is shown.
        for (const auto state : { DB::GiftWaits, DB::GiftLocked })
            if (std::vector<unsigned char> found;
                gifts_->getGiftLevelListByState(state, found) && !found.empty())
                return 1 + gifts_->getListIndexByLevel(found.front());
        return 0;
    }

    void showLevel(KsTableViewCell& cell, int page) const
    {
        // The introduction has a cell control of its own and no gift to fill in.
        if (page == 0)
            return;
        const unsigned char level = levels()[static_cast<std::size_t>(page - 1)];
        const UpgradeGiftDataBase row = gifts_->getUpgradeGiftDataBaseByLevel(level);
        if (!row)
            return;
        cell.setLabelString(LevelAward::Title, DB::text(Texts::GiftLevel, row.level()));
        showGifts(cell, level);
        // A waiting gift shows the pulsing Ready control and none of the three marks. A received
        // one shows TakeLater with Taken, and a locked one TakeLater with Locked.
        const DB::GIFT_RECEIVE_STATE state = gifts_->getGiftReceiveStateByLevel(level);
        cell.showCtrlById(LevelAward::TakeLater, state != DB::GiftWaits);
        cell.showCtrlById(LevelAward::Taken, state == DB::GiftReceived);
        cell.showCtrlById(LevelAward::Locked, state == DB::GiftLocked);
        showPulsing(cell.getControllById(LevelAward::Ready), state == DB::GiftWaits);
        const std::string systems = systemsOf(row);
        cell.setLabelString(LevelAward::Systems, systems);
        cell.showCtrlById(LevelAward::Opens, !systems.empty());
        // The last page has nothing after it: with 10 levels, pages 1 to 9 show this control and
        // page 10 does not.
        cell.showCtrlById(LevelAward::More, page < static_cast<int>(levels().size()));
    }

    void showGifts(const KsTableViewCell& cell, unsigned char level) const
    {
        std::vector<DB::GiftItemInfo> gifts;
        gifts_->getGiftListByLevel(level, gifts);
        showThings(cell,
            { .icon = LevelAward::Gift,
                .mark = LevelAward::Mark,
                .line = LevelAward::GiftName,
                .frame = LevelAward::Frame },
            gifts, giftScale);
    }

    static std::string systemsOf(const UpgradeGiftDataBase& row)
    {
        std::string lines;
        // The column holds text numbers separated by semicolons, and each becomes a line. The
        // break is put in front only once lines has text, so the result does not start with an
        // empty line.
        for (const std::string& name : DB::piecesOf(row.systemNames(), ";"))
            lines += (lines.empty() ? "" : "\n") + DB::text(DB::numberOf(name));
        return lines;
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int page) override
    {
        // Handled before the range check below, which would turn page 0 away.
        if (id == LevelAward::More)
            return showTableViewCellAtIndex(LevelAward::Levels, page + 1, true);
        // Keeps the index below within levels(): page 0 would otherwise wrap round to a huge
        // value.
        if (page < 1 || page > static_cast<int>(levels().size()))
            return;
        const unsigned char level = levels()[static_cast<std::size_t>(page - 1)];
        const bool waits = gifts_->getGiftReceiveStateByLevel(level) == DB::GiftWaits;
        // Room in the bags matters only if the gift can be taken now. For other states the request
        // goes out regardless of the bags.
        if (waits && !hasRoomInBags())
            return;
        gifts_->requestGetGiftByLevel(level); // tells why not
    }

    // The chest flag is cleared in the same step that reads it, so one gain leads to one offer at
    // most. The exchange runs only for GainClosed; other messages leave the flag alone.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::UpgradeGiftTaken)
            showGain(static_cast<unsigned char>(engine::intOf(msg->obj1.get())));
        else if (msg->id == GainClosed && std::exchange(hasChest_, false))
            offerChest();
        return false;
    }

    void offerChest()
    {
        const auto answered = [](unsigned button) {
            // Closing the box needs no action, so just the goto button is handled.
            if (button == BoxGoto)
                showUI(PageMall, MallChests);
        };
        screens().ShowMessageBox({ .content = DB::text(Texts::ChestGiftAsk),
            .msgId = LevelGiftQuestion,
            .buttons = BoxGoto | BoxClose,
            .answered = { this, answered } });
    }

    void showGain(unsigned char giftId)
    {
        // The page on view still shows the gift as waiting, so it is redrawn before the gain
        // covers it.
        getTableViewById(LevelAward::Levels)->refreshVisibleCell();
        std::vector<DB::GiftItemInfo> gifts;
        gifts_->getGiftListById(giftId, gifts);
        // Assigned anew for each gift, and before the Gain layer opens, so that GainClosed finds
        // the answer for this gift and not for an earlier one.
        hasChest_ = std::ranges::count(gifts, DB::ThingKind::Chest, &DB::GiftItemInfo::kind) > 0;
        DB::handler<DB::ICommonGainHandler>()->addCommonGainData(gifts);
        showLayer("Gain");
    }

    DB::IUpgradeGiftHandler* const gifts_ = DB::handler<DB::IUpgradeGiftHandler>();
    bool hasChest_ = false; // among what he has just taken
};

} // namespace

REGISTER_LAYER("LevelAward", UpgradeGiftLayer)

} // namespace UI
