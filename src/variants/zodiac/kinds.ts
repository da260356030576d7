import type { WinKinds } from '../../table/flow/winKinds.ts';
import { _12xzFanNames } from './names.ts';

type Level = 1 | 2 | 3;

/**
 * Creates the patterns of winning hands by number. The number of a pattern is its position in `names`; unused numbers
 * have an empty name. Patterns that aren't in `levels` have level 3, the highest.
 */
function createKinds(names: readonly string[], levels: Record<1 | 2, readonly number[]>): WinKinds {
  const levelOf = (id: number): Level => {
    if (levels[1].includes(id)) return 1;
    return levels[2].includes(id) ? 2 : 3;
  };

  const kinds: Record<number, { name: string; level: Level }> = {};
  for (const [id, name] of names.entries()) {
    const isUsed = name !== '';
    if (isUsed) kinds[id] = { name, level: levelOf(id) };
  }

  return kinds;
}

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index);

/** Patterns of winning hands at the tables with animals and with star signs. */
export const animalKinds = createKinds(['', ..._12xzFanNames.slice(1)], {
  1: [32, 35, 39, 42, ...range(43, 59)],
  2: [...range(20, 23), 25, 26, 33, 34, 36, 37, 38, 40, 41],
});

const DBXL_NAMES =
  `大珠联 孔雀东南飞 大七星 国士无双 西北望天狼 阴阳五行 四方来财 日出东方 南征北伐 西除东荡 百步穿杨 大四喜
大三元 清老头 混三节 中原一点红 风雪夜归人 一气化三清 绿一色 三色四节高 二色四节高 三色三节高 五门齐 二色三节高 全大 全中 全小
字一色 四暗刻 小四喜 寒江孤影 小三元 四节高 三节高 全双刻 全单刻 三暗刻 混单 混双 对对胡 混一色 三同刻 七对 双暗刻 小于五 大于五
清龙 清一色 推不倒 断幺九 双同刻 十八罗汉 天胡 地胡 十二金钗 无花果 – 平胡 门清 不求人 自摸 杠上炮 抢杠胡 妙手回春 海底捞月
– 三花聚顶 五气朝元 花前月下 七巧玲珑 – 九莲宝灯`.split(/\s/);

export const dbxlKinds = createKinds(['', ...DBXL_NAMES.map((name) => (name === '–' ? '' : name))], {
  1: [44, 45, 50, 51, 58, 59, 61, 63],
  2: [23, 33, ...range(35, 43), ...range(46, 49), 55, 56, 60],
});
