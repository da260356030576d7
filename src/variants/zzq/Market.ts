/** `flag` is 1 for a marked tile and 11 for a tile merged from four. A `value` of 0 means that there is no tile. */
export interface MarketTile {
  value: number;
  flag: number;
}
export const [MARKED, MERGED] = [1, 11];
const NO_TILE: MarketTile = { value: 0, flag: 0 };

/** Everything that one player has at the market. */
export interface Market {
  shop: MarketTile[];
  /** The boxes that the player owns. */
  boxes: MarketTile[];
  hand: MarketTile[];
  /** Concealed kongs next to the hand, each stored as one tile. Some servers deal them. */
  groups: MarketTile[];
  crystals: number;
  isLocked: boolean;
  isReady: boolean;
}
export const emptyMarket = (): Market => ({
  shop: [],
  boxes: [NO_TILE, NO_TILE, NO_TILE],
  hand: [],
  groups: [],
  crystals: 0,
  isLocked: false,
  isReady: false,
});
export const copyMarket = (market: Market): Market => ({
  ...market,
  shop: [...market.shop],
  boxes: [...market.boxes],
  hand: [...market.hand],
  groups: [...market.groups],
});

export const MAX_BOXES = 6;
/** Number of tiles in a kong. */
export const KONG_SIZE = 4;
/** How many tiles fit into the hand. A merged tile is a set by itself, and a kong takes the place of three tiles. */
export const handCapacity = (hand: readonly MarketTile[], groups = 0): number =>
  14 - 2 * hand.filter(({ flag }) => flag === MERGED).length - 3 * groups;

/** The prices of moves: the first row of the table `behaviorCost`. */
export interface Prices {
  resetting: number;
  buy1: number;
  buy2: number;
  extend1: number;
  extend2: number;
  sale1: number;
  sale2: number;
  sale3: number;
}
export const buyPrice = ({ flag }: MarketTile, prices: Prices): number => (flag === MARKED ? prices.buy2 : prices.buy1);
export const boxPrice = (owned: number, prices: Prices): number => (owned === 3 ? prices.extend1 : prices.extend2);
export const salePrice = ({ flag }: MarketTile, prices: Prices): number =>
  (flag === 10 ? prices.sale2 : flag === MERGED ? prices.sale3 : prices.sale1) || 1;

/** Order: marked tiles first, then bamboo, characters, dots, honours and flowers. */
const groupOf = ({ value, flag }: MarketTile) =>
  flag === MARKED ? 0 : value < 8 ? 4 : value < 19 ? 1 : value < 30 ? 2 : value < 41 ? 3 : 5;
const compareTiles = (a: MarketTile, b: MarketTile) => groupOf(a) - groupOf(b) || a.value - b.value || b.flag - a.flag;
/** Index at which a new tile is inserted: after those equal to it. */
function insertIndex(hand: readonly MarketTile[], tile: MarketTile): number {
  const index = hand.findIndex((other) => compareTiles(tile, other) < 0);
  return index < 0 ? hand.length : index;
}
export const insert = (hand: MarketTile[], tile: MarketTile): void =>
  void hand.splice(insertIndex(hand, tile), 0, tile);

/** Numbers that the server uses for the player's moves. */
export const MOVE_CODE = {
  buy: 1,
  sellFromBox: 2,
  /** Moves a tile from a box to the hand, and back. */
  take: 3,
  store: 4,
  sell: 5,
  /** Keeps the tiles in the shop for the next round. */
  lock: 6,
  unlock: 7,
  refresh: 8,
  /** Buys one more box. */
  extend: 9,
  ready: 10,
  exchangeBox: 12,
  exchangeHand: 13,
  merge: 14,
} as const;

/** A move. What its tiles and indexes mean depends on `act`. */
export interface Move {
  act: number;
  optPai?: number;
  optIdx?: number;
  optPai1?: number;
  optIdx1?: number;
}

/** `mergedPosition` is where the server has put a merged tile: the index of a box, or -1 for the hand. */
type Act = (market: Market, move: Required<Move>, prices: Prices, mergedPosition?: number) => boolean | undefined;
const hasTileAt = (tiles: readonly MarketTile[], index: number, value: number) =>
  value > 0 && tiles[index]?.value === value;
