/*
 * Keeps a running copy of the server's time and the queues of messages that the server sends.
 * Answers set the clock and the frame time carries it on; time in the background is added on
 * return, while a long gap between frames makes it ask the server again. Changes of the clock run
 * through followDay, which announces a new day. Messages are sorted by type into queues that
 * callers read from the front and then pop, or they are shown at once. The class also sends
 * feedback, loudspeaker texts and reward codes, and reads version, language and channel from the
 * local database.
 */
#include "game/DBManager/interface/ISystemInfoHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/LostPrizes.h"
#include "game/DBManager/interface/AchievementMessages.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/DBManager/interface/MailMessages.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/base/Database.h"
#include "game/base/GameFiles.h"
#include "game/base/Random.h"
#include "game/base/Screens.h"
#include "game/base/TimeText.h"
#include "names/texts/Gift.h"

#include <chrono>
#include <ctime>
#include <deque>
#include <optional>

namespace DB {

static constexpr std::size_t keptMarqueeMsgs = 50;
static constexpr unsigned minLevelForWarNews = 33; // has to be passed
static constexpr unsigned customerServiceGame = 2;

// The pointer stays good while entries are added at the back, but not once the front one is popped
// or the queue is cleared.
template <class T> static const T* frontOf(const std::deque<T>& list)
{
    return list.empty() ? nullptr : &list.front();
}

template <class T> static void popFront(std::deque<T>& list)
{
    if (!list.empty())
        list.pop_front();
}

template <class T> static unsigned short countOf(const std::deque<T>& list)
{
    return static_cast<unsigned short>(list.size());
}

// Messages to show and those that were shown, the oldest of which are forgotten.
struct Marquee {
    std::deque<sysMsg> fresh, old;

    void moveNewToOld()
    {
        if (fresh.empty())
            return;
        old.push_back(std::move(fresh.front()));
        fresh.pop_front();
        // With 50 messages kept, the next one makes 51 and the oldest goes, so the list never
        // stays above 50.
        if (old.size() > keptMarqueeMsgs)
            old.pop_front();
    }
};

class SystemInfoHandler : public ISystemInfoHandler {
public:
    unsigned long long getServerTime() const override { return state_.serverTime; }
    void setServerTime(unsigned long long time) override;
    void requestSynServerTime() override { query("sys.synSysTime"); }
    // The comparison guards the unsigned subtraction: at server time 100, a time of 130 leaves 30
    // seconds and one of 90 leaves 0.
    unsigned long long getLeftSeconds(unsigned long long time) const override
    {
        return time > state_.serverTime ? time - state_.serverTime : 0;
    }

    unsigned short GetSystemMsgCount() const override { return countOf(state_.system); }
    const sysMsg* GetFirstSystemMsg() const override { return frontOf(state_.system); }
    void popSystemMsg() override { popFront(state_.system); }
    void clearSystemMsg() override { clearAndTell(state_.system); }

    unsigned short GetGMMsgCount() const override { return countOf(state_.gm); }
    const std::string* GetFirstGMMsg() const override { return frontOf(state_.gm); }
    void popGMMsg() override
    {
        popFront(state_.gm);
        notify(SystemMsgsLeft, state_.gm.size());
    }
    void clearGMMsg() override { clearAndTell(state_.gm); }

    unsigned short GetParadeMsgNewCount() const override { return countOf(state_.marquee.fresh); }
    unsigned short GetParadeMsgOldCount() const override { return countOf(state_.marquee.old); }
    const sysMsg* GetFirstParadeMsg() const override { return frontOf(state_.marquee.fresh); }
    const sysMsg* getParadeMsgNewFront() const override { return frontOf(state_.marquee.fresh); }
    // Index 0 is the oldest message kept. Outside the range the caller's message stays untouched,
    // so it needs a sensible value beforehand.
    void getParadeMsgOldAtIdx(sysMsg& message, int index) const override
    {
        if (index >= 0 && index < countOf(state_.marquee.old))
            message = state_.marquee.old[static_cast<std::size_t>(index)];
    }
    void moveNewToOld() override { state_.marquee.moveNewToOld(); }
    void clearParadeMsg() override { state_.marquee = {}; }
    unsigned short GetParadeMsgAllNewCount() const override { return countOf(state_.marqueeToAll.fresh); }
    const sysMsg* GetFirstParadeMsgAll() const override { return frontOf(state_.marqueeToAll.fresh); }
    const sysMsg* getParadeMsgAllNewFront() const override { return frontOf(state_.marqueeToAll.fresh); }
    void MoveNewToOldParadeMsgAll() override { state_.marqueeToAll.moveNewToOld(); }
    void clearParadeMsgAll() override { state_.marqueeToAll = {}; }

