/*
 * Fills a ranking list from the arena handler and shows the player's own ranked hero beside it.
 * The list gets its callbacks once, in onInit, and they ask the handler again at every call, so
 * the layer keeps no copy of the ranking. A press finds its player through the same playerAt as
 * the drawing does, so a row number means the same in both.
 */
#include "names/ArenaHero.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// The players with the most famous heroes.
class ArenaHeroRankLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // The fill callback dereferences playerAt without a test, so the count must come from the
        // same ranking that playerAt reads.
        setList(ArenaHero::Players,
            { .count = [this] { return static_cast<int>(arena_->getHeroRankingListCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showPlayer(cell, *playerAt(row)); },
                .empty = ArenaHero::Nobody });
    }

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        const DB::PlayerInfo& self = DB::player();
        const auto* hero = DB::handler<DB::ICardInfoHandler>()->GetCardInfoByID(self.getHeroRankCard());
        // Without a ranked hero the lookup gives null: the player's own part is hidden and its
        // labels stay untouched.
        showCtrlById(ArenaHero::Own, hero != nullptr);
        if (!hero)
            return;
        CardIcon::loadLanguageString(hero->getNameId(), getLabelById(ArenaHero::OwnName));
        // The former place goes before the present one, here and in the rows.
        ArenaCommon::loadArenaRankArrow(
            *this, ArenaHero::OwnControls, self.getLastHeroRank(), self.getHeroRank());
    }

    const DB::ArenaHeroRankPlayer* playerAt(int row) const
    {
        return arena_->getHeroRankPlayerByIndex(static_cast<unsigned>(row));
    }

    static void showPlayer(const KsTableViewCell& cell, const DB::ArenaHeroRankPlayer& player)
    {
        const DB::CardInfoBase& card = player.getPlayerCard();
        showPerson(cell, { .card = ArenaHero::Card, .stars = ArenaHero::Stars, .line = ArenaHero::NameLine },
            player);
        CardIcon::loadLanguageString(card.getNameId(), cell.getLabelById(ArenaHero::Name));
        CardIcon::loadSmallAttrType(card.getAttrType(), cell.getImageById(ArenaHero::Kind), 1);
        cell.setLabelString(ArenaHero::Souls, base::numberSpecialShow(player.getSoulCount()));
        cell.setLabelString(ArenaHero::Place, player.getHeroRank());
        ArenaCommon::loadArenaRankArrow(
            cell, ArenaHero::PlayerControls, player.getLastHeroRank(), player.getHeroRank());
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Unlike the fill callback, a press tests the pointer, so a row without a player does
        // nothing.
        const auto* player = playerAt(row);
        if (id == ArenaHero::Look && player)
            lookAt(*player);
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("ArenaHero", ArenaHeroRankLayer)

} // namespace UI
