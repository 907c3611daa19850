/*
 * Turns a strip of digits like a wheel: full rounds first, then a short run to the wanted digit,
 * then the callback. Each run starts from the rest position, because its moves are relative.
 */
#include "game/GameLogic/MainMenuScene/Activity/LotteryNumber.h"

#include "engine/actions/Action.h"

namespace UI {

engine::RefPtr<LotteryNumber> LotteryNumber::create(KsImageControll* strip, unsigned char place)
{
    auto wheel = engine::make<LotteryNumber>();
    if (!wheel->initWithImg(strip, place))
        return nullptr;
    wheel->resetImgPos();
    return wheel;
}

// Each second it turns once, from 9 down to 0.
void LotteryNumber::SetNumber(unsigned char digit, int seconds, engine::Callback<> stopped)
{
    constexpr float cellSeconds = 0.1f, rate = 0.5f;
    resetImgPos();
    const int cells = highest - digit;
    const engine::Point turn = placeOf(0) - placeOf(highest), rest = placeOf(digit) - placeOf(highest);
    // The second move takes no time and puts the strip back, so that the next round starts at 9
    // again.
    const auto round =
        engine::sequence({ engine::moveBy(1, turn), engine::moveBy(0, engine::Point{} - turn) });
    // For digit 4 the last run crosses 9 - 4 = 5 cells in 0.5 seconds.
    strip()->runCtrlAction(engine::sequence({ engine::easeOut(engine::repeat(round, seconds), rate),
        engine::moveBy(cellSeconds * static_cast<float>(cells), rest), engine::call(std::move(stopped)) }));
}

} // namespace UI
