import { combineStops } from '../../core/events/combineStops.ts';
import { isPhone } from '../../core/tools/shareFor.ts';
import { copyText } from '../../engine/clipboard.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { clamp } from '../../engine/math.ts';
import { setClipboardWriter } from '../copyBy.ts';
import { DEFAULT_PORTS, getHost, getPort, getUrlMeta } from './addresses.ts';
import { type Reply, ShellCalls, SUCCESS } from './ShellCalls.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** The native shell. Contains only the public members, so that tests can replace individual functions. */
    GSdkHelper: Pick<sdkHelper, keyof sdkHelper>;
  }
}

type SafeArea = 'orientation safeinsetbutton safeinsetleft safeinsetright safeinsettop';
/** `qdname` is the channel (`src/net/login/channels.ts`); `env` is the environment: "0" and "1" for tests, "2" live. */
type Device = 'apk_id sdkAppid qdname uuid version env versionCode machine';
type Account = 'thead tsex tnick openid unionid loginType';
type AppleAccount = 'user familyName givenName email identityTokenStr authorizationCodeStr realUserStatus loginType';
type Page = 'urlStr type userScalable enableBounces showTitle allowsInline allowsMedia showProgress';
type Share = 'shareType contentType title text url imageUrl userName roomStr miniType';
type WeChatOrder = 'appid timestamp partnerid prepayid noncestr package sign';
type YybPlayer =
  'appid openkey sessionId sessionType loginType accessToken deviceid openId pf pfkey refreshToken debug';
type Place = 'longitude latitude country province city cityCode district adCode time';

/** Commands of the native shell that are sent with `CallSDK`. */
const Command = {
  CLIPBOARD: '1010',
  CLOSE_SPLASH: '2030',
  GET_PAYMENT_DATA: '3010',
  PLAY_ADVERT: '6002',
  SET_SPEAKER_VOLUME: '9011',
} as const;
/** Values of `action` for the clipboard command. */
const ClipboardAction = { READ: '1', WRITE: '2' } as const;
const CLIPBOARD_FIELDS = { toApp: '999', toWeixin: '999' };
/** The `status` in the response if the native shell has redirected an address. */
const REDIRECTED = '1';
const HTTPS_PORT = '443';
/** In milliseconds. */
const VIBRATION_TIME = 200;
const EMPTY_ROLE = { role_id: '', role_name: '', server_id: '', server_name: '' };
// biome-ignore format: names fill the lines
const EMPTY_WF_ROLE = {
  DataType: '', MoneyNum: '', RoleCreateTime: '', RoleID: '', RoleName: '', RoleLevel: '', RoleLevelUpTime: '',
  ServerID: '', ServerName: '',
};

/**
 * All commands of the native shell. The type parameters name the fields of the response, then those of the request.
 * Some of them are unused so far.
 *
 * The shell also sends messages on its own, with these numbers as `type`:
 *
 * - 1005: The network has changed. `networktype` is "0" if there is none.
 * - 2010: The player wants to sign in with their account at the channel.
 * - 2011: The player is too young to play now.
 * - 2014: How the player signs in on the Apple channel. `login` is "0" for phone, "1" for Apple, "2" for guest.
 * - 3002, 3008: A purchase at Apple or Huawei that hasn't been completed, with the fields of a new one.
 * - 6002: An advertisement has started (code "0"), failed ("1"), been watched ("7") or been closed ("9").
 * - 8001: The download of a new app has made progress (code "0", `downporgress` in percent, `size` in megabytes), isn't
 *   allowed to store files ("1") or has failed ("2").
 */
export class sdkHelper extends ShellCalls {
  /** Starts to receive messages. On phones, text is copied with the native app's clipboard from now on. */
  override wake(): Stop {
    const stopMessages = super.wake();
    if (!isPhone()) return stopMessages;

    const restoreClipboard = setClipboardWriter((text) => this.setClipStr(text));
    return combineStops(stopMessages, restoreClipboard);
  }

  // ---- the device

  readonly quitGame = this.oneWayCommand('1001');
  private readonly fetchStartInfo = this.asyncCommand<`${Device} ${SafeArea}`>('1002');
  readonly openUrl = this.oneWayCommand<Page>('1003');
  /** Opens this app's page in the system settings. */
  readonly openSetting = this.oneWayCommand('1004');
  readonly getNetType = this.asyncCommand<'networktype'>('1005');
  readonly getBattery = this.asyncCommand<'ischarging power'>('1006');
  private readonly vibrateNatively = this.oneWayCommand('1007');
  readonly getImgByCamera = this.asyncCommand<'imageData'>('1008');
  readonly getImgByAlbum = this.asyncCommand<'imageData'>('1009');
  readonly getClipStr = this.asyncCommand<'clipStr'>(Command.CLIPBOARD, {
    action: ClipboardAction.READ,
    info: '',
    ...CLIPBOARD_FIELDS,
  });
  readonly getSpeakPermissions = this.asyncCommand('1013');
  /** Returns the data of the push notification that opened the app. */
  readonly getPushData = this.syncCommand<'pushMsg'>('1015');
  readonly getRegistID = this.syncCommand<'regId'>('1017');
  readonly getAndroidInfo = this.asyncCommand<'oaid imei mac android_id systemUser_agent webUser_agent'>('1018');
  readonly sendDouYinEvent = this.oneWayCommand('1020');

