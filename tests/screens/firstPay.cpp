/*
 * Opens five gift layers in turn above one CenterMenu, taps the Close control of each and expects
 * the layer to be gone without a request.
 */
#include "names/FirstPay.h"
#include "names/ActivityCheese.h"
#include "names/DailyFirstPay.h"
#include "names/HunderdDays.h"
#include "names/NewServerGift.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::IsEmpty;

TEST(FirstPay, TheCrossOfAGiftTakesNothing)
{
    const std::pair<const char*, UI::ControlId> gifts[] = {
        { "FirstPay", FirstPay::Close },
        { "DailyFirstPay", DailyFirstPay::Close },
        { "HunderdDays", HunderdDays::Close },
        { "NewServerGift", NewServerGift::Close },
        { "ActivityCheese", ActivityCheese::Close },
    };
    GameStage game;
    game.open("CenterMenu");
    for (const auto& [layer, cross] : gifts) {
        SCOPED_TRACE(layer);
        game.open(layer);
        // What opening the layer sent is dropped, so the check below counts only requests that
        // follow the tap.
        game.network.sent.clear();
        game.tap(layer, cross);
        game.rest();
        EXPECT_FALSE(game.layer(layer));
        EXPECT_THAT(game.network.sent, IsEmpty());
    }
}
