/*
 * Carries the player from the logo through account and server choice into the game. Taps and typed
 * text become requests to the login handler or the channel, and the answers come back as messages
 * in onReceiveNotifyMsg. Two flags about the account decide whether the main button logs in or
 * registers first, and a running timer stands for an unanswered request. Once the server lets the
 * player in, he goes to the centre menu or a tutorial step, or to a first fight if he has no role
 * yet.
 */
#include "names/loginLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"
#include "game/DBManager/dbHandlers/LoginProcess.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/LoginScene/CoverWindow.h"
#include "game/GameLogic/LoginScene/TexturePreload.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/ThirdSDKAndroid/XKSDKHelper.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/app/GameHandler.h"
#include "game/base/Platform.h"
#include "game/base/ThirdSDK.h"
#include "names/tables/NoviceDataBase.h"
#include "names/texts/Account.h"
#include "names/texts/Code.h"
#include "names/texts/Enter.h"
#include "names/texts/Log.h"
#include "names/texts/Logging.h"
#include "names/texts/New.h"
#include "names/texts/No.h"
#include "names/texts/Password.h"
#include "names/texts/Server.h"
#include "names/texts/Sign.h"
#include "names/texts/Version.h"

namespace UI {

constexpr AudioCommonType loginMusic = 2;
// updateSeconds must stay a little above the 5.2 seconds that the UpdateEdition bar takes (3 + 2 +
// 0.2), so that the start controls come back after the bar is full. longestLogin is the time in
// seconds after which the buttons are freed without an answer.
constexpr float logoSeconds = 3, logoScale = 0.9f, updateSeconds = 5.4f, longestLogin = 30;
// logoTag is given to the white paper under the logo, and endLogo finds the paper by it.
// longestAccount limits the passwords as well as the names.
constexpr int logoTag = 1000, longestAccount = 12;
// Sent along with the update box and compared in onReceiveNotifyBoxMsg, so that the answers of
// other boxes are left alone.
constexpr unsigned updateQuestion = 36;

namespace {

// The first screen: the logo, then the player's account and the choice of a game server. With a channel that
// logs its players in, the account is the channel's.
class LoginLayer : public UILayerBase {
    void onInit() override;
    void onInstall() override;
    void onEnterLayer() override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object* address, engine::Object*) override;

    // The three panels, of which one is shown.
    enum Step { StepStart, StepServers, StepAccount, NoStep };
    void showStep(Step step);

    void playLogo();
    void endLogo();
    void showStart();
    void enableStart(bool enable);

    void enter();
    void setWaiting(bool waiting);
    // There is no separate flag for waiting: the state is the timer itself. Whoever stops or
    // starts the timer changes what refreshRegister and onReceiveNotifyMsg decide.
    bool isWaiting() const { return enterAgain_.running(); }
    void hearFailure(const NotificationMsg& msg);
    void logIn(const DB::AccountInfo& account);
    void startChannelLogin();
    void onChannelLogin(int result);
    void onChannelLogout();

    void onTablistSelected(ControlId tabList, int index, KsCheckButton& button) override;
    void onEditBoxEditingDidBegin(ControlId id) override;
    void onEditBoxTextChanged(ControlId id, const std::string& text) override;
    void onEditBoxReturn(ControlId id) override;
    const std::string& typed(Id<KsEditBoxControll> id) const { return getEditBoxById(id)->getContent(); }
    void fillLoginTab(const DB::AccountInfo& account);
    void emptyBoxes();
    void refreshRegister();
    void checkLogin();
    void checkRegister();
    void openAccount();
    void openSavedAccounts();
    void onAccountChecked(int result);
    void choose(const DB::AccountInfo& account, bool exists);

