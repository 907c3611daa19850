/*
 * Shows what a series of sweeps brought, as a table of header rows with coins and experience and
 * icon rows below them. readResults copies the results of the abyss or the campaign out of its
 * handler into blocks_ and flattens these into rows_, and the table callbacks then read only those
 * two lists. Abyss results may come after the layer has opened, so the message AbyssSwept rebuilds
 * the lists and reloads the table. A touch closes the layer, and closing empties the result lists
 * of both handlers.
 */
#include "names/PVEendTen.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/FightScene/PrizeIcons.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Floor.h"
#include "names/texts/Sweep.h"

namespace UI {

namespace {

// What each of several sweeps brought, of battles of the campaign or of floors of the abyss.
class PveWipeOutResultLayer : public ModelLayerBase {
    // showIcons takes this many ids from PVEendTen::Icon and PVEendTen::Badge, so both need at
    // least that many entries.
    static constexpr std::size_t iconsInRow = 5;

    struct Block {
        std::string title;
        long long coins = 0, exp = 0;
        std::vector<PrizeIcon> icons;
    };
    // A row of the list: a header of a block, or some of its icons.
    struct Row {
        // An index into blocks_, so it stays valid while blocks_ grows; the two lists are rebuilt
        // together.
        std::size_t block;
        int firstIcon; // -1 for the header
    };

    void onInit() override
    {
        ModelLayerBase::onInit();
        showPulsing(getControllById(PVEendTen::TapHint), true);
        // Campaign results have to be with the handler by now, because only the abyss message
        // reads them again.
        readResults();
    }

    bool isAbyss() const { return DB::handler<DB::IFightHandler>()->getFightType() == DB::AbyssFight; }

    void readResults()
    {
        blocks_.clear();
        // Both handlers return null past their last result, which ends the loop; without results
        // no block is made and the table stays empty. A floor gets no title while the count of
        // clean floors is 0.
        if (isAbyss())
            for (unsigned short i = 0; const auto* floor = activity_->onGetAbyssResultByIndex(i); ++i)
                blocks_.push_back(
                    { activity_->getAbyssCleanFloorNum() != 0 ? DB::text(Texts::FloorReward, floor->floor)
                                                              : std::string(),
                        floor->coin, floor->exp, prizeIconsOf(*floor) });
        else
            for (unsigned i = 0; const auto* battle = campaign_->onGetDupPveResultByIndex(i); ++i)
                blocks_.push_back({ DB::text(Texts::SweepNumber, i + 1), battle->coin, battle->exp,
                    prizeIconsOf(*battle) });
        rows_.clear();
        for (std::size_t block = 0; block < blocks_.size(); ++block) {
            rows_.push_back({ block, -1 });
            // The header comes first, then one row for every five icons begun: 12 icons give rows
            // starting at 0, 5 and 10, so four rows with the header. A block without icons has its
            // header alone.
            for (std::size_t icon = 0; icon < blocks_[block].icons.size(); icon += iconsInRow)
                rows_.push_back({ block, static_cast<int>(icon) });
        }
    }

    int GetTableViewCellsNumber(ControlId) override { return static_cast<int>(rows_.size()); }

    ControlId getTableViewCellCtrlId(ControlId, int row) override
    {
        return rows_[static_cast<std::size_t>(row)].firstIcon < 0 ? PVEendTen::Header : PVEendTen::Row;
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int index) override
    {
        const Row& row = rows_[static_cast<std::size_t>(index)];
        if (row.firstIcon < 0)
            showHeader(cell, blocks_[row.block], row.block == 0);
        else
            showIcons(cell, blocks_[row.block].icons, static_cast<std::size_t>(row.firstIcon));
    }

    // The abyss gives its coins and its experience once, for all floors.
    void showHeader(KsTableViewCell& cell, const Block& block, bool isFirst)
    {
        cell.setLabelString(PVEendTen::Title, block.title);
        cell.setLabelString(PVEendTen::Coins, block.coins);
        cell.setLabelString(PVEendTen::Exp, block.exp);
        // In the abyss only block 0 shows these four controls; in the campaign every header does.
        cell.showCtrlById({ PVEendTen::CoinMark, PVEendTen::Coins, PVEendTen::ExpMark, PVEendTen::Exp },
            isFirst || !isAbyss());
        // Level and bar are the player's present ones and not part of the block, so they are alike
        // in all headers.
        const auto exp = player_->getLevelExp();
        const auto most = player_->getMaxLevelExp();
        cell.getProgressTimerById(PVEendTen::ExpBar)->setShare(exp, most);
        cell.setLabelStringWithFormat(PVEendTen::ExpText, "%d/%d", exp, most);
        cell.setLabelString(PVEendTen::Level, DB::player().getLevel());
    }

    void showIcons(KsTableViewCell& cell, const std::vector<PrizeIcon>& icons, std::size_t first)
    {
        for (std::size_t i = 0; i < iconsInRow; ++i) {
            KsImageControll* slot = cell.getImageById(PVEendTen::Icon[i]);
            KsImageControll* badge = cell.getImageById(PVEendTen::Badge[i]);
            // Hidden first, so that a short last row shows no leftover slots: of 12 icons, the row
            // starting at 10 fills two slots and leaves three hidden.
            slot->setVisible(false);
            badge->setVisible(false);
            if (first + i < icons.size())
                showPrizeIcon(icons[first + i], slot, badge, 0.54f);
        }
    }

    // The abyss, which is behind it, shows how far he came.
    void askAnew() override
    {
        // Once there are rows, a lost request no longer closes the layer.
        if (rows_.empty() && DB::requests().hasLost("palace.clean"))
            destroyMyself();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::AbyssSwept) {
            // The rows must be rebuilt before the reload, since the table asks for their number
            // and indexes them.
            readResults();
            getTableViewById(PVEendTen::Results)->reloadData();
        }
        if (DB::isRefusalOf("palace.clean", *msg))
            destroyMyself(); // nothing was swept
        return ModelLayerBase::onReceiveNotifyMsg(msg);
    }

    void onLayerTouched() override { destroyMyself(); }

    // A later sweep starts clean.
    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        showNewLevel();
        if (isAbyss())
            activity_->requestAbyssUnderGround();
        // Both lists are emptied, whatever the kind of fight: readResults reads from index 0, so
        // old results left here would be listed again with the next ones.
        campaign_->clearVecDupResult();
        activity_->clearVecAbyssResult();
    }

    DB::IDuplicationHandler* campaign_ = DB::handler<DB::IDuplicationHandler>();
    DB::IActivityHandler* activity_ = DB::handler<DB::IActivityHandler>();
    DB::IPlayerInfoHandler* player_ = DB::handler<DB::IPlayerInfoHandler>();
    std::vector<Block> blocks_;
    std::vector<Row> rows_;
};

} // namespace

REGISTER_LAYER("PVEendTen", PveWipeOutResultLayer)

} // namespace UI
