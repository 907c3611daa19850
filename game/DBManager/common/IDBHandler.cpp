#include "game/DBManager/common/IDBHandler.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/Network.h"

namespace DB {

void IDBHandler::initHandler(const char* name, DBHandlerManager* manager)
{
    name_ = name ? name : "";
    manager_ = manager;
    registerProtocalPair();
    onInit();
}

IDBHandler* IDBHandler::getDBHandler(const char* name) const
{
    return manager_ ? manager_->getDBHandler(name) : nullptr;
}

void IDBHandler::fileRoute(const char* route, ProtocalMember member)
{
    if (manager_)
        manager_->registerProtocalHandler(this, route, member);
}

template <class Keys> static Json::Value bodyOf(const Keys& keys)
{
    Json::Value body;
    for (const auto& key : keys)
        body[key.name] = key.value;
    return body;
}

bool IDBHandler::request(const char* route, std::initializer_list<Key> body) const
{
    return request(route, bodyOf(body));
}

bool IDBHandler::request(const char* route, const Json::Value& body) const
{
    return NET::network().sendGameMsg(route, body);
}

bool IDBHandler::requestLogin(const char* route, std::initializer_list<Key> body) const
{
    return NET::network().sendLoginMsg(route, bodyOf(body));
}

void IDBHandler::notify(int id, Base::Argument obj1, Base::Argument obj2)
{
    notifyMsg(id, this, std::move(obj1), std::move(obj2));
}

} // namespace DB
