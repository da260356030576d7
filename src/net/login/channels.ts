/** Distribution channels, as named by the native shell. The server registers players under these names. */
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

/** Channels where the player must tap a button to sign in. Logins never start automatically there. */
export const TAP_LOGIN_CHANNELS: readonly string[] = [
  ChannelType.HUAWEI,
  ChannelType.DOUYIN,
  ChannelType.YYB,
  ChannelType.VIVO,
  ChannelType.DOUYU,
];
/** Channels that have to identify the player at every login. A stored login is never reused there. */
export const FRESH_LOGIN_CHANNELS: readonly string[] = [...TAP_LOGIN_CHANNELS, ChannelType.QIHOO];

/** How the player chose to sign in. The native shell of the YYB channel also reads 1 as QQ. */
export const LoginMethod = {
  NONE: 0,
  QQ: 1,
  WECHAT: 2,
  GUEST: 3,
  /** Phone number and SMS code. */
  PHONE: 4,
  /** One tap: the mobile carrier confirms the phone number. */
  PHONE_JIYAN: 5,
  APPLE: 6,
  /** The player's account at the channel. */
  CHANNEL: 7,
} as const;
export type LoginMethod = (typeof LoginMethod)[keyof typeof LoginMethod];
