import { AppConfig } from '../../core/config/AppConfig.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { DataHelper } from '../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../core/records/watchable.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showReason } from '../../core/tools/errorMessages.ts';
import { isSameDay } from '../../core/tools/times.ts';
import type { FoundDesk } from '../../core/wire/hall/coinRooms.ts';
import { Hall, type HallContent } from '../../core/wire/hallMessages.ts';
import type { ApiReply, LoginRecord } from '../../core/wire/httpCalls.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { files } from '../../engine/assets/files.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { askToRestart, offerRestartIfSlow } from '../askToRestart.ts';
import { askToRetry } from '../askToRetry.ts';
import { CONNECTION_LOST } from '../connection/NetHelper.ts';
import { askUntilAnswered, showQuestion } from '../questions.ts';
import type { ChannelType } from './channels.ts';
import { FRESH_LOGIN_CHANNELS, LoginMethod } from './channels.ts';
import { textOfError, textOfLogin } from './errorTexts.ts';
import { type Entry, openHall, type Welcome } from './hallEntry.ts';
import { IdentityCheck } from './IdentityCheck.ts';
import type { ILoginStrategy, LoginParams } from './ILoginStrategy.ts';
import {
  claimLoginRecord,
  loginRecordKey,
  readLoginRecord,
  removeLoginRecord,
  writeLoginRecord,
} from './loginRecord.ts';
import { welcomeNewPlayer } from './newPlayer.ts';
import { restoreScene } from './restoreScene.ts';
import { SocketLogin } from './SocketLogin.ts';
import { dealShellMessage } from './shellMessages.ts';
import { chooseStrategy } from './strategies.ts';

declare module '../../hub.ts' {
  interface Hub {
    loginService: LoginService;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * Sent when another account replaces the one that was logged in. Everything that keeps data of an account discards
     * it then.
     */
    on_account_change: [oldUid: number, newUid: number];
    on_show_login_window: [channel: ChannelType | undefined, message?: string];
    on_tcp_login_success: [];
  }
}

const LOGGING_IN = '登录中，请稍后...';
/**
 * Maximum time for which the loading overlay is shown during the HTTP login, in seconds. The login is sent up to three
 * times, with 5 seconds for each response.
 */
const HTTP_OVERLAY_SECONDS = 16;
/**
 * Maximum time for which the loading overlay is shown during the websocket login, in seconds. This is only a safeguard,
 * because the overlay is removed when the login ends.
 */
const MAX_OVERLAY_SECONDS = 300;
/** Used as the status if there was no response to the HTTP login. */
const NO_RESPONSE = -1;
/** Refusals of the HTTP login whose text is shown on the login screen instead of in a dialog. */
const STATUSES_WITH_TEXT = [1011, 1015, 1016, 1017];
/**
 * Error codes of the websocket login that mean outdated tokens. After `NEEDS_RECONNECT`, the connection also has to be
 * closed before new tokens are requested.
 */
const OUTDATED_TOKENS = [1002003, 1002004, 1002007];
const NEEDS_RECONNECT = 1002007;
/**
 * How many times in a row new tokens are requested automatically after a refused login. After that, the player is asked
 * to retry.
 */
const MAX_REFRESHES = 2;
/** Seconds after which a websocket login is retried automatically if it got no response. */
const RETRY_DELAY = 5;

const LOGGED_IN_ELSEWHERE = 1;
const KICK_TEXTS: Record<number, string | undefined> = {
  [LOGGED_IN_ELSEWHERE]: '您的账号已在其他设备登录，如非本人操作，请尽快重新登录并修改密码',
  2: '你的账号存在违规行为，已被系统封停!',
};

/**
 * Signs the player in: over HTTP to get the tokens, then on the websocket, and again whenever the connection was lost.
 */
@watchable
export class LoginService extends DataHelper {
  static customName = 'LoginService';

