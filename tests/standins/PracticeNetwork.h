#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/MenuMemory.h"
#include "game/NetManager/LoginAccess.h"
#include "game/NetManager/NetEvents.h"
#include "practice/Clock.h"
#include "practice/Game.h"
#include "tests/standins/RecordedNetwork.h"

#include <json/reader.h>

#include <deque>
#include <limits>
#include <optional>

// The practice server without a connection: its answers wait until they are delivered.
class PracticeNetwork : public RecordedNetwork {
public:
    PracticeNetwork()
    {
        game.onFault = [this](const std::string& fault) { faults.push_back(fault); };
    }

    practice::HeldClock clock;
    practice::Game game{ practice::Folders(), 1 };
    practice::Session session;
    std::vector<std::string> refused; // answers that refused something, such as "card.lock 4"
    unsigned refusal = 0; // the next request gets this code, and nothing comes of it
    std::vector<std::string> faults; // what was wrong with requests, such as "card.lock: cardId is missing"
    std::function<void(practice::Message&)> spoil = [](practice::Message&) {}; // changes answers on their way
    using Work = std::function<void()>;
    std::function<void(const Work&)> serve = [](const Work& work) { work(); }; // the server works in here

    void sendGameMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        send({ 2, route, data }, false);
    }
    void sendLoginMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        send({ 1, route, data }, false);
    }
    void sendRepeatedMsg(const char* route, const Json::Value& data, bool) override
    {
        repeated.push_back(route);
        send({ 2, route, data }, true);
    }

    // What the game has asked, until the answer comes or is lost.
    struct Asked {
        std::size_t number; // its place in `sent`
        bool isRepeated; // when the line breaks before the answer
        bool isWaiting; // for the line
    };
    std::vector<Asked> unanswered;
    struct Payment {
        std::size_t request;
        std::int64_t price; // in gold, or in money
    };
    std::vector<Payment> payments;

    float delay = 0; // seconds until the next answers arrive
    void pass(float seconds)
    {
        clock.pass(seconds);
        now_ += seconds;
    }

    // What has arrived, until everything is answered, also what the answers made the game ask; or only some
    // messages. Returns how many there were.
    unsigned deliver(unsigned most = std::numeric_limits<unsigned>::max())
    {
        unsigned count = 0;
        for (; !inbox_.empty() && inbox_.front().arrival <= now_ && count < most; ++count) {
            auto [message, request, arrival] = std::move(inbox_.front());
            inbox_.pop_front();
            answered.reset();
            if (std::erase_if(unanswered,
                    [&](const Asked& each) {
                        return each.number == request && sent[request].route == message.route;
                    })
                > 0)
                answered = request;
            if (message.code != 0)
                refused.push_back(message.route + " " + std::to_string(message.code));
            spoil(message);
            DB::DBHandlerManager::getInstance()->onReceiveNetMsg(message.route, message.code, &message.data);
        }
        return count;
    }
    std::optional<std::size_t> answered; // the request, when the last message was its answer

    std::string breaksAfter; // a route whose answer is lost; "any" for the next request
    bool isDead = false; // nothing gets through any more, but the game has not noticed
    bool isBroken = false;
    bool isAccepted(unsigned) override { return !isBroken; }
    // The line breaks: what was on its way is lost.
    void breakLine()
    {
        inbox_.clear();
        std::erase_if(unanswered, [](const Asked& each) { return !each.isRepeated && !each.isWaiting; });
        isDead = false;
        isBroken = true;
        notifyMsg(NET::ConnectionBroken, nullptr, 2);
    }
    // It is back: the server tells what is true now, and what is repeated goes out again.
    void restoreLine()
    {
        auto* login = DB::handler<NET::LoginAccess>("login");
        Json::Value proof;
        proof["userId"] = login->playerId().value_or(0);
        proof["token"] = login->getToken();
        notifyMsg(NET::ConnectionUpAgain, nullptr, 2);
        NotificationManager::getInstance()->notifyObservers(); // before the server has accepted the player
        isBroken = false;
        sent.push_back({ 2, "varn.Reconnection", proof });
        answer(sent.size() - 1);
        std::vector<std::string> routes;
        for (const Asked& each : unanswered)
            routes.push_back(sent[each.number].route);
        DB::DBHandlerManager::getInstance()->awaitOnly(routes);
        for (Asked& each : unanswered) {
            if (!std::exchange(each.isWaiting, false))
                sent.push_back(Request(sent[each.number]));
            answer(each.number);
        }
    }

    // What the server sends on its own, at once.
    void push(const std::string& route)
    {
        for (practice::Message& message : game.push(session, route))
            inbox_.push_back({ std::move(message), 0, now_ });
        deliver();
    }

    // Brings the player into a state at once: set("abyss.floor", 9).
    void set(const std::string& path, const Json::Value& value)
    {
        for (practice::Message& message : game.set(session, path, value))
            inbox_.push_back({ std::move(message), 0, now_ });
        deliver();
    }

    // "captain" is at level 20, for "emperor" everything is open.
    void enter(const char* account)
    {
        auto* login = DB::handler<DB::ILoginHandler>();
        unanswered.clear();
        isBroken = false;
        delay = 0;
        login->RequestServerlist();
        deliver();
        login->RequestLoginLogin(account, "practice");
        deliver();
        login->RequestValidateLogin();
        deliver();
        DB::GameDataQueryManager::getInstance()->requestQueryGameData();
        deliver();
        // The gifts of the day would lie over the main menu.
        DB::handler<DB::MenuMemory>()->state.hasShownLoginAward = true;
    }

