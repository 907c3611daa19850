/*
 * Keeps what is known of a player's campaign: chapters, battles, stars, prize boxes, stories,
 * attempts and sweeps. Fixed data comes from the tables, while the player's own progress arrives
 * in JSON answers and lives in one state object. A request method sends a named message; the
 * method registered for that name writes the answer into the state and then usually sends a
 * notification, after which the plain getters give the new values. Several steps read the battle
 * chosen for the challenge or the visited difficulty, so these have to be set before the calls
 * that use them. Fight results and newly opened battles also change single entries directly,
 * without a full chapter answer.
 */
#include "game/DBManager/dbHandlers/CampaignTable.h"
#include "game/DBManager/dbHandlers/LostPrizes.h"
#include "game/DBManager/dbHandlers/Prizes.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/EntryAt.h"
#include "game/base/RunTimeCheck.h"
#include "game/base/TextCut.h"
#include "names/VarnUI.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/DuplicationChapterDataBase.h"
#include "names/tables/DuplicationFightDataBase.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/tables/StarPrizeData.h"
#include "names/texts/Sweep.h"

#include <algorithm>
#include <set>

namespace DB {

static constexpr unsigned char recordDifficulty = 3; // its battles tell who holds the record
static constexpr unsigned char eliteStories = 20; // they are counted on from here

// Pointers handed out for battles, records and sweep results point into state_. Those to battles
// and records last until reset() replaces the state, while those to sweep results also end with
// the next sweep answer or with clearVecDupResult().
class DuplicationHandler : public IDuplicationHandler {
public:
    const DuplicationChapterData* GetChapterData(unsigned chapter) override
    {
        return campaign_.chapter(chapter);
    }
    const DuplicationBattleData* GetBattleData(unsigned chapter, unsigned battle) override
    {
        return campaign_.battle(chapter, battle);
    }
    const BattleFightList* GetBattleFightList(
        unsigned chapter, unsigned battle, unsigned char difficulty) override;
    unsigned char GetBattleStrengthCost(unsigned chapter, unsigned battle, unsigned char difficulty) override;
    bool GetFirstBattleData(unsigned& chapter, unsigned& battle) override;
    unsigned GetChapterNameId(unsigned chapter) override
    {
        return GetDuplicationChapterDataBase(chapter).nameId();
    }
    unsigned GetBattleNameId(unsigned chapter, unsigned battle) override
    {
        return GetDuplicationBattleDataBase(chapter, battle).nameId();
    }
    DuplicationFightDataBase GetDuplicationFightDataBase(unsigned id) override
    {
        return DuplicationFightDataBase::find(id);
    }
    DuplicationChapterDataBase GetDuplicationChapterDataBase(unsigned chapter) override
    {
        return DuplicationChapterDataBase::find(chapter);
    }
    // The battle id alone finds the row; the chapter is ignored. The maps of battles and records
    // rely on the same rule, so a battle id must not occur in two chapters.
    DuplicationBattleDataBase GetDuplicationBattleDataBase(unsigned, unsigned battle) override
    {
        return DuplicationBattleDataBase::find(battle);
    }

    void onRequestDuplicationStatus(unsigned char play) override;
    const std::vector<DuplicationChapterStatus>& GetCurShowChapterList() const override
    {
        return state_.chapters;
    }
    unsigned GetLastCanEnterChapterID() const override;
    bool IsChapterOpen(unsigned chapter) const override;
    unsigned GetCurrentShowChapterID() override;
    void SetCurrentShowChapterID(unsigned chapter) override;
    void onRequestDupChapterStars(unsigned chapter, unsigned char play) override;
    const DupChapterStarData& onGetDupChapterStarData() const override { return state_.chapterStars; }

    void onRequestChapterStatus(unsigned char difficulty, unsigned chapter) override;
    bool IsHaveChapterGameData(unsigned chapter) override;
    bool isHaveChapterInfo(unsigned chapter) override { return IsHaveChapterGameData(chapter); }
    bool CanEnterBattle(unsigned chapter, unsigned battle) override;
    const DuplicationBattleGameData* onGetBattleGameData(unsigned chapter, unsigned battle) const override;
    // Holds entries made here by battleEntry() as well as those an answer has filled, so the
    // presence of a battle does not mean that its numbers have arrived.
    const std::map<unsigned, DuplicationBattleGameData>& getBattleGameData() const override
    {
        return state_.battles;
    }
    const DuplicationBattleRecorder* GetBattleRecorderInfo(unsigned chapter, unsigned battle) const override;

    const ChallengeBattleInfo& GetCurChallengeBattleInfo() const override { return state_.challenge; }
    // Set this before a fight: the next battle, the check for buying an attempt and the marking of
    // a won battle all start from the battle stored here.
    void SetCurChallengeBattleInfo(unsigned chapter, unsigned battle, unsigned char difficulty) override
    {
        state_.challenge = { chapter, battle, difficulty };
    }
    void ClearChallengeBattleInfo() override { state_.challenge.init(); }
    void onUpdateCurrentChallengeBattle(bool passed, unsigned char stars, unsigned short left,
        unsigned short allowed, unsigned gold, unsigned battle) override;
    // Tests only that the tables name a following battle; nothing is stored. onGetNextDupBattle()
    // does the storing.
    bool onCheckNextDupIsExist() override { return nextBattleId() != 0; }
    const ChallengeBattleInfo& onGetNextDupBattle() override;
    const ChallengeBattleInfo& GetCurShowDetailBattleInfo() const override { return state_.shown; }
    void SetCurShowDetailBattleInfo(unsigned chapter, unsigned battle) override
    {
        state_.shown = { chapter, battle };
    }
    void ClearCurShowDetailBattleInfo() override { state_.shown.init(); }
    void RequestStopFight() override;

