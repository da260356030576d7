/**
 * How the pattern of a winning hand is announced: briefly, in large letters for the winner only, or in large letters
 * for everybody.
 */
export const AnnouncementLevel = { brief: 1, largeForWinner: 2, largeForAll: 3 } as const;

/** A pattern of the hand, or a way of winning, that is announced with a win. */
export interface WinKind {
  name: string;
  level?: (typeof AnnouncementLevel)[keyof typeof AnnouncementLevel];
  /** Whether this is a way of winning, not a pattern of the hand. */
  isWay?: boolean;
}

/** Patterns and ways of winning, by the numbers that the server sends. */
export type WinKinds = Readonly<Record<number, WinKind | undefined>>;

export const PLAIN_WIN = '平胡';
/** Name of a winning hand that is worth nothing by itself. */
const WORTHLESS = '屁胡';

/** Names of the patterns and ways of winning, by their number from 0. */
export const WIN_NAMES: readonly string[] = (
  '平胡 硬胡 边张 坎张 单钓 一般高 六连顺 双同刻 老少配 碰碰胡 ' +
  '断幺九 门清 自摸 杠上炮 抢杠胡 海底捞月 妙手回春 杠上开花 双暗刻 捉五魁 ' +
  '不求人 清一色 双杠 一条龙 三暗刻 金钩钓 大于五 小于五 三节高 全双刻 ' +
  '七对 将对 十二金钗 全带幺 四节高 全带五 绿一色 百万石 中钓中 全大 ' +
  '全中 全小 龙七对 四暗刻 双龙七对 九莲宝灯 天胡 地胡 三龙七对 连七对 ' +
  '全幺九 十八罗汉 双龙会 呼叫转移 退税 将七对 清碰碰胡 清七对 将金钩钓 将十八罗汉 ' +
  '清金钩钓 清龙七对 清十八罗汉 屁胡 天圆地方 十全十美 九五至尊 五行八卦 万里无双 百珠玑 ' +
  '百翠林'
).split(' ');

const WIN_WAYS = new Set('自摸 杠上炮 抢杠胡 海底捞月 妙手回春 杠上开花 呼叫转移 退税 屁胡'.split(' '));
export const isWayOfWinning = (name: string): boolean => WIN_WAYS.has(name);

/** Patterns from this number on are the most valuable. */
const FIRST_GREAT = WIN_NAMES.indexOf('绿一色');
/** Whether a win with this pattern is celebrated for the whole table. */
export const isGreatPattern = (id: number): boolean => id >= FIRST_GREAT && !isWayOfWinning(WIN_NAMES[id]!);

/** Names that players of this game use instead of those in `WIN_NAMES`. */
const COMMON_NAMES: Record<string, string | undefined> = { 碰碰胡: '对对胡', 清碰碰胡: '清对', 龙七对: '豪华七对' };

/** The patterns and ways of winning by number, with the names that players of this table use. */
export const WIN_KINDS: WinKinds = Object.fromEntries(
  WIN_NAMES.map((name, id) => {
    const level = isGreatPattern(id) ? AnnouncementLevel.largeForAll : undefined;
    return [id, { name: COMMON_NAMES[name] ?? name, level, isWay: isWayOfWinning(name) }];
  }),
);

/**
 * Returns the names that are announced in addition to the win itself. If the hand was won in a special way, such as
 * with the last tile, the first pattern is left out. Plain and worthless hands aren't announced.
 */
export function kindsToAnnounce(ids: readonly number[], kinds: WinKinds): WinKind[] {
  const hasWayOfWinning = ids.length > 1 && ids.some((id) => kinds[id]?.isWay);
  const announcedIds = hasWayOfWinning ? ids.slice(1) : ids;
  const knownKinds = announcedIds.map((id) => kinds[id]).filter((kind) => kind !== undefined);
  return knownKinds.filter(({ name }) => name !== PLAIN_WIN && name !== WORTHLESS);
}

/** Returns the numbers of the patterns and ways of winning with these names. */
export function winKindIds(names: readonly string[], kinds: WinKinds): number[] {
  const knownIds = Object.keys(kinds).map(Number);
  return names.flatMap((name) => knownIds.filter((id) => kinds[id]!.name === name));
}
