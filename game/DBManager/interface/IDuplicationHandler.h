#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/CampaignRecords.h"
#include "names/Tables.h"

namespace DB {

using Box_Type = int;
using Dup_Difficulty = int;

// The campaign: its chapters and battles, how far the player is, prize boxes, stories and sweeps. Look-ups
// answer null for what is not there.
class IDuplicationHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "dup";

    // As the tables describe it.
    virtual const DuplicationChapterData* GetChapterData(unsigned chapter) = 0;
    virtual const DuplicationBattleData* GetBattleData(unsigned chapter, unsigned battle) = 0;
    virtual const BattleFightList* GetBattleFightList(
        unsigned chapter, unsigned battle, unsigned char difficulty) = 0;
    virtual unsigned char GetBattleStrengthCost(
        unsigned chapter, unsigned battle, unsigned char difficulty) = 0;
    virtual bool GetFirstBattleData(unsigned& chapter, unsigned& battle) = 0;
    virtual unsigned GetChapterNameId(unsigned chapter) = 0;
    virtual unsigned GetBattleNameId(unsigned chapter, unsigned battle) = 0;
    virtual DuplicationFightDataBase GetDuplicationFightDataBase(unsigned id) = 0;
    virtual DuplicationChapterDataBase GetDuplicationChapterDataBase(unsigned chapter) = 0;
    virtual DuplicationBattleDataBase GetDuplicationBattleDataBase(unsigned chapter, unsigned battle) = 0;

    // Chapters.
    virtual void onRequestDuplicationStatus(unsigned char play) = 0;
    virtual const std::vector<DuplicationChapterStatus>& GetCurShowChapterList() const = 0;
    virtual unsigned GetLastCanEnterChapterID() const = 0;
    virtual bool IsChapterOpen(unsigned chapter) const = 0;
    virtual unsigned GetCurrentShowChapterID() = 0;
    virtual void SetCurrentShowChapterID(unsigned chapter) = 0;
    virtual void onRequestDupChapterStars(unsigned chapter, unsigned char play) = 0;
    virtual const DupChapterStarData& onGetDupChapterStarData() const = 0;

    // Battles, as the player has them.
    virtual void onRequestChapterStatus(unsigned char difficulty, unsigned chapter) = 0;
    virtual bool IsHaveChapterGameData(unsigned chapter) = 0;
    virtual bool isHaveChapterInfo(unsigned chapter) = 0;
    virtual bool CanEnterBattle(unsigned chapter, unsigned battle) = 0;
    // An empty entry for a battle that the server has not told of; never null.
    virtual const DuplicationBattleGameData* onGetBattleGameData(unsigned chapter, unsigned battle) const = 0;
    virtual const std::map<unsigned, DuplicationBattleGameData>& getBattleGameData() const = 0;
    virtual const DuplicationBattleRecorder* GetBattleRecorderInfo(
        unsigned chapter, unsigned battle) const = 0;

    // The battle being fought, the one after it and the one whose details are shown.
    virtual const ChallengeBattleInfo& GetCurChallengeBattleInfo() const = 0;
    virtual void SetCurChallengeBattleInfo(unsigned chapter, unsigned battle, unsigned char difficulty) = 0;
    virtual void ClearChallengeBattleInfo() = 0;
    // A result may be late, and names its battle.
    virtual void onUpdateCurrentChallengeBattle(bool passed, unsigned char stars, unsigned short left,
        unsigned short allowed, unsigned gold, unsigned battle = 0) = 0;
    virtual bool onCheckNextDupIsExist() = 0;
    virtual const ChallengeBattleInfo& onGetNextDupBattle() = 0;
    virtual const ChallengeBattleInfo& GetCurShowDetailBattleInfo() const = 0;
    virtual void SetCurShowDetailBattleInfo(unsigned chapter, unsigned battle) = 0;
    virtual void ClearCurShowDetailBattleInfo() = 0;
    virtual void RequestStopFight() = 0;

    // Stamina for a battle, and the gold to buy what is missing.
    virtual bool onCheckStrength(unsigned need, unsigned& missing) = 0;
    virtual bool onCheckBuyStrengthByGold() = 0;