private:
    void send(const Request& request, bool isRepeated)
    {
        if (isBroken) // of each route the newest waits
            std::erase_if(
                unanswered, [&](const Asked& each) { return sent[each.number].route == request.route; });
        const std::size_t number = sent.size();
        sent.push_back(request);
        unanswered.push_back({ number, isRepeated, isBroken });
        if (isBroken || isDead)
            return;
        answer(number);
        if (breaksAfter == request.route || (breaksAfter == "any" && !isQuestion())) {
            breaksAfter.clear();
            breakLine();
        }
    }
    static bool isQuestion()
    {
        const auto& asked = DB::requests().askedInFrame();
        return !asked.empty() && asked.back().kind == DB::Request::Question;
    }
    void answer(std::size_t number)
    {
        const Request& request = sent[number];
        if (refusal != 0)
            return inbox_.push_back(
                { { request.route, {}, std::exchange(refusal, 0) }, number, now_ + delay });
        const practice::Player* payer = session.player;
        const auto [gold, money] = spent();
        std::vector<practice::Message> messages;
        serve([&] { messages = game.answer(session, request.route, sentOver(request.data)); });
        for (practice::Message& message : messages) {
            message.data = sentOver(message.data);
            inbox_.push_back({ std::move(message), number, now_ + delay });
        }
        const auto [goldNow, moneyNow] = spent();
        if (session.player != payer || !payer)
            return;
        if (const std::int64_t price = std::max(moneyNow - money, goldNow - gold); price > 0)
            payments.push_back({ number, price });
    }
    // Gold and money, in this week of the mall: the first request after it begins anew. What he has left tells no
    // price: the same answer may bring him some.
    std::pair<std::int64_t, std::int64_t> spent() const
    {
        if (!session.player || session.player->number("mall.endsAt") <= practice::now())
            return {};
        return { session.player->number("mall.spent"), session.player->number("mall.paid") };
    }
    // Numbers lose their C++ types on the way.
    static Json::Value sentOver(const Json::Value& data)
    {
        Json::Value arrived;
        Json::Reader().parse(Json::FastWriter().write(data), arrived);
        return arrived;
    }

    struct Answer {
        practice::Message message;
        std::size_t request; // that it belongs to
        double arrival;
    };
    std::deque<Answer> inbox_;
    double now_ = 0; // seconds
};