    unsigned short GetSpeakerMsgCount() const override { return countOf(state_.speaker); }
    const sysMsg* GetFirstSpeakerMsg() const override { return frontOf(state_.speaker); }
    void popSpeakerMsg() override { popFront(state_.speaker); }
    void clearSpeakerMsg() override { state_.speaker.clear(); }
    unsigned short GetChatMsgCount() const override { return countOf(state_.chat); }
    const sysMsg* GetFirstChatMsg() const override { return frontOf(state_.chat); }
    void popChatMsg() override { popFront(state_.chat); }
    void clearChatMsg() override { state_.chat.clear(); }
    void requestSendSpeakerMsg(const char* text) override;

    void requestNewAdvertice() override { query("sys.playerGameNotice"); }
    bool adverticeIsNew() const override { return false; }
    std::vector<AdverticeData> getAdvertice(bool clear) override;

    void requestAssistNumberList() override;
    bool assistAddressIsget() const override { return state_.serviceKnown; }
    Calladdres getAssistAddress() const override { return state_.service; }
    void requestSendBugFeedBack(const char* text) override;
    void requestExChangeCdkey(const char* code) override;

    std::string getClientVersion() override;
    unsigned short getPlatformChannelId() override;
    int getLanguageType() override;

    void SystemMsgTest() override;
    int onGetTimeDayAndNight() const override { return state_.dayOrNight; }
    void checkDayAndNight() override;
    bool isClickBigCard() const override { return state_.bigCardClicked; }
    void setClickBigCard(bool clicked) override { state_.bigCardClicked = clicked; }

private:
    void registerProtocalPair() override;
    void reset() override { state_ = {}; }
    void update(float seconds) override;
    void onGamePause() override { leftAt_ = std::chrono::system_clock::now(); }
    void onGameResume() override;
    void askAnew() override
    {
        tellOfLostPrize("user.keyRewardGet", Texts::GiftAnswerLost);
        if (state_.day != 0) // the server told the time, which stands still while the computer sleeps
            requestSynServerTime();
    }
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    bool onSvrReceiveSystemMsg(unsigned code, Json::Value* answer);
    bool onSvrReceiveAdverticeMsg(unsigned code, Json::Value* answer);
    bool onSvrReceiveAssistNumMsg(unsigned code, Json::Value* answer);
    bool onSvrReceiveNewAdverticeFlagMsg(unsigned, Json::Value*) { return true; }
    bool onSvrSynSystemTime(unsigned code, Json::Value* answer);
    bool onSvrBugFeedBackOver(unsigned code, Json::Value* answer);
    bool onReceiveSpeakerMsg(unsigned code, Json::Value* answer);
    bool onSvrSubscriptProtocol(unsigned code, Json::Value* answer);
    void showWarNews(const sysMsg& message, unsigned char team, unsigned sound);
    void followDay();
    void noticeSleep();

    template <class T> void clearAndTell(std::deque<T>& list)
    {
        list.clear();
        notify(SystemMsgsLeft, 0);
    }

