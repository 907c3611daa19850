/*
 * Lists the military ranks with their gifts and lets the player take a gift that is due. Rows run
 * from the highest rank down, while the handler is asked by rank, so the code converts between the
 * two by subtracting from the number of ranks. Opening the page requests the gift list, and its
 * arrival redraws the rows. Taking a gift changes nothing on the page by itself: the reply causes
 * a new request, and the fresh list then brings the new state.
 */
#include "names/ArenaMilitaryRank.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ClientSpriteDataBase.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/texts/Bought.h"
#include "names/texts/Rank.h"
#include "names/texts/Taken.h"

namespace UI {

// Serves as row count and as base of the conversion: row 0 is rank 18, row 17 is rank 1, and the
// same subtraction leads back from rank to row.
constexpr int ranks = 18;

namespace {

// All military ranks, the highest first: what they ask for, what they are worth, and the gift of each.
class ArenaMilitaryRankIntroLayer : public ModelLayerBase {
    // Compared with the status in the handler's gift list, so the values 1, 2 and 3 and their
    // order must agree with that data.
    enum GiftStatus : unsigned { Taken = 1, Due, NotReached };

    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(ArenaMilitaryRank::Ranks,
            { .count = [] { return ranks; },
                .fill = [this](KsTableViewCell& cell, int row) { showRank(cell, row); } });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setLabelString(ArenaMilitaryRank::Honour, DB::player().getHonour());
        setLabelString(ArenaMilitaryRank::RankName, DB::player().getMilitaryRankName());
        showChange(*this, ArenaMilitaryRank::HeaderControls, true);
        // Asked last, as the rows can be drawn without it: until the gifts arrive giftAt finds
        // none and the rows appear locked.
        arena_->requestRankEquipList();
    }

    static bool isGuided() { return DB::handler<DB::IGuideHander>()->getSysFlag(); }

    // --- Rows ---------------------------------------------------------------------------------------------

    void showRank(const KsTableViewCell& cell, int row) const
    {
        // A rank without data leaves its cell as it is.
        const auto rank = DB::PlayerInfoBase::getMilitaryRankData(static_cast<unsigned>(ranks - row));
        if (!rank)
            return;
        const std::string name = DB::text(rank.nameId());
        ArenaCommon::loadMilitaryRank(rank, cell.getImageById(ArenaMilitaryRank::Icon), false);
        cell.setLabelString(ArenaMilitaryRank::Name, name);
        cell.setLabelString(ArenaMilitaryRank::About, DB::text(rank.descriptionId()));
        cell.setLabelString(ArenaMilitaryRank::NeedHonour, rank.needHonour());
        cell.setLabelString(ArenaMilitaryRank::Salary, std::string(rank.salary()));
        cell.setLabelStringWithFormat(ArenaMilitaryRank::Escorts, "x%d", rank.dailyEscorts());
        cell.setLabelStringWithFormat(ArenaMilitaryRank::Duels, "x%d", rank.dailyChallenges());
        cell.setLabelString(ArenaMilitaryRank::GiftOf, DB::text(Texts::RankReward, name));
        showGround(cell, rank.rank());
        updateRankReward(cell, row);
    }

    // The player's own rank has a frame.
    void showGround(const KsTableViewCell& cell, int rank) const
    {
        constexpr int frameTag = 9999;
        KsImageControll* ground = cell.getImageById(ArenaMilitaryRank::Ground);
        // A rank may have a ground of its own, such as MilitaryRankBack5 for rank 5. If that
        // picture can't be set, the common one without a number is used.
        if (!IconParts::setPicture(ground, "MilitaryRankBack" + std::to_string(rank)))
            IconParts::setPicture(ground, "MilitaryRankBack");
        const bool isOwn = DB::player().getMilitaryRank() == rank;
        const char* frame = rank == ranks ? "MaxMilitaryRankCheckBox" : "MilitaryRankCheckBox";
        // Called for other ranks too, with a null sprite, so that a cell which showed the own rank
        // before doesn't keep its frame. The tag is how the old frame is found.
        IconParts::replaceChild(*ground, frameTag,
            isOwn ? IconParts::spriteOf(ClientSpriteDataBase::find(frame).picture()) : nullptr, 0);
        showChange(cell, ArenaMilitaryRank::OwnControls, isOwn);
    }

    // Compares the present rank with the last one. Going from 5 to 7 shows the rise and "2", going
    // from 7 to 5 shows the fall and "2", and equal ranks show neither arrow and an empty number.
    // With isShown false all three are cleared, which is why rows of other ranks call it as well.
    void showChange(const ControlAccess& place, const ChangeControls& ids, bool isShown) const
    {
        const int rank = DB::player().getMilitaryRank(), last = DB::player().getLastMilitaryRank();
        place.showCtrlById(ids.rise, isShown && rank > last);
        place.showCtrlById(ids.fall, isShown && rank < last);
        place.setLabelString(
            ids.number, isShown && rank != last ? std::to_string(std::abs(rank - last)) : "");
    }

