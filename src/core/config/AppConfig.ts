import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { session } from '../tools/session.ts';

/**
 * Creates a table of ids by environment: the first test environment has its own id, all other environments share one.
 */
const byEnvironment = (first: number, others: number): Record<string, number> => ({
  0: first,
  1: others,
  2: others,
  default: others,
});

/**
 * Package ids of the mini-game platform on iOS, and of the game in a frame of another page. Everywhere else, the id is a
 * setting.
 */
const IOS_MINI_GAME_PACKAGE = 401;
const HOST_PAGE_PACKAGE = 500;

/**
 * Settings that every part of the client reads. They are filled in layers at start-up (configLayers.ts); those that are
 * empty here come from the environment file.
 */
export const AppConfig = {
  /** Version of the part of the client that is named in `module` below, as of its last hot update. */
  VERSION: '28',
  /** 0 and 1 are test environments, 2 is production. */
  ENV: 0,
  _machId: byEnvironment(1001, 2001),
  _appId: byEnvironment(1101, 2101),

  DOTAPPID: '',
  HTTPDOT: '',
  HTTPSC: '',
  /** Address for login and account requests, and a few others. */
  HTTPREGISTER: '',
  /** Address for most other HTTP requests. */
  HTTPOTHER: '',
  HTTPIP: '',
  /** Origin of the account service, which binds phone numbers. Only for the mini-game: a page asks its own server. */
  ACCOUNT_URL: '',
  /** Socket addresses, in the order in which they are tried. */
  Server_Ip: [''],
  REMOTE_RES: '',
  CHECK_VER: '',
  REPLAY_URL: '',
  CANJU_URL: '',
  UNREGISTER_URL: '',
  /** Public register where anybody can look up the service's official registration. */
  FILING_URL: 'https://beian.miit.gov.cn/',
  /** The type of an account that is bound to a phone number. */
  PHONE_REG_TYPE: 'ombrelia',
  /** Address of the customer service. If it is empty, there is no support chat. */
  KEFU_URL: '',
  /** Text below the login button, by `channelId`, because each package names its own publisher and license numbers. */
  LOGIN_LINES: {} as Record<string, string>,
  /** Id of the operator's video channel on the mini-game platform. It begins with "sph". */
  VIDEO_CHANNEL: '',
  TRANSPARENT_BTN_URL: '',
  VADIDUVU_RUL: '',
  CDN_ROOT: '',
  CDN_PROJ: '',
  get CDN_CONTROL(): string {
    return AppConfig.CDN_PROJ + (AppConfig.ENV === 2 ? '/online' : '/test');
  },

  wechat_game_index: 100,
  offerId: '',
  get mchId(): number {
    return idOfEnvironment('mchId', AppConfig._machId);
  },
  get appId(): number {
    return idOfEnvironment('appId', AppConfig._appId);
  },
  /** Id of the package, which decides which tables, rooms and switches this client gets. */
  get ApkID(): number {
    if (env.miniGame) return env.os === 'ios' ? IOS_MINI_GAME_PACKAGE : AppConfig.default_apkid;

    if (env.native) {
      const isPhone = env.os === 'ios' || env.os === 'android';
      return isPhone ? AppConfig.channelId : AppConfig.default_apkid;
    }

    const isInHostPage = env.browser && env.framed;
    return isInHostPage ? HOST_PAGE_PACKAGE : AppConfig.default_apkid;
  },

  /** Whether debug messages are logged. The value is stored only in the log level, so that the two can't differ. */
  get DEBUG(): boolean {
    return log.level !== 'warn';
  },
  set DEBUG(on: boolean) {
    log.level = on ? 'debug' : 'warn';
  },
  DEBUG_ERROR: true,
  /** Mode of the address translation in the native shell; 0 turns it off. */
  USE_GREATWALL: 0,
  /** Key for signing HTTP requests. The server has the same one. */
  HTTPKEY: '',
  CACERT: 'assets/cacert.pem',
  /** Version of the configuration tables. */
  CONFIGVER: '0',
  wechat_app_id: '',
  user_action_set_id: 0,

  channelName: 'apple',
  channelId: 201,
  default_apkid: 201,
  channelAppId: '1',
  deviceId: 'uuid',
  deviceName: 'red mi',
  versionName: '1.0.0',
  versionCode: 1,
  module: 'hall',
};

/** Returns the id for the current environment. If there is none, throws an error with the setting's name. */
function idOfEnvironment(name: string, ids: Record<string, number>): number {
  const id = ids[AppConfig.ENV];
  if (!id) throw new Error(`${name} error  env:${AppConfig.ENV}`);
  return id;
}

session.environment = () => AppConfig.ENV;
session.debug = () => AppConfig.DEBUG;
