/*
 * Sends the player's equipment actions to the server and applies the answers to the local state.
 * The request methods put a JSON body on a route, and the handler tied to that route in
 * registerProtocalPair runs when the answer arrives. The handlers for taking on, swapping and
 * composing read the original request back through asked(), so the keys written by the request and
 * read by the handler must stay the same. Changes go into state_ first and are announced with
 * notify afterwards, so that listeners find the new values.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/BagEquipHandler.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/base/Screens.h"

namespace DB {

// Requests name a piece by this text, and pieceIn turns it back into base id, place and slot. Both
// ways go through PieceName, so the format is kept in one place.
static std::string keyOf(unsigned baseId, unsigned char place, unsigned char slot)
{
    return PieceName{ baseId, { place, slot } }.text();
}

static std::string keyOf(const BagEquip& piece)
{
    return keyOf(piece.getBaseId(), piece.place, piece.slot);
}

// The piece that a request was about.
static PieceName pieceIn(const Fields& request, const char* key)
{
    return PieceName::of(request.get<std::string>(key));
}

void BagEquipHandler::registerProtocalPair()
{
    on("equip.undoEquip", &BagEquipHandler::OnSvrSynTakeDownEquip);
    on("equip.changeEquip", &BagEquipHandler::OnSvrSynSwapEquip);
    on("equip.composeEquip", &BagEquipHandler::OnSvrSynComposeEquip);
    on("equip.takeonEquip", &BagEquipHandler::OnSvrSynTakeOnEquip);
    on("equip.buyEquipSlot", &BagEquipHandler::onSvrSynBuyEquipField);
    on("equip.strengthen", &BagEquipHandler::onSvrSynEquipStrong);
    onSuccess("equip.decompose", EquipDecomposed);
    onSuccess("equip.updateSelEquips", 0);
    on("user.items", &BagEquipHandler::onSvrSynNoneEquipItems);
    on("user.equipItems", &BagEquipHandler::onSvrSynEquipItems);
    on("user.specialItems", &BagEquipHandler::onSvrSynSpecialItems);
    on("equip.takeonEquip_multi", &BagEquipHandler::onSvrEquipTakeOne);
}

// Taking on and off

void BagEquipHandler::requestTakeOnEquip(
    unsigned baseId, unsigned char place, unsigned char slot, unsigned char option)
{
    // The destination is target_, which recommend sets when a place is opened; the arguments place
    // and slot go only into the key of the piece. The slot of the destination travels as "below".
    requestUnlessAwaited("equip.takeonEquip",
        { { "place", target_.place }, { "below", target_.slot }, { "option", option },
            { "equipId", keyOf(baseId, place, slot) } });
}

bool BagEquipHandler::OnSvrSynTakeOnEquip(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // The player may look at another slot by now.
    const EquipPlace place{ asked().get<unsigned char>("place"), asked().get<unsigned char>("below") };
    // Only the base id is taken from the key; where the piece goes was read from "place" and
    // "below".
    const unsigned baseId = pieceIn(asked(), "equipId").baseId;
    SetCurSelectedEquipPalce(place.slot);
    state_.worn.takeOnEquip(baseId, place);
    markChanged();
    notify(EquipTakenOn, baseId);
    return true;
}

void BagEquipHandler::requestUndoEquip(const BagEquip* item)
{
    if (item)
        request("equip.undoEquip", { { "equipId", keyOf(*item) } });
}

bool BagEquipHandler::OnSvrSynTakeDownEquip(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    markChanged();
    notify(EquipTakenOff);
    return true;
}

void BagEquipHandler::requestChangeEquip(const BagEquip* first, const BagEquip* second, unsigned char option)
{
    // A swap needs both pieces, so nothing is sent when either is null.
    if (!first || !second)
        return;
    requestUnlessAwaited("equip.changeEquip",
        { { "firstEquipId", keyOf(*first) }, { "secondEquipId", keyOf(*second) }, { "option", option } });
}

bool BagEquipHandler::OnSvrSynSwapEquip(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // Both keys carry the places as they were when the request was sent, so the swap does not
    // depend on what is selected now.
    const PieceName first = pieceIn(asked(), "firstEquipId"), second = pieceIn(asked(), "secondEquipId");
    state_.worn.swapEquip(first.baseId, first.place, second.baseId, second.place);
    notify(EquipExchanged, second.baseId);
    return true;
}

void BagEquipHandler::requestEquipTakeOne()
{
    if (state_.set.empty())
        return;
    Json::Value body(Json::arrayValue);
    // The exchange empties the set before anything is sent, so a second call finds nothing and
    // returns early. A refused set is therefore not kept for another try.
    for (const stNewEquipItems& item : std::exchange(state_.set, {})) {
        Json::Value piece;
        // The key has place 0 and slot 0, since the destination goes separately. An item for place
        // 2 and slot 1 is sent with "place" 2 and "below" 1.
        piece["equipId"] = keyOf(item.baseId, 0, 0);
        piece["place"] = static_cast<int>(item.place);
        piece["below"] = static_cast<int>(item.slot);
        piece["option"] = static_cast<int>(item.option);
        body.append(piece);
    }
    request("equip.takeonEquip_multi", body);
}

bool BagEquipHandler::onSvrEquipTakeOne(unsigned code, Json::Value*)
{
    // This message goes out for a refusal too; only the return value tells the two apart.
    notify(EquipSetTakenOn);
    return code == 0;
}

// Slots of the cards

// Whoever has lost the answer to a purchase hears of it so.
void BagEquipHandler::setUnlockSlotNumber(unsigned char slots)
{
    // Stores the number and compares it with the old one in one step: 3 to 4 sends the message, 4
    // to 4 does not. If the answer to the purchase has already raised the count, this stays
    // silent.
    if (std::exchange(state_.unlockedSlots, slots) != slots)
        notify(EquipSlotBought);
}

bool BagEquipHandler::onSvrSynBuyEquipField(unsigned code, Json::Value*)
{
    if (code != 0)
        return false;
    // At the maximum the count is left alone and only logged, but the message below is still sent.
    if (hasMaxSlotNumber())
        engine::log(engine::LogLevel::Error, "装备槽已经全部购买了");
    else
        ++state_.unlockedSlots;
    notify(EquipSlotBought);
    return true;
}

// Making, strengthening and taking apart

void BagEquipHandler::requestComposeEquip(const Json::Value* body)
{
    // The body is sent as the caller built it. It must hold a numeric "equipId", because
    // OnSvrSynComposeEquip reads that back to recognise the random formula.
    if (body)
        request("equip.composeEquip", *body);
}

bool BagEquipHandler::OnSvrSynComposeEquip(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    if (asked().get<unsigned>("equipId") == BagEquip::randomFormula)
        state_.randomMaterial.clear(); // the choice ends with the composition
    // Fills the slots of the formula anew, and drops the compose target if its stack is gone. This
    // comes before the message so that listeners see the new choice.
    recommendTargetFormualMaterial();
    notify(EquipComposed, Fields(answer).object("data").get<unsigned>("newEquipId"));
    return true;
}

void BagEquipHandler::RequestEquipStrong(
    unsigned baseId, int type, int option, unsigned char place, unsigned char slot)
{
    request("equip.strengthen",
        { { "equipId", keyOf(baseId, place, slot) }, { "type", type }, { "option", option } });
}

bool BagEquipHandler::onSvrSynEquipStrong(unsigned code, Json::Value* answer)
{
    if (code == 0) {
        // The key is taken from the answer, not from the request, and is stored before listeners
        // are told.
        setChosenNewEquipString(Fields(answer).get<std::string>("equipId"));
        notify(EquipStrengthened);
    } else {
        notify(EquipStrengthenRefused);
        UI::screens().showMovingText(getServerReturnString(static_cast<unsigned short>(code)));
    }
    return true;
}

void BagEquipHandler::RequestEquipDecompose(unsigned id, int count)
{
    // Here "equipId" is a plain number with a count, not the text key that strengthening sends.
    request("equip.decompose", { { "equipId", id }, { "count", count } });
}

} // namespace DB
