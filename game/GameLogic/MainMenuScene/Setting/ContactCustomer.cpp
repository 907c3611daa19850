/*
 * Fills four labels with the contact data of the customer service. If the system handler already
 * has the data, they are filled on entering; otherwise a request goes out, and the arrival message
 * fills them later through the same method.
 */
#include "names/ContactCustomer.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// How to reach the customer service, which the server tells once.
class CustomerAssistLayer : public ModelLayerBase {
    void onInstall() override
    {
        if (system_->assistAddressIsget())
            showAddresses();
        else
            system_->requestAssistNumberList();
    }

    // Call it only once the handler has the data, which both callers make sure of.
    void showAddresses()
    {
        const DB::Calladdres address = system_->getAssistAddress();
        setLabelString(ContactCustomer::Number, address.qq);
        setLabelString(ContactCustomer::Phone, address.phone);
        setLabelString(ContactCustomer::Mail, address.mail);
        setLabelString(ContactCustomer::Group, address.troop);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Until this message comes, the labels keep what the layout gave them.
        if (msg->id == DB::CustomerServiceArrived)
            showAddresses();
        return false;
    }

    void close() override
    {
        destroyMyself();
        leavePage();
    }

    DB::ISystemInfoHandler* const system_ = DB::handler<DB::ISystemInfoHandler>();
};

} // namespace

REGISTER_LAYER("ContactCustomer", CustomerAssistLayer)

} // namespace UI
