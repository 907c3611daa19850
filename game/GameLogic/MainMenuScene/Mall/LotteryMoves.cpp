/*
 * Moves everything on the lottery board: the running light, the prizes that fly to the row of won
 * things, the train mark, the rising numbers and the dealing of the cells. use has to be called
 * with a board before any of the movements, as they work on board_ and on the resting positions
 * kept in ring_. Prizes wait in flights_ and fly one after another. Motions started through move
 * are counted in moving_, and when the last one ends, rested_ is called.
 */
#include "game/GameLogic/MainMenuScene/Mall/LotteryMoves.h"

#include "game/GameLogic/motion/ClientSprite.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/Mall.h"

namespace UI {

// The cells form a closed ring with four equal sides; 12 cells would give 3 to a side.
constexpr int cells = std::size(Mall::Cell), side = cells / 4;
constexpr float wonScale = 0.375f;
constexpr AudioCommonType tagSound = 10, stepSound = 14, stopSound = 15, dealSound = 62, trainSound = 66;

static void play(AudioCommonType sound)
{
    AudioVarnInstance::shareInstance()->playCommonMusic(sound);
}

static void playOnce(engine::Node& place, const char* name, float seconds)
{
    constexpr int tag = 139;
    if (auto* effect = playClientSprite(place, name, {}, 1, tag))
        effect->run(engine::sequence({ engine::delay(seconds), engine::removeSelf() }));
}

LotteryMoves::LotteryMoves(MallPage& page)
    : page_(page)
{
    // Read once, before a flight shifts the icons, because later flights need the places of rest
    // and not where an icon happens to be.
    for (const ControlId id : Mall::Won)
        wonPlaces_.push_back(page.getControllById(id)->position());
}

void LotteryMoves::use(KsTableViewCell& board)
{
    // The same board again keeps its light where it is. Another board has its cells read anew and
    // starts with the light on cell 0.
    if (board_ == &board)
        return;
    board_ = &board;
    ring_.clear();
    for (const ControlId id : Mall::Cell)
        ring_.push_back(board.getControllById(id)->position());
    highlightPos_ = 0;
    board.getControllById(Mall::Light)->setPosition(ring_[highlightPos_]);
}

void LotteryMoves::move(engine::Node& node, std::vector<engine::RefPtr<engine::Action>> steps)
{
    ++moving_;
    const auto motion = engine::sequence(std::move(steps));
    node.run(motion);
    // The page waits, since a board goes when its list is built anew.
    page_.delayToCallFun(static_cast<float>(motion->duration()), { &page_, [this] {
                                                                      // The count falls to 0 only after every overlapping
                                                                      // motion has ended. The callback is taken out before
                                                                      // it is called, so it runs once and may set a new
                                                                      // one itself.
                                                                      if (--moving_ == 0)
                                                                          std::exchange(rested_, {})();
                                                                  } });
}

// --- The light --------------------------------------------------------------------------------------------

void LotteryMoves::turnTo(int cell, engine::Callback<> stopped)
{
    constexpr int fewest = 5;
    constexpr float fastSeconds = 2;
    // At least 6 steps are planned. With 12 cells, from 10 to 2 gives 2 - 10 + 12 = 4, too few, so
    // it becomes 16; from 2 to 10 gives 20.
    int steps = cell - highlightPos_ + cells;
    if (steps <= fewest)
        steps += cells;
    // The unit shares about one second among the steps, since each waits one unit longer than the
    // last. For 16 steps it is 2 / 272, about 0.0074 seconds, and the sixteenth step waits 15
    // units, about 0.11 seconds.
    turn_ = { .targetCell = cell,
        .spinSteps = steps,
        .fastSeconds = fastSeconds,
        .stepUnit = 2.f / static_cast<float>(steps * (steps + 1)),
        .stopped = std::move(stopped) };
    turning_.everyFrame({ &page_, [this](float seconds) { turn(seconds); } });
}

// Fast at first; then each step takes longer than the one before, until the light is where it has to be.
void LotteryMoves::turn(float seconds)
{
    turn_.fastSeconds -= seconds;
    // During the fast time the light moves one cell in each frame, so where it stands afterwards
    // depends on the frame rate.
    if (turn_.fastSeconds > 0)
        return moveLight();
    board_->enableCtrlById(Mall::Play, false); // there is nothing left to hurry
    // Both conditions are needed. The fast time has carried the light away from where the steps
    // were counted, so after the planned steps it goes on, less than one round, until it meets the
    // target.
    if (highlightPos_ == turn_.targetCell && turn_.stepCount >= turn_.spinSteps) {
        turning_.stop();
        play(stopSound);
        return turn_.stopped();
    }
    turn_.stepClock += seconds;
    if (turn_.stepClock < static_cast<float>(turn_.stepCount) * turn_.stepUnit)
        return;
    turn_.stepClock = 0;
    ++turn_.stepCount;
    moveLight();
}

void LotteryMoves::moveLight()
{
    // Wraps from the last cell to cell 0, so the position is always a valid index of ring_.
    highlightPos_ = (highlightPos_ + 1) % cells;
    board_->getControllById(Mall::Light)->setPosition(ring_[highlightPos_]);
    play(stepSound);
}

// --- Prizes -----------------------------------------------------------------------------------------------

void LotteryMoves::ShowCardFly(const DB::Thing& prize, int cell)
{
    constexpr float blinkSeconds = 1;
    board_->getControllById(Mall::Light)->run(engine::blink(blinkSeconds, 4));
    flights_.push_back({ prize, cell });
    // Only the first prize starts a flight here. Later ones wait in the queue, and the end of each
    // flight starts the next.
    if (flights_.size() == 1)
        onLotteryShowRecordCard();
}

// It takes the first place; what was won before makes room.
void LotteryMoves::onLotteryShowRecordCard()
{
    constexpr int turnsFrom[cells] = { 4, 4, 5, 5, 6, 6, 7, 7, 6, 6, 5, 5 }; // the longer the way, the more
    constexpr float turnSeconds = 0.16f, moveSeconds = 0.5f;
    const Flight& flight = flights_.front();
    // Cell 0 turns 4 times in 0.64 seconds, cell 6 turns 7 times in 1.12 seconds, so the spin has
    // the same speed on each way.
    const auto turns = static_cast<float>(turnsFrom[flight.cell]);
    const float seconds = turns * turnSeconds;
    KsControllBase& cell = *board_->getControllById(Mall::Cell[flight.cell]);
    won_.push_front(flight.prize);
    // The oldest prize drops out when there are more than places to show them.
    won_.resize(std::min(won_.size(), wonPlaces_.size()));
    showThings(page_, { .icon = Mall::Won }, { won_.begin(), won_.end() }, wonScale);
    // The icons already show the shifted list, so icon i holds what was in place i - 1. It is put
    // there and glides to its own place, which looks as if the old icon had moved.
    for (std::size_t i = 1; i < won_.size(); ++i) {
        KsControllBase& icon = *page_.getControllById(Mall::Won[i]);
        icon.setPosition(wonPlaces_[i - 1]);
        icon.run(engine::moveTo(moveSeconds, wonPlaces_[i]));
    }
    KsControllBase& icon = *page_.getControllById(Mall::Won[0]);
    // The cell's position belongs to the board and the icon to another parent, so it is converted
    // before the flight starts.
    icon.setPosition(board_->to(*icon.parent(), ring_[flight.cell]));
    playOnce(cell, "MallLotteryDropAni", seconds);
    move(icon,
        { engine::together(
              { engine::moveTo(seconds, wonPlaces_[0]), engine::rotateBy(seconds, 360 * turns) }),
            engine::call(&page_, [this] {
                flights_.pop_front();
                if (!flights_.empty())
                    onLotteryShowRecordCard();
            }) });
}

void LotteryMoves::clearWon()
{
    won_.clear();
    // The last step of a running flight takes the front entry off the queue, so that entry has to
    // stay until then.
    flights_.resize(std::min<std::size_t>(flights_.size(), 1)); // the one in the air ends by itself
    showThings(page_, { .icon = Mall::Won }, {});
}

void LotteryMoves::ride(const std::vector<int>& won, const std::vector<DB::Thing>& prizes)
{
    constexpr float pause = 0.5f, step = 0.5f, quarter = 90;
    if (won.empty())
        return;
    // The ride goes as far as the last cell in won, so the cells have to be listed in the order
    // the train meets them. With 12 cells, the light on 10 and won cells 11 and 2, last is 4 and
    // the train passes 10, 11, 0, 1 and 2.
    const int last = (won.back() - highlightPos_ + cells) % cells;
    std::vector<engine::RefPtr<engine::Action>> way = { engine::place(ring_[highlightPos_]), engine::show() };
    for (int i = 0; i <= last; ++i) {
        const int from = (highlightPos_ + i) % cells, to = (from + 1) % cells;
        way.insert(way.end(),
            { engine::delay(pause), engine::rotateTo(0, quarter * static_cast<float>(from / side)),
                engine::moveTo(step, ring_[to]), engine::call(&page_, [] { play(trainSound); }) });
        // prizes runs parallel to won and must be at least as long. The prize flies once the mark
        // has left its cell; a cell listed twice gives only its first prize.
        if (const auto cell = std::ranges::find(won, from); cell != won.end())
            way.push_back(engine::call(
                &page_, [this, prize = prizes[cell - won.begin()], from] { ShowCardFly(prize, from); }));
    }
    way.push_back(engine::hide());
    move(*board_->getControllById(Mall::TrainMark), std::move(way));
}

// --- The middle of the board ------------------------------------------------------------------------------

void LotteryMoves::rise(const std::vector<std::string>& numbers)
{
    constexpr float seconds = 0.6f;
    constexpr engine::Point way{ 0, 60 };
    std::vector<engine::RefPtr<engine::Action>> steps = { engine::show() };
    // Each number appears at double size, rises while it shrinks, and is then set back by the same
    // way, so that the next one starts from the same spot.
    for (const std::string& number : numbers)
        steps.insert(steps.end(),
            { engine::call(&page_, [this, number] { board_->setLabelString(Mall::Gained, number); }),
                engine::scaleTo(0, 2),
                engine::together({ engine::moveBy(seconds, way), engine::scaleTo(seconds, 1) }),
                engine::moveBy(0, engine::Point{} - way) });
    steps.push_back(engine::hide());
    move(*board_->getControllById(Mall::Gained), std::move(steps));
}

void LotteryMoves::rainGold()
{
    constexpr float seconds = 1;
    playOnce(*board_->getControllById(Mall::BigPicture), "GoldDropSprite", seconds);
}

void LotteryMoves::dropTag()
{
    constexpr float from = 6, seconds = 0.3f;
    KsControllBase& tag = *board_->getControllById(Mall::LotteryTag);
    // A hidden tag gets neither the movement nor the sound.
    if (!tag.visible())
        return;
    tag.setScale(from);
    tag.run(engine::exponentialIn(engine::scaleTo(seconds, 1)));
    play(tagSound);
}

void LotteryMoves::deal()
{
    constexpr float gather = 0.5f, pause = 0.1f, back = 0.15f;
    // Halfway between two opposite cells of the ring is the middle of the board.
    const engine::Point middle = (ring_[0] + ring_[cells / 2]) * 0.5f;
    play(dealSound);
    // All cells gather together but leave one by one, 0.1 seconds apart: cell 0 is home after 0.65
    // seconds, cell 11 after 1.75. They return to ring_, so its positions stay true.
    for (int cell = 0; cell < cells; ++cell)
        move(*board_->getControllById(Mall::Cell[cell]),
            { engine::backInOut(engine::moveTo(gather, middle)),
                engine::delay(static_cast<float>(cell) * pause),
                engine::backIn(engine::moveTo(back, ring_[cell])) });
}

} // namespace UI