    bool onCheckStrength(unsigned need, unsigned& missing) override;
    bool onCheckBuyStrengthByGold() override;

    bool buysAttempt() const override;
    void onRequestDupActivityLeftNum() override;
    void onRequestDupJingyingLeftNum() override { query("dup.leftNum"); }
    unsigned char onGetDupLeftNum() const override { return state_.leftNum; }
    void onRefreshDupLeftNum(unsigned char left) override;
    void RequestGetBuyDupTimes(int fightId) override;
    BossHomeBuyCount getBossHomeBuyCount() const override { return state_.bought; }
    void onUpDuplicateLeft(unsigned battle, unsigned short left, int allowed) override;
    unsigned short onGetDupBuyTimes() const override { return 0; }

    unsigned char CanReceiveChapterPrize(unsigned chapter, unsigned char difficulty) const override;
    void RequestGetChapterPrize(unsigned chapter, unsigned char difficulty) override;
    const DuplicationChapterPrize& onGetChapterPrizeBox() const override { return state_.prize; }
    Box_Type onGetBoxType() const override { return state_.boxType; }
    void onSetBoxType(Box_Type type) override { state_.boxType = type; }
    // Only the chapter and difficulty are remembered. onGetDupBoxData() looks the chapter up in
    // the tables on each call, so nothing here has to be refreshed when the box changes.
    void onSetDupBoxIndex(unsigned chapter, unsigned char difficulty) override
    {
        state_.boxChapter = chapter;
        state_.boxDifficulty = difficulty;
    }
    unsigned char onGetDupBoxDiff() const override { return state_.boxDifficulty; }
    DuplicationChapterDataBase onGetDupBoxData() override
    {
        return GetDuplicationChapterDataBase(state_.boxChapter);
    }
    StarPrizeData onGetBoxPrizeData(unsigned char id) override { return StarPrizeData::find(id); }

    void onRequestDupDiffOpenState() override { query("dup.diffInfo"); }
    const std::vector<DupDiffState>& onGetDupDiffOpenStateData() const override
    {
        return state_.difficulties;
    }
    void onRequestDupScriptInfo(int difficulty) override;
    const std::vector<DupScriptData>& onGetDupScriptData() const override { return state_.lastStories; }
    // Turns false for all difficulties once a new story opens, since the answer to that clears the
    // whole map; the stories then have to be asked for again.
    bool isHaveScriptInfo(int difficulty) const override { return state_.stories.contains(difficulty); }
    const std::map<int, std::vector<DupScriptData>>& getScriptInfo() const override { return state_.stories; }
    void visitStory(const StoryVisit& visit) override;
    const StoryVisit& visitedStory() const override { return state_.visit; }
    unsigned char onGetOpenScriptIndex() const override { return state_.visit.story; }
    void onSetOpenScriptIndex(unsigned char index) override;
    int onGetOpenScriptDiff() const override { return state_.visit.difficulty; }
    // Writes the difficulty without touching the change flag. Call it before
    // onSetOpenScriptIndex(), which reads the difficulty to work out the number of the story.
    void onSetOpenScriptDiff(Dup_Difficulty difficulty) override { state_.visit.difficulty = difficulty; }

    bool onGetOpenNewPlayFlag() const override { return state_.newStory; }
    void onSetOpenNewPlayFlag(bool isNew) override { state_.newStory = isNew; }
    bool onGetOpenNewChapterFlag() const override { return state_.newChapter; }
    void onSetOpenNewChapterFlag(bool isNew) override { state_.newChapter = isNew; }
    bool onGetOpenNewBattleFlag() const override { return state_.newBattle; }
    void onSetOpenNewBattleFlag(bool isNew) override { state_.newBattle = isNew; }
    bool onGetScriptChangeFlag() const override { return state_.storyChanged; }
    void onSetScriptChangeFlag(bool changed) override { state_.storyChanged = changed; }

    void onRequestDupWipeOutCheck(int battle, int type) override;
    unsigned char onGetDupCleanCheckType() const override { return state_.sweepCheck.type; }
    unsigned char onGetDupCleanCheckLeftNum() const override { return state_.sweepCheck.leftNum; }
    void onRequestDupWipeOut(int battle, int type) override;
    unsigned char onGetDupCleanLeftNum() const override { return state_.sweep.leftNum; }
    unsigned char onGetDupCleanType() const override { return state_.sweep.type; }
    unsigned char onGetPveResultNum() const override
    {
        return static_cast<unsigned char>(state_.sweepResults.size());
    }
    const DupResult* onGetDupPveResultByIndex(unsigned index) const override
    {
        return Base::entryAt(state_.sweepResults, index);
    }
    // Runs parallel to the sweep results of the same answer: the count at index 2 belongs to the
    // third result.
    const std::vector<unsigned>& getDupPaziCountNum() const override { return state_.sweepItemCounts; }
    void clearVecDupResult() override { state_.sweepResults.clear(); }
    void onDupSystemMsgTest() override;