    // All that reset() drops at once. What has to outlive it, such as the moment of pausing,
    // stands outside.
    struct State {
        unsigned long long serverTime = 0;
        float uncounted = 0; // seconds that are not yet part of the server's time
        // The highest day number reached; 0 is taken to mean that the server has not told the time
        // yet.
        long long day = 0;
        std::deque<sysMsg> system, speaker, chat;
        std::deque<std::string> gm;
        Marquee marquee, marqueeToAll;
        std::vector<AdverticeData> notices;
        bool serviceKnown = false;
        Calladdres service;
        bool bigCardClicked = false;
        int dayOrNight = 0;
    };
    State state_;
    // Holds a value only between pause and resume, so a resume without a pause adds no time.
    std::optional<std::chrono::system_clock::time_point> leftAt_; // for the background
    // Starts at the epoch, so the first frame sees a huge gap. The test of the day in
    // noticeSleep() keeps that from sending a request before the time is known.
    std::chrono::system_clock::time_point frameAt_; // the last one
    // After midnight: not all players of a server shall ask it in the same second.
    const int dayBeginsAfter_ = Base::randNumBetween(1, 31);
};

void SystemInfoHandler::registerProtocalPair()
{
    on("sys.sysNotice", &SystemInfoHandler::onSvrReceiveSystemMsg);
    // This name and the next lead to the same method, so either answer replaces the whole list of
    // notices.
    on("sys.sysAdvertice", &SystemInfoHandler::onSvrReceiveAdverticeMsg);
    on("sys.playerGameNotice", &SystemInfoHandler::onSvrReceiveAdverticeMsg);
    on("sys.playerCustomerService", &SystemInfoHandler::onSvrReceiveAssistNumMsg);
    on("sys.playerGameNoticeBool", &SystemInfoHandler::onSvrReceiveNewAdverticeFlagMsg);
    on("sys.synSysTime", &SystemInfoHandler::onSvrSynSystemTime);
    on("sys.playerBagFeedback", &SystemInfoHandler::onSvrBugFeedBackOver);
    on("chat.sendLaBaMsg", &SystemInfoHandler::onReceiveSpeakerMsg);
    on("common.count", &SystemInfoHandler::onSvrSubscriptProtocol);
    onSuccess("user.keyRewardGet", 0);
}

void SystemInfoHandler::setServerTime(unsigned long long time)
{
    // The new time counts from now, so a fraction left from before must not be added on top of it.
    state_.uncounted = 0;
    state_.serverTime = time;
    // Sent before followDay(), so listeners learn the new time ahead of a DayBegan that it may
    // cause.
    notify(ServerTimeSet, static_cast<unsigned>(time));
    followDay();
}

// Frames don't count the time in which the computer sleeps.
void SystemInfoHandler::noticeSleep()
{
    using namespace std::chrono_literals;
    // Reads the wall clock, as the frame seconds miss the sleep. After this line frameAt_ holds
    // the present and last the frame before.
    const auto last = std::exchange(frameAt_, std::chrono::system_clock::now());
    if (frameAt_ - last > 1min && state_.day != 0) // the server told the time
        requestSynServerTime();
}

void SystemInfoHandler::update(float seconds)
{
    noticeSleep();
    state_.uncounted += seconds;
    // Only whole seconds move on to the server's time: 0.9 plus a frame of 0.3 makes 1.2, of which
    // 1 is added and 0.2 stays. Exactly 1 still waits for the next frame.
    if (state_.uncounted <= 1)
        return;
    const auto whole = static_cast<unsigned>(state_.uncounted);
    state_.serverTime += whole;
    state_.uncounted -= static_cast<float>(whole);
    followDay();
}

void SystemInfoHandler::followDay()
{
    // Signed, since a small server time minus the delay would wrap around as unsigned. With a
    // delay of 20, ten seconds past midnight still count as the day before.
    const long long day = Base::dayOf(static_cast<long long>(state_.serverTime) - dayBeginsAfter_);
    // The maximum keeps the day from falling, so a clock set back across midnight and forward
    // again announces no day twice. It is stored before the checks below, so a day skipped there
    // is not announced later.
    const long long before = std::exchange(state_.day, std::max(day, state_.day));
    // On a broken line everything is asked anew when it is back.
    if (before == 0 || day <= before || requests().hasLost())
        return;
    const Cause itself(0); // also when an answer tells the time
    notify(DayBegan);
}

// No frame counts the time in the background.
void SystemInfoHandler::onGameResume()
{
    // Otherwise the next update would take a long absence for a sleep and ask the server as well.
    frameAt_ = std::chrono::system_clock::now();
    const auto left = std::exchange(leftAt_, std::nullopt);
    if (!left || state_.serverTime == 0)
        return;
    // Rounded down, so 90.7 seconds away add 90. If the device's clock was set back by more than
    // the absence, the count is negative and the time stays as it is.
    const auto away = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now() - *left);
    if (away.count() > 0)
        setServerTime(state_.serverTime + static_cast<unsigned long long>(away.count()));
}

void SystemInfoHandler::checkDayAndNight()
{
    // Goes by the local hour of the device and not by the server's time. Odd hours are Day and
    // even ones Night, so 13:59 gives Day and 14:00 gives Night. Listeners hear of it only when
    // the value differs from the last one.
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    const int found = local.tm_hour % 2 != 0 ? Day : Night;
    if (std::exchange(state_.dayOrNight, found) != found)
        notify(DayOrNightChanged);
}