  /** Lets the phone vibrate briefly, also in browsers that support it. */
  readonly openVibration = (): void => {
    if (env.native) this.vibrateNatively();
    else globalThis.navigator?.vibrate?.(VIBRATION_TIME);
  };

  // ---- login, share and channels

  /** Returns the ways to sign in. The list contains "1" if WeChat is installed. */
  readonly getLoginList = this.syncCommand<'loginList'>('2001');
  readonly getShareList = this.syncCommand<'shareList'>('2002');
  readonly thirdSdkInit = this.oneWayCommand<'action configID'>('2003');
  readonly sdkWeChatLogin = this.asyncCommand<Account, 'loginType'>('2004', { loginType: '1' });
  readonly sdkAppleLogin = this.asyncCommand<AppleAccount, 'loginType'>('2004', { loginType: '2' });
  readonly sdkQQLogin = this.asyncCommand<Account, 'loginType'>('2004');
  readonly sdkShare = this.asyncCommand<never, Share>('2005');
  /** Signs the player in with the phone number of this device, without a code. */
  readonly sdkJiYanLogin = this.asyncCommand<'token process_id id_2_sign authcode', 'authType phoneNumber'>('2007', {
    authType: '',
    phoneNumber: '',
  });
  readonly sdkVivoLogin = this.asyncCommand<'userName openID authToken'>('2008');
  readonly sdkQihooLogin = this.asyncCommand<'token'>('2008');
  readonly sdkHuanweiLogin = this.asyncCommand<'thead tsex tnick tuname unionid authorizationcode'>('2008');
  readonly sdkOppoLogin = this.asyncCommand<'tnick tuname token channel adid bundleID iMei oaid'>('2008');
  readonly sdkYybLogin = this.asyncCommand<'thead tsex tnick tuname type', 'type'>('2008');
  readonly sdkLenovoLogin = this.asyncCommand<'loginST'>('2008');
  private readonly channelLogin = this.rawCommand('2008');
  readonly changeYybLogin = this.oneWayCommand('2009');
  /** Reports the player's profile, such as name and level, to distribution channels that require it. */
  readonly wf_submitData = this.oneWayCommand('2013', EMPTY_WF_ROLE);
  readonly bilibili_submitData = this.oneWayCommand('2013', EMPTY_ROLE);
  readonly quitSDK = this.oneWayCommand('2022');

  // ---- payment

  /** Requests the purchases that were paid for but never completed. They arrive as push messages. */
  readonly getIOSBuDan = this.oneWayCommand('3000');
  readonly getPaymentList = this.asyncCommand<'payList'>('3001');
  readonly callApplePay = this.asyncCommand<
    'orderId transactionIdentifierStr transactionReceiptStr dovExtra',
    'price type orderId dovExtra'
  >('3002');
  readonly endApplePay = this.asyncCommand<never, 'orderId'>('3003');
  readonly callWechatPay = this.asyncCommand<never, WeChatOrder>('3004');
  readonly callAliPayPay = this.asyncCommand<never, 'jsonstr'>('3005');
  /** Pays through the distribution channel. The format of the order differs from channel to channel. */
  readonly callQDPay = this.asyncCommand('3006');
  readonly callQDHuaweiPay = this.asyncCommand<'apppurchasedata purchasedatasign', 'orderid productid'>('3006');
  readonly endHuaweiPay = this.asyncCommand<never, 'purchaseToken'>('3007');
  readonly gethuaweiBuDan = this.oneWayCommand('3008');
  readonly getYybPayData = this.syncCommand<YybPlayer>('3009');

  // ---- location, and the map that the native app can show

  readonly haveOpenLocation = this.asyncCommand('5000');
  readonly openLocation = this.asyncCommand('5001');
  readonly getLocation = this.asyncCommand<Place>('5002');
  private readonly distance = this.syncCommand<'distance', 'latitude_A latitude_B longitude_A longitude_B'>('5003');
  readonly showMap = this.oneWayCommand('5004');
  readonly updatePosition = this.oneWayCommand('5005');
  readonly hideMap = this.oneWayCommand('5006');
  readonly showNearBy = this.oneWayCommand<'nearBy learMark'>('5007');
  readonly locationCity = this.oneWayCommand<'lat lon'>('5008');
  readonly showMe = this.oneWayCommand<'uid gender avatar lon lat acs acf isFriend'>('5009');
  readonly showBox = this.oneWayCommand<'list'>('5010');
  readonly removeBox = this.oneWayCommand<'id'>('5011');
  readonly clickMap = this.oneWayCommand<'clickMap'>('5015');

  // ---- advertisements, packages, address translation

