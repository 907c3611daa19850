#pragma once

#include "game/DBManager/common/CardInfo/IExp.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/KsProgressTimer.h"

#include <vector>

// What moves with an experience bar. Each label may be null.
struct ExpProgressConfig {
    engine::WeakPtr<UI::KsLabelControll> level = {};
    engine::WeakPtr<UI::KsLabelControll> levelExp = {}; // "120/300"
    engine::WeakPtr<UI::KsLabelControll> addedExp = {}; // "+80", what is still to come
    engine::Callback<> filled = {}; // the bar reached its end
    engine::Callback<> newLevel = {}; // after the pause that follows
    engine::Callback<> ended = {};
    float passSeconds = 1; // for the whole bar
    float pauseSeconds = 0;
    float shortestSeconds = 1.5f;
};

// Fills an experience bar level by level, up to a new experience. A screen keeps it as a member.
class ExpProgressManager {
public:
    ~ExpProgressManager();

    // A null bar changes nothing.
    void setExpProgressConfig(UI::KsProgressTimer* bar, const ExpProgressConfig& config);
    void setExp(const DB::IExp& exp); // at once
    // Both return how long it takes.
    float runNewExpAction(const DB::IExp& from, const DB::IExp& to);
    float runAddExpAction(const DB::IExp& from, unsigned added);
    // Shows the end at once and calls nobody.
    void stopExpAction();

private:
    float run();
    std::vector<int> levelSteps() const;
    void showLabels();
    void showExp();
    void follow();
    void rise(int levels);

    engine::WeakPtr<UI::KsProgressTimer> bar_;
    ExpProgressConfig config_;
    std::unique_ptr<DB::IExp> shown_, target_;
    engine::Timer following_;
};
