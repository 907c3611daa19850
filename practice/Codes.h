#pragma once

namespace practice {

// The result of a request. For every code but Done the game shows text 15000 + code; at TooLittleGold it
// opens the recharge box.
enum Code : unsigned {
    Done = 0,
    BadRequest = 1, // a field is missing, unknown or of the wrong type
    NotInGame = 3,
    NoSuchThing = 4, // an id that the player does not have
    NotPossible = 5,
    NoneLeft = 6, // for today
    TooFewLeft = 7, // the same, for several at once
    HeroesRest = 8, // between two fights
    NameTaken = 13,
    AccountTaken = 56,
    WrongPassword = 59,
    TooLittleGold = 114,
    TooLittleStamina = 119,
    GuildFull = 120,
    BagLimit = 154, // it cannot grow
    BagFull = 155,
    PointClosed = 1004, // in the camp war, which has its own words for it
};

} // namespace practice
