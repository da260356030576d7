import type { TableRows } from '../resources.ts';

type Row = TableRows<'achieveTask'>['rows'][number];
type Stage = readonly [name: string, target: number, ...items: (readonly [item: number, count: number])[]];

/**
 * The values that achievements count. `secondCurrency` must stay 107, because the client shows that value as an amount
 * of the second currency.
 */
export const Requirement = {
  hands: 101,
  won: 102,
  coins: 103,
  level: 104,
  vip: 105,
  bought: 106,
  dresses: 108,
  secondCurrency: 107,
  times: 109,
  diamonds: 110,
  tasks: 111,
  items: 112,
} as const;

/** The achievement points for each stage of a series. */
const POINTS = [10, 20, 50];

/**
 * The stages of a series of achievements. `type` is the page that lists the series, and `position` its place there.
 * `description` says what is counted; "#" stands for the target.
 */
const series = (
  type: number,
  position: number,
  requirement: number,
  description: string,
  stages: readonly Stage[],
): Row[] =>
  stages.map(([achieveName, Parameter1, ...items], stage) => ({
    id: type * 100 + position * 10 + stage + 1,
    achieveType: type,
    achieveSType: type * 10 + position,
    Point: POINTS[stage]!,
    achieveName,
    achieveDes: description.replace('#', `${Parameter1}`),
    Parameter1,
    requirement,
    itemId: items.map(([item]) => item),
    itemCount: items.map(([, count]) => count),
  }));

const { hands, won, coins, secondCurrency, level, vip, bought, dresses, times, diamonds, tasks, items } = Requirement;

// biome-ignore format: a table
const rows = [
  ...series(4, 1, hands, '累计完成#局对局', [['初入牌局', 1, [2, 2000]], ['牌桌常客', 20, [2, 8000], [901, 1]], ['百战老将', 100, [1, 50]]]),
  ...series(4, 2, won, '累计获胜#局', [['旗开得胜', 1, [2, 3000]], ['连战连捷', 10, [2, 10000]], ['雀坛名宿', 50, [1, 80], [901, 5]]]),
  ...series(4, 3, times, '单局胡牌达到#倍', [['小试牛刀', 2, [2, 2000]], ['出手不凡', 8, [901, 3]], ['技惊四座', 32, [1, 80]]]),
  ...series(5, 1, coins, '拥有#金币', [['小有积蓄', 150000, [2, 3000]], ['家财万贯', 500000, [1, 20]], ['富甲一方', 5000000, [1, 100]]]),
  ...series(5, 2, secondCurrency, '拥有#穗贝', [['穗贝新人', 600, [16, 20]], ['穗贝达人', 2000, [16, 50]], ['穗贝大户', 10000, [16, 200]]]),
  ...series(5, 3, diamonds, '拥有#钻石', [['珠光宝气', 1200, [1, 10]], ['流光溢彩', 3000, [1, 30]], ['富可敌国', 10000, [1, 100]]]),
  ...series(6, 1, level, '账号达到#级', [['崭露头角', 2, [2, 2000]], ['渐入佳境', 5, [901, 3]], ['登堂入室', 10, [1, 60]]]),
  ...series(6, 2, vip, '贵族提升#级', [['初为贵族', 1, [2, 5000]], ['贵族风范', 3, [2, 20000]], ['贵不可言', 5, [1, 100]]]),
  ...series(6, 3, tasks, '领取#个任务奖励', [['勤快小将', 1, [2, 2000]], ['任务能手', 5, [901, 2]], ['从不缺席', 9, [1, 40]]]),
  ...series(7, 1, dresses, '拥有#件装扮', [['略有收藏', 13, [2, 3000]], ['收藏爱好者', 17, [1, 20]], ['收藏大家', 21, [1, 60]]]),
  ...series(7, 2, bought, '在商城购买#次', [['初次光临', 1, [2, 2000]], ['精打细算', 5, [2, 8000]], ['商城贵客', 20, [1, 30]]]),
  ...series(7, 3, items, '背包里有#种道具', [['随身小包', 28, [2, 2000]], ['百宝囊', 32, [901, 2]], ['乾坤袋', 36, [1, 40]]]),
];

/** Some achievements also give a title. */
for (const [id, titleListId, titleItemId] of [
  [411, 1700001, 20101],
  [413, 1700002, 20551],
  [423, 1700003, 20552],
] as const) {
  Object.assign(rows.find((row) => row.id === id)!, { titleListId, titleItemId });
}

export const achieveTask: TableRows<'achieveTask'> = { id: 'id', rows };
