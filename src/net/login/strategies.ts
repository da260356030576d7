import { AppConfig } from '../../core/config/AppConfig.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { env } from '../../engine/env.ts';
import { protectedStore } from '../../engine/protectedStore.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { callApi } from '../http/callApi.ts';
import { platform } from '../miniGame/platform.ts';
import { ChannelType, LoginMethod } from './channels.ts';
import { ILoginStrategy } from './ILoginStrategy.ts';
import type { Credentials } from './loginFields.ts';
import { AppleLoginStrategy, SHELL_STRATEGIES } from './shellStrategies.ts';

const GUEST_KEY = 'GUEST_ACCOUNT';

/** Used when no other page embeds the game. The player is a guest whose account name is generated in this browser. */
class BrowserLoginStrategy extends ILoginStrategy {
  constructor() {
    super(ChannelType.BROWSER);
  }

  protected async prepare(): Promise<Credentials | null> {
    this.setLoginMethod(LoginMethod.GUEST);
    // The stored account may still be loading, and a new one would overwrite it.
    const isStoreReady = await protectedStore.waitUntilRead();
    if (!isStoreReady) return null;

    const savedAccount = protectedStore.get(GUEST_KEY) ?? storage.get(GUEST_KEY);
    if (savedAccount !== null) return { account: savedAccount };

    const account = randomName();
    protectedStore.set(GUEST_KEY, account);
    // If only the page remembered the account, the player would start again with a new one after each reload.
    if (!(await protectedStore.isLasting())) storage.set(GUEST_KEY, account);
    return { account };
  }
}

/** Used when another page embeds the game. That page identifies the player. */
class H5LoginStrategy extends ILoginStrategy {
  constructor() {
    super(ChannelType.H5_OFFICIAL);
  }

  protected prepare(): Promise<Credentials | null> {
    // The browser may have stored another method when the player opened the game without the host page.
    this.setLoginMethod(LoginMethod.CHANNEL);
    return new Promise((resolve) => {
      hub.Gh5Sdk.login(AppConfig.appId, AppConfig.mchId, {
        success: (player) => {
          this.setOpenId(player.openId);
          this.setSessionKey(player.token);
          this.setUnionId(player.unionId);
          resolve(player);
        },
        fail: () => resolve(null),
      });
    });
  }

  override exitGame(): void {
    hub.Gh5Sdk.exitGame();
  }
}

class WxLoginStrategy extends ILoginStrategy {
  constructor() {
    super(ChannelType.WECHAT);
  }

  /** Gets a login code from the platform. The game's server exchanges it for the player's IDs. */
  protected async prepare(): Promise<Credentials | null> {
    const code = await new Promise<string | undefined>((resolve) => {
      platform()!.login({ success: (response) => resolve(response.code), fail: () => resolve(undefined) });
    });
    if (!code) return null;

    const wechat_game_index = String(AppConfig.wechat_game_index);
    const response = await callApi(Api.getPlatformIds, { wechat_game_index, jscode: code });
    if (response?.status !== 0 || !response.data) return null;

    this.setOpenId(response.data.openid);
    this.setSessionKey(response.data.session_key);

    return response.data;
  }

  override setOpenId(id: string): void {
    super.setOpenId(id);
    platform()!.setStorageSync('openId', id);
  }

  override getOpenId(): string {
    return super.getOpenId() || platform()!.getStorageSync<string>('openId');
  }

  override onKickOffline(): void {
    this.exitGame();
  }

  override exitGame(): void {
    platform()!.exitMiniProgram();
  }
}

/** Returns the login strategy for this platform, or null if the channel is unknown. */
export function chooseStrategy(): ILoginStrategy | null {
  if (env.miniGame) return new WxLoginStrategy();

  const isWebPage = !env.native;
  if (isWebPage) return env.framed ? new H5LoginStrategy() : new BrowserLoginStrategy();

  if (env.os === 'ios') return new AppleLoginStrategy();

  const StrategyClass = SHELL_STRATEGIES[AppConfig.channelName];
  return StrategyClass ? new StrategyClass(AppConfig.channelName as ChannelType) : null;
}

/** Returns 32 random hexadecimal digits. */
function randomName(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const digitPairs = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0'));
  return digitPairs.join('');
}