  readonly getIDFA = this.asyncCommand<'idfa'>('6000');
  readonly advertLoad = this.asyncCommand<never, 'slotId'>('6001');
  private readonly playSplash = this.syncCommand<never, 'slotId sceneId'>('6004');
  readonly setGreatWall = this.asyncCommand<never, 'gw_1 gw_2'>('7001');
  readonly getGreatWallTrans = this.syncCommand<'host port status', 'host port'>('7002');
  private readonly download = this.oneWayCommand<'url upstate md5code des title autoInstall'>('8001');
  readonly gotoAppStore = this.oneWayCommand('8003');

  // ---- voice

  readonly GC_InitVoive = this.booleanCommand<'appID appKey uid'>('9001');
  readonly GC_getVoiveKey = this.booleanCommand<'timeoutVal'>('9002', { timeoutVal: '5000' });
  readonly GC_StartRecord = this.rawCommand<'filePath'>('9003');
  readonly GC_EndRecord = this.rawCommand('9004');
  readonly GC_UploadRecordedFile = this.rawCommand<'filePath'>('9005');
  readonly GC_RequestDownloadRecordedFile = this.rawCommand<'fileID downloadFilePath'>('9006');
  readonly GC_PlayRecordFile = this.rawCommand<'downloadFilePath'>('9007');
  readonly GC_StopPlayRecordFile = this.rawCommand('9008');
  readonly GC_SetVoiceMode = this.booleanCommand('9009', { mode: '1' });

  // ---- commands that need extra steps

  /** Returns data about the device and its safe area. Returns null on Windows, where the shell has no such command. */
  async askStartInfo(): Promise<Reply<`${Device} ${SafeArea}`> | null> {
    return env.os === 'windows' ? null : this.fetchStartInfo();
  }

  setClipStr(text: string): void {
    this.CallSDK(Command.CLIPBOARD, { action: ClipboardAction.WRITE, info: text, ...CLIPBOARD_FIELDS });
  }

  /**
   * Signs in through the distribution channel. Returns the response code and the player's data as JSON. Unlike with
   * other commands, the data is also returned if the code means a failure.
   */
  async sdkQdCommonLogin(): Promise<Reply<'loginjson'>> {
    const { code, data } = await this.channelLogin();
    return { code, loginjson: JSON.stringify(data) };
  }

  /** Closes the picture that the native app shows while the client starts. */
  closeSplash(): void {
    log.info('通知壳子 关闭启动页');
    this.CallSDK(Command.CLOSE_SPLASH);
  }

  getCommonPayjson(): { code: string; payjson: unknown } {
    const { code, data } = this.CallSDK(Command.GET_PAYMENT_DATA);
    return { code, payjson: data };
  }

  async getDistance(coordinates: Parameters<sdkHelper['distance']>[0]): Promise<Reply<'distance'>> {
    return this.distance(coordinates);
  }

  /** Plays an advertisement. Its progress arrives as push messages with `advertcallid`. */
  advertPlay(request: { slotId: string; sceneId: string }, advertcallid: string): void {
    this.CallSDK(Command.PLAY_ADVERT, request, null, advertcallid);
  }

  splashAdvertPlay(request: { slotId: string; sceneId: string }): boolean {
    return this.playSplash(request).code === SUCCESS;
  }

  /** Downloads a new version of the app. On iOS it opens the app store instead. */
  downloadGame(request: Parameters<sdkHelper['download']>[0]): void {
    if (env.os === 'ios') this.gotoAppStore();
    else if (env.os === 'android') this.download(request);
  }

  /** Sets the volume of the voice chat. Takes a number from 0 to 1 and sends it as 1 to 100. */
  GC_SetspeakVolume({ speakVolume }: { speakVolume: number }): void {
    const percent = clamp(Math.floor(100 * speakVolume), 1, 100);
    this.CallSDK(Command.SET_SPEAKER_VOLUME, { speakVolume: percent });
  }

  webCopyString(text: unknown): Promise<boolean> {
    return copyText(String(text));
  }

  // ---- addresses

  readonly getUrlMeta = getUrlMeta;
  readonly getHost = getHost;
  readonly getPort = getPort;

  /** Returns the URL to use for a server, because the native shell may redirect it to another host and port. */
  getGreatWallUrl(scheme: string, domain: string, port: string, path: string): string {
    const portToTranslate = port || DEFAULT_PORTS[scheme] || '';
    const response = this.getGreatWallTrans({ host: domain, port: portToTranslate });
    const target = response.status === REDIRECTED ? response : { host: domain, port };
    const portSuffix = target.port ? `:${target.port}` : '';
    return `${scheme}://${target.host}${portSuffix}/${path}`;
  }

  /**
   * Returns the host and port to use for a server, because the native shell may redirect it. If no port is given, the
   * returned port is empty, too.
   */
  getNewHost(host: string, port = ''): Reply<'host port status'> {
    const response = this.getGreatWallTrans({ host, port: port || HTTPS_PORT });
    const target = response.status === REDIRECTED ? response : { host, port };
    const targetPort = port ? target.port : '';
    return { ...response, host: target.host, port: targetPort };
  }
}