const isEmpty = (market: Market, box: number) => market.boxes[box]?.value === 0;

function pay(market: Market, price: number): boolean {
  if (market.crystals < price) return false;
  market.crystals -= price;
  return true;
}
function setLocked(market: Market, isLocked: boolean): undefined {
  market.isLocked = isLocked;
}
function exchange(market: Market, box: number, index: number): void {
  const [fromBox, fromHand] = [market.boxes[box]!, market.hand[index]!];
  market.hand.splice(index, 1);
  insert(market.hand, fromBox);
  market.boxes[box] = fromHand;
}

/**
 * All moves. Each checks first, then changes the market; it returns false if it isn't possible. Client and server share
 * them.
 */
export const moveHandlers: Record<number, Act | undefined> = {
  [MOVE_CODE.buy]: (market, { optPai, optIdx: index, optIdx1: box }, prices) => {
    const tile = market.shop[index];
    if (
      !tile ||
      !hasTileAt(market.shop, index, optPai) ||
      !isEmpty(market, box) ||
      !pay(market, buyPrice(tile, prices))
    )
      return false;
    market.shop[index] = NO_TILE;
    market.boxes[box] = tile;
  },
  [MOVE_CODE.sellFromBox]: (market, { optPai, optIdx: box }, prices) => {
    if (!hasTileAt(market.boxes, box, optPai)) return false;
    market.crystals += salePrice(market.boxes[box]!, prices);
    market.boxes[box] = NO_TILE;
  },
  [MOVE_CODE.take]: (market, { optPai, optIdx: box }) => {
    const tile = market.boxes[box]!;
    if (!hasTileAt(market.boxes, box, optPai)) return false;
    const { hand, groups } = market;
    if (hand.length >= handCapacity(tile.flag === MERGED ? [...hand, tile] : hand, groups.length)) return false;
    market.boxes[box] = NO_TILE;
    insert(market.hand, tile);
  },
  [MOVE_CODE.store]: (market, { optPai, optIdx: index, optIdx1: box }) => {
    if (!hasTileAt(market.hand, index, optPai) || !isEmpty(market, box)) return false;
    market.boxes[box] = market.hand.splice(index, 1)[0]!;
  },
  // A kong is sold for the price of its four tiles.
  [MOVE_CODE.sell]: (market, { optPai, optIdx: index }, prices) => {
    const { hand, groups } = market;
    const kong = groups.findIndex(({ value }) => value === optPai);
    const isInHand = hasTileAt(hand, index, optPai);
    if (!isInHand && kong < 0) return false;
    const [sold] = isInHand ? hand.splice(index, 1) : groups.splice(kong, 1);
    market.crystals += (isInHand ? 1 : KONG_SIZE) * salePrice(sold!, prices);
  },
  [MOVE_CODE.lock]: (market) => setLocked(market, true),
  [MOVE_CODE.unlock]: (market) => setLocked(market, false),
  // Only the server knows the new tiles.
  [MOVE_CODE.refresh]: (market, _, prices) => (pay(market, prices.resetting) ? undefined : false),
  [MOVE_CODE.extend]: (market, _, prices) => {
    if (market.boxes.length >= MAX_BOXES || !pay(market, boxPrice(market.boxes.length, prices))) return false;
    market.boxes.push(NO_TILE);
  },
  [MOVE_CODE.ready]: (market) => {
    market.isReady = true;
  },
  [MOVE_CODE.exchangeBox]: (market, { optPai, optIdx: box, optPai1, optIdx1: index }) => {
    if (
      !hasTileAt(market.boxes, box, optPai) ||
      !hasTileAt(market.hand, index, optPai1) ||
      exceedsCapacity(market, box, index)
    )
      return false;
    exchange(market, box, index);
  },
  [MOVE_CODE.exchangeHand]: (market, { optPai, optIdx: index, optPai1, optIdx1: box }) => {
    if (
      !hasTileAt(market.boxes, box, optPai1) ||
      !hasTileAt(market.hand, index, optPai) ||
      exceedsCapacity(market, box, index)
    )
      return false;
    exchange(market, box, index);
  },
  [MOVE_CODE.merge]: (market, { optPai }, _, mergedPosition) => {
    const isPlain = ({ value, flag }: MarketTile) => value === optPai && flag === 0;
    const inHand = market.hand.filter(isPlain).slice(0, 4);
    const inBoxes = market.boxes.filter(isPlain).slice(0, 4 - inHand.length);
    if (!optPai || inHand.length + inBoxes.length < 4) return false;
    const merged = { value: optPai, flag: MERGED };
    market.hand = market.hand.filter((tile) => !inHand.includes(tile));
    market.boxes = market.boxes.map((tile) => (inBoxes.includes(tile) ? NO_TILE : tile));
    const fits = market.hand.length < handCapacity([...market.hand, merged], market.groups.length);
    const box = mergedPosition ?? (fits ? -1 : market.boxes.findIndex(({ value }) => !value));
    if (box < 0) insert(market.hand, merged);
    else market.boxes[box] = merged;
  },
};
/**
 * Whether exchanging these tiles would make the hand too large, because a merged tile takes up two places more than a
 * plain one.
 */
