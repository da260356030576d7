import { log } from '../../engine/log.ts';
import { type Options, type PlainCalls, platform } from './platform.ts';
import { getGPS } from './position.ts';

export type Query = Record<string, unknown>;

interface ServiceChat {
  /** The player finds a card in the chat that he can send at once. */
  is_fast_send_card?: boolean;
  title?: string;
  query?: Query;
  img_url?: string;
  callback?(result: unknown): void;
}

/** What the mini-game platform does when it is asked. Everywhere else nothing happens. */
export class PlatformCalls {
  readonly updateShareMenu = passOn('updateShareMenu');
  readonly getSystemInfo = passOn('getSystemInfo');
  readonly chooseMedia = passOn('chooseMedia');
  readonly openChannelsUserProfile = passOn('openChannelsUserProfile');
  readonly openChannelsActivity = passOn('openChannelsActivity');
  readonly openChannelsLive = passOn('openChannelsLive');
  readonly openChannelsLiveCollection = passOn('openChannelsLiveCollection');
  readonly startGameLive = passOn('startGameLive');
  readonly checkGameLiveEnabled = passOn('checkGameLiveEnabled');
  readonly getUserGameLiveDetails = passOn('getUserGameLiveDetails');
  readonly getUserCurrentGameliveInfo = passOn('getUserCurrentGameliveInfo');

  getClipboardData(success: (result: { data: string }) => void): void {
    platform()?.getClipboardData({ success });
  }

  setClipboardData(data: string, success?: () => void, fail?: () => void): void {
    platform()?.setClipboardData({ data, success, fail });
  }

  readonly getGps = getGPS;

  /** What the player has allowed; null when the platform doesn't tell. */
  getSetting(): Promise<{ authSetting: Record<string, boolean | undefined> } | null> {
    return new Promise((done) => {
      const here = platform();
      if (here) here.getSetting({ success: done, fail: () => done(null) });
      else done(null);
    });
  }

  setPreferredFramesPerSecond(rate: number): void {
    platform()?.setPreferredFramesPerSecond?.(rate);
  }

  /** Only there on the platform. */
  getFileSystemManager() {
    return platform()!.getFileSystemManager();
  }

  /** Says for each template id whether the player accepts its messages; null when he wasn't asked. */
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

  openCustomerServiceConversation({ is_fast_send_card, title, query, img_url, callback }: ServiceChat): void {
    const card = is_fast_send_card && {
      sendMessageTitle: title ?? '',
      sendMessagePath: queryText(query),
      sendMessageImg: img_url ?? '',
    };
    platform()?.openCustomerServiceConversation({
      showMessageCard: is_fast_send_card,
      ...card,
      success: (result) => callback?.(result),
      fail: () => callback?.(null),
    });
  }

  /** Opens another mini program. */
  jump(appId: string, path: string, success: () => void, fail: () => void): void {
    platform()?.navigateToMiniProgram({ appId, path, success, fail });
  }
}

function passOn(name: keyof PlainCalls) {
  return (options: Options): void => {
    platform()?.[name]?.(options);
  };
}

/** As it is: who reads it doesn't unescape. */
export function queryText(query: Query = {}): string {
  return Object.entries(query)
    .map(([name, value]) => `${name}=${value}`)
    .join('&');
}
