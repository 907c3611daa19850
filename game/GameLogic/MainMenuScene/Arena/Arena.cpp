/*
 * Draws the arena page from the data of the arena handler and the player, and turns its buttons
 * into requests or further layers. Requests are answered by messages, and onReceiveNotifyMsg()
 * then redraws only what the message concerns: the whole page, one row, the player's standing or
 * the badges. The list holds one row for each adversary and a last row that sells a new selection.
 * A timer runs between onInstall() and onUnInstall() to keep the time under a master current.
 */
#include "names/Arena.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/tables/MilitaryRankDataBase.h"
#include "names/texts/Guards.h"
#include "names/texts/Hold.h"
#include "names/texts/Master.h"
#include "names/texts/Named.h"

namespace UI {

constexpr float cardScale = 0.8f;
constexpr int lastRankWithCard = 100;

namespace {

// Where players fight each other for rank: the player's own standing, and whom he may challenge.
class ArenaLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Arena::Adversaries,
            { .count = [this] { return adversaries() == 0 ? 0 : adversaries() + 1; },
                .fill = [this](KsTableViewCell& cell, int row) { fillRow(cell, row); },
                .id =
                    [this](int row) {
                        const DB::ArenaAdversary* adversary = adversaryAt(row);
                        // A row without an adversary has the id 0.
                        return adversary ? adversary->getUserGuid() : 0;
                    } });
        // Data that the handler already holds is used again, and onInstall() draws it without a
        // new request.
        if (!arena_->hasArenaData())
            arena_->requestArenaChallengeList(false, true);
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        reloadUI();
        arena_->requestGetReWardSubCript();
        onShowArenaSub();
        // Only the master's part is redrawn each second, as it shows a time that runs down. The
        // rows of the list aren't touched by this timer.
        counting_.start(1, [this](float) { updateMyMaster(); });
    }

    void onLayerShow(engine::Object*, engine::Object*) override { onRunUpDownOpenAction(); }

    void onUnInstall() override { counting_.stop(); }

    void reloadUI()
    {
        updateMyArenaInfo();
        updateChallengeButton();
        getTableViewById(Arena::Adversaries)->reloadData();
    }

    // --- The player's own standing ------------------------------------------------------------------------

    void updateMyArenaInfo()
    {
        setLabelString(Arena::Honour, base::numberSpecialShow(DB::player().getHonour()));
        setLabelString(Arena::Power, DB::player().getTotalBattleValue());
        setLabelString(Arena::RankName, DB::player().getMilitaryRankName());
        ArenaCommon::loadMilitaryRank(DB::player().getMilitaryRank(), getImageById(Arena::RankIcon), true);
        onUpdateProgress();
        updateMyArenaRank();
        updateMyMaster();
    }

    void onUpdateProgress()
    {
        const unsigned rank = DB::player().getMilitaryRank();
        const auto now = DB::PlayerInfoBase::getMilitaryRankData(rank);
        const auto next = DB::PlayerInfoBase::getMilitaryRankData(rank + 1);
        // Without a next rank, or with one that needs no more honour than this one, the bar stays
        // as it is. This also keeps the divisor below above zero.
        if (!now || !next || next.needHonour() <= now.needHonour())
            return;
        const float begin = static_cast<float>(now.needHonour()), end = static_cast<float>(next.needHonour());
        // The bar covers only the stretch between two ranks. If this rank needs 1000 and the next
        // 3000, an honour of 1500 gives 100 * 500 / 2000 = 25 percent.
        getProgressTimerById(Arena::Progress)
            ->setPercentage(100 * (static_cast<float>(DB::player().getHonour()) - begin) / (end - begin));
    }

    void updateMyArenaRank()
    {
        setLabelString(Arena::Place, DB::player().getArenaRank());
        ArenaCommon::loadArenaRankArrow(
            *this, Arena::PlaceControls, DB::player().getLastArenaRank(), DB::player().getArenaRank());
    }

    // Who has a master sees him, even when he holds guards himself, until his time is over.
    void updateMyMaster()
    {
        const auto* master = DB::player().getMaster();
        const unsigned guards = DB::player().getGuardCount(false);
        // Master and guards share one place in the rules: a master hides the guards, and without a
        // master the guards show only if there is at least one.
        showCtrlById(Arena::Master, master != nullptr);
        showCtrlById(Arena::Guards, !master && guards > 0);
        setLabelStringWithFormat(Arena::GuardCount, "%d/%d", guards, DB::player().getMaxGuardCount());
        if (!master)
            return;
        // The time left is worked out anew from the moment of freedom at each call, so a late or
        // skipped tick of the timer adds no error.
        const auto seconds = static_cast<unsigned>(
            DB::handler<DB::ISystemInfoHandler>()->getLeftSeconds(DB::player().getFreedomTime()));
        setLabelString(
            Arena::MasterName, DB::text(Texts::NamedValue, DB::text(Texts::MasterOf), master->getNickName()));
        setLabelString(Arena::HoldTime, DB::text(Texts::HoldTimeLeft) + Base::SecondsToHourMinute(seconds));
    }

    void onShowArenaSub()
    {
        getSubScriptById(Arena::RankBadge)->showNew(arena_->getMilitarySub());
        getSubScriptById(Arena::NewsBadge)->showNew(arena_->getBattleReportSub());
    }

    // The answer may find the player here already.
    void updateSalary()
    {
        // The gold is put into the gain data before the layer "Gain" opens, so that it is there
        // from the start.
        DB::handler<DB::ICommonGainHandler>()->setCommonGainDataGold(arena_->getSalary());
        showLayer("Gain");
        showCtrlById(Arena::Paid, true);
        showStamped(getControllById(Arena::Paid));
        getSubScriptById(Arena::NewsBadge)->showNew(false);
    }

    void updateChallengeButton()
    {
        constexpr unsigned lastOne = 1;
        // The first adversary's cost stands for the whole list. With no adversary the price is 0,
        // and the cost is hidden.
        const DB::ArenaAdversary* adversary = arena_->getAdversaryByIndex(0);
        const unsigned price = adversary ? adversary->getChallengeCost() : 0;
        showCtrlById(Arena::ChallengeCost, price > 0);
        setLabelStringWithFormat(Arena::ChallengePrice, "X%d", price);
        // The icon is hidden at exactly one left; any other number shows it.
        showCtrlById(Arena::ChallengeIcon, arena_->getLeftNum() != lastOne);
    }

    // --- The adversaries ----------------------------------------------------------------------------------

    int adversaries() const { return static_cast<int>(arena_->getRecommendAdversaryCount()); }

    const DB::ArenaAdversary* adversaryAt(int row) const
    {
        return arena_->getAdversaryByIndex(static_cast<unsigned>(row));
    }

    // The last row offers others.
    ControlId getTableViewCellCtrlId(ControlId, int row) override
    {
        // This must agree with fillRow(): both treat a row from adversaries() on as the refresh
        // row. If they differed, a row would be filled through controls that its cell doesn't
        // have.
        return row < adversaries() ? Arena::Adversary : Arena::RefreshRow;
    }

    void fillRow(KsTableViewCell& cell, int row)
    {
        if (row >= adversaries())
            return updateRefreshButton(cell);
        const DB::ArenaAdversary* adversary = adversaryAt(row);
        // The row keeps what it showed when the handler has no adversary for it.
        if (!adversary)
            return;
        showCard(cell, *adversary);
        showRank(cell, adversary->getArenaRank());
        ArenaCommon::loadMilitaryRank(adversary->getMilitaryRank(), cell.getImageById(Arena::Military), true);
        cell.setLabelString(Arena::Name, adversary->getNickName());
        cell.getLabelById(Arena::Name)->setColor(ArenaCommon::colorOfSex(adversary->getSex()));
        cell.setLabelString(Arena::Guild, adversary->getGuildName());
        cell.setLabelString(Arena::TotalPower, adversary->getTotalPower());
        cell.setLabelStringWithFormat(Arena::AddHonour, "X%d", adversary->getAddHonour());
        cell.setLabelString(Arena::Honoured, adversary->getHonour());
        updateFreedomTimeOrCapture(cell, *adversary);
    }

    static unsigned refreshPrice() { return priceOf(Price::ArenaRefresh, 1); }

    static void updateRefreshButton(const KsTableViewCell& cell)
    {
        showPrice(cell, Arena::RefreshPrice, refreshPrice());
        // Refresh and TooDear are opposites: with enough gold the first is enabled and the second
        // hidden, otherwise the reverse. PlayerChanged draws this row again, since the gold may
        // have changed.
        cell.enableCtrlById(Arena::Refresh, hasGold(refreshPrice()));
        cell.showCtrlById(Arena::TooDear, !hasGold(refreshPrice()));
    }

    static void showCard(const KsTableViewCell& cell, const DB::ArenaAdversary& adversary)
    {
        KsImageControll* portrait = cell.getImageById(Arena::Portrait);
        // The old card is cleared first, because the same cell can be filled again for another
        // adversary.
        CardIcon::clearCardIcon(portrait, cardScale);
        CardIcon::loadCardIconSGC(adversary.getPlayerCard(), portrait, cardScale);
        // Of the many others their rank is enough.
        const bool hasCard = adversary.getArenaRank() <= lastRankWithCard;
        // Rank 100 still shows its card, and rank 101 shows the emblem of the military rank
        // instead. Both kinds of control are set each time, so a reused cell keeps nothing of its
        // former row.
        portrait->setCtrlIsVisible(hasCard);
        cell.showCtrlById(Arena::Slot, hasCard);
        cell.showCtrlById(Arena::Emblem, !hasCard);
        ArenaCommon::loadMilitaryRank(adversary.getMilitaryRank(), cell.getImageById(Arena::Emblem), true);
    }

    static void showRank(const KsTableViewCell& cell, int rank)
    {
        constexpr int flameTag = 9103, behind = -1;
        KsImageControll* mark = cell.getImageById(Arena::RankMark);
        // The null child takes away a flame left under this tag. Without this step, a cell that
        // once showed rank 1 would go on burning for another rank.
        IconParts::replaceChild(*mark, flameTag, nullptr, behind);
        if (rank == 1)
            playClientSprite(*mark, "NumOne_Animation", { 0, 12 }, behind, flameTag);
        cell.setLabelString(Arena::Rank, rank);
        // Ranks 1 and 2 have pictures of their own, 57 takes "ArenaRank3_99", and both 100 and 250
        // take "ArenaRank100". The limit is strict here, unlike in showCard(), where rank 100
        // still belongs to the upper group.
        IconParts::setPicture(mark,
            rank <= 2                     ? "ArenaRank" + std::to_string(rank)
                : rank < lastRankWithCard ? "ArenaRank3_99"
                                          : "ArenaRank100");
    }

    static void updateFreedomTimeOrCapture(const KsTableViewCell& cell, const DB::ArenaAdversary& adversary)
    {
        const bool holdsGuards = adversary.getStatus() == DB::ArenaPlayerInfoBase::HoldsGuards;
        const bool isFree = adversary.getStatus() == DB::ArenaPlayerInfoBase::Free;
        const unsigned seconds = adversary.getLeftFreedomSeconds();
        // At most one of the two shows: guards for a holder, the time for a free player who has
        // some left. Any other status hides both. The texts are set even while hidden.
        cell.showCtrlById(Arena::GuardsHeld, holdsGuards);
        cell.showCtrlById(Arena::TimeLeft, isFree && seconds > 0);
        cell.setLabelString(
            Arena::GuardsHeld, DB::text(Texts::GuardsOf) + " " + ArenaCommon::guardsOf(adversary));
        cell.setLabelString(Arena::TimeLeft, Base::SecondsToHourMinute(seconds));
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Arena::Back:
            return leavePage();
        case Arena::ShowMaster:
            return showLayer("ArenaMaster");
        case Arena::ShowGuards:
            arena_->requestMyGuards();
            // The request goes out first, and openWith() gets the message that brings its answer.
            // Guards, heroes and ranking work this way, while news and dragon open at once and are
            // filled by the answer.
            return openWith(id, DB::GuardsArrived, "ArenaGuard");
        case Arena::Ranks:
            return showLayer("ArenaMilitaryRank");
        case Arena::Heroes:
            arena_->requestHeroRankingList();
            return openWith(id, DB::HeroRankingArrived, "ArenaHero");
        case Arena::Ranking:
            arena_->requestArenaRankingList();
            return openWith(id, DB::ArenaRankingArrived, "ArenaRank");
        case Arena::News:
            arena_->requestDefenseHistory();
            return showLayer("ArenaNews");
        case Arena::Dragon:
            arena_->requestDragonName();
            return showLayer("ArenaDragon");
        case Arena::Shop:
            return showUI(PageArenaShop);
        case Arena::Refresh:
            // Only this button passes true as the first argument. The first load and askAnew()
            // pass false there, so they don't ask for a new selection.
            arena_->requestArenaChallengeList(true, true);
            return lockUntil(Arena::Refresh, { DB::AdversariesArrived });
        case Arena::TooDear:
            // The button shows only when the gold is short, so canPay() is called for what it does
            // about that, and its result isn't needed.
            canPay(refreshPrice());
            return;
        case Arena::Look:
            // The row is looked up again at the press, because the list may have changed since it
            // was drawn.
            if (const auto* adversary = adversaryAt(row))
                lookAt(*adversary);
            return;
        case Arena::Fight:
            if (const auto* adversary = adversaryAt(row)) {
                challenge({ .opponent = *adversary });
                lockUntil(id, { DB::FightersArrived });
            }
            return;
        }
    }

    // Others may be paid for already.
    void askAnew() override { arena_->requestArenaChallengeList(false, false); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::PlayerChanged:
            updateMyArenaInfo();
            // The index is one past the last adversary, which is the refresh row. With five
            // adversaries it is 5.
            getTableViewById(Arena::Adversaries)->updateCellAtIndex(adversaries()); // gold buys others
            return false;
        case DB::ArenaInfoArrived:
            reloadUI();
            return false;
        case DB::AdversariesArrived:
            // The rows are loaded before the opening motion, so that it moves the new adversaries
            // and not the old ones.
            reloadUI();
            onRunHouseOpenAction(Arena::Adversaries);
            return true;
        case DB::AdversaryChanged:
            // The message carries the row that changed, and the others keep their cells.
            getTableViewById(Arena::Adversaries)->updateCellAtIndex(engine::intOf(msg->obj1.get()));
            return true;
        case DB::GuardReleased:
            updateMyArenaInfo();
            return true;
        case DB::ArenaPayTaken:
            updateSalary();
            return false;
        case DB::DefenseHistoryArrived: // the main menu asks for it, too
            // The news badge goes out only if the news layer is open when the history arrives.
            // Otherwise the flag stays set, and the badge with it.
            if (!GetParentScene()->layerIsShow("ArenaNews"))
                return false; // he hasn't read it
            arena_->setBattleReportSub(false);
            onShowArenaSub();
            return false;
        case DB::RankAwardTaken:
            // The flag in the handler is cleared before the badges are drawn, because
            // onShowArenaSub() reads it from there.
            arena_->setMilitarySub(false);
            onShowArenaSub();
            return false;
        case DB::ArenaBadges:
        case DB::AttackedBadge:
            onShowArenaSub();
            return false;
        }
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("Arena", ArenaLayer)

} // namespace UI