const exceedsCapacity = (market: Market, box: number, index: number): boolean => {
  const hand = market.hand.with(index, market.boxes[box]!);
  return hand.length > handCapacity(hand, market.groups.length);
};

/** Returns the values of which the player has at least four plain tiles. */
export const mergeableValues = ({ hand, boxes }: Market): number[] => {
  const plain = [...hand, ...boxes].filter(({ value, flag }) => value > 0 && flag === 0).map(({ value }) => value);
  return [...new Set(plain)].filter((value) => plain.filter((other) => other === value).length >= 4);
};

/** Moves that are only shown once the server has confirmed them. */
const CONFIRMED_FIRST: readonly number[] = [
  MOVE_CODE.sellFromBox,
  MOVE_CODE.sell,
  MOVE_CODE.extend,
  MOVE_CODE.exchangeBox,
  MOVE_CODE.exchangeHand,
  MOVE_CODE.merge,
];

export const applyMove = (
  market: Market,
  { optPai = 0, optIdx = 0, optPai1 = 0, optIdx1 = 0, act }: Move,
  prices: Prices,
  mergedPosition?: number,
): boolean => moveHandlers[act]?.(market, { act, optPai, optIdx, optPai1, optIdx1 }, prices, mergedPosition) !== false;

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** The market as last sent by the server, and the player's moves to which it hasn't responded yet. */
export class Moves {
  private pending: Move[] = [];
  /** The market with all responses so far applied, while others are still awaited. */
  private confirmed: Market | null = null;

  constructor(
    readonly serverMarket: Market,
    private readonly prices: Prices,
  ) {}

  /** The market as shown on the table. It already includes most moves that the server hasn't confirmed yet. */
  get shown(): Market {
    const market = copyMarket(this.serverMarket);
    for (const move of this.pending) if (!CONFIRMED_FIRST.includes(move.act)) applyMove(market, move, this.prices);
    return market;
  }

  /** Makes a move. Returns false if it isn't possible; then nothing is sent. */
  tryMove(move: Move): boolean {
    if (!applyMove(this.shown, move, this.prices)) return false;
    this.confirmed ??= copyMarket(this.serverMarket);
    this.pending.push(move);
    return true;
  }

  /** Adds a move that was made before the table was restored. The tiles that it needs may not have arrived yet. */
  resume(move: Move): void {
    this.pending.push(move);
  }

  /**
   * Applies the response to a move. Some servers send tiles and crystals first, so anything that has changed since the
   * move already includes its result. Returns the market that follows from the responses alone.
   */
  answer(move: Move, isDone: boolean, mergedPosition?: number): Market {
    const { serverMarket } = this;
    const before = this.confirmed ?? serverMarket;
    this.pending = this.pending.filter((other) => other !== move);
    const after = copyMarket(before);
    if (isDone) applyMove(after, move, this.prices, mergedPosition);
    for (const part of Object.keys(after) as (keyof Market)[]) {
      if (isEqual(serverMarket[part], before[part])) Object.assign(serverMarket, { [part]: after[part] });
    }
    this.confirmed = this.pending.length ? after : null;
    return after;
  }
}
