#pragma once

#include "engine/lists/ScrollView.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/MenuMemory.h"
#include "game/UIManager/KsControllBase.h"
#include "names/tables/DuplicationBattleDataBase.h"

#include <vector>

namespace UI {

// The map of a chapter, in a view that scrolls, with its battles on it.
class ChapterMap {
public:
    // Lies in the page's viewport. The page hears when the map is touched, and what is tapped on it.
    void create(LayerBase& page);

    // False when there is no map of the chapter.
    bool GenerateChapterMap(unsigned chapter);
    void GenerateBattleCtrls();
    void ClearMapAndBattleIcon();
    void keepPlace() const; // for the next visit
    void scrollTo(engine::Point offset);

    unsigned chapter() const { return chapter_; }
    int stars() const;
    // A missing row for a wrong index.
    DuplicationBattleDataBase battle(int index) const;
    void refresh(unsigned battleId = 0); // or all

private:
    struct Battle {
        engine::RefPtr<KsControllBase> control;
        DuplicationBattleDataBase row;
    };

    bool isActivity() const { return campaign_->onGetOpenScriptDiff() > DB::lastNormalDifficulty; }
    const DB::DuplicationBattleGameData& stateOf(DuplicationBattleDataBase row) const;
    void fitView();
    void placeBattle(DuplicationBattleDataBase row);
    void UpdateBattleDataShow(int index);
    void fillStars(const Battle& battle) const;
    void fillAttempts(const Battle& battle) const;
    void fillPurchases(const Battle& battle) const;
    void mark(int index, const char* animation);
    void onSetScrollViewMovePos();

    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    DB::MenuMemory* const memory_ = DB::handler<DB::MenuMemory>();
    LayerBase* page_ = nullptr;
    engine::RefPtr<engine::ScrollView> view_;
    engine::RefPtr<engine::Node> map_;
    std::vector<Battle> battles_;
    unsigned chapter_ = 0;
    int current_ = -1; // the battle to fight next
};

} // namespace UI
