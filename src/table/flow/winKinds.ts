/** A kind of hand that is called out for a win. */
export interface WinKind {
  name: string;
  /** 1 is said in passing, 2 stands large before the winner, and 3 before everybody. */
  level?: 1 | 2 | 3;
  /** How somebody has won, and not with what. */
  isWay?: boolean;
}

/** By the numbers that the server tells. */
export type WinKinds = Readonly<Record<number, WinKind | undefined>>;

export const PLAIN = '平胡';
/** The same where a hand is worth nothing by itself. */
const POOR = '屁胡';

/** What a win is called, by its number from 0 on. */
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

const WAYS = new Set('自摸 杠上炮 抢杠胡 海底捞月 妙手回春 杠上开花 呼叫转移 退税 屁胡'.split(' '));
export const isWay = (name: string): boolean => WAYS.has(name);

/** As this table's players say. */
const USUAL: Record<string, string | undefined> = { 碰碰胡: '对对胡', 龙七对: '豪华七对' };

export const WIN_KINDS: WinKinds = Object.fromEntries(
  WIN_NAMES.map((name, id) => [id, { name: USUAL[name] ?? name, isWay: isWay(name) }]),
);

/**
 * What is called out beside the win itself: how it was won takes the place of the first kind, and that there is nothing
 * more to it needs no word.
 */
export function calledOut(ids: readonly number[], kinds: WinKinds): WinKind[] {
  const called = ids.length > 1 && ids.some((id) => kinds[id]?.isWay) ? ids.slice(1) : ids;
  return called.flatMap((id) => kinds[id] ?? []).filter(({ name }) => name !== PLAIN && name !== POOR);
}

/** The other way round, for the server: the numbers of what a hand is called. */
export const numbersOf = (names: readonly string[], kinds: WinKinds): number[] =>
  names.flatMap((name) => Object.keys(kinds).filter((id) => kinds[Number(id)]!.name === name)).map(Number);