    void requestQuickLinks(unsigned itemId) override { request("link.validate", { { "id", itemId } }); }
    const std::vector<QuickLinkDupInfo>& getQuickLinkInfo() const override { return state_.quickLinks; }
    const DupQuickLinkStatus& getDupQuickLinkStatus() const override { return state_.visit.wanted; }
    void setDupQuickLinkStatus(const DupQuickLinkStatus& status) override { state_.visit.wanted = status; }

private:
    void registerProtocalPair() override;
    // The tables in campaign_ stay, as they do not depend on the player. Everything else goes back
    // to the defaults written in State, so a new field there needs a proper default but no line
    // here.
    void reset() override { state_ = {}; }
    void askAnew() override;
    // Whoever turns aside wants no battle any more.
    void onPageOpens(int page) override { keepOn({ UI::PageCopyMain }, page, state_.visit.wanted); }

    bool onSvrDuplicationLeftNum(unsigned code, Json::Value* answer);
    bool OnSvrDuplicationStatus(unsigned code, Json::Value* answer);
    bool OnSvrChapterStatus(unsigned code, Json::Value* answer);
    bool OnSvrGetChapterPrize(unsigned code, Json::Value* answer);
    bool OnSvrOpenNewBattle(unsigned code, Json::Value* answer);
    bool OnSvrSynChapterPrize(unsigned code, Json::Value* answer);
    bool onSvrDupScriptInfo(unsigned code, Json::Value* answer);
    bool onSvrOpenNewPlayFlag(unsigned code, Json::Value* answer);
    bool onSvrChapterStars(unsigned, Json::Value*) { return false; }
    bool onSvrDupDiffOpenState(unsigned code, Json::Value* answer);
    bool onSvrDupWipeOutCheck(unsigned code, Json::Value* answer);
    bool onSvrDupWipeOut(unsigned code, Json::Value* answer);
    bool onSvrQuickLinkValidate(unsigned code, Json::Value* answer);
    bool onSvrGetBuyDupTimes(unsigned code, Json::Value* answer);

    unsigned nextBattleId();
    DuplicationBattleGameData& battleEntry(unsigned chapter, unsigned battle);
    void readBattle(unsigned chapter, const Fields& battle);
    void readBoxes(const Fields& chapter);
    void openBattle(unsigned chapter, unsigned battle, bool passed);
    void InitChapterGameData(unsigned chapter);

