#pragma once

#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/common/RequestBook.h"
#include "game/NetManager/NetListener.h"
#include "game/base/Format.h"
#include "game/base/NotifyNodeDelegate.h"

#include <string_view>
#include <vector>

namespace DB {

// Where the answers of one route go.
struct ProtocalHandler {
    engine::WeakPtr<IDBHandler> handler;
    ProtocalReceiver receive;
};

// Owns the feature handlers by name, gives every answer of the servers to the handler of its route, and holds
// the texts of the game. Every walk over the handlers goes in the order of their names.
class DBHandlerManager : public ObserverProtocol,
                         public engine::Object,
                         public UI::NotifyNodeDelegate,
                         public NET::NetListener {
public:
    static DBHandlerManager* getInstance();

    // Makes every registered handler, then loads the texts.
    virtual void init();
    virtual void unInit();

    void add(const char* name, engine::RefPtr<IDBHandler> handler);
    // Null for an unknown name. See also DB::handler.
    IDBHandler* getDBHandler(const char* name) const;
    // The handler that is called like the part of the route before its first dot.
    IDBHandler* getDBHanderByProtocal(const std::string& route) const;
    std::vector<std::string> routes() const; // those that some handler receives

    void noteAsked(Request request);
    RequestBook& requests() { return requests_; }
    // That whose answer is being received.
    const Request& answered() const { return answered_; }

    void registerProtocalHandler(IDBHandler* handler, const std::string& route, ProtocalReceiver receive);

    void onReceiveNetMsg(const std::string& route, unsigned code, Json::Value* data) override;
    void awaitOnly(const std::vector<std::string>& routes) override { requests_.awaitOnly(routes); }
    NET::LoginAccess* loginAccess() override;
    // Tells the player what the code means. Returns 0 for code 0, else 1.
    int disposeErrorCode(const std::string& route, unsigned code);
    void GoldNotEnough(unsigned code, Json::Value* data);
    // The way to buy some lies behind the question.
    void offerGold(const std::string& question);

    void doUpdate(float seconds);
    void onGamePause();
    void onGameResume();
    void onEnterGame(bool flag);
    void onExitGame();
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void notifyBoxMsg(UI::NotifyData* data) override;

    // The empty text for an unknown id. See also DB::text.
    const std::string& GetLanguageStrById(unsigned id) const override;
    void loadLanguageStringTable();

private:
    std::map<std::string, engine::RefPtr<IDBHandler>, std::less<>> handlers_;
    std::map<std::string, ProtocalHandler, std::less<>> routes_;
    std::vector<std::string> texts_;
    RequestBook requests_;
    Request answered_;
    engine::Timer timer_;
};

// A handler by its interface, or null: `DB::handler<DB::IMailHandler>()`.
template <class Handler> Handler* handler(const char* name = Handler::handlerName)
{
    return dynamic_cast<Handler*>(DBHandlerManager::getInstance()->getDBHandler(name));
}

// A text of the language table, with values put into its placeholders: `DB::text(Texts::BuyStaminaNone, 10)`.
template <class... Values> std::string text(unsigned id, const Values&... values)
{
    const std::string& pattern = DBHandlerManager::getInstance()->GetLanguageStrById(id);
    if constexpr (sizeof...(Values) == 0)
        return pattern;
    else
        return Base::format(pattern, values...);
}

// The server's text for a result code.
const std::string& getServerReturnString(unsigned short code);

// What was asked and is not answered yet.
RequestBook& requests();

// Whether the message says that the line to the game is back.
bool isLineRestored(const NotificationMsg& msg);

// The same, or that a new day has begun there: much may have changed without a word.
bool outdatesAll(const NotificationMsg& msg);

// Whether the message says that the server refused what was asked over the route.
bool isRefusalOf(std::string_view route, const NotificationMsg& msg);

} // namespace DB
