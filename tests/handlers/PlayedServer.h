/*
 * Plays a practice game in the same process by route and JSON text, with no network between. A
 * test calls enter first, because ask, set and state all work on the session that it fills. The
 * messages of the latest ask or set replace those before them in heard.
 */
#pragma once

#include "practice/Clock.h"
#include "practice/Game.h"
#include "practice/JsonText.h"

#include <gtest/gtest.h>

// A player of the practice server, who asks by hand.
class PlayedServer : public testing::Test {
protected:
    PlayedServer()
    {
        game.onFault = [](const std::string& fault) { ADD_FAILURE() << fault; };
    }

    practice::Message ask(const std::string& route, const std::string& body = "")
    {
        const Json::Value data = practice::parseJson(body).value_or(Json::Value());
        heard = game.answer(session, route, data);
        // Messages under other routes can come along; they stay in heard, and the caller gets the
        // first one that bears the asked route.
        for (practice::Message& message : heard)
            if (message.route == route)
                return message;
        return {};
    }
    // A new one first gets a role.
    void enter(const std::string& account)
    {
        session = {};
        const Json::Value login =
            ask("varn.login", R"({"userName": ")" + account + R"(", "password": "practice", "option": 1})")
                .data;
        const std::string pass =
            R"("pubId": )" + login["pubId"].asString() + R"(, "token": ")" + login["token"].asString() + '"';
        Json::Value role = ask("varn.validateLogin", R"({"serverId": 1, )" + pass + '}').data;
        // A missing userId reads as 0 too, so a new role is made in that case as well.
        if (role["userId"].asUInt() == 0)
            role = ask("varn.createRole",
                R"({"cardId": 1000001, "userName": "新人", "gender": 1, "deviceId": "", "channelId": 0, )"
                    + pass + '}')
                       .data;
        ask("varn.enter", R"({"userId": )" + role["userId"].asString() + '}');
    }
    void set(const std::string& path, const Json::Value& value) { heard = game.set(session, path, value); }
    Json::Value& state(const std::string& path) { return (*session.player)[path]; }

    practice::HeldClock clock;
    practice::Game game{ practice::Folders(), 1 };
    practice::Session session;
    std::vector<practice::Message> heard; // with the last answer, or by what was set
};
