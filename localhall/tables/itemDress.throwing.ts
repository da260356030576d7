import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

/** The id of a thrown item's row is this number plus the id of its goods. */
export const THROWN = 5_100_000;

const thing = (goods: number, dressName: string, charm: number, Countdown = 3) => ({
  id: THROWN + goods,
  dressType: kOrnamentType.EMOJI,
  dressName,
  charm,
  Countdown,
});

export const itemDress: TableRows<'itemDress'>['rows'] = [
  thing(170, '鲜花', 1),
  thing(171, '十朵鲜花', 10, 10),
  thing(172, '干杯', 1),
  thing(173, '点赞', 1),
  thing(174, '拖鞋', -1),
  thing(177, '炸弹', -2, 5),
  thing(183, '鸡蛋', -1),
  thing(185, '水桶', -1),
];
