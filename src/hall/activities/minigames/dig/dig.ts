import type { Prop } from '../../../../core/wire/Prop.ts';

interface Gift extends Prop {
  /** The layer under which it lies. */
  level: number;
  /** Its picture, where that isn't the item's own. */
  pic: string;
  /** Hoes that a blow takes there. */
  cost_chu_num: number;
}

interface Hole extends Prop {
  /** Missing for the first one. */
  index?: number;
}

export interface DigData {
  /** The layer, from 1. */
  level: number;
  /** The grand prize of each layer. */
  big_gifts: Gift[];
  /** Those of this layer, the newest last. */
  opened_hole: Hole[];
  dig_type: number;
  /** The hoe: item, goods, and the goods that an advertisement brings; 0 for none. */
  chu_id: number;
  goodsid: number;
  ad_id: number;
}

export const HOLES = 16;
export const Dig = { FREE: 1, FOR_HOES: 2 } as const;

export const giftOf = ({ big_gifts, level }: DigData): Gift | undefined =>
  big_gifts.find((gift) => gift.level === level);

/** What was found in one of the places. */
export const foundAt = ({ opened_hole }: DigData, place: number): Hole | undefined =>
  opened_hole.find(({ index = 0 }) => index === place);

/** The last blow brought the layer's grand prize. */
export function isLayerWon(data: DigData): boolean {
  const gift = giftOf(data);
  const last = data.opened_hole.at(-1);
  return !!gift && last?.prop_id === gift.prop_id && Number(last.prop_num) === Number(gift.prop_num);
}

export const isGameWon = (data: DigData): boolean => data.level === data.big_gifts.length && isLayerWon(data);

/** Whether the player has that layer's grand prize. */
export const isGiftWon = (data: DigData, { level }: Gift): boolean => level < data.level || isGameWon(data);
export type { Gift };
