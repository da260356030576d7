import type { WinKinds } from '../../table/flow/winKinds.ts';

/** What a win is called, by its number from 0 on. */
const NAMES = (
  '平胡 硬胡 边张 坎张 单钓 一般高 六连顺 双同刻 老少配 碰碰胡 ' +
  '断幺九 门清 自摸 杠上炮 抢杠胡 海底捞月 妙手回春 杠上开花 双暗刻 捉五魁 ' +
  '不求人 清一色 双杠 一条龙 三暗刻 金钩钓 大于五 小于五 三节高 全双刻 ' +
  '七对 将对 十二金钗 全带幺 四节高 全带五 绿一色 百万石 中钓中 全大 ' +
  '全中 全小 龙七对 四暗刻 双龙七对 九莲宝灯 天胡 地胡 三龙七对 连七对 ' +
  '全幺九 十八罗汉 双龙会 呼叫转移 退税 将七对 清碰碰胡 清七对 将金钩钓 将十八罗汉 ' +
  '清金钩钓 清龙七对 清十八罗汉 屁胡 天圆地方 十全十美 九五至尊 五行八卦 万里无双 百珠玑 ' +
  '百翠林'
).split(' ');

/** How it was won: said in passing. */
const WAYS = new Set('自摸 杠上炮 抢杠胡 海底捞月 妙手回春 杠上开花 呼叫转移 退税 屁胡'.split(' '));
/** From here on a hand is great, and stands before everybody. */
const GREAT = NAMES.indexOf('绿一色');

export const flhsKinds: WinKinds = Object.fromEntries(
  NAMES.map((name, id) => [id, { name, level: WAYS.has(name) ? 1 : id >= GREAT ? 3 : 2 } as const]),
);

/** What is called out of these numbers: how somebody has won takes the place of the first. */
export const calledOf = (ids: readonly number[]): readonly number[] =>
  ids.length > 1 && ids.some((id) => flhsKinds[id]?.level === 1) ? ids.slice(1) : ids;

/** As other blood battles call them. */
export const OTHER_NAMES: Record<string, string | undefined> = { 对对胡: '碰碰胡', 豪华七对: '龙七对', 抢杠: '抢杠胡' };
