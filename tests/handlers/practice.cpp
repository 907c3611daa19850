#include "tests/handlers/HandlerTest.h"
#include "tests/standins/PracticeNetwork.h"

#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"

namespace {

class Practice : public HandlerTest {
protected:
    PracticeNetwork server;
};

} // namespace

TEST_F(Practice, APlayerEntersWithAllThatHeHas)
{
    server.enter("emperor");
    EXPECT_EQ(server.refused, Texts());
    EXPECT_GT(get<DB::IPlayerInfoHandler>().getSelfGuid(), 0u);
    EXPECT_GT(get<DB::ICardInfoHandler>().getAllCardsCount(), 5u);
    EXPECT_NE(get<DB::ICardInfoHandler>().GetCaptainCard(), nullptr);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagEquipCount(), 0u);
    EXPECT_GT(get<DB::IBagEquipHandler>().getBagFightEquipCount(), 0u);
}
