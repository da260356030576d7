import { AppConfig } from '../../core/config/AppConfig.ts';
import { escapeText } from '../../core/wire/percentTexts.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { ChannelType, LoginMethod } from './channels.ts';

/** The channel's data about the player. The fields depend on the channel. */
export type Credentials = Record<string, any>;
type Fields = Record<string, unknown>;
type MakeFields = (credentials: Credentials) => Fields;

const phoneFields: MakeFields = ({ tel, telCode }) => ({ account: tel, telCode });

const oneTapFields =
  (jiyan: string): MakeFields =>
  ({ token, process_id, id_2_sign, authcode }) => ({
    account: id_2_sign,
    loginjson: JSON.stringify({ token, process_id, id_2_sign, authcode }),
    jiyan,
  });

/**
 * The first row that matches the channel and the login method (null matches any) defines the fields that the server
 * expects.
 */
const FIELD_RULES: [ChannelType, LoginMethod | null, MakeFields][] = [
  [
    ChannelType.WECHAT,
    null,
    ({ unionid, openid }) => ({ ...thirdUserFields(unionid, openid), ...launchChannelFields() }),
  ],
  [ChannelType.H5_OFFICIAL, null, ({ unionId, openId }) => thirdUserFields(unionId, openId)],
  [ChannelType.VARNOK, LoginMethod.GUEST, () => ({})],
  [ChannelType.VARNOK, LoginMethod.PHONE_JIYAN, oneTapFields('2')],
  [ChannelType.VARNOK, null, phoneFields],
  [ChannelType.DOUYIN, null, douyinFields],
  [
    ChannelType.HUAWEI,
    null,
    (player) => ({
      ...profileFields(player),
      account: player.tuname,
      unionid: player.unionid,
      authorization_code: player.authorizationcode,
      loginAppId: AppConfig.channelAppId,
    }),
  ],
  [
    ChannelType.VIVO,
    null,
    ({ openId, authToken, userName }) => ({ account: openId, authtoken: authToken ?? '', nick: encodeName(userName) }),
  ],
  [
    ChannelType.OPPO,
    null,
    ({ tuname, tnick, token }) => ({ account: tuname, nick: encodeName(tnick), authtoken: token ?? '' }),
  ],
  [ChannelType.YYB, null, (player) => ({ ...profileFields(player), account: player.tuname })],
  [ChannelType.QIHOO, null, ({ token }) => ({ account: ChannelType.QIHOO, access_token: token ?? '' })],
  [ChannelType.APPLE, LoginMethod.PHONE, phoneFields],
  [ChannelType.APPLE, LoginMethod.PHONE_JIYAN, oneTapFields('1')],
  [
    ChannelType.APPLE,
    LoginMethod.APPLE,
    ({ user }) => ({ reg_operators: 'ios', model: AppConfig.deviceName, account: user }),
  ],
  [
    ChannelType.APPLE,
    LoginMethod.WECHAT,
    (player) => ({
      ...profileFields(player),
      account: player.unionid,
      unionid: player.unionid,
      openid: player.openid,
      regType: ChannelType.WECHAT,
      sex: player.tsex === '男' ? '1' : '2',
    }),
  ],
  [
    ChannelType.DOUYU,
    null,
    ({ appid, sid }) => ({ account: sid, regType: ChannelType.DOUYU, loginjson: JSON.stringify({ appid, sid }) }),
  ],
];

/** Returns the fields that a channel adds to the login request or overrides there. */
export function loginFields(channel: ChannelType, method: LoginMethod, credentials: Credentials): Fields {
  for (const [ruleChannel, ruleMethod, makeFields] of FIELD_RULES) {
    const isForMethod = ruleMethod === null || ruleMethod === method;
    if (ruleChannel === channel && isForMethod) return makeFields(credentials);
  }
  return {};
}

function thirdUserFields(unionid: string | undefined, openid: string): Fields {
  return { account: unionid, openid, unionid: unionid ?? '', is_third_user: '1' };
}

/** The player's name, portrait and sex, as stored by the channel. */
function profileFields({ tsex, tnick, thead }: Credentials): Fields {
  const sex = { 男: '1', 女: '2' }[tsex as string] ?? '0';
  const portraitUrl = thead?.replace('http://', 'https://');
  return { sex, nick: encodeName(tnick), head: portraitUrl, is_third_user: '1' };
}

function encodeName(name: string | undefined): string {
  return escapeText(name ?? '');
}

/** The channel named in the link that opened the game. */
function launchChannelFields(): Fields {
  const channel = env.miniGame && hub.miniGame.getLaunchOptionsSync().query.channel;
  return channel && channel !== '0' ? { channel: String(channel) } : {};
}

function douyinFields({ openId, userName, loginjson }: Credentials): Fields {
  return {
    account: 'qd',
    openid: openId ?? '',
    nick: encodeName(userName),
    regType: AppConfig.channelName,
    devType: env.os,
    loginjson: encodeShellLogin(loginjson),
  };
}

/**
 * Returns the native app's login data, with the player's name encoded as the server expects it, or undefined if the
 * data can't be read.
 */
function encodeShellLogin(text: string | undefined): string | undefined {
  const report = (reason: string) =>
    hub.GExceptionReport.TRACKBACK('ERROR_LOGIN', { channel: '抖音', reason, params: '' });
  // A missing text can't be parsed either, so it is reported twice, with both reasons.
  if (!text) report('壳子未返回抖音登录参数');

  try {
    const login = JSON.parse(text ?? '');
    return JSON.stringify({ ...login, username: encodeName(login.username) });
  } catch {
    report('抖音参数解析异常');
    return undefined;
  }
}
