/** The game of the battle rooms, which have a lobby and a currency of their own. */
export const BATTLE_ROOM_GAME = 4148;
/** The scene of the make-ten game. */
export const MAKE_TEN = 'gamemain_c10ttl';

/** The scene that plays each game, by game id. */
export const GameScence: Readonly<Record<number, string | undefined>> = {
  0: 'gamemain_cjwfkwx_guide',
  1001: 'gamepoker',
  1066: 'gamemain',
  1079: 'gamemain_gdf',
  1080: 'gamemain_tianjtg',
  4003: 'gamemain_chinaxq',
  4010: 'gamemaintj',
  4023: 'gamemain_gdf',
  4024: 'gamemain_tianjtg',
  4035: 'gamemain',
  4040: 'gamemain_errenmj',
  4041: 'gamemain_xzdd',
  4064: 'gamemain_hzxl',
  4066: 'gamemain_shiykwx',
  4098: 'gamemain_tianjfk',
  4099: 'gamemain_fengkkwx',
  4113: 'gamemain_flhs',
  4115: 'gamemain_shennbz',
  4117: 'gamemain_fengkkwx',
  4118: 'gamemain_kkf',
  4119: 'gamemain_zzq',
  4120: 'gamemain_fkkkf',
  4121: 'gamemain_hzxl',
  4122: 'gamemain_hzxl',
  4123: 'gamemain_dbxl',
  4124: 'gamepoker_gdan',
  4126: 'gamemain_fengkkwx',
  4127: 'gamemain_hzmj',
  4128: 'gamemain_shanxkdd',
  4131: 'gamemain_cjwfkwx',
  4132: 'gamemain_datonggsj',
  4133: 'gamemain_gyzj',
  4134: 'gamemain_fkkdd',
  4135: 'gamemain_hangzmj',
  4136: 'gamemain_csmj',
  4137: 'gamemain_lymj',
  4142: 'gamemain_fkhzmj',
  4143: 'gamemain_mjddz',
  4144: 'gamemain_xskwx',
  4145: 'gamemain_maipaimj',
  4146: 'gamemain_12xz',
  4147: 'gamemain_fengkkwx',
  [BATTLE_ROOM_GAME]: 'gamemain_bgbjg',
  4149: 'gamemain_csmj',
  4150: 'gamemain_sexz',
  6001: MAKE_TEN,
  6002: 'gamemain_mjxxl',
};

/** Whether the scene belongs to a game, and not to the hall. */
export function isGameScene(scene: string): boolean {
  return Object.values(GameScence).includes(scene);
}
