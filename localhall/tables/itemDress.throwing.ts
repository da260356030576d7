/*
 * Builds a skin row for each throwable item from its goods number, name, charm and countdown.
 * `itemList.throwing.ts` turns these same rows into items, so a row added here also becomes an
 * item there.
 */
import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

/** The id of a thrown item's row is this number plus the id of its goods. */
export const THROWN = 5_100_000;

/**
 * Goods 170 becomes row 5100170. Charm may be negative, and `Countdown` is 3 unless given: the
 * sets of ten pass 10.
 */
const throwableItem = (goods: number, dressName: string, charm: number, Countdown = 3) => ({
  id: THROWN + goods,
  dressType: kOrnamentType.EMOJI,
  dressName,
  charm,
  Countdown,
});

export const itemDress: TableRows<'itemDress'>['rows'] = [
  throwableItem(170, '鲜花', 1),
  throwableItem(171, '十朵鲜花', 10, 10),
  throwableItem(172, '干杯', 1),
  throwableItem(173, '点赞', 1),
  throwableItem(174, '拖鞋', -1),
  throwableItem(175, '十只拖鞋', -10, 10),
  throwableItem(177, '炸弹', -2, 5),
  throwableItem(178, '锤子', -1),
  throwableItem(179, '十把锤子', -10, 10),
  throwableItem(180, '砖头', -1),
  throwableItem(181, '飞吻', 2, 5),
  throwableItem(182, '尖叫鸡', -1),
  throwableItem(183, '鸡蛋', -1),
  throwableItem(184, '十个鸡蛋', -10, 10),
  throwableItem(185, '水桶', -1),
  throwableItem(186, '十桶水', -10, 10),
];
