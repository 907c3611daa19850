/*
 * Holds the table that assigns layer names to scenes, and answers which scene a given layer
 * belongs to. The table is grouped by scene for reading; the first look-up turns it round into a
 * map from name to scene, and later ones search only that map. BaseScene relies on the answer to
 * choose between opening a layer itself and switching scenes.
 */
#include "game/SceneManager/LayerScenes.h"

#include "game/SceneManager/UIMapInstance.h"
#include "game/base/SceneType.h"

#include <map>
#include <string>

namespace UI {

// The names are keys and must match the names in the layouts exactly, including case: "loginLayer"
// and "onecard" begin with a small letter, "RoleChoose" does not. A layer listed under the wrong
// scene would send showUILayer to that scene.
const std::vector<SceneLayers> layersOfScenes = {
    { Base::NotifyScene,
        { "ScrollText", "MovingText", "MsgBox", "Loading", "NewWizard", "FullScreenStrength",
            "FullScreenGainCard", "FullScreenGainItem", "FullCardBox", "LoadingScene", "Xuanyaoxinxi",
            "PVPLoading", "Buytili" } },
    { Base::LoginScene, { "loginLayer", "RoleChoose", "Notice", "UpdateEdition" } },
    { Base::FightScene,
        { "PVE", "PVEend", "PVPend", "PVETest", "EscortIntercept", "EscortTalk", "FightSystemMsg",
            "WarFieldend", "DragonCityBattleWait" } },
    { Base::MainMenuScene,
        { "UserInfo", "CenterMenu", "BottomMenu", "Account", "CardInfo", "CardHouse", "CardStrength",
            "CardEvolution", "CardReincarnation", "CardStrengthenMenu", "CardReincarnationMenu",
            "CardchangeMenu", "CardEquipInfo", "Cardfront", "Cardback", "CardReincarnationSkill",
            "CardDiscipline", "CardStarStone", "CardResolveMenu", "Bigcard", "Formation", "Equipchange",
            "Formulachange", "FormulaMaterialExchange", "Formula", "Equiphouse", "Equip", "Equipcompose",
            "EquipResolveMenu", "BuyEquipField", "CopyMain", "Rank", "ScriptCopy", "Levelup",
            "CommonIntroduce", "Task", "Information", "MailMenu", "OtherPlayer", "FriendMenu", "AddFriend",
            "EscortFriendMenu", "EscortDestinationMenu", "EscortInterceptMenu", "EscortRank", "EscortEnd",
            "InterceptEnd", "Gain", "Mall", "OpenBox", "VipOpenCountLimit", "Arena", "ArenaMilitaryRank",
            "ArenaHero", "ArenaRank", "ArenaGuard", "ArenaMaster", "ArenaOfficer", "MilitaryRankUp",
            "ArenaFlaunt", "Chat", "Activity", "ActivityLotteries", "ConsortiaRank", "Consortia",
            "ConsortiaOperate", "ConsortiaTransfer", "ConsortiaAppointment", "ConsortiaApproval",
            "ConsortiaTransferConfirm", "ConsortiaCreateConfirm", "ConsortiaDragonCity", "ConsortiaDPSRank",
            "BuyBox", "BuyItem", "FightFriend", "Black", "Talents", "SystemMsg", "SpeakLayer", "Setting",
            "ProposeAndBug", "ContactCustomer", "GameNotice", "gonglue", "CAchievement", "CardSkill",
            "LevelAward", "PlayInformation", "GoldPoll", "FirstPay", "ActiveAward", "ArenaDragon", "Cardzuhe",
            "ArenaNews", "ActivityCheese", "Vip", "VipEveryday", "SpeakInformation", "Equipcompare",
            "CardAdvance", "UserInformation", "LoginAward", "ArenaShop", "StarTip", "NewServerGift",
            "NewServerGain", "HunderdDays", "ArenaShopEquip", "ArenaShopFormula", "onecard",
            "CopyInformation", "Pass", "PVEendTen", "PropLinks", "CopyBoss", "HeroChallenge", "ChallengeBoss",
            "MonthCard", "AbyssUnderGround", "AbyssRankingList", "AbyssView", "CDKEY", "DailyFirstPay",
            "TweleReborn", "WarField", "WarFieldTip", "WarFieldView", "WarFieldHero", "WarFieldBoss",
            "WarFieldShop", "NewTask", "MysteriousShop", "BattleRank", "RankFightInfo", "RankCardInfo",
            "Chanbai", "FriendChat", "OtherFightCard", "CardLocating", "Gaintwo", "Decomposition",
            "ActivityHall", "Atlasvisit", "WarInfo", "VipTip" } },
};

int getSceneTypeByLayer(const std::string& layer)
{
    // The map is built once, on the first call, and the language makes that safe across threads.
    // That call must come after layersOfScenes has been initialised, so not from another file's
    // static initialiser, or the map could stay empty for good.
    static const auto scenes = [] {
        std::map<std::string, int> result;
        for (const auto& [scene, layers] : layersOfScenes)
            for (const char* name : layers)
                result.emplace(name, scene);
        return result;
    }();
    // "PVE" gives FightScene and "Mall" gives MainMenuScene, but "mall" is not found and gives
    // NoScene. The search uses find because operator[] would add unknown names, and the map is
    // const.
    const auto found = scenes.find(layer);
    return found == scenes.end() ? Base::NoScene : found->second;
}

} // namespace UI