  /** Server time of the last login, in milliseconds. */
  @cacheable last_login_time = 0;
  /** The session; null before the first login and after the server or the player has ended it. */
  last_login_data: LoginRecord | null = null;
  private strategy: ILoginStrategy | null = null;
  /** True while the player wants to be signed in. */
  private wantsLogin = false;
  private refreshCount = 0;
  /** Closes the message that was shown when a login failed or ended, if it is still open. */
  private closeQuestion: Stop = () => {};
  private readonly socket = new SocketLogin({
    // If connecting has taken long, a question has replaced the overlay.
    onConnected: showOverlay,
    onInside: (entry, welcome) => this.enterHall(entry, welcome),
    onRefused: (errorId) => this.handleSocketRefusal(errorId),
  });
  private readonly identityCheck = new IdentityCheck();

  wake(): Stop {
    return combineStops(
      EventHelper.listen(this),
      () => this.identityCheck.stop(),
      () => this.socket.end(),
    );
  }

  /** Selects the login strategy for this platform and stores its channel in `AppConfig.channelName`. */
  initLoginStrategy(): void {
    this.strategy = chooseStrategy();
    if (this.strategy) AppConfig.channelName = this.strategy.getChannel();
    else log.error('no login for the channel', AppConfig.channelName);
  }

  // ---- over HTTP

  /**
   * Signs in with the stored login. If there is none or it can't be used, the channel (the platform or app store where
   * the player got the game) identifies the player.
   */
  async call_login(params: LoginParams = {}): Promise<void> {
    this.wantsLogin = true;
    if (!params.hideLoading) hub.UiWaiting.showWaiting(LOGGING_IN, HTTP_OVERLAY_SECONDS);

    const areFeaturesLoaded = await loadFeatures();
    // The login may have been canceled in the meantime.
    if (!areFeaturesLoaded || !this.wantsLogin) return;

    const record = this.getAutoLoginData();
    const isRecordValid = record && globalData.getServerTime() <= record.out_time * 1000;
    const needsNewLogin = !!params.telCode || FRESH_LOGIN_CHANNELS.includes(AppConfig.channelName);
    if (!isRecordValid || needsNewLogin) {
      void this.strategy?.processLogin(params);
      return;
    }

    this.openSession(record);
    this.TCPLogin();
  }

  @listen_method(EventName.on_http_login_result)
  on_http_login_result(response: ApiReply<LoginRecord> | null): void {
    // Ignore the response to a login that was canceled in the meantime.
    if (!this.wantsLogin) return;

    const record = response?.status === 0 && response.data;
    if (!record) {
      this.handleHttpRefusal(response?.status || NO_RESPONSE, response?.msg);
      return;
    }

    this.openSession(record);
    globalData.store({ isMergeUser: !!record.is_dov_data1 });
    this.setAutoLoginData(record);
    hub.thinkingHelper.login();
    report('login_client');
    this.TCPLogin();
  }

  @listen_method(EventName.on_login_prepare_error)
  on_login_prepare_error(): void {
    this.showLogin();
  }

  /** Uses the tokens of this login from now on. */
  private openSession(record: LoginRecord): void {
    const previousUid = globalData.myUid;
    const uid = Number(record.user_id);

    hub.httpHelper.http_token = record.auth_token;
    hub.msgHelper.setHeadToken(Number(record.qe_token));
    hub.msgHelper.setHeadUid(uid);
    this.last_login_data = record;

    const isOtherAccount = globalData.signIn(uid);
    if (isOtherAccount) eventMananger.sendEvent(EventName.on_account_change, previousUid, uid);
  }

  /** Ends the session on this device and removes the stored login. The connection stays open. */
  private endSession(): void {
    this.closeQuestion();
    this.clearAutoLoginData();
    this.last_login_data = null;
    this.wantsLogin = false;
    this.socket.end();
    this.identityCheck.stop();
    globalData.store({ loginState: false });
    hub.UiWaiting.hideWaiting();
  }

  /** Ends the session and shows why the HTTP login has failed. Afterwards, the player can sign in again. */
  private handleHttpRefusal(status: number, msg?: string): void {
    this.endSession();

    if (STATUSES_WITH_TEXT.includes(status)) {
      showReason(msg);
      this.showLogin(msg);
      return;
    }

    const isUnanswered = status === NO_RESPONSE;
    this.askToContinue(textOfLogin(status, msg), isUnanswered, () => this.showLogin());
  }

