/*
 * Shows the leading players of the arena as pages, with the player's own place beside them. The
 * handler supplies the players by row, and showPlayer fills a page with the person's data before
 * it hands the leading card to showCard. A press uses the same row to find the player to look at.
 */
#include "names/ArenaRank.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Merged.h"
#include "names/texts/Rank.h"

namespace UI {

// The own place is shown up to and including this rank: 100 is visible, 101 is hidden.
constexpr unsigned lastRankOnList = 100;
constexpr float cardScale = 0.55f;

namespace {

// The ten best of the arena, one on a page.
class ArenaRankingListLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        static constexpr unsigned best = 10;
        // Capped at ten even if the handler holds more; with seven ranked players there are seven
        // pages. The fill callback dereferences its player untested, so the count may not exceed
        // what the handler holds.
        setList(ArenaRank::Players,
            { .count =
                    [this] { return static_cast<int>(std::min(best, arena_->getArenaRankingListCount())); },
                .fill = [this](KsTableViewCell& cell, int row) { showPlayer(cell, *playerAt(row), row); },
                .empty = ArenaRank::Nobody,
                .turnsPages = true,
                .dots = ArenaRank::Dot });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        const DB::PlayerInfo& self = DB::player();
        showCtrlById(ArenaRank::Own, self.getArenaRank() <= lastRankOnList);
        // Filled even when the own part is hidden, which does no harm and spares a second case.
        setLabelString(ArenaRank::Place, self.getArenaRank());
        ArenaCommon::loadArenaRankArrow(
            *this, ArenaRank::OwnControls, self.getLastArenaRank(), self.getArenaRank());
    }

    const DB::ArenaRankPlayer* playerAt(int row) const
    {
        return arena_->getArenaRankPlayerByIndex(static_cast<unsigned>(row));
    }

    static void showPlayer(const KsTableViewCell& cell, const DB::ArenaRankPlayer& player, int row)
    {
        constexpr unsigned char man = 1;
        // Adds the row to the first title's text id, so the titles must have ten consecutive ids
        // in the order of the ranks: row 0 takes the first, row 9 the tenth. The number in the
        // next label comes from the player's data instead.
        cell.setLabelString(ArenaRank::RankTitle, DB::text(Texts::Rank1Title + row));
        cell.setLabelString(ArenaRank::Rank, DB::text(Texts::RankNumber, player.getRank()));
        cell.setLabelString(ArenaRank::Name, player.getNickName());
        cell.getLabelById(ArenaRank::Name)->setColor(ArenaCommon::colorOfSex(player.getSex()));
        // Set in both cases, so a page that is filled again for another player doesn't keep the
        // former mark.
        cell.showCtrlById(ArenaRank::Man, player.getSex() == man);
        cell.setLabelString(ArenaRank::Power, player.getTotalBattleValue());
        cell.setLabelString(ArenaRank::Honour, player.getHonour());
        // A level of zero gives an empty label, which also clears text from an earlier fill.
        cell.setLabelString(ArenaRank::Merged,
            player.getArenaTwelLevel() ? DB::text(Texts::MergedCount, player.getArenaTwelLevel()) : "");
        ArenaCommon::loadMilitaryRank(
            player.getMilitaryRank(), cell.getImageById(ArenaRank::MilitaryRank), true);
        // The level is part of the picture's name, so level 3 needs a picture called PlayerVip3.
        IconParts::setPicture(
            cell.getImageById(ArenaRank::Vip), "PlayerVip" + std::to_string(player.getOtherPlayerVipLevel()));
        ArenaCommon::loadArenaRankArrow(
            cell, ArenaRank::PlayerControls, player.getLastRank(), player.getRank());
        ArenaCommon::loadMasterGuardsInfo(player, cell.getControllById(ArenaRank::Guards));
        showCard(cell, player.getPlayerCard());
    }

    static void showCard(const KsTableViewCell& cell, const DB::CardInfoBase& leader)
    {
        // The leader comes as a CardInfoBase, while the face is drawn from a CardInfo, so one is
        // built from base id, level and stars. Whatever else the face shows follows from these
        // three values. The card is held by a local variable and serves this one drawing.
        const auto card =
            engine::make<DB::CardInfo>(leader.getBaseId(), leader.getLevel(), leader.getStarLevel());
        CardIcon::loadCardFace(*card,
            { .portrait = ArenaRank::Portrait,
                .frame = ArenaRank::Frame,
                .attrType = ArenaRank::Kind,
                .level = ArenaRank::Level,
                .stars = ArenaRank::Stars,
                .skill = ArenaRank::Skill },
            cell, cardScale);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // A row without a player gives null, and the press is ignored.
        const auto* player = playerAt(row);
        if (id == ArenaRank::Look && player)
            lookAt(*player);
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("ArenaRank", ArenaRankingListLayer)

} // namespace UI