    int GetTableViewCellsNumber(ControlId table) override;
    ControlId getTableViewCellCtrlId(ControlId table, int row) override;
    void FillTableViewCellData(ControlId table, KsTableViewCell& cell, int row) override;
    // Two servers share a row, so an odd count is rounded up: 5 servers give (5 + 1) / 2 = 3 rows,
    // 4 give 2, and none give 0.
    int recentRows() const { return static_cast<int>(login_->getRecentLoginServerCount() + 1) / 2; }
    int allRows() const { return static_cast<int>(login_->getGameServerCount() + 1) / 2; }
    // half is 0 for the left button of a row and 1 for the right one. Callers must expect null,
    // which stands for a half without a server.
    const DB::gameserver* serverAt(int row, int half) const;
    void openServers();
    void chooseServer(const DB::gameserver* server);
    void showServer(const DB::gameserver* server);

    void createRole();
    void onGameEntered();
    void goOnWithTutorial(int step);

    DB::ILoginHandler* const login_ = DB::handler<DB::ILoginHandler>();
    DB::IGuideHander* const guide_ = DB::handler<DB::IGuideHander>();
    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();

    // Starts outside the three panels, so that the first showStep(StepStart) counts as a change
    // and really sets the visibility of the controls.
    Step step_ = NoStep;
    bool accountChosen_ = true; // else the server's random account is offered
    bool accountExists_ = true; // else the main button registers it first
    bool channelLoggedIn_ = false;
    engine::Timer enterAgain_{ *this };
};

// --- Start ------------------------------------------------------------------------------------------------

void LoginLayer::onInit()
{
    UILayerBase::onInit();
    ENGINE_CHECK(login_ && guide_ && campaign_);
    setList(loginLayer::SavedAccounts,
        { .count = [this] { return static_cast<int>(login_->getSavedAccounts().size()); },
            .fill =
                [this](KsTableViewCell& cell, int row) {
                    cell.setLabelString(loginLayer::SavedName,
                        login_->getSavedAccounts()[static_cast<std::size_t>(row)].name);
                } });
    Base::infoCollect_init();
    FightTalkLayer::isFlag = false;
    GameHandler::onGameLogOut(); // whoever comes back here has left his game
}

void LoginLayer::onInstall()
{
    for (const auto name : { loginLayer::LoginName, loginLayer::NewName })
        getEditBoxById(name)->setPlaceHolder(DB::text(Texts::AccountHint));
    for (const auto password : { loginLayer::LoginPassword, loginLayer::NewPassword })
        getEditBoxById(password)->setPlaceHolder(DB::text(Texts::PasswordHint));
    for (const auto box :
        { loginLayer::LoginName, loginLayer::LoginPassword, loginLayer::NewName, loginLayer::NewPassword })
        getEditBoxById(box)->setMaxLength(longestAccount);
    // Besides clearing the texts this hides both check marks and the saved list, and sets the
    // Register button for empty boxes.
    emptyBoxes();
    setLabelString(loginLayer::Version,
        DB::text(Texts::Version, DB::handler<DB::ISystemInfoHandler>()->getClientVersion()));
    showStep(StepStart);

    coverWindow(*getControllById(loginLayer::Background));
    AudioVarnInstance::shareInstance()->playBackGroundMusic(loginMusic);
    playLogo();
    preloadTextures();
}

void LoginLayer::onEnterLayer()
{
    login_->refreshGameServerLoginLog();
    setLabelString(loginLayer::Account, login_->getCurrentAcount().name);
    showServer(login_->getRecentLoginServerByIndex(0));
    // The flag has to be read before it is cleared below. createRole and goOnWithTutorial set it,
    // so finding it still set here means that the player came back in the middle of the tutorial,
    // and the others are told.
    if (guide_->getNewFlag())
        notifyMsg(DB::TutorialLeft);
    guide_->setNewFlag(false);
    noviceTalkFinished = false;
    // Comes last because it hides the server name and mark that were filled in above and locks the
    // start buttons until the channel has logged the player in.
    if (Base::thirdSDK_isNeedLogin())
        onChannelLogout();
}

void LoginLayer::playLogo()
{
    static bool played = false; // once in a run of the program
    enableStart(false);
    // The exchange reads the old value and sets the flag in one step: the first visit loads the
    // sprite, and later ones get null and go straight on to endLogo.
    const auto logo =
        std::exchange(played, true) ? nullptr : engine::Sprite::fromFile("game_data/sprite/loading.png");
    if (!logo) // not before the scene is there: it opens a layer
        return delayToCallFun(0, { this, &LoginLayer::endLogo });
    const engine::Size window = engine::window().designSize();
    const auto paper = engine::make<engine::ColorLayer>(engine::Color{ 255, 255, 255 }, 255, window);
    logo->setScale(logoScale);
    logo->setPosition({ window.width / 2, window.height / 2 });
    paper->add(logo);
    add(paper, logoTag, logoTag);
    delayToCallFun(logoSeconds, { this, &LoginLayer::endLogo });
}

void LoginLayer::endLogo()
{
    removeChild(logoTag);
    if (Base::thirdSDK_isNeedLogin()) {
        Base::thirdSDK_init();
        return startChannelLogin(); // its answer opens the gate
    }
    // From here on only the login without a channel is left. The buttons are enabled at once, but
    // Start and Enter stay hidden while the bar runs, and showStart brings them back.
    enableStart(true);
    AudioVarnInstance::shareInstance()->playBackGroundMusic(loginMusic);
    login_->onReconnectLogin();
    showCtrlById(loginLayer::Start, false);
    showCtrlById(loginLayer::Enter, false);
    showLayer("UpdateEdition"); // asks for the servers when its bar is full
    delayToCallFun(updateSeconds, { this, &LoginLayer::showStart });
}

// Sets the two controls directly, because step_ is still StepStart while they are hidden and
// showStep(StepStart) would return without doing anything.
void LoginLayer::showStart()
{
    showCtrlById(loginLayer::Start, true);
    showCtrlById(loginLayer::Enter, true);
}

void LoginLayer::enableStart(bool enable)
{
    enableCtrlById({ loginLayer::Enter, loginLayer::ChooseServer, loginLayer::ChangeAccount }, enable);
}

// Keeps one panel visible at a time. Enter is a control of its own and has to follow the start
// panel. A call with the current step returns early, so it does not repair visibility that was
// changed elsewhere.
void LoginLayer::showStep(Step step)
{
    if (std::exchange(step_, step) == step)
        return;
    showCtrlById(loginLayer::Start, step == StepStart);
    showCtrlById(loginLayer::Enter, step == StepStart);
    showCtrlById(loginLayer::Servers, step == StepServers);
    showCtrlById(loginLayer::AccountPanel, step == StepAccount);
}

void LoginLayer::onButtonClicked(ControlId id, const char*, int row)
{
    switch (id) {
    case loginLayer::Enter:
        return enter();
    case loginLayer::ChooseServer:
        return openServers();
    case loginLayer::ChangeAccount:
        return openAccount();
    case loginLayer::LoginBack:
    case loginLayer::RegisterBack:
        // Going back this way drops the typed names and passwords. The two cases below only change
        // the panel.
        emptyBoxes();
        return showStep(StepStart);
    case loginLayer::Close:
    case loginLayer::Back:
        return showStep(StepStart);
    case loginLayer::OpenSaved:
        return openSavedAccounts();
    case loginLayer::SavedAccount:
        return fillLoginTab(login_->getSavedAccounts()[static_cast<std::size_t>(row)]);
    case loginLayer::LogIn:
        return checkLogin();
    case loginLayer::Register:
        return checkRegister();
    case loginLayer::LeftServer:
        // A server row has two buttons, so the row alone does not name the server: the button that
        // was tapped supplies the half.
        return chooseServer(serverAt(row, 0));
    case loginLayer::RightServer:
        return chooseServer(serverAt(row, 1));
    }
}

// --- Into the game ----------------------------------------------------------------------------------------

// The buttons that ask the login server say so until it answers, and take no second tap.
void LoginLayer::setWaiting(bool waiting)
{
    // Each button is listed with the text it gets back when the wait is over. Another button that
    // sends a request to the login server belongs in this table, or it could be tapped twice.
    static constexpr struct {
        Id<KsButtonControll> button;
        unsigned text;
    } asking[] = {
        { loginLayer::Enter, Texts::EnterGame },
        { loginLayer::LogIn, Texts::LogIn },
        { loginLayer::Register, Texts::SignUp },
    };
    for (const auto& [button, text] : asking) {
        enableCtrlById(button, !waiting);
        getButtonById(button)->setBtnTextId(waiting ? Texts::LoggingIn : text);
    }
    // The timer must be stopped before refreshRegister, which asks isWaiting and would otherwise
    // keep Register disabled. Stopping it first also gives a new wait its full thirty seconds.
    enterAgain_.stop();
    // When the time runs out only the buttons are freed. The request is not withdrawn, and an
    // answer that comes later is still handled. Without a wait, refreshRegister corrects the loop
    // above, which has enabled Register whatever the boxes hold.
    if (waiting)
        enterAgain_.once(longestLogin, [this](float) { setWaiting(false); });
    else
        refreshRegister();
}

// Most failures are told by others. The line to the game server is restored, and the login goes on.
void LoginLayer::hearFailure(const NotificationMsg& msg)
{
    // Only a broken connection is judged by the stage of the login. Outside the login server stage
    // it is ignored and the wait goes on. Other breaks and refusals end the wait here without a
    // text.
    const bool isCut = msg.id == NET::ConnectionBroken;
    if (isCut && NET::network().getGameProcedure() != NET::GameProcedure::LoginServer)
        return;
    if (isCut)
        screens().showMovingText(DB::text(Texts::ServerUnreachable));
    setWaiting(false);
}

// Settles the questions in order: the channel, the server, the account. Only when all are answered
// does the wait begin. An account with a name but no password leads to the account panel, while
// one without a name is sent on as it is.
void LoginLayer::enter()
{
    if (Base::thirdSDK_isNeedLogin()) {
        setWaiting(true);
        return channelLoggedIn_ ? Base::thirdSDK_validateLogin() : Base::thirdSDK_Login();
    }
    if (!login_->getCurSelectGameServer())
        return openServers(); // says that there are none, and asks for them
    const DB::AccountInfo account =
        accountChosen_ ? login_->getCurrentAcount() : login_->getNewRandomAccount();
    if (!account.name.empty() && account.password.empty())
        return openAccount(); // it could not be kept
    setWaiting(true);
    // Logging in directly needs an account that is both chosen and known to the server. A random
    // account (accountChosen_ false) or a name just found free (accountExists_ false) is
    // registered first, and the login then follows from AccountRegistered.
    if (accountChosen_ && accountExists_)
        logIn(account);
    else
        login_->requestRegister(account.name.c_str(), account.password.c_str());
}

void LoginLayer::logIn(const DB::AccountInfo& account)
{
    login_->RequestLoginLogin(account.name.c_str(), account.password.c_str());
}

bool LoginLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // This runs before the switch and does not use the message up, so a case below can still
    // handle the same one. Without a request under way such failures are of no interest here.
    if (isWaiting() && (NET::isBreak(msg->id) || DB::isRefusalOf("varn.login_check", *msg)))
        hearFailure(*msg);
    switch (msg->id) {
    case DB::ChannelLoginWanted:
        startChannelLogin();
        return true;
    case DB::ChannelLoginDone:
        onChannelLogin(engine::intOf(msg->obj1.get()));
        return true;
    case DB::ChannelLoggedOut:
        onChannelLogout();
        return true;
    case DB::GameServersArrived:
        showServer(login_->getCurSelectGameServer());
        return true;
    case DB::RandomAccountArrived:
        setWaiting(false);
        // From now on the main button and openAccount take the random account instead of the
        // current one, until choose or a finished registration sets the flag again.
        accountChosen_ = false;
        setLabelString(loginLayer::Account, login_->getNewRandomAccount().name);
        fillLoginTab(login_->getNewRandomAccount());
        return true;
    case DB::AccountChecked:
        setWaiting(false);
        onAccountChecked(engine::intOf(msg->obj1.get()));
        return true;
    case DB::AccountRegistered:
        // With both flags set, a later tap on Enter logs in instead of registering the same name
        // again. The wait that began with the registration is not restarted, so its thirty seconds
        // also cover the login that follows.
        accountChosen_ = accountExists_ = true;
        // logIn passes bare text pointers on. The copy made here owns that text until the call
        // returns, whatever happens to the handler's current account meanwhile.
        logIn(DB::AccountInfo(login_->getCurrentAcount()));
        return true;
    // A failed login also clears the boxes, while a server that does not answer leaves the typed
    // text for another try.
    case DB::LoginFailed:
        emptyBoxes();
        [[fallthrough]];
    case NET::NoLoginServerAnswers:
        setWaiting(false);
        return true;
    case DB::RoleMissing:
        createRole();
        return true;
    case DB::GameEntered:
        onGameEntered();
        return true;
    case DB::GameNoticesArrived:
        showLayer("Notice");
        return true;
    case DB::UpdateOffered:
        // The address of the new version travels with the box as param1 and comes back as the
        // address argument of onReceiveNotifyBoxMsg, so the layer need not store it. Only the OK
        // button opens it.
        screens().ShowMessageBox({ .content = DB::text(Texts::NewVersion),
            .msgId = updateQuestion,
            .delegate = this,
            .buttons = BoxOk | BoxCancel | BoxClose,
            .param1 = engine::textOf(msg->obj1.get()) });
        return true;
    case DB::RechargeWanted:
        // The mall needs a role: without a role name, or with a zero in the message, the centre
        // menu opens instead.
        if (!login_->getRoleName().empty() && engine::intOf(msg->obj1.get()) != 0)
            showUI(PageMall, MallOffers);
        else
            showUI(PageCenterMenu);
        return true;
    }
    return false;
}

