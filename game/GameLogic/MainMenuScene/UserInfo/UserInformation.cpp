/*
 * Shows the player's own details and the line-up of cards that fight for him, with locks on the
 * places his level has not opened. The page is drawn from DB::player() on installing and again
 * whenever PlayerChanged arrives. The arena rank takes a separate path: it is requested on
 * installing and written when ArenaInfoArrived comes. The buttons just lead to other pages.
 */
#include "names/UserInformation.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Opens.h"
#include "names/texts/Sex.h"

namespace UI {

constexpr float portraitScale = 0.625f;
constexpr int firstClosed = 3, female = 2; // the places before it are open from the start

namespace {

// The player's own card: who he is, what he has, and who fights for him.
class MySelfInfoLayer : public ModelLayerBase {
    void onInstall() override
    {
        // The rank label is not touched by showPlayer, so it waits for the answer to this request.
        DB::handler<DB::IArenaHandler>()->requestMyArenaInfo();
        setBackColor({ 0, 0, 0 }, 0);
        showPlayer();
    }

    void showPlayer()
    {
        setLabelString(UserInformation::Name, DB::player().getNickName());
        setLabelString(UserInformation::Level, DB::player().getLevel());
        setLabelString(UserInformation::Vip, DB::player().getVipLevel());
        // Any value other than 2 is shown as male.
        setLabelString(UserInformation::Sex,
            DB::text(DB::player().getSex() == female ? Texts::SexFemale : Texts::SexMale));
        setLabelString(UserInformation::Stamina, DB::player().getStrength());
        setLabelString(UserInformation::Gold, base::numberSpecialShow(DB::player().getGold()));
        setLabelString(UserInformation::RankName, DB::player().getMilitaryRankName());
        setLabelString(UserInformation::Honour, DB::player().getHonour());
        ArenaCommon::loadMilitaryRank(
            DB::player().getMilitaryRank(), getImageById(UserInformation::RankIcon), true);
        // The level table sets the number of places. Portrait needs an entry for each, while Lock
        // and OpenLevel need entries only for those from firstClosed on.
        for (int place = 0; place < static_cast<int>(std::size(lineUpLevels)); ++place)
            showFightPlace(place);
    }

    void showFightPlace(int index)
    {
        // Places count from 1 in the card handler but from 0 here, so index 0 asks for place 1.
        const auto place = static_cast<unsigned char>(index + 1);
        KsImageControll* portrait = getImageById(UserInformation::Portrait[index]);
        // Cleared before loading, because this runs again on every player change and a place may
        // have lost its card since.
        CardIcon::clearCardIcon(portrait, portraitScale);
        if (const DB::HeroCardInfo* card = DB::handler<DB::ICardInfoHandler>()->GetFightCard(place))
            CardIcon::loadCardIconSGC(*card, portrait, portraitScale);
        if (index < firstClosed)
            return;
        // The lock arrays start at the first place that can be closed: index 3 uses entry 0, index
        // 4 entry 1.
        const int closing = index - firstClosed;
        // Reaching the level exactly opens the place. If it needs level 20, the lock shows at 19
        // and is gone at 20.
        const bool isClosed = DB::player().getLevel() < lineUpLevels[index];
        showCtrlById(UserInformation::Lock[closing], isClosed);
        showCtrlById(UserInformation::OpenLevel[closing], isClosed);
        setLabelString(
            UserInformation::OpenLevel[closing], DB::text(Texts::OpensAtLevel, lineUpLevels[index]));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case UserInformation::Settings:
            return showUI(PageSetting);
        case UserInformation::Friends:
            return showUI(PageFriendMenu);
        case UserInformation::Guidebook:
            return showUI(PageGonglue);
        case UserInformation::GiftCode:
            return showLayer("CDKEY");
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::PlayerChanged) // by a gift code, over this page
            showPlayer();
        if (msg->id == DB::ArenaInfoArrived)
            setLabelString(UserInformation::ArenaRank, DB::player().getArenaRank());
        return false;
    }
};

} // namespace

REGISTER_LAYER("UserInformation", MySelfInfoLayer)

} // namespace UI