    // Held twice, for the answer to the check and for the sweep itself, so that checking again
    // does not overwrite the numbers of the last sweep.
    struct Sweep {
        unsigned char leftNum = 0, type = 0;
    };
    // Whatever belongs to the player has to be in here, as reset() replaces this object and
    // nothing else.
    struct State {
        std::vector<DuplicationChapterStatus> chapters;
        std::map<unsigned, DuplicationBattleGameData> battles; // by battle id
        std::map<unsigned, DuplicationBattleRecorder> records; // by battle id
        std::map<unsigned, DuplicationChapterPrizeStatus> boxes; // by chapter id
        DuplicationChapterPrize prize;
        // Zero means not chosen yet; GetCurrentShowChapterID() then replaces it with the chapter
        // of the first battle.
        unsigned shownChapter = 1;
        // The battle being challenged, the one that follows it, and the one whose details are on
        // show. They are set separately, so opening the details of a battle does not change the
        // challenge.
        ChallengeBattleInfo challenge, next, shown;
        StoryVisit visit;
        // Raised by answers or by a change of story, and not lowered by reading. Whoever has dealt
        // with a flag must clear it through its setter, or it stays up until reset().
        bool newStory = false, newChapter = false, newBattle = false, storyChanged = false;
        std::map<int, std::vector<DupScriptData>> stories; // by difficulty
        // A copy of the latest answer, whatever its difficulty. It outlives the clearing of the
        // map above, so it can hold stories when the map has none.
        std::vector<DupScriptData> lastStories;
        std::vector<DupDiffState> difficulties;
        DupChapterStarData chapterStars;
        Box_Type boxType = 0;
        unsigned boxChapter = 0;
        unsigned char boxDifficulty = 0;
        unsigned char leftNum = 0;
        BossHomeBuyCount bought;
        Sweep sweepCheck, sweep;
        std::vector<DupResult> sweepResults;
        std::vector<unsigned> sweepItemCounts; // items of each result
        std::vector<QuickLinkDupInfo> quickLinks;
    };
    CampaignTable campaign_;
    State state_; // all of the player's
};

// The names must match those passed to query() and request() in the methods below. Two of the
// messages carry nothing to store and lead straight to a notification when they succeed.
void DuplicationHandler::registerProtocalPair()
{
    on("dup.leftNum", &DuplicationHandler::onSvrDuplicationLeftNum);
    on("dup.getChapter", &DuplicationHandler::OnSvrDuplicationStatus);
    on("dup.getBattle", &DuplicationHandler::OnSvrChapterStatus);
    on("dup.getChapterPrize", &DuplicationHandler::OnSvrGetChapterPrize);
    on("dup.newOpen", &DuplicationHandler::OnSvrOpenNewBattle);
    on("dup.synChapterPrize", &DuplicationHandler::OnSvrSynChapterPrize);
    onSuccess("dup.stopFight", FightStopped);
    onSuccess("dup.synChapterStar", ChapterStarsChanged);
    on("dup.playInfo", &DuplicationHandler::onSvrDupScriptInfo);
    on("dup.newOpenPlay", &DuplicationHandler::onSvrOpenNewPlayFlag);
    on("dup.battleDiff", &DuplicationHandler::onSvrChapterStars);
    on("dup.diffInfo", &DuplicationHandler::onSvrDupDiffOpenState);
    on("dup.cleanOutCheck", &DuplicationHandler::onSvrDupWipeOutCheck);
    on("dup.cleanOut", &DuplicationHandler::onSvrDupWipeOut);
    on("link.validate", &DuplicationHandler::onSvrQuickLinkValidate);
    on("dup.elitepur", &DuplicationHandler::onSvrGetBuyDupTimes);
}

// Battles of the tables

const BattleFightList* DuplicationHandler::GetBattleFightList(
    unsigned chapter, unsigned battle, unsigned char difficulty)
{
    const DuplicationBattleData* data = GetBattleData(chapter, battle);
    // Without table data a default iterator fills the place, and it is never compared, because the
    // return below tests data first. An unknown chapter, battle or difficulty therefore gives
    // null.
    const auto fights = data ? data->fights.find(difficulty) : decltype(data->fights.end())();
    return data && fights != data->fights.end() ? &fights->second : nullptr;
}

unsigned char DuplicationHandler::GetBattleStrengthCost(
    unsigned chapter, unsigned battle, unsigned char difficulty)
{
    const BattleFightList* fights = GetBattleFightList(chapter, battle, difficulty);
    // The first fight sets the price for the whole battle. A difficulty listed in the tables must
    // have at least one fight, since front() needs one; a battle that is not found costs 0.
    return fights ? fights->front().stamina() : 0;
}

// Finds the lowest battle id and its chapter by comparing only the first battle of each chapter.
// This relies on battles being ordered by id and on no chapter being empty. With chapters starting
// at 201 and 101, battle goes from 0 to 201 to 101. Without chapters both results stay 0 and the
// method returns false.
bool DuplicationHandler::GetFirstBattleData(unsigned& chapter, unsigned& battle)
{
    chapter = battle = 0;
    for (const auto& [id, data] : campaign_.chapters())
        if (const unsigned first = data.battles.begin()->first; battle == 0 || first < battle) {
            chapter = id;
            battle = first;
        }
    return battle != 0;
}

// Chapters

void DuplicationHandler::onRequestDuplicationStatus(unsigned char play)
{
    query("dup.getChapter", { { "play", play } });
}

static DuplicationChapterStatus chapterStatusOf(const Fields& fields)
{
    // A lock of 0 means open, and 1 or more means closed.
    return { fields.get<std::uint16_t>("chapter"), fields.get<int>("lock") < 1 };
}

bool DuplicationHandler::OnSvrDuplicationStatus(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // The list is replaced as a whole and keeps the order of the answer, which
    // GetLastCanEnterChapterID() depends on.
    state_.chapters = Base::recordsOf(Fields(answer).list("data"), chapterStatusOf);
    notify(ChaptersArrived);
    return true;
}

// Searches from the back, so the result is the last open chapter in the order of the answer, not
// the highest id. With 1 open, 2 open and 3 closed it is 2. It is 0 while no list has arrived or
// nothing is open.
unsigned DuplicationHandler::GetLastCanEnterChapterID() const
{
    const auto last = std::find_if(
        state_.chapters.rbegin(), state_.chapters.rend(), [](const auto& chapter) { return chapter.open; });
    return last != state_.chapters.rend() ? last->chapterId : 0;
}

bool DuplicationHandler::IsChapterOpen(unsigned chapter) const
{
    // Also searched from the back: if a chapter were listed twice, its later entry would decide.
    // Chapter 0 stands for none and never counts as open.
    const auto last = std::find_if(state_.chapters.rbegin(), state_.chapters.rend(),
        [chapter](const auto& status) { return status.chapterId == chapter; });
    return chapter != 0 && last != state_.chapters.rend() && last->open;
}

// Not const, because a shown chapter of 0 is resolved on first use. GetFirstBattleData() writes
// straight into the state, so later calls return the stored id without searching; the battle it
// finds is dropped.
unsigned DuplicationHandler::GetCurrentShowChapterID()
{
    unsigned battle = 0;
    if (state_.shownChapter == 0)
        GetFirstBattleData(state_.shownChapter, battle);
    return state_.shownChapter;
}

// Shows a chapter from memory when that is enough, otherwise asks for it. Listeners get
// BattlesArrived in both cases, at once from memory or later with the answer, so they need not
// know which way was taken. The visited difficulty decides, so it has to be set first.
void DuplicationHandler::SetCurrentShowChapterID(unsigned chapter)
{
    state_.shownChapter = chapter;
    // The others count attempts, which come back at midnight.
    if (state_.visit.difficulty <= lastNormalDifficulty && IsHaveChapterGameData(chapter))
        notify(BattlesArrived, chapter);
    else
        onRequestChapterStatus(static_cast<unsigned char>(state_.visit.difficulty), chapter);
}

void DuplicationHandler::onRequestDupChapterStars(unsigned chapter, unsigned char play)
{
    query("dup.battleDiff", { { "chapter", chapter }, { "play", play } });
}

// Battles, as the player has them

const DuplicationBattleGameData* DuplicationHandler::onGetBattleGameData(unsigned, unsigned battle) const
{
    // One shared default entry stands for every battle not known yet. The result is therefore
    // never null, and buysAttempt() and CanEnterBattle() read through it without a test. Compare
    // the ids in the entry to tell a known battle from this one.
    static const DuplicationBattleGameData unknown;
    const auto found = state_.battles.find(battle);
    return found != state_.battles.end() ? &found->second : &unknown;
}

const DuplicationBattleRecorder* DuplicationHandler::GetBattleRecorderInfo(unsigned, unsigned battle) const
{
    // Unlike the battle data, a missing record gives null, so callers have to test the result.
    const auto found = state_.records.find(battle);
    return found != state_.records.end() ? &found->second : nullptr;
}

// The battle must be in the tables and open for the player. Strength and remaining attempts are
// not looked at here.
bool DuplicationHandler::CanEnterBattle(unsigned chapter, unsigned battle)
{
    return GetBattleData(chapter, battle) && onGetBattleGameData(chapter, battle)->open;
}

// A chapter counts as known only when every battle of its table has an entry. With 101, 102 and
// 103 in the table and entries for the first two, the answer is false and the chapter will be
// asked for. A chapter that is not in the tables is never known.
bool DuplicationHandler::IsHaveChapterGameData(unsigned chapter)
{
    const DuplicationChapterData* data = GetChapterData(chapter);
    return data && std::ranges::all_of(data->battles, [this](const auto& battle) {
        return state_.battles.contains(battle.first);
    });
}

// Finds the entry or creates it, and sets only the two ids; stars, attempts and flags of an
// existing entry survive. The reference stays valid while further battles are added, as a std::map
// does not move its nodes.
DuplicationBattleGameData& DuplicationHandler::battleEntry(unsigned chapter, unsigned battle)
{
    DuplicationBattleGameData& entry = state_.battles[battle];
    entry.chapterId = chapter;
    entry.battleId = battle;
    return entry;
}

// Gives each battle of the table an entry, which makes IsHaveChapterGameData() true for the
// chapter. Battles opened before keep their values, because battleEntry() touches nothing but the
// ids.
void DuplicationHandler::InitChapterGameData(unsigned chapter)
{
    if (const DuplicationChapterData* data = GetChapterData(chapter))
        for (const auto& [id, battle] : data->battles)
            battleEntry(chapter, id);
}

void DuplicationHandler::onRequestChapterStatus(unsigned char difficulty, unsigned chapter)
{
    // The numbers of the last purchase are dropped here, so getBossHomeBuyCount() gives defaults
    // from now until the next purchase is answered.
    state_.bought = {};
    Base::setRunTime_Check_State(true);
    // Ended in OnSvrChapterStatus() under the same name; the two names must stay equal.
    Base::RunTime_Check_Begin("dup.getBattle");
    query("dup.getBattle", { { "diff", difficulty }, { "chapter", chapter } });
}

bool DuplicationHandler::OnSvrChapterStatus(unsigned code, Json::Value* answer)
{
    // Comes before the checks, so that a failed or empty answer ends the measurement too.
    Base::RunTime_Check_End("dup.getBattle");
    const Fields fields(answer);
    const auto chapter = fields.get<unsigned>("chapter");
    if (code != 0 || chapter == 0)
        return false;
    // Read before the test for battles: an answer with a chapter but no battles still updates the
    // prize boxes.
    readBoxes(fields);
    if (fields.list("data").empty())
        return false;
    // The data is a list of lists, and the inner ones hold the battles. All of them are stored
    // before the single notification, so listeners see the chapter complete.
    for (const Json::Value& row : fields.list("data"))
        for (const Json::Value& battle : Base::listOf(row))
            readBattle(chapter, Fields(battle));
    notify(BattlesArrived, chapter);
    return true;
}

void DuplicationHandler::readBattle(unsigned chapter, const Fields& fields)
{
    const auto difficulty = fields.get<unsigned char>("diff");
    const auto battle = fields.get<unsigned>("battle");
    // Zero is no valid id here. Without this test such a row would create an entry for battle 0.
    if (difficulty == 0 || battle == 0)
        return;
    DuplicationBattleGameData& entry = battleEntry(chapter, battle);
    // The stars arrive under the key level. Unlike a fight result, which can only raise them, this
    // answer may also lower them.
    fields.read("leftNum", entry.leftNum).read("needCoin", entry.needCoin).read("level", entry.stars);
    fields.read("overTime", entry.overTime).read("ablepur", entry.ablepur);
    entry.open = fields.get<int>("open") > 0;
    entry.isPass = fields.get<int>("isPass") > 0;
    // Only rows of this one difficulty carry over a record holder. Rows of another difficulty, or
    // without a holder, leave a record stored earlier as it is.
    if (difficulty == recordDifficulty && fields.has("ud")) {
        const Fields holder = fields.object("ud");
        state_.records[battle] = { holder.get<unsigned>("userId"), holder.get<std::string>("userName"),
            holder.get<int>("grade") };
    }
}

void DuplicationHandler::openBattle(unsigned chapter, unsigned battle, bool passed)
{
    // The challenge may be empty when OnSvrOpenNewBattle() passes it on, and its battle must not
    // become an entry 0.
    if (battle == 0)
        return;
    DuplicationBattleGameData& entry = battleEntry(chapter, battle);
    entry.open = true;
    // Overwritten, not merged: passing false takes the mark from a battle that was passed before.
    // Stars and attempts are left alone.
    entry.isPass = passed;
    entry.overTime = -1;
}

void DuplicationHandler::askAnew()
{
    tellOfLostPrize("dup.cleanOut", Texts::SweepAnswerLost);
    // If no battle was ever loaded, nothing can be out of date, and the first visit to a chapter
    // will ask for it anyway.
    if (!state_.battles.empty()) // what a victory has opened
        onRequestChapterStatus(
            static_cast<unsigned char>(state_.visit.difficulty), GetCurrentShowChapterID());
}

// Marks the challenged battle as passed, then goes through the opened battles. Known chapters of a
// normal difficulty are changed in place, unknown ones are also asked for, and higher difficulties
// are left to a fresh answer. At the end one flag goes up: newChapter if an unknown chapter turned
// up, otherwise newBattle. An answer with only higher difficulties thus raises newBattle.
bool DuplicationHandler::OnSvrOpenNewBattle(unsigned, Json::Value* answer)
{
    static constexpr unsigned firstBattleOfNewChapter = 201;

    if (Base::listOf(answer).empty())
        return false;
    // First, since the player may have chosen one of the new battles by now.
    openBattle(state_.challenge.chapterId, state_.challenge.battleId, true);
    std::set<unsigned> newChapters;
    for (const Json::Value& element : *answer) {
        const Fields fields(element);
        const auto chapter = fields.get<unsigned>("chapter");
        const auto battle = fields.get<unsigned>("battle");
        const auto difficulty = fields.get<int>("diff");
        if (difficulty > lastNormalDifficulty) {
            if (IsHaveChapterGameData(chapter)) // or the next battle would stay closed on the map
                onRequestChapterStatus(static_cast<unsigned char>(difficulty), chapter);
            // No entry is touched for these difficulties: a chapter already loaded has just been
            // asked for anew, and one not loaded will be asked for when it is shown.
            continue;
        }
        // The set keeps a chapter from being asked for twice: if 201 and 202 open together, the
        // second insert fails and sends nothing. The test has to come before openBattle(), whose
        // new entry could complete a chapter with a single battle and make it look known.
        if (!IsHaveChapterGameData(chapter) && newChapters.insert(chapter).second)
            onRequestChapterStatus(static_cast<unsigned char>(difficulty), chapter);
        // Raises the flag even if the chapter of this battle is already loaded. In that case
        // newBattle goes up as well, through the choice at the end.
        state_.newChapter |= battle == firstBattleOfNewChapter;
        openBattle(chapter, battle, false);
    }
    notify(BattlesArrived, GetCurrentShowChapterID());
    // Fills in the remaining battles of the new chapters. The battles opened in the loop stay
    // open, since existing entries keep their flags.
    for (const unsigned chapter : newChapters)
        InitChapterGameData(chapter);
    (newChapters.empty() ? state_.newBattle : state_.newChapter) = true;
    return true;
}

// Fights

void DuplicationHandler::onUpdateCurrentChallengeBattle(bool passed, unsigned char stars, unsigned short left,
    unsigned short allowed, unsigned gold, unsigned battle)
{
    const DuplicationBattleDataBase row = DuplicationBattleDataBase::find(battle);
    // The row of the battle gives its chapter, so the result reaches the right entry even if
    // another challenge has been chosen meanwhile. Only a battle without a row falls back on the
    // challenge.
    DuplicationBattleGameData& entry = row
        ? battleEntry(row.chapterId(), battle)
        : battleEntry(state_.challenge.chapterId, state_.challenge.battleId);
    // A later defeat or a weaker victory takes nothing away: a battle passed with 3 stars and then
    // lost with 0 stays passed with 3. The attempts and the price below are current values and
    // simply replace the old ones.
    entry.isPass |= passed;
    entry.stars = std::max(entry.stars, stars);
    entry.leftNum = left;
    entry.ablepur = allowed;
    entry.needCoin = static_cast<std::uint16_t>(gold);
    notify(BattleUpdated);
}

unsigned DuplicationHandler::nextBattleId()
{
    const DuplicationBattleDataBase row = DuplicationBattleDataBase::find(state_.challenge.battleId);
    // The tables give a comma-separated list, and the first positive id wins: 0,105,106 leads to
    // 105. If there is none the result is 0, which callers take as no next battle.
    for (const int id : Base::split(row.nextBattles(), ","))
        if (id > 0)
            return static_cast<unsigned>(id);
    return 0;
}

const ChallengeBattleInfo& DuplicationHandler::onGetNextDupBattle()
{
    // Written only when a row is found; otherwise the result of an earlier call remains. Ask
    // onCheckNextDupIsExist() first.
    if (const DuplicationBattleDataBase row = DuplicationBattleDataBase::find(nextBattleId()))
        state_.next = { row.chapterId(), row.battleId(), row.difficulty() };
    return state_.next;
}

void DuplicationHandler::RequestStopFight()
{
    auto* fight = peer<IFightHandler>();
    // Fights of other kinds do not belong to the campaign, so nothing is sent for them.
    if (fight && fight->getFightType() == CampaignFight)
        query("dup.stopFight"); // nobody stays in a fight that he has left
}

// Gives two separate answers: whether the strength covers the need, and how much is missing up to
// the limit, not up to the need. With need 10, strength 8 and limit 100 it returns false and sets
// missing to 92. Without a player handler missing is left as the caller set it.
bool DuplicationHandler::onCheckStrength(unsigned need, unsigned& missing)
{
    auto* player = peer<IPlayerInfoHandler>();
    if (!player)
        return false;
    unsigned strength = 0;
    unsigned limit = 0;
    player->getPlayerStrengthInfo(strength, limit);
    // Strength may lie above the limit; the test keeps the unsigned subtraction from wrapping
    // round to a huge number.
    missing = limit > strength ? limit - strength : 0;
    return strength >= need;
}

bool DuplicationHandler::onCheckBuyStrengthByGold()
{
    auto* player = peer<IPlayerInfoHandler>();
    unsigned missing = 0;
    // Called only for the missing amount, so the need is 0 and the result is ignored.
    onCheckStrength(0, missing);
    // Multiplied first and then divided, rounding down: 60 missing points cost 300 / 6 = 50 gold,
    // and 7 cost 35 / 6 = 5. Dividing 5 by 6 first would make everything free.
    return player && player->GetPlayerInfo()->getGold() >= missing * 5 / 6; // five gold for six points
}

// Challenges left

bool DuplicationHandler::buysAttempt() const
{
    const ChallengeBattleInfo& battle = state_.challenge;
    // Only this difficulty sells attempts; at any other one the answer is false even with none
    // left.
    return battle.difficulty == eliteDifficulty
        && onGetBattleGameData(battle.chapterId, battle.battleId)->leftNum == 0;
}

void DuplicationHandler::onRequestDupActivityLeftNum()
{
    static constexpr int challenges = 3;
    query("common.count", { { "type", challenges } });
}

void DuplicationHandler::onRefreshDupLeftNum(unsigned char left)
{
    state_.leftNum = left;
    notify(ChallengesLeftChanged);
}

bool DuplicationHandler::onSvrDuplicationLeftNum(unsigned, Json::Value* answer)
{
    Fields(answer).read("leftNum", state_.leftNum);
    notify(ChallengesLeftChanged);
    return true;
}

void DuplicationHandler::RequestGetBuyDupTimes(int fightId)
{
    request("dup.elitepur", { { "fightid", fightId } });
}

bool DuplicationHandler::onSvrGetBuyDupTimes(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The values must follow the order of the fields in BossHomeBuyCount, as they are not named
    // here.
    state_.bought = { fields.get<unsigned char>("ablepur"), fields.get<unsigned>("battle_id"),
        fields.get<unsigned>("chapter"), fields.get<unsigned short>("leftNum") };
    // The battle's entry is updated before the notification, so a listener that calls
    // buysAttempt() already finds the new number of attempts.
    onUpDuplicateLeft(state_.bought.battleId, state_.bought.leftNum, state_.bought.ablepur);
    notify(ChallengesBought);
    return true;
}

void DuplicationHandler::onUpDuplicateLeft(unsigned battle, unsigned short left, int allowed)
{
    // A battle without an entry is skipped. Creating one here would leave an entry holding nothing
    // but attempts, which IsHaveChapterGameData() would take for loaded.
    if (const auto entry = state_.battles.find(battle); entry != state_.battles.end()) {
        entry->second.leftNum = left;
        entry->second.ablepur = allowed;
    }
}

// Prize boxes

unsigned char DuplicationHandler::CanReceiveChapterPrize(unsigned chapter, unsigned char difficulty) const
{
    const auto boxes = state_.boxes.find(chapter);
    // The difficulty is used directly as the index. An unknown chapter or a difficulty beyond the
    // list gives 0, the same as a closed box.
    const bool isThere = boxes != state_.boxes.end() && difficulty < boxes->second.states.size();
    return isThere ? boxes->second.states[difficulty] : 0;
}

// A missing key closes its box.
void DuplicationHandler::readBoxes(const Fields& chapter)
{
    // The leading 0 fills the place of difficulty 0, so that easy lands at 1, nightmare at 2 and
    // purgatory at 3. The list is replaced as a whole.
    state_.boxes[chapter.get<unsigned>("chapter")].states = { 0, chapter.get<unsigned char>("easy"),
        chapter.get<unsigned char>("nightmare"), chapter.get<unsigned char>("purgatory") };
}

bool DuplicationHandler::OnSvrSynChapterPrize(unsigned code, Json::Value* answer)
{
    if (code == 0)
        readBoxes(Fields(answer));
    return true;
}

void DuplicationHandler::RequestGetChapterPrize(unsigned chapter, unsigned char difficulty)
{
    request(
        "dup.getChapterPrize", { { "userId", selfId() }, { "chapter", chapter }, { "diff", difficulty } });
}

bool DuplicationHandler::OnSvrGetChapterPrize(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    // Emptied first, so that nothing of the previous box is mixed into this one.
    state_.prize = {};
    fields.read("addCoin", state_.prize.coin).read("diff", state_.prize.difficulty);
    if (!readPrizes(answer, state_.prize))
        return false;
    auto& states = state_.boxes[fields.get<unsigned>("chapter")].states;
    // The difficulty comes from the answer, and a chapter without boxes so far has just been given
    // a new entry, so the index is tested before writing. Marking the box here makes
    // CanReceiveChapterPrize() right without another chapter request.
    if (state_.prize.difficulty < states.size())
        states[state_.prize.difficulty] = DuplicationChapterPrizeStatus::taken;
    notify(PrizeBoxOpened, state_.prize.difficulty);
    return true;
}

// Difficulties and their stories

bool DuplicationHandler::onSvrDupDiffOpenState(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    state_.difficulties.clear();
    for (const bool open : Base::valuesOf<bool>(Fields(answer).list("data")))
        state_.difficulties.push_back({ open });
    // The answer leaves out the last difficulty, which is always open: true, false becomes true,
    // false, true. This entry has to come last, since the position tells which difficulty is
    // meant.
    state_.difficulties.push_back({ true });
    notify(DifficultiesArrived);
    return true;
}

void DuplicationHandler::onRequestDupScriptInfo(int difficulty)
{
    // Set before sending, because the answer falls back on it when its stories do not reveal their
    // difficulty.
    state_.visit.difficulty = difficulty;
    query("dup.playInfo", { { "diff", difficulty } });
}

static DupScriptData storyOf(const Fields& fields)
{
    DupScriptData story;
    fields.read("id", story.id).read("needStar", story.needStar).read("status", story.status);
    fields.read("pass", story.pass).read("allStar", story.allStar).read("getStar", story.getStar);
    return story;
}

bool DuplicationHandler::onSvrDupScriptInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    state_.lastStories = Base::recordsOf(Fields(answer).list("plays"), storyOf);
    // Callers get the stories in the order of their ids, whatever the order of the answer.
    std::ranges::sort(state_.lastStories, {}, &DupScriptData::id);
    // The player may have chosen another difficulty since he asked.
    const auto row = PlayConfigDataBase::find(state_.lastStories.empty() ? 0 : state_.lastStories.front().id);
    // The difficulty is taken from the table row of the first story. An empty answer has no story
    // to look up, so it is filed under the visited difficulty.
    state_.stories[row ? row.difficulty() : state_.visit.difficulty] = state_.lastStories;
    notify(StoriesArrived);
    return true;
}

