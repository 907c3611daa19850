#pragma once

#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"

#include <deque>

namespace UI {

// All that moves on the board of a lottery: the light that picks a cell, the train, prizes on their way to the
// row of what was won, and cells that are dealt anew.
class LotteryMoves {
public:
    explicit LotteryMoves(MallPage& page);

    // The board that they move on. The light begins at its first cell.
    void use(KsTableViewCell& board);

    // The light runs around, then slower and slower, until it stops at the cell.
    void turnTo(int cell, engine::Callback<> stopped);
    void hurry() { turn_.fastSeconds = 0; }
    void stopTurning() { turning_.stop(); }
    bool isTurning() const { return turning_.running(); }

    // Prizes fly one after the other from the cell of the light, or from another one.
    void ShowCardFly(const DB::Thing& prize) { ShowCardFly(prize, highlightPos_); }
    void ShowCardFly(const DB::Thing& prize, int cell);
    // From the light on, cell by cell. It wins the prizes of the cells that it leaves behind.
    void ride(const std::vector<int>& won, const std::vector<DB::Thing>& prizes);
    // Numbers rise from the middle of the board.
    void rise(const std::vector<std::string>& numbers);
    void rainGold();
    void dropTag();
    // The cells gather in the middle and go back to their places.
    void deal();

    // Called once, when all of this has come to rest.
    void then(engine::Callback<> rested) { rested_ = std::move(rested); }
    bool isMoving() const { return isTurning() || moving_ > 0; }
    void clearWon();

private:
    struct Turn {
        int targetCell = 0, spinSteps = 0, stepCount = 0;
        float fastSeconds = 0, stepUnit = 0, stepClock = 0;
        engine::Callback<> stopped;
    };
    struct Flight {
        DB::Thing prize;
        int cell;
    };

    void move(engine::Node& node, std::vector<engine::RefPtr<engine::Action>> steps);
    void turn(float seconds);
    void moveLight();
    void onLotteryShowRecordCard();

    MallPage& page_;
    engine::RefPtr<KsTableViewCell> board_;
    std::vector<engine::Point> ring_, wonPlaces_;
    int highlightPos_ = 0; // its cell
    int moving_ = 0;
    Turn turn_;
    std::deque<Flight> flights_;
    std::deque<DB::Thing> won_; // the last one first
    engine::Callback<> rested_;
    engine::Timer turning_;
};

} // namespace UI
