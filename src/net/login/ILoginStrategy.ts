import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { randomInt } from '../../core/tools/random.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Api, type ApiReply, type LoginRecord } from '../../core/wire/httpCalls.ts';
import { app } from '../../engine/app.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { callApi } from '../http/callApi.ts';
import { ChannelType, LoginMethod } from './channels.ts';
import { type Credentials, loginFields } from './loginFields.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_login_prepare_error: [];
    on_http_login_result: [result: ApiReply<LoginRecord> | null];
  }
}

/** What the login screens pass to a login. Empty for an automatic login. */
export interface LoginParams {
  /** Name of the distribution channel, such as an app store, through which the player signs in. */
  qdname?: string;
  loginMethod?: LoginMethod;
  hideLoading?: boolean;
  tel?: string;
  telCode?: string;
}

/**
 * Returned by `prepare` if the login stops without a further message, for example because the player has canceled it.
 */
export const ABORT: Credentials = { abort: true };

const METHOD_KEY = 'LOGIN_METHOD';
/** Login methods under whose name the server registers the player, instead of the channel's name. */
const REG_TYPES: Partial<Record<LoginMethod, string>> = {
  [LoginMethod.GUEST]: 'guest',
  [LoginMethod.PHONE]: 'phone',
  [LoginMethod.PHONE_JIYAN]: 'phone',
};

/** Base class for signing in through a distribution channel, such as an app store. */
export abstract class ILoginStrategy {
  private loginMethod = (Number(storage.get(METHOD_KEY)) || LoginMethod.NONE) as LoginMethod;
  private openId = '';
  private unionId = '';
  private sessionKey = '';
  private lastAttempt = 0;

  constructor(private readonly channel: ChannelType) {}

  /**
   * Gets the data that identifies the player from the distribution channel. Returns null if there is none, or `ABORT`
   * if the login stops without a further message, for example because the player has canceled it.
   */
  protected abstract prepare(params: LoginParams): Promise<Credentials | null>;

  /** Gets the data that identifies the player from the distribution channel, and signs them in with it. */
  async processLogin(params: LoginParams = {}): Promise<void> {
    const isCurrent = this.startAttempt();
    if (params.loginMethod) this.setLoginMethod(params.loginMethod);

    const credentials = await this.prepare(params).catch((error) => {
      log.error('login', this.channel, error);
      return null;
    });
    if (!isCurrent()) return;

    if (!credentials) eventMananger.sendEvent(EventName.on_login_prepare_error);
    else if (credentials.abort) hub.UiWaiting.hideWaiting();
    else await this.login(this.channel, credentials, isCurrent);
  }

  /**
   * Starts an attempt. Returns a function that tells whether it is still the latest one, because an earlier attempt
   * must neither replace nor end a later one.
   */
  private startAttempt(): () => boolean {
    const attempt = ++this.lastAttempt;
    return () => attempt === this.lastAttempt;
  }

  /** Sends the data that identifies the player to the server. Some channels replace or add fields. */
  async login(channel: ChannelType, credentials: Credentials, isCurrent = this.startAttempt()): Promise<void> {
    const form: Record<string, unknown> = {
      account: credentials.account,
      regType: REG_TYPES[this.loginMethod] ?? channel,
      devType: credentials.devType ?? env.os,
      sex: String(randomInt(0, 2)),
      distinct_id: hub.thinkingHelper.getShushuDistinctId() || undefined,
      ...loginFields(channel, this.loginMethod, credentials),
    };

    // Don't send a login with neither an account nor an `openid`, because the server would take all such players for
    // the same one. One of the two is enough: some platforms only provide the `openid`.
    if (form.account || form.openid) await this.post(form, isCurrent);
    else eventMananger.sendEvent(EventName.on_login_prepare_error);
  }

  /** Requests new tokens for the player of a stored login. */
  async refreshToken(record: LoginRecord): Promise<void> {
    const isCurrent = this.startAttempt();
    const form: Record<string, unknown> = {
      account: record.user_name,
      userPwd: record.user_pwd,
      regType: record.reg_type,
      devType: env.os,
      loginType: '1',
    };

    if (this.channel === ChannelType.HUAWEI) {
      form.loginAppId = AppConfig.channelAppId;
      const credentials = await this.prepare({});
      form.authorization_code = credentials?.authorizationcode;
    }

    await this.post(form, isCurrent);
  }

  /** Requests a login code, which the server sends to the phone number. */
  async requestSMS(tel: string, onSent: () => void, onFailed: () => void): Promise<void> {
    const response = await callApi(Api.sendLoginCode, { tel });
    if (response?.status === 0) onSent();
    else onFailed();
  }

  switchAccount(): void {
    // This cancels a login that is still running.
    this.startAttempt();
    storage.remove(METHOD_KEY);
  }

  onKickOffline(): void {
    hub.dovImageCache.clear();
    app.restart();
  }

  exitGame(): void {
    // This only has an effect in a phone app. Some apps don't support it, so the page ends, too.
    hub.GSdkHelper.quitGame();
    app.end();
  }

  getChannel(): ChannelType {
    return this.channel;
  }

  setLoginMethod(method: LoginMethod): void {
    this.loginMethod = method;
    storage.set(METHOD_KEY, String(method));
  }

  getLoginMethod(): LoginMethod {
    return this.loginMethod;
  }

  setOpenId(id: string): void {
    this.openId = id;
  }

  getOpenId(): string {
    return this.openId;
  }

  setSessionKey(key: string): void {
    this.sessionKey = key;
  }

  getSessionKey(): string {
    return this.sessionKey;
  }

  setUnionId(id: string): void {
    this.unionId = id;
  }

  getUnionId(): string {
    return this.unionId;
  }

  /** Sends the login and reports the response with an event, unless a later attempt has started. */
  private async post(form: Record<string, unknown>, isCurrent: () => boolean): Promise<void> {
    const send = async () => {
      if (!isCurrent()) return null;
      return callApi(Api.logIn, form);
    };
    const response = await retryUntilReply(send);
    if (isCurrent()) eventMananger.sendEvent(EventName.on_http_login_result, response);
  }
}