void DuplicationHandler::visitStory(const StoryVisit& visit)
{
    // Compared before the visit is overwritten. Only another story raises the flag, not another
    // difficulty alone, and returning to the old story does not lower it.
    state_.storyChanged |= visit.story != state_.visit.story;
    state_.visit = visit;
}

void DuplicationHandler::onSetOpenScriptIndex(unsigned char index)
{
    StoryVisit visit = state_.visit;
    // At the elite difficulty the stories are numbered after the others: index 2 becomes 22 there
    // and stays 2 elsewhere. The copy goes through visitStory(), so that a change is noticed.
    visit.story =
        static_cast<unsigned char>(visit.difficulty == eliteDifficulty ? index + eliteStories : index);
    visitStory(visit);
}

bool DuplicationHandler::onSvrOpenNewPlayFlag(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    state_.newStory = true;
    state_.stories.clear(); // it stands there as closed
    // Only a battle already loaded is opened here. For any other the state will come with its
    // chapter.
    const auto entry = state_.battles.find(Fields(answer).get<unsigned>("battle"));
    if (entry != state_.battles.end())
        entry->second.open = true;
    return true;
}

// Sweeps

void DuplicationHandler::onRequestDupWipeOutCheck(int battle, int type)
{
    query("dup.cleanOutCheck", { { "type", type }, { "battle", battle } });
}