  private showLogin(text?: string): void {
    eventMananger.sendEvent(EventName.on_show_login_window, this.strategy?.getChannel(), text);
  }

  // ---- on the socket

  /** Connects again and signs in with the session's tokens. Does nothing without a session. */
  TCPLogin(): void {
    if (!this.last_login_data) {
      log.info('there is no session to log in with');
      return;
    }

    claimLoginRecord();
    this.closeQuestion();
    globalData.store({ loginState: false });
    showOverlay();

    // Battle rooms have a connection of their own, which is closed.
    hub.SocketManager2.inst.logout();
    this.socket.start(this.last_login_data.reg_type);
  }

  /** Called when the websocket login has succeeded. Announces this to the rest of the client with an event. */
  private enterHall(entry: Entry, welcome: Welcome): void {
    openHall(entry, welcome);
    this.refreshCount = 0;

    const now = globalData.getServerTime();
    const isFirstLoginToday = !isSameDay(now, this.last_login_time);
    if (isFirstLoginToday) globalData.store({ isFirstLogin_day: true });
    this.last_login_time = now;

    const loginMethod = this.strategy?.getLoginMethod() ?? LoginMethod.NONE;
    const canWelcome = this.identityCheck.run(loginMethod);
    if (canWelcome && globalData.isFirstLogin) void welcomeNewPlayer();

    // This removes all queued popups.
    hub.userManager.funcList = [];
    // Anything that is still loading in the hall shows its own overlay.
    hub.UiWaiting.hideWaiting();
    eventMananger.sendEvent(EventName.on_tcp_login_success);
  }

  /**
   * Called when the websocket login was refused or got no response. Requests new tokens if the old ones are outdated;
   * otherwise asks the player to retry.
   */
  private handleSocketRefusal(errorId: number | undefined): void {
    const record = this.last_login_data;
    const areTokensOutdated = OUTDATED_TOKENS.includes(errorId ?? 0);
    if (record && areTokensOutdated && this.refreshCount < MAX_REFRESHES) {
      this.refreshCount++;
      if (errorId === NEEDS_RECONNECT) hub.netHelper.close(() => this.strategy?.refreshToken(record));
      else void this.strategy?.refreshToken(record);
      return;
    }

    hub.UiWaiting.hideWaiting();
    this.refreshCount = 0;

    const message = textOfError(errorId);
    const isUnanswered = !errorId;
    const retry = () => this.TCPLogin();
    hub.netHelper.close(() => this.askToContinue(message, isUnanswered, retry, RETRY_DELAY));
  }

  /**
   * Shows why a login has failed until the player taps the button, which calls `proceed`. If there was no response, a
   * retry may succeed, so `proceed` is called automatically after `seconds` (0 for never). A refusal won't change by
   * itself.
   */
  private askToContinue(message: string, isUnanswered: boolean, proceed: () => void, seconds = 0): void {
    this.closeQuestion = askUntilAnswered((onDropped) => {
      if (isUnanswered) return askToRetry(message, proceed, seconds, onDropped);
      return showQuestion({ message, ok: '重试' }, proceed, undefined, onDropped);
    });
  }

  @listen_method(EventName.on_net_disconnect)
  on_net_disconnect(reason: number): void {
    const wasSignedIn = globalData.loginState;
    if (reason !== CONNECTION_LOST || !wasSignedIn) return;

    // Don't sign in while the game is in the background, where nobody would see it. Returning to the foreground signs
    // in again.
    if (!globalData.isInBackground) this.TCPLogin();
  }

