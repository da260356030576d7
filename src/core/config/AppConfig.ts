import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { session } from '../tools/session.ts';

/** Id of the host page by environment: the two test environments don't share one. */
const byEnvironment = (first: number, others: number): Record<string, number> => ({
  0: first,
  1: others,
  2: others,
  default: others,
});

/**
 * The settings that every part reads. Start-up fills them in layers (configLayers.ts); afterwards they stand.
 * What is empty here comes from the file of the environment.
 */
export const AppConfig = {
  /** Hot version of `module`. */
  VERSION: '28',
  /** 0 and 1 are test environments, 2 is online. */
  ENV: 0,
  _machId: byEnvironment(1001, 2001),
  _appId: byEnvironment(1101, 2101),

  DOTAPPID: '',
  HTTPDOT: '',
  HTTPSC: '',
  /** Login and account. */
  HTTPREGISTER: '',
  /** All other calls. */
  HTTPOTHER: '',
  HTTPIP: '',
  /** Socket addresses in the order in which they are tried. */
  Server_Ip: [''],
  REMOTE_RES: '',
  CHECK_VER: '',
  REPLAY_URL: '',
  CANJU_URL: '',
  UNREGISTER_URL: '',
  /** Where everybody can look up who is registered for a service. */
  FILING_URL: 'https://beian.miit.gov.cn/',
  /** As what an account counts that is bound to a phone number. */
  PHONE_REG_TYPE: 'ombrelia',
  /** Of customer service; without it there is no chat. */
  KEFU_URL: '',
  /** What stands below the login's button, by `channelId`: each package names its own publisher and licence numbers. */
  LOGIN_LINES: {} as Record<string, string>,
  /** Account name of the operator in the mini-game platform's video channel. */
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
  /** The package, which decides the tables, rooms and switches that this client gets. */
  get ApkID(): number {
    if (env.miniGame) return env.os === 'ios' ? 401 : AppConfig.default_apkid;
    if (env.native) return env.os === 'ios' || env.os === 'android' ? AppConfig.channelId : AppConfig.default_apkid;
    return env.browser && env.framed ? 500 : AppConfig.default_apkid;
  },

  /** Ordinary log lines. The logger keeps this switch, so that the two never differ. */
  get DEBUG(): boolean {
    return log.level !== 'warn';
  },
  set DEBUG(on: boolean) {
    log.level = on ? 'debug' : 'warn';
  },
  DEBUG_ERROR: true,
  /** Mode of the shell's address translation, 0 for none. */
  USE_GREATWALL: 0,
  /** Signs the HTTP requests; the server knows the same. */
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

function idOfEnvironment(name: string, ids: Record<string, number>): number {
  const id = ids[AppConfig.ENV];
  if (!id) throw new Error(`${name} error  env:${AppConfig.ENV}`);
  return id;
}

session.environment = () => AppConfig.ENV;
session.debug = () => AppConfig.DEBUG;