bool DuplicationHandler::onSvrDupWipeOutCheck(unsigned, Json::Value* answer)
{
    Fields(answer).read("leftNum", state_.sweepCheck.leftNum).read("type", state_.sweepCheck.type);
    notify(SweepChecked);
    return true;
}

void DuplicationHandler::onRequestDupWipeOut(int battle, int type)
{
    request("dup.cleanOut", { { "type", type }, { "battle", battle } });
}

bool DuplicationHandler::onSvrDupWipeOut(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Set before SweepDone goes out, so that its listeners already find the fight marked as a
    // sweep.
    if (auto* fight = peer<IFightHandler>())
        fight->setFightType(SweepFight);
    const Fields fields(answer);
    fields.read("leftNum", state_.sweep.leftNum).read("type", state_.sweep.type);
    state_.sweepResults.clear();
    state_.sweepItemCounts.clear();
    for (const Json::Value& element : fields.list("list")) {
        DupResult result;
        const Fields items(element);
        items.read("addCoin", result.coin).read("addExp", result.exp);
        if (!readPrizes(&element, result))
            return false;
        state_.sweepResults.push_back(result);
        // One number for each result, adding up the three lists: 2 cards, 1 piece of equipment and
        // nothing else make 3. It is pushed together with the result to keep both lists at the
        // same index.
        state_.sweepItemCounts.push_back(
            items.list("card").size() + items.list("equip").size() + items.list("other").size());
    }
    notify(SweepDone);
    return true;
}

void DuplicationHandler::onDupSystemMsgTest()
{
    Json::Value sample;
    sample["leftNum"] = 2;
    sample["type"] = 1;
    sample["addCoin"] = 16;
    sample["addExp"] = 140;
    onSvrDupWipeOut(0, &sample);
    onSvrDupWipeOutCheck(0, &sample);
}

// Ways into the campaign

static QuickLinkDupInfo quickLinkOf(const Fields& fields)
{
    return { fields.get<unsigned>("id"), fields.get<unsigned>("mount"), fields.get<unsigned>("status") };
}

bool DuplicationHandler::onSvrQuickLinkValidate(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Replaced as a whole, so only the rows of the latest answer remain, not those of items asked
    // for earlier.
    state_.quickLinks = Base::recordsOf(Fields(answer).list("items"), quickLinkOf);
    notify(QuickLinksArrived);
    return true;
}

REGISTER_HANDLER(11, DuplicationHandler)

} // namespace DB