    // The gifts are taken to lie in row order, highest rank first, so the row is used directly as
    // index. Gives null for a negative row, for one past the end and while the list is empty;
    // callers must test it.
    const DB::ArenaRankEquipList* giftAt(int row) const
    {
        const auto& gifts = arena_->getRankEquipList();
        return row >= 0 && row < static_cast<int>(gifts.size()) ? &gifts[static_cast<std::size_t>(row)]
                                                                : nullptr;
    }

    void updateRankReward(const KsTableViewCell& cell, int row) const
    {
        const DB::ArenaRankEquipList* gift = giftAt(row);
        // A missing gift counts as not reached, so its row is locked and can't be taken.
        const unsigned status = gift ? gift->status : unsigned(NotReached);
        showThing(cell,
            { .icon = ArenaMilitaryRank::Gift,
                .name = ArenaMilitaryRank::GiftName,
                .count = ArenaMilitaryRank::GiftCount },
            gift ? DB::Thing(*gift) : DB::Thing());
        cell.setLabelString(ArenaMilitaryRank::GiftAbout,
            gift ? DB::text(SpecialItemDataBase::find(gift->id).descriptionId()) : "");
        // Take and Cover are enabled in opposition: a gift that is due can be taken, and otherwise
        // Cover receives the press and explains why not.
        cell.enableCtrlById(ArenaMilitaryRank::Take, status == Due);
        cell.enableCtrlById(ArenaMilitaryRank::Cover, status != Due);
        cell.setLabelString(
            ArenaMilitaryRank::State, DB::text(status == Taken ? Texts::TakenMark : Texts::RankGiftReceive));
        cell.showCtrlById(ArenaMilitaryRank::Locked, status == NotReached);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Handled before the gift lookup, which would end the call for a press that belongs to no
        // gift.
        if (id == ArenaMilitaryRank::ShowSalary) {
            close();
            return showUI(PageArenaOfficer);
        }
        const DB::ArenaRankEquipList* gift = giftAt(row);
        if (!gift)
            return;
        if (id == ArenaMilitaryRank::Cover)
            screens().showMovingText(
                DB::text(gift->status == NotReached ? Texts::RankTooLow : Texts::RankGiftNoMore));
        else if (id == ArenaMilitaryRank::Take)
            take(row);
    }

    void take(int row)
    {
        // Room is tested before the request, so with full bags nothing is sent and the gift stays
        // due.
        if (!hasRoomInBags())
            return;
        // The handler wants the rank and not the row: row 3 asks for the gift of rank 15.
        arena_->requestAwardEquip(static_cast<unsigned char>(ranks - row));
        arena_->requestGetReWardSubCript();
    }

    void askAnew() override { arena_->requestRankEquipList(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::RankAwardsArrived:
            showGifts();
            break;
        case DB::RankAwardTaken:
            // The message carries the rank, so it is turned back into a row: rank 15 gives row 3.
            // The gift is looked up before the list is requested anew, and if it isn't found the
            // text is skipped but the request still goes out.
            if (const DB::ArenaRankEquipList* gift = giftAt(ranks - engine::intOf(msg->obj1.get())))
                screens().showMovingText(DB::text(Texts::BoughtItem, DB::nameOf(*gift), gift->count));
            arena_->requestRankEquipList();
            break;
        case DB::PlayerChanged:
            setLabelString(ArenaMilitaryRank::Honour, DB::player().getHonour());
            break;
        }
        return false;
    }

    // A gift that waits is brought into view; the guide points at the first rank.
    void showGifts()
    {
        // The rows are rebuilt before any scrolling, so the cell to be shown belongs to the new
        // list. After a repeated request the method stops here and leaves the scroll position
        // alone.
        reloadLists();
        if (isAskedAnew())
            return; // he is reading
        const auto& gifts = arena_->getRankEquipList();
        // The search starts at the highest rank, so with gifts due at rows 4 and 9 row 4 is shown.
        // The guide takes precedence over it and goes to row 17, which is rank 1.
        const auto due = std::ranges::find(gifts, unsigned(Due), &DB::ArenaRankEquipList::status);
        if (isGuided())
            showTableViewCellAtIndex(ArenaMilitaryRank::Ranks, ranks - 1, true);
        else if (due != gifts.end())
            showTableViewCellAtIndex(ArenaMilitaryRank::Ranks, static_cast<int>(due - gifts.begin()), true);
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("ArenaMilitaryRank", ArenaMilitaryRankIntroLayer)

} // namespace UI
