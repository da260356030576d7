/**
 * Distribution channels: the platforms and app stores where players get the game. The native app and the server use the
 * same names.
 */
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

/**
 * Channels where the player must tap a button to sign in. The game never signs in automatically there when it starts.
 */
export const TAP_LOGIN_CHANNELS: readonly string[] = [
  ChannelType.HUAWEI,
  ChannelType.DOUYIN,
  ChannelType.YYB,
  ChannelType.VIVO,
  ChannelType.DOUYU,
];
/**
 * Channels that have to identify the player at every login. A stored login is never reused there. In a host page,
 * another player may have signed in since, and payments need the data from that page's login.
 */
export const FRESH_LOGIN_CHANNELS: readonly string[] = [
  ...TAP_LOGIN_CHANNELS,
  ChannelType.QIHOO,
  ChannelType.H5_OFFICIAL,
];

/**
 * How the player chose to sign in. Don't change the numbers: they are stored on the device and sent to the native app
 * of the YYB channel.
 */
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