void LoginLayer::onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object* address, engine::Object*)
{
    if (box == updateQuestion && button == BoxOk)
        Base::openUrl(engine::textOf(address).c_str());
}

// The tutorial begins with a fight that leads to the creation of the role.
void LoginLayer::createRole()
{
    guide_->setNewFlag(true);
    // The talk counts as not finished for a new player. goOnWithTutorial sets the opposite for a
    // player who resumes.
    noviceTalkFinished = false;
    DB::handler<DB::IFightHandler>()->setFightType(DB::ArenaFight);
    showUI(PagePVE);
}

void LoginLayer::onGameEntered()
{
    showServer(login_->getCurSelectGameServer());
    const DB::PlayerInfo& player = DB::player();
    // Without a selected server the channel's helper gets no role data, and the way into the game
    // goes on all the same.
    if (const DB::gameserver* server = login_->getCurSelectGameServer())
        XKSDKHelper::getInstance()->setRoleData(std::to_string(player.getUserGuid()), player.getNickName(),
            std::to_string(player.getLevel()), std::to_string(server->serverId), server->name);

    // Steps count from 1, so a stored 0 is treated as the first step. The tutorial is over when
    // the step lies beyond the last row: with 20 rows, step 20 still resumes and step 21 opens the
    // centre menu.
    const int step = std::max(guide_->onGetCurrentStep(), 1);
    if (step > NoviceDataBase::all().size())
        return showUI(PageCenterMenu);
    goOnWithTutorial(step);
}

