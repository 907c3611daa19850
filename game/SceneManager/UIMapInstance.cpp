#include "game/SceneManager/UIMapInstance.h"

#include <algorithm>
#include <map>

namespace UI {

static const std::map<int, std::vector<std::string>>& pages()
{
    static const std::map<int, std::vector<std::string>> table = {
        { PageLogin, { "loginLayer" } },
        { PageRoleChoose, { "RoleChoose" } },
        { PagePVE, { "PVE", "FightSystemMsg" } },
        { PagePVETest, { "PVETest" } },
        { PageCenterMenu, { "CenterMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageTask, { "Task", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageCardReincarnation,
            { "CardReincarnation", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardReincarnationMenu,
            { "CardReincarnationMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardHouse, { "CardHouse", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardStrength, { "CardStrength", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardStrengthenMenu, { "CardStrengthenMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageCardEvolution, { "CardEvolution", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardchangeMenu, { "CardchangeMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardEquipInfo, { "CardEquipInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardReincarnationSkill, { "CardReincarnationSkill", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageCardDiscipline, { "CardDiscipline", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardStarStone, { "CardStarStone", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageFormation, { "Formation", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCardResolveMenu, { "CardResolveMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageEquiphouse, { "Equiphouse", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageEquipchange, { "Equipchange", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageFormulaMaterialExchange,
            { "FormulaMaterialExchange", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageFormulachange, { "Formulachange", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageEquipcompose, { "Equipcompose", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageEquipResolveMenu, { "EquipResolveMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageFriendMenu, { "FriendMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageAddFriend, { "AddFriend", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageOtherPlayer, { "OtherPlayer", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageScriptCopy, { "ScriptCopy", "BottomMenu", "SpeakLayer" } },
        { PageCopyMain, { "CopyMain", "BottomMenu", "SpeakLayer" } },
        { PageInformation, { "Information", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageMailMenu, { "MailMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageMall, { "Mall", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageEscortFriendMenu, { "EscortFriendMenu", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageEscortDestinationMenu, { "EscortDestinationMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageEscortInterceptMenu,
            { "EscortInterceptMenu", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageChat, { "Chat", "SystemMsg", "SpeakLayer", "BottomMenu", "UserInfo" } },
        { PageArena, { "Arena", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageArenaOfficer, { "ArenaOfficer", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaRank, { "ConsortiaRank", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageConsortia, { "Consortia", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaOperate, { "ConsortiaOperate", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaTransfer,
            { "ConsortiaTransfer", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaAppointment, { "ConsortiaAppointment", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaApproval,
            { "ConsortiaApproval", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageActivity, { "Activity", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageActivityLotteries,
            { "ActivityLotteries", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageConsortiaDragonCity, { "ConsortiaDragonCity", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageFightFriend, { "FightFriend", "BottomMenu", "UserInfo", "SystemMsg", "SpeakLayer" } },
        { PageSetting, { "Setting", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageProposeAndBug, { "ProposeAndBug", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageContactCustomer, { "ContactCustomer", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageGameNotice, { "GameNotice", "SystemMsg", "UserInfo", "BottomMenu", "SpeakLayer" } },
        { PageCAchievement, { "CAchievement", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageLevelAward, { "LevelAward", "BottomMenu", "SpeakLayer" } },
        { PageBigcard, { "Bigcard", "SpeakLayer" } },
        { PagePlayInformation, { "PlayInformation", "SpeakLayer", "UserInfo" } },
        { PageActiveAward, { "ActiveAward", "SpeakLayer" } },
        { PageGonglue, { "gonglue", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageVip, { "Vip" } },
        { PageVipEveryday, { "VipEveryday" } },
        { PagePVPLoading, { "PVPLoading" } },
        { PageCardAdvance, { "CardAdvance", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageArenaShop, { "ArenaShop", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageCopyBoss, { "CopyBoss", "UserInfo", "BottomMenu" } },
        { PageHeroChallenge, { "HeroChallenge", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageAbyssUnderGround, { "AbyssUnderGround", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageTweleReborn, { "TweleReborn", "BottomMenu" } },
        { PageWarField, { "WarField", "SystemMsg", "SpeakLayer" } },
        { PageWarFieldShop, { "WarFieldShop", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageNewTask, { "NewTask", "UserInfo", "BottomMenu", "SystemMsg", "SpeakLayer" } },
        { PageMysteriousShop, { "MysteriousShop", "BottomMenu" } },
        { PageActivityHall, { "ActivityHall", "BottomMenu" } },
    };
    return table;
}

UIMapInstance* UIMapInstance::shareInstance()
{
    static UIMapInstance instance;
    return &instance;
}

const std::vector<std::string>& UIMapInstance::getUI(int page) const
{
    static const std::vector<std::string> none;
    const auto found = pages().find(page);
    return found == pages().end() ? none : found->second;
}

void UIMapInstance::recordUI(int page)
{
    if (history_.empty() || history_.front() != page)
        history_.push_front(page);
    if (history_.size() > historyLength)
        history_.pop_back();
}

int UIMapInstance::getUIByPos(unsigned position) const
{
    return position < history_.size() ? history_[position] : NoPage;
}

int UIMapInstance::getNearestUI(int a, int b) const
{
    const auto found = std::ranges::find_if(history_, [&](int page) { return page == a || page == b; });
    return found == history_.end() ? NoPage : *found;
}

unsigned UIMapInstance::findNearestUIPos(int page) const
{
    const auto found = std::ranges::find(history_, page);
    return found == history_.end() ? historyLength : found - history_.begin();
}

bool UIMapInstance::ReturnPreUI()
{
    if (history_.empty())
        return false;
    history_.pop_back();
    return true;
}

} // namespace UI
