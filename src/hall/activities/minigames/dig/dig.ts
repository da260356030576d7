import type { Prop } from '../../../../core/wire/Prop.ts';

export interface Gift extends Prop {
  /** The layer of the digging game in which the gift is buried. */
  level: number;
  /** The gift's picture, if it differs from the item's own picture. */
  pic: string;
  /** How many hoes each dig in that layer uses up. */
  cost_chu_num: number;
}

interface Hole extends Prop {
  /** The place of the hole in the layer, counted from 0. Absent for the first place. */
  index?: number;
  /** What the player got instead of the item, because they already own it. */
  replacement?: Prop;
}

export interface DigData {
  /** The layer in which the player digs, counted from 1. */
  level: number;
  /** The grand prize of each layer of the digging game. */
  big_gifts: Gift[];
  /** The holes opened in this layer, the newest last. */
  opened_hole: Hole[];
  dig_type: number;
  /**
   * Ids of three things: the hoe as an item, the goods that contain hoes, and the goods that give a free hoe for
   * watching an advertisement. 0 if there is none.
   */
  chu_id: number;
  goodsid: number;
  ad_id: number;
}

export const HOLE_COUNT = 16;
export const DigType = { FREE: 1, FOR_HOES: 2 } as const;

export const currentGift = ({ big_gifts, level }: DigData): Gift | undefined =>
  big_gifts.find((gift) => gift.level === level);

/** Returns the item that was dug up in this place, or undefined if the place is still covered. */
export const openedHoleAt = ({ opened_hole }: DigData, holeIndex: number): Hole | undefined =>
  opened_hole.find(({ index = 0 }) => index === holeIndex);

/** Whether the last dig found the layer's grand prize. */
export function isLayerWon(data: DigData): boolean {
  const grandPrize = currentGift(data);
  const lastFound = data.opened_hole.at(-1);
  if (!grandPrize || !lastFound) return false;
  return lastFound.prop_id === grandPrize.prop_id && Number(lastFound.prop_num) === Number(grandPrize.prop_num);
}

export const isGameWon = (data: DigData): boolean => data.level === data.big_gifts.length && isLayerWon(data);

/** Whether the player has already won that layer's grand prize. */
export const isGiftWon = (data: DigData, { level }: Gift): boolean => level < data.level || isGameWon(data);
