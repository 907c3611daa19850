/*
 * Ties a feature handler to its manager and to the network. Routes are filed with the manager as
 * callbacks; a game request is noted there and then sent, and asked() gets the body back from the
 * manager while the answer is received. initHandler has to come first: without a manager no route
 * is filed, no request is noted and no other handler is found.
 */
#include "game/DBManager/common/IDBHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/NetManager/Network.h"

namespace DB {

void IDBHandler::initHandler(const char* name, DBHandlerManager* manager)
{
    name_ = name ? name : "";
    manager_ = manager;
    // Needs manager_, as fileRoute drops routes without one. Being filed before onInit, they
    // already have receivers for whatever onInit asks.
    registerProtocalPair();
    onInit();
}

IDBHandler* IDBHandler::getDBHandler(const char* name) const
{
    return manager_ ? manager_->getDBHandler(name) : nullptr;
}

void IDBHandler::fileRoute(const char* route, ProtocalReceiver receive)
{
    if (manager_)
        manager_->registerProtocalHandler(this, route, std::move(receive));
}

void IDBHandler::onSuccess(const char* route, int done, int refused)
{
    // With the default for refused, a code of 7 gives the id 0: nothing is posted, and false goes
    // back to the manager.
    fileRoute(route, [done, refused](IDBHandler* self, unsigned code, Json::Value*) {
        if (const int id = code == 0 ? done : refused)
            self->notify(id);
        return code == 0;
    });
}

unsigned IDBHandler::selfId() const
{
    auto* player = peer<IPlayerInfoHandler>();
    return player ? player->getSelfGuid() : 0;
}

template <class Keys> static Json::Value bodyOf(const Keys& keys)
{
    Json::Value body;
    for (const auto& key : keys)
        body[key.name] = key.value;
    return body;
}

void IDBHandler::ask(const char* route, const Json::Value& body, Request::Kind kind, bool showSpinner) const
{
    // Noted before it is sent, so that the request is known by the time its answer comes.
    if (manager_)
        manager_->noteAsked({ route, body, kind });
    // Question and Insisted are sent alike; they differ only in the kind that is noted.
    if (kind == Request::Once)
        NET::network().sendGameMsg(route, body, showSpinner);
    else
        NET::network().sendRepeatedMsg(route, body, showSpinner);
}

void IDBHandler::request(const char* route, std::initializer_list<Key> body) const
{
    request(route, bodyOf(body));
}

void IDBHandler::request(const char* route, const Json::Value& body) const
{
    ask(route, body, Request::Once);
}

void IDBHandler::requestUnlessAwaited(const char* route, std::initializer_list<Key> body) const
{
    // The body counts as well as the route: the same route with other keys is another request.
    if (const Json::Value asked = bodyOf(body); !requests().isAwaited(route, asked))
        request(route, asked);
}

void IDBHandler::query(const char* route, std::initializer_list<Key> body, bool showSpinner) const
{
    ask(route, bodyOf(body), Request::Question, showSpinner);
}

void IDBHandler::insist(const char* route, std::initializer_list<Key> body) const
{
    insist(route, bodyOf(body));
}

void IDBHandler::insist(const char* route, const Json::Value& body) const
{
    ask(route, body, Request::Insisted);
}

Fields IDBHandler::asked() const
{
    return Fields(manager_ ? manager_->answered().body : Json::Value::nullSingleton());
}

// Login requests are not noted with the manager, so asked() does not tell of them.
void IDBHandler::requestLogin(const char* route, std::initializer_list<Key> body) const
{
    NET::network().sendLoginMsg(route, bodyOf(body));
}

void IDBHandler::notify(int id, Base::Argument obj1, Base::Argument obj2)
{
    notifyMsg(id, this, std::move(obj1), std::move(obj2));
}

void IDBHandler::notifyFirst(int id, Base::Argument obj1, Base::Argument obj2)
{
    NotificationManager::getInstance()->notifyMsg(id, this, std::move(obj1), std::move(obj2), false);
}

} // namespace DB
