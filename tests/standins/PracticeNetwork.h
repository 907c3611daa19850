#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "practice/Game.h"
#include "tests/standins/RecordedNetwork.h"

#include <deque>

// The practice server without a connection: its answers wait until they are delivered.
class PracticeNetwork : public RecordedNetwork {
public:
    // Answers that refused something, such as "card.lock 4".
    std::vector<std::string> refused;

    bool sendGameMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        return send(2, route, data);
    }
    bool sendLoginMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        return send(1, route, data);
    }

    // Until everything is answered, also what the answers made the game ask.
    void deliver()
    {
        while (!inbox_.empty()) {
            practice::Message message = std::move(inbox_.front());
            inbox_.pop_front();
            if (message.code != 0)
                refused.push_back(message.route + " " + std::to_string(message.code));
            DB::DBHandlerManager::getInstance()->onReceiveNetMsg(message.route, message.code, &message.data);
        }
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
    }

private:
    bool send(unsigned connection, const char* route, const Json::Value& data)
    {
        sent.push_back({ connection, route, data });
        for (practice::Message& message : game_.answer(session_, route, data))
            inbox_.push_back(std::move(message));
        return true;
    }

    practice::Game game_{ { PRACTICE_FILES, TABLE_FILES, "" }, 1 };
    practice::Session session_;
    std::deque<practice::Message> inbox_;
};
