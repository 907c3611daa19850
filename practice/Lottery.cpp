/*
 * Runs two prize boards and a slot machine, both kept in the player's document. A board has twelve
 * cells, dealt when it is first listed. A draw takes its price, lights a cell and either gives the
 * prize there or follows the mark. Marks that are kept are counted for each board, and later draws
 * use them up. The slot machine rolls only when "gamble.readyAt" is set and has passed, and the
 * roll sets it back to 0.
 */
#include "practice/Clock.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"

#include <sodium.h>

namespace practice {

namespace {

// At 5 for a draw, 20 draws fill the 100 that bring a free one.
constexpr int boards = 2, cells = 12, fullExp = 100, expOfDraw = 5;
// The order counts: prizeFrom takes whatever is below Item for a card or a piece of equipment.
enum Kind { Card = 1, Equip, Item, Mark = 9 };
// followMark tells marks apart by ranges, so a new one must not slip into another's: 906 to 909
// lead to boards, 915 to 918 bring gold.
enum MarkId {
    Doubles = 901,
    FreeDraws,
    HalfPrice,
    Train,
    Surprise,
    FirstBoard,
    LastBoard = 909,
    SurePrize,
    HalfPriceCard,
    HalfPriceEquip,
    DoubleCard,
    DoubleEquip,
    Hundred,
    HundredThousand = 918
};

std::string pathOf(int board, const std::string& what)
{
    return "lottery." + std::to_string(board) + '.' + what;
}

std::string markPath(int board, int mark)
{
    return pathOf(board, "marks." + std::to_string(mark));
}

// Twelve of the prizes and marks that there are, in a new order.
void deal(Request& request, int board)
{
    const Json::Value& pool = request.world.lists["wheel"];
    Json::Value dealt(Json::arrayValue);
    // With 20 entries and a first of 18, the cells come from 18, 5, 12, 19 and so on. Twelve
    // different ones need a list of at least twelve whose size is no multiple of 7.
    const unsigned first = randombytes_uniform(pool.size());
    for (int i = 0; i < cells; ++i) {
        // A step without a common divisor meets no cell twice.
        Json::Value cell = pool[(first + static_cast<unsigned>(i) * 7) % pool.size()];
        cell["lotteryId"] = board;
        // Counted from 1, this is also the position of the cell behind it, which followMark uses
        // for the train.
        cell["index"] = i + 1;
        dealt.append(cell);
    }
    request.player[pathOf(board, "cells")] = dealt;
}

void tellMarks(Request& request)
{
    request.got["marks"] = Json::arrayValue;
    for (int board = 1; board <= boards; ++board)
        for (int mark = Doubles; mark <= HundredThousand; ++mark)
            if (const auto count = request.player.number(markPath(board, mark)); count > 0) {
                Json::Value entry;
                entry["lotteryId"] = board;
                entry["specialItemId"] = mark;
                entry["count"] = Json::Int64(count);
                request.got["marks"].append(entry);
            }
}

Code listBoards(Request& request)
{
    // Made beforehand, so that a list without entries still goes out as an array.
    for (const char* list : { "exps", "cells", "costs" })
        request.got[list] = Json::arrayValue;
    for (int board = 1; board <= boards; ++board) {
        if (request.player[pathOf(board, "cells")].empty())
            deal(request, board);
        for (const Json::Value& cell : request.player[pathOf(board, "cells")])
            request.got["cells"].append(cell);
        Json::Value entry;
        entry["lotteryId"] = board;
        entry["exp"] = Json::Int64(request.player.number(pathOf(board, "exp")));
        // These must agree with what dealAnew and draw take: board 2 costs 40 to deal anew and 100
        // to play.
        entry["refreshCost"] = 20 * board;
        entry["playCost"] = 50 * board;
        request.got["costs"].append(entry);
    }
    tellMarks(request);
    return Done;
}

Code dealAnew(Request& request)
{
    const int board = request.ask["lotteryId"].asInt();
    if (board < 1 || board > boards)
        return NoSuchThing;
    // A failed payment takes nothing, and the old cells stay.
    if (!request.player.pay(20 * board))
        return TooLittleGold;
    deal(request, board);
    request.got["cells"] = request.player[pathOf(board, "cells")];
    return Done;
}

void giveCell(Request& request, const Json::Value& cell, int times)
{
    give(request.world, request.player, thingOf(cell["type"], cell["itemId"], times));
}

// Uses up one of a mark; false when there is none.
bool use(Request& request, int board, int mark)
{
    // A mark that he never had reads as 0, and the check keeps a count from falling below that.
    if (request.player.number(markPath(board, mark)) <= 0)
        return false;
    request.player.add(markPath(board, mark), -1);
    return true;
}

// The next prize from a cell on, clockwise.
const Json::Value& prizeFrom(const Json::Value& ring, unsigned cell, bool isItemFine)
{
    // Goes round the ring once, so a start of 12 means the first cell again. If nothing fits, the
    // cell it began with is returned, whatever it holds.
    for (unsigned i = 0; i < cells; ++i)
        if (const int kind = ring[(cell + i) % cells]["type"].asInt();
            kind < Item || (isItemFine && kind == Item))
            return ring[(cell + i) % cells];
    return ring[cell % cells];
}

void followMark(Request& request, int board, int mark, unsigned cell)
{
    const Json::Value& ring = request.player[pathOf(board, "cells")];
    // Gold must be asked for first, since these marks would also pass the test for HalfPriceCard
    // below. Mark 917 takes the third entry, 10000.
    if (mark >= Hundred) {
        constexpr int gold[] = { 100, 1000, 10000, 100000 };
        request.player.add("info.gold", gold[mark - Hundred]);
    } else if (mark == Train) {
        const Json::Value first = prizeFrom(ring, cell + 1, false);
        giveCell(request, first, 1);
        // Goes on behind the first prize: if that had index 6, the search starts at position 6,
        // the seventh cell.
        giveCell(request, prizeFrom(ring, first["index"].asUInt(), false), 1);
    } else if (mark == Surprise || mark >= HalfPriceCard) {
        // Replaces the mark that draw had entered as won, so the client hears of the prize itself.
        request.got["won"] = prizeFrom(ring, cell + 1, true);
        giveCell(request, request.got["won"], 1);
    } else if (mark >= FirstBoard && mark <= LastBoard) {
        // Mark 906 gives a free draw on board 1 and 907 one on board 2; 908 and 909 are held down
        // to board 2 as well.
        request.player.add(markPath(std::min(mark - FirstBoard + 1, boards), FreeDraws), 1);
    } else {
        // What is left, 901 to 903 and 910, is kept for later draws on this board.
        request.player.add(markPath(board, mark), 1);
    }
}

// `set lottery.next 5` brings the light to the fifth cell.
Code draw(Request& request)
{
    const int board = request.ask["lotteryId"].asInt();
    const Json::Value ring = request.player[pathOf(board, "cells")];
    // A board that was never dealt has no cells, so unknown numbers end here, before a mark or
    // gold is taken.
    if (ring.empty())
        return NoSuchThing;
    // Uses one mark at most, the free draw before the half price. Board 2 costs 0, 50 or 100.
    const int price = use(request, board, FreeDraws) ? 0
        : use(request, board, HalfPrice)             ? 25 * board
                                                     : 50 * board;
    if (!request.player.pay(price))
        return TooLittleGold;
    const auto wanted = request.player.number("lottery.next");
    // Positions count from 0, so a wanted 5 becomes 4. Anything outside 1 to 12, also a missing
    // value, leaves it to chance.
    const unsigned cell =
        wanted >= 1 && wanted <= cells ? static_cast<unsigned>(wanted - 1) : randombytes_uniform(cells);
    // The lit cell stays in "cell", while "won" may still be replaced below.
    request.got["cell"] = request.got["won"] = ring[cell];
    request.got["doubles"] = 0;
    if (ring[cell]["type"].asInt() == Mark) {
        followMark(request, board, ring[cell]["itemId"].asInt(), cell);
    } else {
        // Asked for only when the light stops at a prize, so a cell with a mark uses up neither
        // this nor the sure prize.
        const int doubles = use(request, board, Doubles) ? 1 : 0;
        request.got["doubles"] = doubles;
        if (use(request, board, SurePrize))
            request.got["won"] = request.world.lists["surePrize"];
        // Without doubling this is max(1, 0), one piece; with it two, also of the sure prize.
        giveCell(request, request.got["won"], std::max(1, 2 * doubles));
    }
    score(request.player, "mall.lotteryRace", expOfDraw);
    request.player.add(pathOf(board, "exp"), expOfDraw);
    // A draw adds too little to fill the bar twice, so one check is enough. The free draw is for
    // the last board, whichever was played.
    if (request.player.number(pathOf(board, "exp")) >= fullExp) {
        request.player.add(pathOf(board, "exp"), -fullExp);
        request.player.add(markPath(boards, FreeDraws), 1);
    }
    tellMarks(request);
    return Done;
}

// --- The slot machine -------------------------------------------------------------------------------------

constexpr std::int64_t drawPrice = 100, draws = 8, secondsToWait = 10;
constexpr unsigned mostWinners = 20; // who are remembered, the latest last

Code showMachine(Request& request)
{
    const std::int64_t readyAt = request.player.number("gamble.readyAt");
    request.got["isBought"] = readyAt != 0;
    // Before it is bought the full wait is shown, afterwards what is left of it, down to 0.
    request.got["wait"] =
        Json::Int64(readyAt == 0 ? secondsToWait : std::max<std::int64_t>(0, readyAt - now()));
    return Done;
}

Code rollPrize(Request& request)
{
    Player& player = request.player;
    const std::int64_t readyAt = player.number("gamble.readyAt");
    if (readyAt == 0 || readyAt > now())
        return NotPossible;
    // Read before the count goes down: with 8 gambles left it looks for 0, with 1 left for 7.
    const Json::Value& factors =
        request.world.tables.find("LotteryData", draws - player.number("today.gambles"));
    const std::int64_t least = factors["minPrize"].asInt64(), most = factors["maxPrize"].asInt64();
    // Both ends can come up, hence the + 1: factors 1 and 3 give 100 to 300.
    const std::int64_t prize =
        drawPrice * least + randombytes_uniform(static_cast<unsigned>(drawPrice * (most - least) + 1));
    player["gamble.readyAt"] = 0;
    player.add("today.gambles", -1);
    player.add("info.gold", prize);
    Json::Value winner;
    winner["userRole"] = player["info.userRole"];
    winner["prize"] = Json::Int64(prize);
    winner["flagCountDown"] = false;
    Json::Value& winners = player["gamble.winners"];
    winners.append(winner);
    // The oldest is at the front. The loop also shortens a list that was longer by more than one.
    while (winners.size() > mostWinners)
        winners.removeIndex(0, nullptr);
    request.got["prize"] = Json::Int64(prize);
    return Done;
}

} // namespace

void addLottery(Actions& actions)
{
    actions["activity.gambling"] = showMachine;
    actions["activity.startGambling"] = rollPrize;
    actions["mall.userLotteryList"] = listBoards;
    actions["mall.refreshLottery"] = dealAnew;
    actions["mall.playLottery"] = draw;
}

} // namespace practice
