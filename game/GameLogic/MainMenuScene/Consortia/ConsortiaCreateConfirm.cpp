#include "names/ConsortiaCreateConfirm.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Guild.h"

#include <algorithm>

namespace Ids = ConsortiaCreateConfirm;

namespace UI {

constexpr std::size_t longestName = 5 * std::string_view("我").size();

namespace {

// The name of a new guild.
class ConsortiaCreateConfirm : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        enableCtrlById(Ids::Name, true);
    }

    void onUnInstall() override
    {
        enableCtrlById(Ids::Name, false); // closes the keyboard
        ModelLayerBase::onUnInstall();
    }

    void onEditBoxTextChanged(ControlId, const std::string& name) override
    {
        constexpr engine::Color fits{ 74, 44, 24 }, tooLong{ 200, 30, 20 };
        getLabelById(Ids::Limit)->setColor(name.size() > longestName ? tooLong : fits);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != Ids::Confirm)
            return;
        const DB::ConsortiaCreateData guild{ getEditBoxById(Ids::Name)->getContent() };
        if (const unsigned objection = objectionTo(guild.bloodName))
            return screens().showMovingText(DB::text(objection));
        guild_->setConsortiaCheck(true);
        guild_->requestConsortiaCreate(&guild);
    }

    // A text, or 0.
    unsigned objectionTo(const std::string& name) const
    {
        if (name.empty())
            return Texts::GuildNameEmpty;
        if (name.size() > longestName)
            return Texts::GuildNameLong;
        if (std::ranges::count(guild_->getConsortiaRankData(), name, &DB::ConsortiaRankData::name) > 0)
            return Texts::GuildNameTaken;
        return guild_->checkCreateConsortiaGold() ? 0 : Texts::GuildNeedsGold;
    }

    // It may have been founded, and the answer lost.
    void askAnew() override { guild_->requestConsortiaCheck(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuildChecked:
            if (!guild_->getCheckHaveData().haveGuild)
                break;
            [[fallthrough]];
        case DB::GuildCreated:
            guild_->requestConsortiaMembers();
            break;
        case DB::GuildMembersArrived:
            showUI(PageConsortia);
            break;
        }
        return false;
    }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

REGISTER_LAYER("ConsortiaCreateConfirm", ConsortiaCreateConfirm)

} // namespace UI