bool SystemInfoHandler::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // Asked on entering, since neither the sleep check nor the new day works before the time is
    // known.
    if (msg->id == GameEntered)
        requestSynServerTime();
    return false;
}

bool SystemInfoHandler::onSvrSynSystemTime(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    if (const Fields fields(answer); fields.has("nowTime"))
        setServerTime(fields.get<unsigned>("nowTime"));
    return true;
}

bool SystemInfoHandler::onSvrReceiveSystemMsg(unsigned, Json::Value* answer)
{
    // The numbers are those of the "type" field and count up from Notice, so Loudspeaker is 4 and
    // WarEnd 6. A kind put in between would shift the later ones.
    enum Kind : unsigned char { Notice = 1, MarqueeLine, MarqueeNow, Loudspeaker, WarStart, WarEnd };
    static constexpr unsigned warStartSound = 98;
    static constexpr unsigned warEndSound = 100;

    const Fields fields(answer);
    if (!fields.has("context"))
        return true;
    const sysMsg message{ fields.get<std::string>("context"), fields.get<std::uint8_t>("color") };
    const auto team = fields.get<unsigned char>("team");

    switch (fields.get<unsigned char>("type")) {
    case Notice:
        state_.system.push_back(message);
        notify(SystemMsgArrived);
        break;
    // Waits in the queue until a caller moves it to the old ones, while MarqueeNow goes straight
    // to the screen and is not kept.
    case MarqueeLine:
        state_.marquee.fresh.push_back(message);
        notify(MarqueeMsgArrived);
        break;
    case MarqueeNow:
        UI::screens().showParadeMessageText(message.text);
        break;
    // Stored twice, since the two queues are popped separately: taking it from one leaves it in
    // the other.
    case Loudspeaker:
        state_.chat.push_back(message);
        state_.speaker.push_back(message);
        notify(SpeakerMsgArrived);
        break;
    case WarStart:
        showWarNews(message, team, warStartSound);
        break;
    case WarEnd:
        showWarNews(message, team, warEndSound);
        break;
    }
    return true;
}

void SystemInfoHandler::SystemMsgTest()
{
    // Type 1 is Notice, so the sample goes the same way as a real answer into the system queue.
    Json::Value sample;
    sample["context"] = "系统消息";
    sample["type"] = 1;
    onSvrReceiveSystemMsg(0, &sample);
}

void SystemInfoHandler::showWarNews(const sysMsg& message, unsigned char team, unsigned sound)
{
    auto* player = peer<IPlayerInfoHandler>();
    // Level 33 still gets nothing and 34 is the first that does. Up to 33 the text, the
    // notification and the sound are all left out.
    if (!player || player->GetPlayerInfo()->getLevel() <= minLevelForWarNews)
        return;
    UI::screens().showParadeMessageText(message.text);
    notify(WarNewsArrived, team);
    UI::screens().playCommonMusic(sound);
}

static AdverticeData noticeOf(const Fields& fields)
{
    AdverticeData notice;
    fields.read("id", notice.id).read("type", notice.type).read("format", notice.format);
    fields.read("title", notice.title).read("content", notice.content);
    fields.read("start_date", notice.startDate).read("end_date", notice.endDate);
    fields.read("titlecolor", notice.titleColor).read("color", notice.color);
    fields.read("titlefontsize", notice.titleFontSize).read("fontsize", notice.fontSize);
    return notice;
}

bool SystemInfoHandler::onSvrReceiveAdverticeMsg(unsigned, Json::Value* answer)
{
    // A null answer keeps the notices that are there; another one replaces them all, also when its
    // list is empty.
    if (!answer)
        return true;
    state_.notices = Base::recordsOf(Fields(answer).list("noticeList"), noticeOf);
    notify(GameNoticesArrived);
    return true;
}

std::vector<AdverticeData> SystemInfoHandler::getAdvertice(bool clear)
{
    // With clear the list moves out to the caller, and the next call gets nothing until new
    // notices arrive. Otherwise the caller gets a copy.
    return clear ? std::exchange(state_.notices, {}) : state_.notices;
}

void SystemInfoHandler::requestAssistNumberList()
{
    query("sys.playerCustomerService", { { "varnGame", customerServiceGame } });
}

