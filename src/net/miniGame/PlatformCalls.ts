import { log } from '../../engine/log.ts';
import type { Platform } from '../../engine/miniGame/host.ts';
import { platform } from './platform.ts';
import { getGPS } from './position.ts';

export type Query = Record<string, unknown>;

/** Functions of the platform that get the caller's options unchanged. */
type ForwardedCall =
  | 'updateShareMenu'
  | 'getSystemInfo'
  | 'chooseMedia'
  | 'openChannelsUserProfile'
  | 'openChannelsActivity'
  | 'openChannelsLive'
  | 'openChannelsLiveCollection'
  | 'startGameLive'
  | 'checkGameLiveEnabled'
  | 'getUserGameLiveDetails'
  | 'getUserCurrentGameliveInfo';
type OptionsOf<Name extends ForwardedCall> = NonNullable<Parameters<NonNullable<Platform[Name]>>[0]>;
type ForwardedCalls = { [Name in ForwardedCall]?: (options: OptionsOf<Name>) => unknown };

interface ServiceChat {
  /** If true, the chat with customer service opens with a card that the player can send at once. */
  is_fast_send_card?: boolean;
  title?: string;
  query?: Query;
  img_url?: string;
  callback?(result: unknown): void;
}

/** Functions of the mini-game platform. On other platforms, most of them do nothing. Some of them are unused so far. */
export class PlatformCalls {
  readonly updateShareMenu = forwardCall('updateShareMenu');
  readonly getSystemInfo = forwardCall('getSystemInfo');
  readonly chooseMedia = forwardCall('chooseMedia');
  readonly openChannelsUserProfile = forwardCall('openChannelsUserProfile');
  readonly openChannelsActivity = forwardCall('openChannelsActivity');
  readonly openChannelsLive = forwardCall('openChannelsLive');
  readonly openChannelsLiveCollection = forwardCall('openChannelsLiveCollection');
  readonly startGameLive = forwardCall('startGameLive');
  readonly checkGameLiveEnabled = forwardCall('checkGameLiveEnabled');
  readonly getUserGameLiveDetails = forwardCall('getUserGameLiveDetails');
  readonly getUserCurrentGameliveInfo = forwardCall('getUserCurrentGameliveInfo');

  getClipboardData(success: (result: { data: string }) => void): void {
    platform()?.getClipboardData({ success });
  }

  setClipboardData(data: string, success?: () => void, fail?: () => void): void {
    platform()?.setClipboardData({ data, success, fail });
  }

  readonly getGps = getGPS;

  /**
   * Returns for each of the platform's permissions whether the player has granted it, or null if the platform doesn't
   * report this.
   */
  getSetting(): Promise<{ authSetting: WechatMinigame.AuthSetting } | null> {
    return new Promise((resolve) => {
      const api = platform();
      if (api) api.getSetting({ success: resolve, fail: () => resolve(null) });
      else resolve(null);
    });
  }

  setPreferredFramesPerSecond(rate: number): void {
    platform()?.setPreferredFramesPerSecond?.(rate);
  }

  /** Call this only on the mini-game platform; it throws elsewhere. */
  getFileSystemManager() {
    return platform()!.getFileSystemManager();
  }

  /**
   * Asks the player to accept messages of the mini-game platform. `callback` gets the answer for each template ID, or
   * null if the request failed.
   */
  requestSubscribeMessage(
    options: { tmplIds: string[] },
    callback: (result: Record<string, string> | null) => void,
  ): void {
    const fail = (error: unknown) => {
      log.debug('requestSubscribeMessage', error);
      callback(null);
    };
    platform()?.requestSubscribeMessage({ ...options, success: callback, fail });
  }

  /** Opens a chat with customer service. `callback` gets the platform's result, or null if the chat didn't open. */
  openCustomerServiceConversation({ is_fast_send_card, title, query, img_url, callback }: ServiceChat): void {
    const card = is_fast_send_card
      ? { sendMessageTitle: title ?? '', sendMessagePath: queryText(query), sendMessageImg: img_url ?? '' }
      : {};

    platform()?.openCustomerServiceConversation({
      showMessageCard: is_fast_send_card,
      ...card,
      success: (result) => callback?.(result),
      fail: () => callback?.(null),
    });
  }

  /** Opens another mini program of the platform. */
  jump(appId: string, path: string, success: () => void, fail: () => void): void {
    platform()?.navigateToMiniProgram({ appId, path, success, fail });
  }
}

/**
 * Returns a function that passes its options to the platform's function of this name. If the player's version of the
 * platform doesn't have it, the call fails.
 */
function forwardCall<Name extends ForwardedCall>(name: Name) {
  return (options: OptionsOf<Name>): void => {
    const calls: ForwardedCalls | undefined = platform();
    const call = calls?.[name];
    if (call) call(options);
    else if (calls) options.fail?.({ errMsg: `${name}:fail not supported` });
  };
}

/** Returns the query of a link as text. It isn't percent-encoded, because the code that reads it doesn't decode it. */
export function queryText(query: Query = {}): string {
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${value}`);
  return pairs.join('&');
}