// A player who left in the middle of the tutorial goes on at a step that stands on its own.
void LoginLayer::goOnWithTutorial(int step)
{
    // The firstPage column of the tutorial table is an index into this array, so its order must
    // match the table's numbers: 3 opens PageCopyMain, 4 PageMall. Index 0 stands for no page, and
    // the eight entries make 7 the highest index accepted below.
    static constexpr int firstPages[] = { NoPage, PageCenterMenu, PageScriptCopy, PageCopyMain, PageMall,
        PageCardEquipInfo, PageCardStrength, PageLevelAward };
    guide_->setNewFlag(true);
    noviceTalkFinished = true;
    const auto row = NoviceDataBase::find(static_cast<unsigned>(step));
    if (!row)
        return;
    // The guide goes on at the resume step, which may differ from the step that was stored. The
    // first page is still read from the row of the stored step.
    guide_->setCurrentStep(row.resumeStep());
    if (row.firstPage() >= std::size(firstPages))
        return;
    const int page = firstPages[row.firstPage()];
    // The story is chosen before the page is opened further down.
    if (page == PageCopyMain)
        campaign_->visitStory({ .difficulty = 1, .story = 1 });
    if (page == PageMall)
        showUI(page, MallChests);
    else if (page != NoPage)
        showUI(page);
}

