#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/LanguageSource.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/interface/SystemRecords.h"

#include <vector>

namespace DB {

// The server's clock, its messages to everybody, notices, customer service, feedback and gift codes, and what
// the shipped game database says of this build. Lists of messages are read from the front and popped.
class ISystemInfoHandler : public IDBHandler, public ServerClock, public LanguageSource {
public:
    static constexpr const char* handlerName = "sys";

    virtual void setServerTime(unsigned long long time) = 0;
    virtual void requestSynServerTime() = 0;

    // Scrolling notices.
    virtual unsigned short GetSystemMsgCount() const = 0;
    virtual const sysMsg* GetFirstSystemMsg() const = 0;
    virtual void popSystemMsg() = 0;
    virtual void clearSystemMsg() = 0;

    virtual unsigned short GetGMMsgCount() const = 0;
    virtual const std::string* GetFirstGMMsg() const = 0;
    virtual void popGMMsg() = 0;
    virtual void clearGMMsg() = 0;

    // The marquee keeps its last 50 shown messages.
    virtual unsigned short GetParadeMsgNewCount() const = 0;
    virtual unsigned short GetParadeMsgOldCount() const = 0;
    virtual const sysMsg* GetFirstParadeMsg() const = 0;
    virtual const sysMsg* getParadeMsgNewFront() const = 0;
    virtual void getParadeMsgOldAtIdx(sysMsg& message, int index) const = 0;
    virtual void moveNewToOld() = 0;
    virtual void clearParadeMsg() = 0;
    virtual unsigned short GetParadeMsgAllNewCount() const = 0;
    virtual const sysMsg* GetFirstParadeMsgAll() const = 0;
    virtual const sysMsg* getParadeMsgAllNewFront() const = 0;
    virtual void MoveNewToOldParadeMsgAll() = 0;
    virtual void clearParadeMsgAll() = 0;

    // Loudspeaker messages, and their copies for the chat.
    virtual unsigned short GetSpeakerMsgCount() const = 0;
    virtual const sysMsg* GetFirstSpeakerMsg() const = 0;
    virtual void popSpeakerMsg() = 0;
    virtual void clearSpeakerMsg() = 0;
    virtual unsigned short GetChatMsgCount() const = 0;
    virtual const sysMsg* GetFirstChatMsg() const = 0;
    virtual void popChatMsg() = 0;
    virtual void clearChatMsg() = 0;
    virtual void requestSendSpeakerMsg(const char* text) = 0;

    virtual void requestNewAdvertice() = 0;
    virtual bool adverticeIsNew() const = 0;
    // A copy; with `clear` the handler's own list is emptied.
    virtual std::vector<AdverticeData> getAdvertice(bool clear) = 0;

    virtual void requestAssistNumberList() = 0;
    virtual bool assistAddressIsget() const = 0;
    virtual Calladdres getAssistAddress() const = 0;
    virtual void requestSendBugFeedBack(const char* text) = 0;
    virtual void requestExChangeCdkey(const char* code) = 0;

    virtual std::string getClientVersion() = 0;
    virtual unsigned short getPlatformChannelId() = 0;

    virtual void SystemMsgTest() = 0; // a sample, as if the server had sent it
    // By the hour of this device's clock; 0 until it is looked at.
    enum DayOrNight { Day = 1, Night };
    virtual int onGetTimeDayAndNight() const = 0;
    virtual void checkDayAndNight() = 0;
    virtual bool isClickBigCard() const = 0;
    virtual void setClickBigCard(bool clicked) = 0;
};

} // namespace DB
