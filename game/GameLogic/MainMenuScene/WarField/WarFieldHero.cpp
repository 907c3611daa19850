/*
 * Lists the heroes of one camp and lets the player challenge them. Showing the layer only sends a
 * request for the ranking; the places are filled when WarRankingArrived comes, from what the
 * handler holds by then. The player's own flags in the handler decide whether he may fight, and
 * which text he reads if he may not.
 */
#include "names/WarFieldHero.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/attackbaseBase.h"
#include "names/texts/Hero.h"
#include "names/texts/War.h"

#include <algorithm>

namespace UI {

constexpr float cardScale = 0.625f;
constexpr int meritOfHeroes = 1000;

namespace {

// The heroes of a camp. A player can fight for a place among those of his own.
class WarFieldHeroLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* mode, engine::Object* camp) override
    {
        constexpr int ownCamp = 1;
        // Any mode but 1 counts as the other camp, which hides the challenge and the player's own
        // rank.
        isOwnCamp_ = engine::intOf(mode) == ownCamp;
        showCtrlById({ WarFieldHero::Challenge, WarFieldHero::MyRank }, isOwnCamp_);
        setLabelString(WarFieldHero::NeedMerit, DB::text(Texts::WarHeroNeeds, meritOfHeroes));
        war_->requestWarFieldHeroRanking(engine::intOf(camp));
        lockUntil(WarFieldHero::Challenge, { DB::WarRankingArrived }); // it tells whether he may
    }

    const DB::WarFieldSelfInfo& own() const { return war_->getWarFieldSelfInfo(); }

    void showHeroes()
    {
        // The camp number serves as the key of the table row, so camp 2 reads row 2.
        const auto base = attackbaseBase::find(war_->getEnterWarFieldPlayerInfo().team);
        setLabelStringWithFormat(WarFieldHero::Number, "%d/%d", own().heroN, base.maxHeroes());
        setLabelString(WarFieldHero::MyRank, DB::text(Texts::WarMyRank, own().selfRank));
        const auto heroes = heroesToShow();
        // The loop runs over the places of the page and not over the list. Places left over from a
        // longer list are hidden again, and heroes beyond the last place are not shown.
        for (std::size_t i = 0; i < std::size(WarFieldHero::Hero); ++i) {
            showCtrlById(WarFieldHero::Hero[i], i < heroes.size());
            if (i < heroes.size())
                showHero(i, heroes[i]);
        }
        showCtrlById(WarFieldHero::Empty, heroes.empty());
        setLabelString(WarFieldHero::Empty, DB::text(Texts::WarHeroesEmpty, meritOfHeroes));
    }

    // A hero sees himself, if need be in the last place.
    std::vector<DB::WarFieldRankingPlayerInfo> heroesToShow() const
    {
        constexpr std::size_t places = std::size(WarFieldHero::Hero);
        // This is a copy, so the last place can be overwritten below without changing the ranking
        // in the handler.
        auto heroes = war_->getWarFieldRankingPlayerInfo();
        const DB::PlayerInfo& player = DB::player();
        const DB::CardInfo* captain = DB::handler<DB::ICardInfoHandler>()->GetCaptainCard();
        const bool isListed = std::ranges::count(
            heroes, player.getUserGuid(), [](const auto& hero) { return hero.getUserGuid(); });
        // A list shorter than the page is left alone, as it has no entry at places - 1 to
        // overwrite. The captain is tested because his card is read through the pointer.
        if (isOwnCamp_ && own().heroFlag && heroes.size() >= places && !isListed && captain) {
            DB::WarFieldRankingPlayerInfo& last = heroes[places - 1];
            last.setNickName(player.getNickName());
            last.setPlayerCard(*captain);
            // He gets his real rank, not that of the hero he replaces. Only the name, card and
            // rank are exchanged, which is all that showHero reads; other fields, such as the
            // guid, still belong to the replaced hero.
            last.rank = own().selfRank;
        }
        return heroes;
    }

    void showHero(std::size_t place, const DB::WarFieldRankingPlayerInfo& hero)
    {
        KsImageControll* card = getImageById(WarFieldHero::Card[place]);
        // The same picture is filled again with each ranking that arrives, so the old card has to
        // go first.
        CardIcon::clearCardIcon(card, cardScale);
        CardIcon::loadCardIcon(hero.getPlayerCard(), card, cardScale);
        setLabelString(WarFieldHero::Name[place], hero.getNickName());
        setLabelString(WarFieldHero::Rank[place], DB::text(Texts::WarHeroRank, hero.rank));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != WarFieldHero::Challenge)
            return;
        // The fight flag alone decides. The hero flag only picks the reason: he is a hero already,
        // or he is not allowed yet.
        if (!own().fightFlag)
            return screens().showMovingText(
                DB::text(own().heroFlag ? Texts::HeroSelfAlready : Texts::HeroNotAllowed));
        // The boss layer sets 1 in the same handler, so a fight for a place has to set it back to
        // 0.
        war_->setWarFieldFightType(0);
        war_->requestWarFieldHeroFight();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::WarRankingArrived && !isForOthers()) // else of the other camp
            showHeroes();
        return false;
    }

    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
    bool isOwnCamp_ = false;
};

} // namespace

REGISTER_LAYER("WarFieldHero", WarFieldHeroLayer)

} // namespace UI