  @listen_method(EventName.on_net_tcptryconnect)
  on_net_tcptryconnect(): void {
    this.TCPLogin();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.deskFound, id, message)) this.storeDesk(message);
    if (isPush(Hall.sessionEnded, id, message)) this.leaveSession(message);
  }

  /** Stores where the player sits. A desk that is found during a login isn't in the server's response to it. */
  private storeDesk({ desk_id, room_id }: FoundDesk): void {
    const { entry } = this.socket;
    if (entry && desk_id) Object.assign(entry, { desk_id, room_id, play_type: globalData.entergame?.play_type ?? 0 });
  }

  /** Signs the player out if the server has ended their session, and tells them why. */
  private leaveSession(message: HallContent<'sessionEnded'>): void {
    const isOwnSession = message.client_id === this.socket.entry?.client_id;
    if (!isOwnSession) return;

    this.clearAutoLoginData();
    const text = KICK_TEXTS[message.reason];
    if (!text) throw new Error('未知的错误消息');

    this.endSession();

    const leave = () => {
      if (message.reason === LOGGED_IN_ELSEWHERE) this.strategy?.onKickOffline();
      else this.exitGame();
    };
    hub.netHelper.close(() => {
      this.closeQuestion = askUntilAnswered((onDropped) =>
        showQuestion({ message: text, ok: '确定' }, leave, undefined, onDropped),
      );
    });
  }

  /** Returns the player to where they were. Called after `on_tcp_login_success`. */
  restoreScene(): Promise<void> {
    const { entry } = this.socket;
    return entry ? restoreScene(entry, this.socket.follow()) : Promise.resolve();
  }

  // ---- the player and their channel

  /** Signs the player out. With `resetAgreement`, they also have to accept the terms again. */
  switchAccount(resetAgreement = true): void {
    hub.netHelper.close();
    this.endSession();
    // `activityManager` doesn't exist until the hall's features have loaded.
    hub.activityManager?.clearActDataMap();
    if (resetAgreement) {
      storage.set('toggle_gou', 'false');
      storage.set('haveloggedin', 'false');
    }
    this.strategy?.switchAccount();
  }

  @listen_method(EventName.on_platform_msg)
  on_platform_msg(message: { type: string; code: string }): void {
    dealShellMessage(message);
  }

  exitGame(): void {
    this.strategy?.exitGame();
  }

  getOpenId(): string {
    return this.strategy?.getOpenId() ?? '';
  }

  getSessionKey(): string {
    return this.strategy?.getSessionKey() ?? '';
  }

  getUnionId(): string {
    return this.strategy?.getUnionId() ?? '';
  }

  requestSMS(tel: string, onSent: () => void, onFailed: () => void): void {
    void this.strategy?.requestSMS(tel, onSent, onFailed);
  }

  /**
   * Returns the storage key of the login record. Unused so far; for code that reads the stored record without this
   * service.
   */
  getAutoLoginKey(): string {
    return loginRecordKey();
  }

  getAutoLoginData(): LoginRecord | null {
    return readLoginRecord();
  }

  setAutoLoginData(record: LoginRecord): void {
    writeLoginRecord(record);
  }

  clearAutoLoginData(): void {
    removeLoginRecord();
  }
}

/** Loads the hall's features, because players can't sign in without them. Returns false if that failed. */
async function loadFeatures(): Promise<boolean> {
  try {
    await downloadHall();
    await offerRestartIfSlow(hub.addFeatures());
    return true;
  } catch (error) {
    log.error('the hall could not be loaded', error);
    hub.UiWaiting.hideWaiting();
    askToRestart();
    return false;
  }
}

/** Downloads the hall if it isn't there yet. The overlay that covers the login shows the progress. */
function downloadHall(): Promise<void> {
  let isShown = false;
  return files.downloadPart('hall', (share) => {
    const text = `正在加载 ${Math.floor(100 * share)}%`;
    if (share === 1) replaceOverlay(LOGGING_IN, HTTP_OVERLAY_SECONDS);
    else if (isShown) hub.UiWaiting.changeText(text);
    else replaceOverlay(text, MAX_OVERLAY_SECONDS);
    isShown = true;
  });
}

/** Covers the screen during the websocket login. */
function showOverlay(): void {
  replaceOverlay(LOGGING_IN, MAX_OVERLAY_SECONDS);
}

function replaceOverlay(text: string, seconds: number): void {
  // Hide an overlay that is already shown, because its own time limit would also end the new one.
  hub.UiWaiting.hideWaiting();
  hub.UiWaiting.showWaiting(text, seconds);
}
