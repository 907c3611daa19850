#pragma once

#include "engine/base/Log.h"
#include "game/DBManager/common/RequestBook.h"
#include "game/base/Fields.h"
#include "game/base/NotificationManager.h"

#include <algorithm>
#include <functional>
#include <initializer_list>

namespace DB {

class DBHandlerManager;
class IDBHandler;

// The result code of an answer and its data; returns whether the answer was taken. What is not taken, the
// manager reports to the player with the server's text for the code.
using ProtocalReceiver = std::function<bool(IDBHandler*, unsigned code, Json::Value* data)>;

using Base::Fields;

// Base of every feature handler: it owns the client's copy of one feature's state, sends the requests,
// receives the answers and tells the screens by bus messages. Its interface, its records and the names of its
// messages lie in game/DBManager/interface, the class itself in one file of game/DBManager/dbHandlers. What a
// fight or an action won is read by Prizes.h, the fights of a feature go through FightRoad.h, and LostPrizes.h
// tells of what was won when the line broke. It needs no more than this:
//
//     void MailHandler::registerProtocalPair()
//     {
//         on("mail.read", &MailHandler::onSvrReadMail);
//         onSuccess("mail.clear", MailsCleared); // an answer that only says that it worked
//     }
//
//     void MailHandler::requestReadMail(unsigned mailId)
//     {
//         request("mail.read", {{"mailId", mailId}});
//     }
//
//     bool MailHandler::onSvrReadMail(unsigned code, Json::Value* answer)
//     {
//         if (code != 0)
//             return false;
//         Fields(answer).read("mailId", readMailId_);
//         notify(MailRead, readMailId_);
//         return true;
//     }
//
//     void MailHandler::reset() // at the start and when the player leaves: nothing of an account stays
//     {
//         readMailId_ = 0;
//     }
//
//     mails_ = Base::recordsOf(Fields(answer).list("data"), mailOf); // a list of records
//
//     REGISTER_HANDLER(14, MailHandler) // at the end of the .cpp, with its place in the order of making
//
// A new request takes an operation in the interface that calls request() or query(), its route in
// registerProtocalPair(), and a message by which the screens hear of the answer. Messages stand beside the
// interface, in MailMessages.h: the poster travels as data, and what stands there in brackets comes as the first
// and the second object. New ones are numbered from 5000 on; below that, gaps may be taken. A test finds numbers
// that stand twice. practice/README.md tells how the practice server learns to answer.
//
// What pages leave for each other lies in the handlers, too, by two rules (CardInfoHandler has many of them):
//
//     // Whoever opens a page hands over all that it reads: one plain record, in one call. What he doesn't name
//     // has its default, so nothing of an earlier opener is left. Other setters are thin functions over it.
//     void DuplicationHandler::visitStory(const StoryVisit& visit)
//     {
//         state_.visit = visit;
//     }
//
//     // What was chosen on a page ends with it, unless the next one chooses for it or leads back to it.
//     void CardInfoHandler::onPageOpens(int page)
//     {
//         keepOn({ UI::PageCardStrength, UI::PageCardStrengthenMenu }, page, upgrade_);
//     }
//
// Things and players look alike in every feature: their records are in Thing.h and in
// Player/OtherPlayerInfoBase.h.
class IDBHandler : public engine::Object, public ObserverProtocol {
public:
    // Stores both, files the routes, then runs onInit.
    void initHandler(const char* name, DBHandlerManager* manager);
    const std::string& name() const { return name_; }
    // Another handler by its name, or null.
    IDBHandler* getDBHandler(const char* name) const;

    virtual void update(float) { } // every frame
    virtual void registerProtocalPair() { }
    virtual void onInit() { reset(); } // of the other handlers, those made before this one are there
    virtual void onUnInit() { }
    virtual void onEnterGame(bool) { }
    virtual void onExitGame() { reset(); }
    bool onReceiveNotifyMsg(NotificationMsg*) override { return false; }
    virtual void onPageOpens(int /*page*/) { } // before anything of it is made
    virtual void onGamePause() { }
    virtual void onGameResume() { }
    // The line to the game is back, where what the server tells only once may be lost, or a new day has begun
    // there: what may have changed without a word is asked for.
    virtual void askAnew() { }

protected:
    virtual void reset() { } // drops the player's data
    // A choice lives on these pages alone.
    template <class Choice> static void keepOn(std::initializer_list<int> pages, int opening, Choice& choice)
    {
        if (std::ranges::find(pages, opening) == pages.end())
            choice = {};
    }

    struct Key {
        const char* name;
        Json::Value value;
    };

    template <class Handler>
    void on(const char* route, bool (Handler::*member)(unsigned code, Json::Value* data))
    {
        fileRoute(route, [member](IDBHandler* self, unsigned code, Json::Value* data) {
            return (static_cast<Handler*>(self)->*member)(code, data);
        });
    }
    // Posts one message for a code of 0 and the other, if there is one, for a refusal, which the manager
    // reports.
    void onSuccess(const char* route, int done, int refused = 0);

    // To the game server. Without keys the body is null. While the line is down the request waits for it;
    // what came of it, the answer tells.
    void request(const char* route, std::initializer_list<Key> body = {}) const;
    void request(const char* route, const Json::Value& body) const;
    // For what two places offer: the same is not asked again before the answer. A second exchange would undo
    // the first.
    void requestUnlessAwaited(const char* route, std::initializer_list<Key> body) const;
    // For what may come twice, such as the question how a fight ended: it is repeated when the line breaks
    // before the answer. The player can be made to wait for it.
    void query(const char* route, std::initializer_list<Key> body = {}, bool showSpinner = false) const;
    // For what the player pays for and gets with the answer, such as a fight: it is repeated, too.
    void insist(const char* route, std::initializer_list<Key> body = {}) const;
    void insist(const char* route, const Json::Value& body) const;
    // What was sent with the request whose answer is being received: the protocol seldom repeats whom it is
    // about, and the player may look at somebody else by now.
    //
    //     notify(CardEvolved, asked().get<unsigned>("autoId"));
    Fields asked() const;
    // To the login server; the player waits for the answer.
    void requestLogin(const char* route, std::initializer_list<Key> body = {}) const;

    // Posts a bus message to everybody, with this handler as its data.
    void notify(int id, Base::Argument obj1 = {}, Base::Argument obj2 = {});
    // The same, but the message ends at the first who takes it.
    void notifyFirst(int id, Base::Argument obj1 = {}, Base::Argument obj2 = {});

    // The player's own id.
    unsigned selfId() const;

    // Another handler by its interface: `peer<IMailHandler>()`. A missing one is logged and null.
    template <class Handler> Handler* peer() const
    {
        auto* handler = dynamic_cast<Handler*>(getDBHandler(Handler::handlerName));
        ENGINE_CHECK(handler);
        return handler;
    }

private:
    void fileRoute(const char* route, ProtocalReceiver receive);
    void ask(const char* route, const Json::Value& body, Request::Kind kind, bool showSpinner = false) const;

    std::string name_;
    DBHandlerManager* manager_ = nullptr;
};

} // namespace DB
