/*
 * Shows two rankings on two tabs, one of players by campaign progress and one of card owners by
 * the power of a card. The lists keep no rows of their own: their callbacks read the card handler
 * whenever a cell is filled, and the message that a ranking has arrived reloads the list it
 * belongs to. A tap on a row's button requests the details of that entry and opens the page that
 * shows them when they come.
 */
#include "names/BattleRank.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/FriendCount.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/UILayer/Screen.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/DuplicationChapterDataBase.h"
#include "names/tables/PlayConfigDataBase.h"

namespace UI {

constexpr float cardScale = 0.5f;

namespace {

// How far players have come in the campaign, and the strongest cards. The player's own row glows.
class AllBattleRankLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // The two lists share the tab controls and the text for an empty list; the tab number
        // decides which of them belongs to which tab. Count and fill read the same vector, so a
        // row number given to fill fits as long as the list is reloaded after the vector changes.
        setList(BattleRank::Players,
            { .count = [this] { return static_cast<int>(players().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showPlayer(cell, players()[row]); },
                .empty = BattleRank::Nobody,
                .tabs = BattleRank::Tabs,
                .tab = 0 });
        setList(BattleRank::Cards,
            { .count = [this] { return static_cast<int>(owners().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showCard(cell, owners()[row]); },
                .empty = BattleRank::Nobody,
                .tabs = BattleRank::Tabs,
                .tab = 1 });
        cards_->onRequestUserPower();
        loadFriendsOnce(); // whoever is looked at may be one
    }

    const std::vector<DB::stPlayerBattleRank>& players() const { return cards_->getPlayerBattleRank(); }
    const std::vector<DB::stUserCardBattle>& owners() const { return cards_->getUserCardBattle(); }

    // --- Rows ---------------------------------------------------------------------------------------------

    static void showPlayer(const KsTableViewCell& cell, const DB::stPlayerBattleRank& player)
    {
        showGlow(cell.getImageById(BattleRank::Glow), player);
        showPlace(cell, BattleRank::Medal, BattleRank::Place, player.rank);
        cell.setLabelString(BattleRank::Name, player.getNickName());
        IconParts::setPicture(
            cell.getImageById(BattleRank::Difficulty), "difficulty" + std::to_string(player.difficulty));
        cell.setLabelString(
            BattleRank::Battle, DB::text(DuplicationBattleDataBase::find(player.battle).nameId()));
        cell.setLabelString(BattleRank::Play, DB::text(PlayConfigDataBase::find(player.play).nameId()));
        cell.setLabelString(
            BattleRank::Chapter, DB::text(DuplicationChapterDataBase::find(player.chapter).nameId()));
    }

    static void showCard(const KsTableViewCell& cell, const DB::stUserCardBattle& owner)
    {
        showGlow(cell.getImageById(BattleRank::CardGlow), owner);
        showPlace(cell, BattleRank::CardMedal, BattleRank::CardPlace, owner.rank);
        cell.setLabelString(BattleRank::Owner, owner.getNickName());
        cell.setLabelString(BattleRank::Power, owner.cardBattleSum);
        // The old portrait is removed before the new one is loaded, because a cell may already
        // hold the card of another entry when it is filled again.
        CardIcon::clearCardIcon(cell.getImageById(BattleRank::Portrait), cardScale);
        CardIcon::loadCardIconSGC(owner.getPlayerCard(), cell.getImageById(BattleRank::Portrait), cardScale);
    }

    static void showPlace(
        const KsTableViewCell& cell, Id<KsImageControll> medal, ControlId label, unsigned place)
    {
        constexpr unsigned medals = 3;
        // Places 1 to 3 get a medal and the others a number. Place 2 loads the picture "array2"
        // and hides the label; place 4 hides the medal and shows 4. Place 0 gets no medal either,
        // so no picture "array0" is asked for.
        const bool hasMedal = place >= 1 && place <= medals;
        if (hasMedal)
            IconParts::setPicture(cell.getImageById(medal), "array" + std::to_string(place));
        // Both controls are set for each row, not just the one that appears, so that a cell filled
        // earlier for a medal place does not keep its medal.
        cell.showCtrlById(medal, hasMedal);
        cell.showCtrlById(label, !hasMedal);
        cell.setLabelString(label, place);
    }

    static void showGlow(KsImageControll* glow, const DB::OtherPlayerInfoBase& player)
    {
        constexpr int glowTag = 400, behind = -1;
        constexpr float inRow = 0.4f; // the neighbours stay free
        // The player is recognised by guid, since a nickname is only text for display.
        const bool isSelf = player.getUserGuid() == DB::player().getUserGuid();
        // Visibility is set on rows of other players too, which takes the glow away from a cell
        // that showed the player's own row before. The effect is started on the own row only.
        glow->setVisible(isSelf);
        glow->setScale(inRow);
        if (isSelf)
            playClientSprite(*glow, "DailActiveGetExp", {}, behind, glowTag);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // A negative row becomes a huge index in this cast: -1 turns into the largest size_t and
        // fails the comparisons with size() below. The same comparisons stop a row that lies
        // beyond the end of a list that has become shorter.
        const auto index = static_cast<std::size_t>(row);
        if (id == BattleRank::Look && index < players().size()) {
            // The page that opens next does not ask for the data itself; it waits for the message
            // that answers this request.
            cards_->onRequestDupInfo(players()[index].getUserGuid());
            showLayer("RankFightInfo");
        } else if (id == BattleRank::LookAtCard && index < owners().size()) {
            cards_->onRequestOneCardShowInfo(owners()[index].getUserGuid(), owners()[index].autoId);
            // The base id travels as an argument because the card page builds its card from this
            // number and takes only the other values from the answer.
            showLayer("RankCardInfo", owners()[index].getPlayerCard().getBaseId());
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Each message reloads just its own list, so the other one is not rebuilt for nothing.
        if (msg->id == DB::CampaignRankingArrived)
            getTableViewById(BattleRank::Players)->reloadData();
        else if (msg->id == DB::CardRankingArrived)
            getTableViewById(BattleRank::Cards)->reloadData();
        return false;
    }

    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
};

} // namespace

REGISTER_LAYER("BattleRank", AllBattleRankLayer)

} // namespace UI