// --- Channel ----------------------------------------------------------------------------------------------

void LoginLayer::startChannelLogin()
{
    if (Base::thirdSDK_isNeedLogin())
        Base::thirdSDK_Login();
}

// Zero means success. Any other result puts the screen back into the logged-out state and asks the
// channel again.
void LoginLayer::onChannelLogin(int result)
{
    if (result != 0) {
        onChannelLogout();
        return startChannelLogin();
    }
    channelLoggedIn_ = true;
    setWaiting(false);
    enableStart(true);
    // The same order as in endLogo, where the server list is also requested only after
    // onReconnectLogin. Here no bar is shown, so the request goes out directly.
    login_->onReconnectLogin();
    login_->RequestServerlist();
    showCtrlById(loginLayer::Server, true);
    showCtrlById(loginLayer::ServerMark, true);
}

void LoginLayer::onChannelLogout()
{
    channelLoggedIn_ = false;
    // Must come before enableStart(false): ending the wait enables the Enter button, and in the
    // other order a logged-out player could tap it.
    setWaiting(false);
    enableStart(false);
    NET::network().removeLoginServerConnect();
    // onChannelLogin shows only the server name and its mark again. ChangeAccount stays hidden, as
    // the account belongs to the channel.
    showCtrlById({ loginLayer::Server, loginLayer::ServerMark, loginLayer::ChangeAccount,
                     loginLayer::NameFits, loginLayer::PasswordFits },
        false);
}

