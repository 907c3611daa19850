#pragma once

namespace DB {

enum SystemMessage : int {
    ServerTimeSet = 7, // [server time]
    GameNoticesArrived = 8,
    CustomerServiceArrived = 9,
    ErrorText = 18, // [the server's text for a code]
    AnswerRefused = 30, // [route] [code]
    SystemMsgArrived = 3600,
    SystemMsgsLeft = 3601, // [how many]
    MarqueeMsgArrived = 3602,
    SpeakerMsgArrived = 3603,
    FeedbackSent = 4325,
    FeedbackRefused = 4326,
    DayOrNightChanged = 4328,
    SpeakerMsgAnswered = 4333, // [code]
    WarNewsArrived = 4374, // [team]
    DayBegan = 5014, // on the server, a moment ago
};

} // namespace DB
