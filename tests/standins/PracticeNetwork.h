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

    void sendGameMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        send(2, route, data);
    }
    void sendLoginMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        send(1, route, data);
    }

    void sendRepeatedMsg(const char* route, const Json::Value& data, bool showSpinner) override
    {
        unanswered_.push_back({ 2, route, data });
        RecordedNetwork::sendRepeatedMsg(route, data, showSpinner);
    }

    // Until everything is answered, also what the answers made the game ask; or only some messages.
    void deliver(unsigned most = std::numeric_limits<unsigned>::max())
    {
        while (!inbox_.empty() && most-- > 0) {
            practice::Message message = std::move(inbox_.front());
            inbox_.pop_front();
            std::erase_if(unanswered_, [&](const Request& each) { return each.route == message.route; });
            if (message.code != 0)
                refused.push_back(message.route + " " + std::to_string(message.code));
            spoil(message);
            DB::DBHandlerManager::getInstance()->onReceiveNetMsg(message.route, message.code, &message.data);
        }
    }

    std::string breaksAfter; // a route whose answer is lost; "any" for the next request that is no question
    bool isBroken = false;
    // The line breaks: what was on its way is lost.
    void breakLine()
    {
        inbox_.clear();
        isBroken = true;
        notifyMsg(NET::ConnectionBroken, nullptr, 2);
    }
    // It is back: the server tells what is true now, and what is repeated goes out again.
    void restoreLine()
    {
        isBroken = false;
        auto* login = DB::handler<NET::LoginAccess>("login");
        Json::Value proof;
        proof["userId"] = login->playerId().value_or(0);
        proof["token"] = login->getToken();
        sendGameMsg("varn.Reconnection", proof, false, {});
        notifyMsg(NET::ConnectionUpAgain, nullptr, 2);
        NotificationManager::getInstance()->notifyObservers(); // before the server has accepted the player
        std::vector<std::string> routes;
        std::ranges::transform(unanswered_, std::back_inserter(routes), &Request::route);
        DB::DBHandlerManager::getInstance()->awaitOnly(routes);
        for (const Request& repeated : std::vector(unanswered_))
            sendGameMsg(repeated.route.c_str(), repeated.data, false, {});
    }

    // What the server sends on its own, at once.
    void push(const std::string& route)
    {
        for (practice::Message& message : game.push(session, route))
            inbox_.push_back(std::move(message));
        deliver();
    }

    // Brings the player into a state at once: set("abyss.floor", 9).
    void set(const std::string& path, const Json::Value& value)
    {
        for (practice::Message& message : game.set(session, path, value))
            inbox_.push_back(std::move(message));
        deliver();
    }

    // "captain" is at level 20, for "emperor" everything is open.
    void enter(const char* account)
    {
        auto* login = DB::handler<DB::ILoginHandler>();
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
    void send(unsigned connection, const char* route, const Json::Value& data)
    {
        sent.push_back({ connection, route, data });
        if (refusal != 0)
            return inbox_.push_back({ route, {}, std::exchange(refusal, 0) });
        for (practice::Message& message : game.answer(session, route, sentOver(data))) {
            message.data = sentOver(message.data);
            inbox_.push_back(std::move(message));
        }
        if (breaksAfter == route || (breaksAfter == "any" && !isQuestion())) {
            breaksAfter.clear();
            breakLine();
        }
    }
    static bool isQuestion()
    {
        const auto& asked = DB::requests().askedInFrame();
        return !asked.empty() && asked.back().kind == DB::Request::Question;
    }
    // Numbers lose their C++ types on the way.
    static Json::Value sentOver(const Json::Value& data)
    {
        Json::Value arrived;
        Json::Reader().parse(Json::FastWriter().write(data), arrived);
        return arrived;
    }

    std::deque<practice::Message> inbox_;
    std::vector<Request> unanswered_; // of those that are repeated
};