// --- Accounts ---------------------------------------------------------------------------------------------

void LoginLayer::openAccount()
{
    fillLoginTab(accountChosen_ ? login_->getCurrentAcount() : login_->getNewRandomAccount());
    showStep(StepAccount);
}

// A guest does not know his password: only this list leads back to his hero when somebody else has logged in.
void LoginLayer::openSavedAccounts()
{
    if (login_->getSavedAccounts().empty())
        return screens().showMovingText(DB::text(Texts::NoSavedAccounts));
    // Works as a switch: a second tap on the same button closes the list.
    showCtrlById(loginLayer::SavedPanel, !getControllById(loginLayer::SavedPanel)->getCtrlIsVisible());
    getTableViewById(loginLayer::SavedAccounts)->reloadData();
}

void LoginLayer::fillLoginTab(const DB::AccountInfo& account)
{
    getEditBoxById(loginLayer::LoginName)->setString(account.name);
    getEditBoxById(loginLayer::LoginPassword)->setString(account.password);
    showCtrlById(loginLayer::SavedPanel, false);
}

void LoginLayer::emptyBoxes()
{
    for (const auto box :
        { loginLayer::LoginName, loginLayer::LoginPassword, loginLayer::NewName, loginLayer::NewPassword })
        getEditBoxById(box)->setString("");
    showCtrlById(loginLayer::NameFits, false);
    showCtrlById(loginLayer::PasswordFits, false);
    showCtrlById(loginLayer::SavedPanel, false);
    refreshRegister();
}

void LoginLayer::onTablistSelected(ControlId, int index, KsCheckButton&)
{
    // The values must follow the order of the tabs on the screen. Changing the tab clears the
    // boxes of both, so nothing typed for a login is carried over into a registration.
    enum Tab { LoginTab, RegisterTab };
    emptyBoxes();
    showCtrlById(loginLayer::LoginPanel, index == LoginTab);
    showCtrlById(loginLayer::RegisterPanel, index == RegisterTab);
}

void LoginLayer::onEditBoxEditingDidBegin(ControlId id)
{
    // The mark disappears as soon as the player goes into the box and is judged again with the
    // next change of its text.
    if (id == loginLayer::NewName)
        showCtrlById(loginLayer::NameFits, false);
    if (id == loginLayer::NewPassword)
        showCtrlById(loginLayer::PasswordFits, false);
}

