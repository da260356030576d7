import { SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import type { Goods } from '../../src/battleroom/model/RoleData.ts';

/** Creates an amount of an item. For items with a time limit, `num` is the number of days for which they are valid. */
const makeGoods = (id: number, num = 1): Goods => ({ id, num, endtime: 0 });
const coins = (num: number) => makeGoods(SONG_JING, num);
const MONTH = 30;

interface SoldGoods {
  name: string;
  /** The price in diamonds. */
  price: number;
  content: readonly Goods[];
  /** True if it lasts forever, so that players only need to buy it once. */
  isPermanent?: boolean;
}

/** Coin packs for each room; the last two rooms share the last one. */
export const COIN_PACKS = [500301, 500302, 500303, 500304, 500305, 500306];
const PACK_SIZES = [3e4, 3e5, 3e6, 3e7, 3e8, 3e9];
const PACK_PRICES = [10, 30, 60, 120, 240, 480];

/** Cards with which every hand of the player starts with three dragons: one for thirty days, and a permanent one. */
export const OPENING_CARD_GOODS = [500331, 500330];

/**
 * The goods with cards that improve what a hand pays. There is one row for each kind of card: for smaller losses, for
 * larger wins, for a higher stake, and for a higher payout cap.
 */
export const BLESSINGS = [
  [500341, 500342, 500343],
  [500344, 500345, 500346],
  [500347, 500348, 500349],
  [500350, 500351, 500352],
];
const BLESSING_ITEMS = [
  [100306, 100307, 100308],
  [100302, 100303, 100304],
  [100402, 100403, 100407],
  [100409, 100410, 100414],
];
const BLESSING_PRICES = [30, 128, 680];
const BONUS_COINS = 500_000;

const coinPack = (id: number, index: number): [number, SoldGoods] => [
  id,
  { name: '松晶补给', price: PACK_PRICES[index]!, content: [coins(PACK_SIZES[index]!)] },
];

/**
 * Each kind of card is sold in three ways: as five single cards, as a card for thirty days, and as a permanent card.
 */
function blessing(id: number, kind: number, index: number): [number, SoldGoods] {
  const item = BLESSING_ITEMS[kind]![index]!;
  const contents = [[makeGoods(item, 5)], [makeGoods(item, MONTH)], [makeGoods(item), coins(BONUS_COINS)]];
  const isPermanent = index === 2;
  return [id, { name: '牌局赐福', price: BLESSING_PRICES[index]!, content: contents[index]!, isPermanent }];
}

/** What the battle rooms sell, by the goods id in the hall's shop. */
export const GOODS: Readonly<Record<number, SoldGoods | undefined>> = Object.fromEntries([
  ...COIN_PACKS.map(coinPack),
  [OPENING_CARD_GOODS[0], { name: '开局福卡', price: 128, content: [makeGoods(100130, MONTH)] }],
  [
    OPENING_CARD_GOODS[1],
    { name: '终身开局福卡', price: 680, content: [makeGoods(100129), coins(1_000_000)], isPermanent: true },
  ],
  ...BLESSINGS.flatMap((ids, kind) => ids.map((id, index) => blessing(id, kind, index))),
]);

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
