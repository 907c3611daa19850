#pragma once

namespace NET {

// The servers, by the index of their connection.
enum Connection : unsigned { LoginConnection = 1, GameConnection = 2 };

// Bus messages about the connections; the first object is the index of the connection.
enum NetEvent {
    GameLeft = 2999, // without an object: the player is taken back to the login
    ConnectionUp = 3000,
    ConnectionUpAgain = 3001,
    ConnectingTimedOut = 3002,
    ConnectingFailed = 3003,
    ConnectionBroken = 3004,
    ConnectingNotStarted = 3005,
    RequestTimedOut = 3006,
    NoLoginServerAnswers = 3007, // says the login, without an object
};

// Whether an answer that was on its way will not come any more.
constexpr bool isBreak(int message)
{
    return message >= ConnectingTimedOut && message <= RequestTimedOut;
}

} // namespace NET
