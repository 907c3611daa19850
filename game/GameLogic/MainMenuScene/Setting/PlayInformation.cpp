/*
 * Shows the player's social profile and lets him change it. The arrived profile is kept in saved_
 * and fills the controls; edit() switches between reading and typing, and showButtons() follows
 * it. Confirming builds a new record from the boxes, compares it with saved_ and sends it only if
 * something differs. The server's answer comes back as a message, and the first saving may bring a
 * gift of gold, shown by the Gain layer.
 */
#include "names/PlayInformation.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Profile.h"
#include "names/texts/Q.h"

#include <cstring>
#include <tuple>

namespace Ids = PlayInformation;

namespace UI {

constexpr std::size_t shortestQQ = 4;
constexpr unsigned giftGold = 500;
constexpr int giftWaits = 1, woman = 2;
// The places travel by their names; these ids go with them.
constexpr std::uint8_t anyProvince = 1;
constexpr std::uint16_t anyCity = 2403;

namespace {

// What the player tells others of himself. It is read here, and changed after a tap on the button.
class PlayerInfoLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        for (const auto id : { Ids::QQ, Ids::Phone, Ids::Year, Ids::Month, Ids::Day })
            getEditBoxById(id)->setInputMode(engine::InputMode::Phone);
        getEditBoxById(Ids::QQ)->setMaxLength(12);
        setLabelStringWithFormat(Ids::Gift, "+%d", giftGold);
        setLabelString(Ids::Nick, DB::player().getNickName());
        IconParts::setPicture(
            getImageById(Ids::Sex), DB::player().getSex() == woman ? "FemaleSprite" : "MaleSprite");
        // Nothing can be typed until the profile has arrived and showProfile decides about it.
        edit(false);
    }

    // The keyboard closes with the screen.
    void onUnInstall() override { edit(false); }

    // --- What is shown ------------------------------------------------------------------------------------
    void showProfile()
    {
        // Comes first, since showBirthday and the gift checks below read saved_.
        saved_ = players_->getUserSocialInfo();
        setLabelString(Ids::QQ, saved_.qq);
        setLabelString(Ids::Phone, saved_.phone);
        setLabelString(Ids::Remark, saved_.remark);
        setLabelString(Ids::Province, saved_.provinceName);
        setLabelString(Ids::City, saved_.cityName);
        showBirthday();
        showTexts(saved_);
        flag_ = saved_.flag == 1;
        showCtrlById(Ids::Checked, flag_);
        showGift(saved_.drawMoney == giftWaits);
        // While the gift waits, the screen opens ready for typing; otherwise it opens for reading.
        // showButtons comes last because it depends on this mode and on the QQ box filled above.
        edit(saved_.drawMoney == giftWaits);
        showButtons();
    }

    // "1990年5月3日" goes into three boxes.
    void showBirthday()
    {
        // Takes a run of digits for each box and then skips to the next digit: 1990, then 5, then
        // 3. The signs between are skipped byte by byte, so their length doesn't matter. An empty
        // birthday leaves all three boxes empty.
        const char* next = saved_.birthday.c_str();
        for (const auto id : { Ids::Year, Ids::Month, Ids::Day }) {
            const std::size_t digits = std::strspn(next, "0123456789");
            setLabelString(id, std::string(next, digits));
            next += digits;
            next += std::strcspn(next, "0123456789");
        }
    }

    void showTexts(const DB::PlayerSocialInfo& info)
    {
        setLabelString(Ids::BirthdayText, birthdayText(info.birthday));
        setLabelString(Ids::HometownText, info.provinceName + "  " + info.cityName);
    }

    void showGift(bool waits)
    {
        // The gift's controls and Save exclude each other.
        showCtrlById({ Ids::GiftText, Ids::GiftPlate, Ids::GiftIcon, Ids::Gift }, waits);
        showCtrlById(Ids::Save, !waits);
    }

    void edit(bool edits)
    {
        edits_ = edits;
        // These stay visible in both modes and are only locked. Birthday and hometown change
        // places instead: boxes for typing, one line of text each for reading.
        enableCtrlById({ Ids::QQ, Ids::Phone, Ids::Remark, Ids::Flag }, edits);
        showCtrlById({ Ids::Year, Ids::Month, Ids::Day, Ids::Province, Ids::City }, edits);
        showCtrlById({ Ids::BirthdayText, Ids::HometownText }, !edits);
    }

    void showButtons()
    {
        showCtrlById(Ids::Confirm, edits_);
        showCtrlById(Ids::Modify, !edits_);
        // With "123" in the QQ box the button is visible but off; the fourth character switches it
        // on.
        enableCtrlById(Ids::Confirm, !checkInputIsNull());
    }

