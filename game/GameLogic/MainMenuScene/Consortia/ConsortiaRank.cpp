/*
 * Lists the guilds and lets a player without one apply or found his own. The rows are drawn from
 * three sources: the ranking, the last guild check and the application held in applied_, so the
 * list is reloaded when one of them changes. An application is shown in its row at the tap, before
 * the answer; the answer confirms it or takes it back. When a check shows that the player has
 * joined a guild, the members are requested for the page that Back then leads to.
 */
#include "names/ConsortiaRank.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Guild.h"

namespace Ids = ConsortiaRank;

namespace UI {

constexpr unsigned medals = 3;

namespace {

// All guilds. Whoever has none applies to them, or founds his own.
class ConsortiaRank : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Ids::Guilds,
            { .count = [this] { return static_cast<int>(guilds().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showGuild(cell, guilds()[row]); },
                .id = [this](int row) { return guilds()[row].bloodId; },
                .page = Ids::Page });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        // This uses the membership known so far; the answer to a guild check sets it again.
        showCtrlById(Ids::Found, !hasGuild());
    }

    void onLayerShow(engine::Object* first, engine::Object* second) override
    {
        constexpr float titleSize = 32;
        UILayerBase::onLayerShow(first, second);
        getLabelById(Ids::Title)->setFontSize(titleSize);
        setLabelString(Ids::Title, DB::text(Texts::GuildRanking));
    }

    const std::vector<DB::ConsortiaRankData>& guilds() const { return guild_->getConsortiaRankData(); }
    bool hasGuild() const { return guild_->getCheckHaveData().haveGuild; }

    void showGuild(const KsTableViewCell& cell, const DB::ConsortiaRankData& guild) const
    {
        // One id is remembered, not a list, so applying to a second guild makes the first row
        // available again.
        const bool hasApplied = guild.bloodId == applied_;
        // Ranks 1 to 3 get a medal in place of the number: rank 2 loads the picture AbyssRank2,
        // while rank 4 shows its number. A rank of 0 gets no medal either, since no picture goes
        // with it.
        const bool hasMedal = guild.rank >= 1 && guild.rank <= medals;
        // Both controls are set in each call, so a cell that showed a medal before can be filled
        // with rank 4 without keeping it.
        cell.showCtrlById(Ids::Medal, hasMedal);
        cell.showCtrlById(Ids::Rank, !hasMedal);
        if (hasMedal)
            IconParts::setPicture(cell.getImageById(Ids::Medal), "AbyssRank" + std::to_string(guild.rank));
        cell.setLabelString(Ids::Rank, guild.rank);
        cell.setLabelString(Ids::Name, guild.name);
        showPerson(cell, { .line = Ids::Leader }, guild);
        cell.setLabelStringWithFormat(Ids::Members, "%d/%d", guild.members, guild.allMember);
        // The own guild is recognised by its name. The test for membership comes first, because
        // without a guild the stored name has no meaning.
        cell.showCtrlById(Ids::Own, hasGuild() && guild.name == guild_->getCheckHaveData().name);
        cell.showCtrlById(Ids::Apply, !hasGuild());
        cell.enableCtrlById(Ids::Apply, !hasApplied);
        cell.setLabelString(Ids::ApplyText, DB::text(hasApplied ? Texts::GuildApplied : Texts::GuildApply));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Ids::Back:
            return showUI(hasGuild() ? PageConsortia : PageCenterMenu);
        case Ids::Found:
            // The level is tested before the pop-up opens; the name and the gold are tested there,
            // on Confirm.
            if (guild_->checkCreateConsortiaPermission())
                return showLayer("ConsortiaCreateConfirm");
            return screens().showMovingText(DB::text(Texts::GuildNeedsLevel));
        case Ids::Apply:
            // The mark has to be set first: the request takes the guild's id from it, and the
            // reload below draws the row as applied from it.
            applied_.show(guilds()[row].bloodId);
            guild_->requestConsortiaApply(applied_);
            lockUntil(Ids::Apply, { DB::GuildApplied });
            return reloadLists();
        }
    }

    void askAnew() override
    {
        guild_->requestConsortiaCheck();
        guild_->requestConsortiaRank();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildCreated: // the pop-up may be closed by now
            // The guild page waits for the members, because the creation message alone does not
            // bring what it shows.
            openWith(Ids::Found, DB::GuildMembersArrived, "Consortia");
            break;
        case DB::GuildRankingArrived:
            reloadLists();
            break;
        case DB::GuildApplied:
            applied_.confirm();
            break;
        case DB::GuildNoticeArrived: // his application was answered, or his guild took somebody in
            // The old application is settled either way. Clearing it gives the button back to
            // somebody who was turned down.
            applied_ = 0;
            askAnew();
            break;
        case DB::GuildChecked:
            if (hasGuild())
                guild_->requestConsortiaMembers(); // the way back leads to them
            showCtrlById(Ids::Found, !hasGuild());
            reloadLists();
            break;
        }
        // A refusal is recognised by the route of the failed request and not by a message id of
        // its own, so it is tested outside the switch. After it, the row has to be redrawn, or it
        // would go on showing the application.
        if (DB::isRefusalOf("consortia.apply", *msg)) {
            applied_.takeBack();
            reloadLists();
        }
        return false;
    }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
    DB::ShownAhead<unsigned> applied_ = 0; // the guild that he wants to join, the last one counts
};

} // namespace

REGISTER_LAYER("ConsortiaRank", ConsortiaRank)

} // namespace UI
