#pragma once

#include "game/UIManager/KsControllBase.h"

#include <vector>

namespace UI {

// A number that rolls from one value to another on a label.
struct UpdateConfig {
    long long from = 0, to = 0;
    std::string format = "%d";
    engine::WeakPtr<KsControllBase> control = {};
    bool showsZero = false; // else the label hides when it ends at 0
};

// Rolls any number of labels at once; they pulse meanwhile. A screen keeps it as a member.
//
//     numbers_.addNumberConfig({ oldGold, newGold, "%d", getLabelById(Result::Gold) });
//     numbers_.startUpdate(1, { this, &Result::onRolled });
class NumberUpdateManager {
public:
    ~NumberUpdateManager();

    // In the place of what the label had to show.
    void addNumberConfig(const UpdateConfig& number);
    void removeNumberConfig(const KsControllBase* control);
    // False, and nothing rolls, without a duration.
    bool startUpdate(float seconds, engine::Callback<> ended = {});
    // Shows the last values at once and calls nobody. What has ended does not roll again.
    void stopUpdate();

private:
    void update(float seconds);

    std::vector<UpdateConfig> numbers_;
    engine::Callback<> ended_;
    engine::Timer rolling_;
    float duration_ = 0, passed_ = 0;
};

} // namespace UI
