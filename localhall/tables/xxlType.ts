/*
 * Builds one table row for each winning pattern, looked up by `type`, with an example hand written
 * in tile numbers. Small helpers expand the groups of an example, which are spread into a flat
 * list of 14 tiles. The help page of the elimination game turns the same rows into text, in row
 * order, so a change to `point`, `unlock` or `wordTips` also changes what players read there. That
 * page adds the full stop after `wordTips` itself, so the descriptions here end without one.
 */
import { mjxxl_hu_type } from '../../src/puzzles/elimination/rules/huTypes.ts';
import type { TableRows } from '../resources.ts';

const T = mjxxl_hu_type;
/**
 * The numbers within a suit are consecutive, for example 10 to 18 in the row of 一条龙, so `run(16)`
 * gives 16, 17, 18. `first` can be at most the seventh tile of a suit: `run(17)` would reach 19,
 * which is outside it.
 */
const run = (first: number) => [first, first + 1, first + 2];
const three = (value: number) => [value, value, value];
/**
 * The row of 九莲宝灯 does without this, because its second 25 stands apart from the run that contains
 * the first.
 */
const pair = (value: number) => [value, value];

/**
 * Winning patterns in the elimination game: the points, the strength of the visual effects, the tower floor from which
 * they count, and an example.
 */
// biome-ignore format: a table
export const xxlType: TableRows<'xxlType'> = {
  id: 'type',
  rows: [
    { type: T.PIN_HU, name: '平胡', point: 100, areaLevel: 1, btnLevel: 1, unlock: 1, modelTips: [...run(10), ...run(21), ...run(32), ...three(5), ...pair(18)], wordTips: '任意四组牌加一副对子' },
    { type: T.HUN_YISE, name: '混一色', point: 200, areaLevel: 2, btnLevel: 1, unlock: 1, modelTips: [...run(10), ...run(14), ...three(17), ...three(1), ...pair(5)], wordTips: '一种花色加上风牌或箭牌' },
    { type: T.QING_YISE, name: '清一色', point: 500, areaLevel: 2, btnLevel: 2, unlock: 1, modelTips: [...run(21), ...run(23), ...three(26), ...run(27), ...pair(25)], wordTips: '所有的牌都是同一种花色' },
    { type: T.PENGPENG_HU, name: '碰碰胡', point: 300, areaLevel: 2, btnLevel: 1, unlock: 1, modelTips: [...three(10), ...three(22), ...three(35), ...three(6), ...pair(29)], wordTips: '四组刻子加一副对子' },
    { type: T.QING_PENGPENG_HU, name: '清碰', point: 1000, areaLevel: 3, btnLevel: 2, unlock: 1, modelTips: [...three(32), ...three(34), ...three(37), ...three(40), ...pair(36)], wordTips: '同一种花色的碰碰胡' },
    { type: T.YI_TIAOLONG, name: '一条龙', point: 300, areaLevel: 2, btnLevel: 1, unlock: 1, modelTips: [...run(10), ...run(13), ...run(16), ...three(3), ...pair(29)], wordTips: '同一种花色的一到九' },
    { type: T.JL_BAODENG, name: '九莲宝灯', point: 3000, areaLevel: 3, btnLevel: 2, unlock: 5, modelTips: [...three(21), ...run(22), ...run(25), 28, ...three(29), 25], wordTips: '同一种花色：一一一二三四五六七八九九九，再加任意一张' },
    { type: T.DA_SANYUAN, name: '大三元', point: 2000, areaLevel: 3, btnLevel: 2, unlock: 3, modelTips: [...three(5), ...three(6), ...three(7), ...run(10), ...pair(25)], wordTips: '中、发、白三组刻子' },
    { type: T.XIAO_SANYUAN, name: '小三元', point: 800, areaLevel: 2, btnLevel: 2, unlock: 3, modelTips: [...three(5), ...three(6), ...pair(7), ...run(10), ...run(24)], wordTips: '中、发、白两组刻子加一副对子' },
    { type: T.DA_SIXI, name: '大四喜', point: 3000, areaLevel: 3, btnLevel: 2, unlock: 5, modelTips: [...three(1), ...three(2), ...three(3), ...three(4), ...pair(40)], wordTips: '东、南、西、北四组刻子' },
    { type: T.XIAO_SIXI, name: '小四喜', point: 2000, areaLevel: 3, btnLevel: 2, unlock: 5, modelTips: [...three(1), ...three(2), ...three(3), ...pair(4), ...run(32)], wordTips: '东、南、西、北三组刻子加一副对子' },
    { type: T.ZI_YISE, name: '字一色', point: 1500, areaLevel: 3, btnLevel: 2, unlock: 3, modelTips: [...three(1), ...three(3), ...three(5), ...three(7), ...pair(2)], wordTips: '全部由风牌和箭牌组成' },
  ],
};