    // --- What is typed ------------------------------------------------------------------------------------
    const std::string& contentOf(Id<KsEditBoxControll> box) const
    {
        return getEditBoxById(box)->getContent();
    }

    bool checkInputIsNull() const { return contentOf(Ids::QQ).size() < shortestQQ; }

    DB::PlayerSocialInfo typed() const
    {
        // Starts from the saved record, so that fields without a box, such as drawMoney, go back
        // unchanged.
        DB::PlayerSocialInfo info = saved_;
        info.qq = contentOf(Ids::QQ);
        info.phone = contentOf(Ids::Phone);
        info.remark = contentOf(Ids::Remark);
        info.provinceName = contentOf(Ids::Province);
        info.cityName = contentOf(Ids::City);
        info.birthday.clear();
        // Three empty boxes give an empty birthday rather than the bare signs, which would differ
        // from an empty saved one and count as a change.
        if (!contentOf(Ids::Year).empty() || !contentOf(Ids::Month).empty() || !contentOf(Ids::Day).empty())
            info.birthday =
                contentOf(Ids::Year) + "年" + contentOf(Ids::Month) + "月" + contentOf(Ids::Day) + "日";
        info.province = anyProvince;
        info.city = anyCity;
        info.flag = flag_;
        return info;
    }

    bool checkSocialInfoChanged(const DB::PlayerSocialInfo& typed) const
    {
        // The ids of province and city are left out, since typed() sets them to fixed values and
        // they could differ without any change by the player.
        const auto all = [](const DB::PlayerSocialInfo& info) {
            return std::tie(
                info.qq, info.phone, info.remark, info.provinceName, info.cityName, info.birthday, info.flag);
        };
        return all(typed) != all(saved_);
    }

    void onEditBoxTextChanged(ControlId id, const std::string&) override
    {
        // Only the QQ number decides whether the player can confirm.
        if (id == Ids::QQ)
            showButtons();
    }

    void onEditBoxEditingDidEnd(ControlId id) override
    {
        if (id != Ids::QQ)
            return;
        showButtons();
        const std::size_t length = contentOf(Ids::QQ).size();
        // One to three characters bring the hint. An empty box gets none, though Confirm stays off
        // for it as well.
        if (length > 0 && length < shortestQQ)
            screens().showMovingText(DB::text(Texts::QQTooShort));
    }

    // The request is made from what the handler holds. What was refused still counts as a change.
    void save()
    {
        const DB::PlayerSocialInfo info = typed();
        edit(false);
        showButtons();
        // The new birthday and hometown are shown at once, without waiting for the server. saved_
        // stays as it was until the answer comes.
        showTexts(info);
        if (!checkSocialInfoChanged(info))
            return;
        players_->setUserSocialInfo(info);
        players_->onRequestModifyUserInfo();
    }

    void onSaved()
    {
        saved_ = players_->getUserSocialInfo();
        showGift(false);
        // The gift is given only if the profile still had it waiting; otherwise a short text
        // confirms the saving.
        if (saved_.drawMoney != giftWaits)
            return screens().showMovingText(DB::text(Texts::ProfileSaved));
        // The gold must be in the gain record before the layer opens, because that layer reads the
        // record on entering and closes if it is empty.
        DB::handler<DB::ICommonGainHandler>()->setCommonGainDataGold(giftGold);
        showLayer("Gain");
    }

    // --- Buttons and messages -----------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Ids::Flag:
            // Changes only the mark on the screen; it is sent with the rest on Confirm.
            flag_ = !flag_;
            showCtrlById(Ids::Checked, flag_);
            return;
        case Ids::Modify:
            edit(true);
            return showButtons();
        case Ids::Confirm:
            return save();
        case Ids::Close:
            return leavePage();
        }
    }

    // What he has changed may not have arrived.
    void askAnew() override
    {
        if (DB::requests().hasLost())
            players_->onRequestUserInfo();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::SocialInfoArrived:
            showProfile();
            break;
        case DB::SocialInfoSaved:
            onSaved();
            break;
        case DB::SocialInfoRefused:
            // The typed values stay in their boxes, so the player can tap Modify and try again
            // without typing them anew.
            screens().showMovingText(DB::text(Texts::ProfileFailed));
            break;
        }
        return false;
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    DB::PlayerSocialInfo saved_; // as the server has it
    bool flag_ = true, edits_ = false;
};

} // namespace

REGISTER_LAYER("PlayInformation", PlayerInfoLayer)

} // namespace UI
