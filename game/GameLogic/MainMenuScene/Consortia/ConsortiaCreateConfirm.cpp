/*
 * Takes the name for a new guild and sends the request to found it. A tap on Confirm runs the
 * typed name through a chain of checks; the first objection is shown as moving text and ends the
 * attempt, otherwise the request goes out. The layer does not close itself on sending: it waits
 * for the member list to arrive and then changes to the guild page.
 */
#include "names/ConsortiaCreateConfirm.h"
#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Guild.h"

#include <algorithm>

namespace Ids = ConsortiaCreateConfirm;

namespace UI {

// The limit counts bytes, because std::string::size() does. In UTF-8 the sample character takes 3
// bytes, so the limit is 5 * 3 = 15: five such characters, or fifteen plain Latin letters.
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
        // The order decides which text is seen when several objections hold: an empty name is
        // reported before missing gold.
        if (name.empty())
            return Texts::GuildNameEmpty;
        if (name.size() > longestName)
            return Texts::GuildNameLong;
        // The name is compared exactly with the ranking that the handler holds at this moment, so
        // a guild missing from that list is not noticed here.
        if (std::ranges::count(guild_->getConsortiaRankData(), name, &DB::ConsortiaRankData::name) > 0)
            return Texts::GuildNameTaken;
        return guild_->checkCreateConsortiaGold() ? 0 : Texts::GuildNeedsGold;
    }

    // He has a guild by now, also when the answer was lost, or another one took him in.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::GuildMembersArrived)
            showUI(PageConsortia);
        return false;
    }

    DB::IConsortiaHandler* guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace

REGISTER_LAYER("ConsortiaCreateConfirm", ConsortiaCreateConfirm)

} // namespace UI
