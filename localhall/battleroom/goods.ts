import { SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import type { Goods } from '../../src/battleroom/model/RoleData.ts';

/** Creates an amount of an item. For items with a time limit, `num` is the number of days for which they are valid. */
const makeGoods = (id: number, num = 1): Goods => ({ id, num, endtime: 0 });
const coins = (num: number) => makeGoods(SONG_JING, num);
const MONTH = 30;

/** Something that the hall's shop sells for the battle rooms. */
export interface SoldGoods {
  id: number;
  name: string;
  /** The price in diamonds. */
  price: number;
  content: readonly Goods[];
  /** True if it lasts forever, so that players only need to buy it once. */
  isPermanent?: boolean;
}

/** Coin packs for each room; the last two rooms share the last one. */
export const COIN_PACKS: readonly SoldGoods[] = [
  { id: 500301, name: '松晶补给', price: 10, content: [coins(30_000)] },
  { id: 500302, name: '松晶补给', price: 30, content: [coins(300_000)] },
  { id: 500303, name: '松晶补给', price: 60, content: [coins(3_000_000)] },
  { id: 500304, name: '松晶补给', price: 120, content: [coins(30_000_000)] },
  { id: 500305, name: '松晶补给', price: 240, content: [coins(300_000_000)] },
  { id: 500306, name: '松晶补给', price: 480, content: [coins(3_000_000_000)] },
];

/** Cards with which every hand of the player starts with three dragons: one for thirty days, and a permanent one. */
export const OPENING_CARDS: readonly SoldGoods[] = [
  { id: 500331, name: '开局福卡', price: 128, content: [makeGoods(100130, MONTH)] },
  {
    id: 500330,
    name: '终身开局福卡',
    price: 680,
    content: [makeGoods(100129), coins(1_000_000)],
    isPermanent: true,
  },
];

/**
 * Creates the three ways in which a kind of card is sold: as five single cards, as a card for thirty days, and as a
 * permanent card.
 */
function blessings(
  firstGoodsId: number,
  cards: { single: number; monthly: number; permanent: number },
): readonly SoldGoods[] {
  const name = '牌局赐福';
  const permanentContent = [makeGoods(cards.permanent), coins(500_000)];
  return [
    { id: firstGoodsId, name, price: 30, content: [makeGoods(cards.single, 5)] },
    { id: firstGoodsId + 1, name, price: 128, content: [makeGoods(cards.monthly, MONTH)] },
    { id: firstGoodsId + 2, name, price: 680, content: permanentContent, isPermanent: true },
  ];
}

/**
 * The goods with cards that improve what a hand pays. There is one row for each kind of card: for smaller losses, for
 * larger wins, for a higher stake, and for a higher payout cap.
 */
export const BLESSINGS = [
  blessings(500341, { single: 100306, monthly: 100307, permanent: 100308 }),
  blessings(500344, { single: 100302, monthly: 100303, permanent: 100304 }),
  blessings(500347, { single: 100402, monthly: 100403, permanent: 100407 }),
  blessings(500350, { single: 100409, monthly: 100410, permanent: 100414 }),
];

/** Everything that the battle rooms sell at a fixed price and with a fixed content. */
export const GOODS = [...COIN_PACKS, ...OPENING_CARDS, ...BLESSINGS.flat()];

/**
 * Gift packs that are sold after a hand. They contain some cards, and a multiple (`rate`) of the coins that the player
 * won or lost in the hand.
 */
export const GIFTS = [
  { id: 500321, price: 6, rate: 2, cards: [makeGoods(100136)] },
  { id: 500322, price: 12, rate: 5, cards: [makeGoods(100135, 2), makeGoods(100131)] },
  { id: 500323, price: 30, rate: 15, cards: [makeGoods(100134, 3), makeGoods(100131, 3)] },
];

/**
 * The cards that players get for watching an advertisement. Each advertisement covers two kinds of cards, and its key
 * is the index of the first of them in `BLESSINGS`.
 */
export const ADVERTS: Readonly<Record<number, readonly Goods[]>> = {
  0: [makeGoods(100301), makeGoods(100305)],
  2: [makeGoods(100401), makeGoods(100408)],
};
export const MAX_DAILY_ADVERTS = 5;