void LoginLayer::onEditBoxTextChanged(ControlId id, const std::string& text)
{
    if (id == loginLayer::NewName)
        showCtrlById(loginLayer::NameFits, LoginProcess::CheckUserName(text));
    if (id == loginLayer::NewPassword)
        showCtrlById(loginLayer::PasswordFits, LoginProcess::CheckPassWord(text));
    refreshRegister();
}

void LoginLayer::onEditBoxReturn(ControlId id)
{
    if (id == loginLayer::LoginPassword && !typed(loginLayer::LoginName).empty())
        checkLogin();
    if (id == loginLayer::NewPassword)
        checkRegister();
}

// Applies the same two checks as checkRegister, so the button is open only for input that would
// pass there. It also depends on isWaiting and must be called again after the timer has changed.
void LoginLayer::refreshRegister()
{
    enableCtrlById(loginLayer::Register,
        !isWaiting() && LoginProcess::CheckUserName(typed(loginLayer::NewName))
            && LoginProcess::CheckPassWord(typed(loginLayer::NewPassword)));
}

void LoginLayer::checkLogin()
{
    const DB::AccountInfo account{ typed(loginLayer::LoginName), typed(loginLayer::LoginPassword) };
    // An empty name starts no wait: the request below still goes out, but the buttons stay open.
    setWaiting(!account.name.empty());
    const DB::AccountInfo& offered = login_->getNewRandomAccount();
    // An offered random account that was left unchanged is not registered yet, so it is registered
    // instead of checked. If one character of the name or password differs, it is checked like any
    // other account.
    if (!accountChosen_ && account.name == offered.name && account.password == offered.password)
        login_->requestRegister(account.name.c_str(), account.password.c_str());
    else
        login_->requestEnterCheck(account.name.c_str(), account.password.c_str(), DB::CheckForLogin);
}

void LoginLayer::checkRegister()
{
    const std::string &name = typed(loginLayer::NewName), &password = typed(loginLayer::NewPassword);
    // The Register button is already held back by these checks, but the return key in the password
    // box comes here without it. The player then needs to be told what does not fit.
    if (!LoginProcess::CheckUserName(name))
        return screens().showMovingText(DB::text(name.empty() ? Texts::AccountEmpty : Texts::AccountBad));
    if (!LoginProcess::CheckPassWord(password))
        return screens().showMovingText(
            DB::text(password.empty() ? Texts::AccountEmpty : Texts::PasswordBad));
    setWaiting(true);
    login_->requestEnterCheck(name.c_str(), password.c_str(), DB::CheckForRegister);
}

void LoginLayer::onAccountChecked(int result)
{
    // The answer carries only a result, so name and password are read again from the boxes of the
    // tab that asked: the register tab for a free name, the login tab for a known account. The
    // first two results leave panel and chosen account as they are.
    switch (result) {
    case DB::AccountTaken:
        return screens().showMovingText(DB::text(Texts::CodeAccountTaken));
    case DB::AccountWrong:
        return screens().showMovingText(DB::text(Texts::CodeWrongPassword));
    case DB::AccountFree:
        return choose({ typed(loginLayer::NewName), typed(loginLayer::NewPassword) }, false);
    case DB::AccountKnown:
        return choose({ typed(loginLayer::LoginName), typed(loginLayer::LoginPassword) }, true);
    }
}

// Only remembers the account and returns to the start panel. Nothing is sent until Enter is
// tapped, and there the exists flag picks between logging in and registering.
void LoginLayer::choose(const DB::AccountInfo& account, bool exists)
{
    accountChosen_ = true;
    accountExists_ = exists;
    login_->setCurrentLoginAccount(account.name.c_str(), account.password.c_str());
    setLabelString(loginLayer::Account, account.name);
    showServer(login_->getCurSelectGameServer());
    showStep(StepStart);
}

// --- Game servers: two in each row, the recent ones first -------------------------------------------------

void LoginLayer::openServers()
{
    // With no servers known the panel stays closed. The list that arrives later only updates the
    // shown server, so the player has to tap once more to see it.
    if (login_->getGameServerCount() == 0) {
        screens().showMovingText(DB::text(Texts::NoServers));
        login_->RequestServerlist();
        return;
    }
    getTableViewById(loginLayer::ServerList)->reloadData();
    showStep(StepServers);
}