bool SystemInfoHandler::onSvrReceiveAssistNumMsg(unsigned code, Json::Value* answer)
{
    if (!answer)
        return true;
    if (code != 0)
        return false;
    const Fields contacts = Fields(answer).object("CustomerService");
    contacts.read("service_qq", state_.service.qq).read("service_phone", state_.service.phone);
    contacts.read("service_mail", state_.service.mail).read("qq_troop", state_.service.troop);
    // Set only after a successful answer and kept until reset(), so callers can test
    // assistAddressIsget() before they read the address.
    state_.serviceKnown = true;
    notify(CustomerServiceArrived);
    return true;
}

void SystemInfoHandler::requestSendBugFeedBack(const char* text)
{
    // Null and empty texts are not sent at all, whereas requestSendSpeakerMsg and
    // requestExChangeCdkey send null as an empty text.
    if (!text || !*text)
        return;
    request("sys.playerBagFeedback", { { "content", text } });
}

bool SystemInfoHandler::onSvrBugFeedBackOver(unsigned code, Json::Value*)
{
    // Code 0 means sent and 1 refused, and both notify. From 2 on the method returns false and
    // sends no notification.
    constexpr unsigned tooOften = 1;
    if (code > tooOften)
        return false;
    notify(code == tooOften ? FeedbackRefused : FeedbackSent);
    return true;
}

void SystemInfoHandler::requestSendSpeakerMsg(const char* text)
{
    request("chat.sendLaBaMsg", { { "content", text ? text : "" } });
}

bool SystemInfoHandler::onReceiveSpeakerMsg(unsigned code, Json::Value*)
{
    // An error or a missing player handler leads to a count of 0, which skips the update. The same
    // test keeps the unsigned count from wrapping: 3 becomes 2, and 0 stays 0.
    auto* player = code == 0 ? peer<IPlayerInfoHandler>() : nullptr;
    if (const unsigned left = player ? player->GetPlayerInfo()->getLabaCount() : 0)
        player->GetPlayerInfo()->setLabaCount(left - 1);
    // Comes after the count is lowered, so listeners already read the new one. Errors are passed
    // on too, with their code.
    notify(SpeakerMsgAnswered, code);
    return true;
}

void SystemInfoHandler::requestExChangeCdkey(const char* code)
{
    request("user.keyRewardGet", { { "cdkey", code ? code : "" } });
}

// The server counts what waits for the player in several features.
bool SystemInfoHandler::onSvrSubscriptProtocol(unsigned, Json::Value* answer)
{
    // Matches the "type" field, counting up from 1, so Mails is 4. Each kind reads its value from
    // a field of its own, except Challenges, whose listeners learn only that something changed. An
    // unknown type returns false.
    enum Counter { Achievements = 1, Mall, Challenges, Mails };

    if (!answer)
        return true;
    const Fields fields(answer);
    switch (fields.get<int>("type")) {
    case Achievements:
        notify(AchievementCountChanged, fields.get<unsigned short>("achievCount"));
        return true;
    case Mall:
        notify(MallBadge, fields.get<bool>("show"));
        return true;
    case Challenges:
        notify(ChallengesLeftChanged);
        return true;
    case Mails:
        notify(UnreadMailCount, fields.get<unsigned short>("unReadN"));
        return true;
    default:
        return false;
    }
}

std::string SystemInfoHandler::getClientVersion()
{
    const Base::Database database(Base::getGameSqliteDBReadPath());
    Base::Query query(database, "select * from clientversion");
    // The version is the first column and the language the second, so the order of columns in the
    // table matters here. A missing row and an empty text both give the fixed version below.
    const std::string version = query.next() ? query.text(0) : std::string();
    return version.empty() ? "1.0.1" : version;
}

int SystemInfoHandler::getLanguageType()
{
    const Base::Database database(Base::getGameSqliteDBReadPath());
    Base::Query query(database, "select * from clientversion");
    return query.next() ? static_cast<int>(query.number(1)) : 0;
}

unsigned short SystemInfoHandler::getPlatformChannelId()
{
    const Base::Database database(Base::getGameSqliteDBReadPath());
    Base::Query query(database, "select * from platformchannel");
    // Gives 0 without a row. The request to create a role sends this value on, and uses 1 only
    // when this handler itself is missing.
    return query.next() ? static_cast<unsigned short>(query.number(0)) : 0;
}

REGISTER_HANDLER(1, SystemInfoHandler)

} // namespace DB