    // Challenges left.
    // The battle being challenged has none, but sells another one for gold.
    virtual bool buysAttempt() const = 0;
    virtual void onRequestDupActivityLeftNum() = 0;
    virtual void onRequestDupJingyingLeftNum() = 0;
    virtual unsigned char onGetDupLeftNum() const = 0;
    virtual void onRefreshDupLeftNum(unsigned char left) = 0;
    virtual void RequestGetBuyDupTimes(int fightId) = 0;
    virtual BossHomeBuyCount getBossHomeBuyCount() const = 0;
    virtual void onUpDuplicateLeft(unsigned battle, unsigned short left, int allowed) = 0;
    virtual unsigned short onGetDupBuyTimes() const = 0;

    // Prize boxes.
    virtual unsigned char CanReceiveChapterPrize(unsigned chapter, unsigned char difficulty) const = 0;
    virtual void RequestGetChapterPrize(unsigned chapter, unsigned char difficulty) = 0;
    virtual const DuplicationChapterPrize& onGetChapterPrizeBox() const = 0;
    virtual Box_Type onGetBoxType() const = 0;
    virtual void onSetBoxType(Box_Type type) = 0;
    virtual void onSetDupBoxIndex(unsigned chapter, unsigned char difficulty) = 0;
    virtual unsigned char onGetDupBoxDiff() const = 0;
    virtual DuplicationChapterDataBase onGetDupBoxData() = 0;
    virtual StarPrizeData onGetBoxPrizeData(unsigned char id) = 0;

    // Difficulties and their stories. Whoever opens the map hands over one visit; the other setters change it.
    virtual void visitStory(const StoryVisit& visit) = 0;
    virtual const StoryVisit& visitedStory() const = 0;
    virtual void onRequestDupDiffOpenState() = 0;
    virtual const std::vector<DupDiffState>& onGetDupDiffOpenStateData() const = 0;
    virtual void onRequestDupScriptInfo(int difficulty) = 0;
    virtual const std::vector<DupScriptData>& onGetDupScriptData() const = 0;
    virtual bool isHaveScriptInfo(int difficulty) const = 0;
    virtual const std::map<int, std::vector<DupScriptData>>& getScriptInfo() const = 0;
    virtual unsigned char onGetOpenScriptIndex() const = 0;
    virtual void onSetOpenScriptIndex(unsigned char index) = 0;
    virtual int onGetOpenScriptDiff() const = 0;
    virtual void onSetOpenScriptDiff(Dup_Difficulty difficulty) = 0;

    // What is new on the map.
    virtual bool onGetOpenNewPlayFlag() const = 0;
    virtual void onSetOpenNewPlayFlag(bool isNew) = 0;
    virtual bool onGetOpenNewChapterFlag() const = 0;
    virtual void onSetOpenNewChapterFlag(bool isNew) = 0;
    virtual bool onGetOpenNewBattleFlag() const = 0;
    virtual void onSetOpenNewBattleFlag(bool isNew) = 0;
    virtual bool onGetScriptChangeFlag() const = 0;
    virtual void onSetScriptChangeFlag(bool changed) = 0;

    // Sweeps.
    virtual void onRequestDupWipeOutCheck(int battle, int type) = 0;
    virtual unsigned char onGetDupCleanCheckType() const = 0;
    virtual unsigned char onGetDupCleanCheckLeftNum() const = 0;
    virtual void onRequestDupWipeOut(int battle, int type) = 0;
    virtual unsigned char onGetDupCleanLeftNum() const = 0;
    virtual unsigned char onGetDupCleanType() const = 0;
    virtual unsigned char onGetPveResultNum() const = 0;
    virtual const DupResult* onGetDupPveResultByIndex(unsigned index) const = 0;
    virtual const std::vector<unsigned>& getDupPaziCountNum() const = 0; // items of each result
    virtual void clearVecDupResult() = 0;
    virtual void onDupSystemMsgTest() = 0;

    // Ways into the campaign from elsewhere.
    virtual void requestQuickLinks(unsigned itemId) = 0;
    virtual const std::vector<QuickLinkDupInfo>& getQuickLinkInfo() const = 0;
    virtual const DupQuickLinkStatus& getDupQuickLinkStatus() const = 0;
    virtual void setDupQuickLinkStatus(const DupQuickLinkStatus& status) = 0;
};

} // namespace DB
