/** Distribution channels, as the native shell names them and the server registers players under them. */
export const ChannelType = {
  BROWSER: 'browser',
  WECHAT: 'wechat',
  H5_OFFICIAL: 'h5_official',
  VARNOK: 'varnok',
  DOUYIN: 'douyin',
  HUAWEI: 'huawei',
  VIVO: 'vivo',
  OPPO: 'oppo',
  YYB: 'yyb',
  QIHOO: 'qihoo',
  APPLE: 'apple',
  DOUYU: 'douyu',
} as const;
export type ChannelType = (typeof ChannelType)[keyof typeof ChannelType];

/** Their players tap for every login: none begins by itself. */
export const WANT_A_TAP: readonly string[] = [
  ChannelType.HUAWEI,
  ChannelType.DOUYIN,
  ChannelType.YYB,
  ChannelType.VIVO,
  ChannelType.DOUYU,
];
/** They are asked anew every time who the player is: a stored login is worth nothing there. */
export const ASKED_ANEW: readonly string[] = [...WANT_A_TAP, ChannelType.QIHOO];

/** How the player chose to sign in. The shell of YYB reads 1 as QQ. */
export const LoginMethod = {
  NONE: 0,
  QQ: 1,
  WECHAT: 2,
  GUEST: 3,
  /** Number and SMS code. */
  PHONE: 4,
  /** One tap: the carrier vouches for the number. */
  PHONE_JIYAN: 5,
  APPLE: 6,
  /** The channel's own account. */
  CHANNEL: 7,
} as const;
export type LoginMethod = (typeof LoginMethod)[keyof typeof LoginMethod];