int LoginLayer::GetTableViewCellsNumber(ControlId table)
{
    if (table != loginLayer::ServerList)
        return UILayerBase::GetTableViewCellsNumber(table);
    // The 2 stands for the two headers. With 3 recent servers and 5 in all, that is 2 + 3 + 2 = 7
    // rows.
    return recentRows() + allRows() + 2;
}

ControlId LoginLayer::getTableViewCellCtrlId(ControlId table, int row)
{
    if (table != loginLayer::ServerList)
        return loginLayer::SavedRow;
    // With 2 rows of recent servers, row 0 is their header, rows 1 and 2 hold them, row 3 is the
    // second header, and the full list starts at row 4. serverAt and the row count rely on the
    // same layout.
    if (row == 0)
        return loginLayer::RecentHeader;
    return row == recentRows() + 1 ? loginLayer::AllHeader : loginLayer::ServerRow;
}

const DB::gameserver* LoginLayer::serverAt(int row, int half) const
{
    // With 2 recent rows the full list starts at row 4. Row 2 on the right is then recent server 2
    // * 1 + 1 = 3, and row 5 on the left is server 2 * 1 + 0 = 2 of the full list. The header rows
    // must not be passed in.
    const int firstRow = recentRows() + 2; // of all servers
    return row < firstRow ? login_->getRecentLoginServerByIndex(2 * (row - 1) + half)
                          : login_->getGameServerByIndex(2 * (row - firstRow) + half);
}

static const char* markOf(const DB::gameserver& server)
{
    switch (server.state) {
    case DB::ServerStopped:
        return "GameServerState_Stop";
    case DB::ServerNew:
        return "GameServerState_NewOpen";
    // Every state other than stopped and new gets this mark.
    default:
        return "GameServerState_Hot";
    }
}

void LoginLayer::FillTableViewCellData(ControlId table, KsTableViewCell& cell, int row)
{
    if (table != loginLayer::ServerList)
        return UILayerBase::FillTableViewCellData(table, cell, row);
    static constexpr struct {
        Id<KsButtonControll> button;
        Id<KsLabelControll> name;
        Id<KsImageControll> mark;
    } halves[] = {
        { loginLayer::LeftServer, loginLayer::LeftName, loginLayer::LeftMark },
        { loginLayer::RightServer, loginLayer::RightName, loginLayer::RightMark },
    };
    // Headers have no server buttons. They must be left before serverAt, which for row 0 would
    // work out the index 2 * (0 - 1) = -2.
    if (!cell.getControllById(loginLayer::LeftServer))
        return; // a header
    for (int i = 0; i < 2; ++i) {
        const DB::gameserver* server = serverAt(row, i);
        // The pointer serves as the condition: the right half of the last row is hidden when the
        // number of servers is odd.
        cell.showCtrlById(halves[i].button, server);
        if (!server)
            continue;
        cell.setLabelString(halves[i].name, server->name);
        IconParts::setPicture(cell.getImageById(halves[i].mark), markOf(*server));
    }
}

void LoginLayer::chooseServer(const DB::gameserver* server)
{
    if (!server)
        return;
    engine::log(engine::LogLevel::Information, "select server name = %s", server->name.c_str());
    // A stopped server is selected and shown as well. The difference is only that the list stays
    // open with a notice, so that the player can pick another.
    login_->setCurSelectGameServer(server->serverId);
    showServer(server);
    if (server->state == DB::ServerStopped)
        screens().showMovingText(DB::text(Texts::ServerStopped));
    else
        showStep(StepStart);
}

void LoginLayer::showServer(const DB::gameserver* server)
{
    // Null leaves the name and mark that are already shown, for instance when there is no recent
    // server yet.
    if (!server)
        return;
    setLabelString(loginLayer::Server, server->name);
    IconParts::setPicture(getImageById(loginLayer::ServerMark), markOf(*server));
}

} // namespace

REGISTER_LAYER("loginLayer", LoginLayer)

} // namespace UI
