import { COVERED_FLAG, suitOf } from '../../table/board/Board.ts';

/** A tile in this game, in which players buy tiles at a market. A `value` of 0 means that there is no tile. */
export interface MarketTile {
  value: number;
  flag: number;
}
/**
 * Flags of a marked tile, which multiplies the value of a winning hand, and of a tile that was merged from four equal
 * ones.
 */
export const [MARKED, MERGED] = [1, 11];
const NO_TILE: MarketTile = { value: 0, flag: 0 };

/**
 * Everything that one player has: the tiles offered in their shop, boxes for bought tiles, a hand, and crystals to pay
 * with.
 */
export interface Market {
  shop: MarketTile[];
  /** The boxes that the player owns. Each of them has room for one tile. */
  boxes: MarketTile[];
  hand: MarketTile[];
  /** The player's concealed kongs, each stored as a single tile. Only some servers send any. */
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
export const KONG_SIZE = 4;
/**
 * Returns how many tiles fit into the hand. A merged tile is a set by itself, and a kong takes the place of three
 * tiles.
 */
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
export function salePrice({ flag }: MarketTile, prices: Prices): number {
  if (flag === COVERED_FLAG) return prices.sale2 || 1;
  if (flag === MERGED) return prices.sale3 || 1;
  return prices.sale1 || 1;
}

/** Order of the tiles in a hand: marked ones first, then bamboo, characters, dots, winds and dragons, and flowers. */
function sortGroupOf({ value, flag }: MarketTile): number {
  if (flag === MARKED) return 0;
  const suit = suitOf(value);
  if (suit > 0) return suit;
  const isHonour = value < 10;
  return isHonour ? 4 : 5;
}
const compareTiles = (a: MarketTile, b: MarketTile) =>
  sortGroupOf(a) - sortGroupOf(b) || a.value - b.value || b.flag - a.flag;
/** Index at which a new tile is inserted: after those equal to it. */
function insertIndex(hand: readonly MarketTile[], tile: MarketTile): number {
  const index = hand.findIndex((other) => compareTiles(tile, other) < 0);
  return index < 0 ? hand.length : index;
}
export function insert(hand: MarketTile[], tile: MarketTile): void {
  hand.splice(insertIndex(hand, tile), 0, tile);
}

/** Numbers that the server uses for the player's moves. */
export const MOVE_CODE = {
  buy: 1,
  sellFromBox: 2,
  /** Moves a tile from a box to the hand. `store` moves it from the hand to a box. */
  take: 3,
  store: 4,
  sell: 5,
  /** Keeps the tiles in the shop for the next round. */
  lock: 6,
  unlock: 7,
  refresh: 8,
  /** Buys another box, in which the player can keep one more tile. */
  extend: 9,
  ready: 10,
  exchangeBox: 12,
  exchangeHand: 13,
  merge: 14,
} as const;

/** A move of the player. What its tiles and indexes mean depends on `act`. */
export interface Move {
  act: number;
  optPai?: number;
  optIdx?: number;
  optPai1?: number;
  optIdx1?: number;
}

/** Position of a merged tile that is in the hand and not in a box. */
const IN_HAND = -1;

/**
 * Makes a move by changing the market. Returns false if the move isn't possible. `mergedPosition` is where the server
 * has put a merged tile: the index of a box, or `IN_HAND`.
 */
type Act = (market: Market, move: Required<Move>, prices: Prices, mergedPosition?: number) => boolean;
const hasTileAt = (tiles: readonly MarketTile[], index: number, value: number) =>
  value > 0 && tiles[index]?.value === value;
const isEmpty = (market: Market, box: number) => market.boxes[box]?.value === 0;

function pay(market: Market, price: number): boolean {
  if (market.crystals < price) return false;
  market.crystals -= price;
  return true;
}

/** Exchanges the tile in a box for one in the hand. Returns false if they aren't the expected ones or don't fit. */
function exchange(market: Market, inBox: { index: number; value: number }, inHand: typeof inBox): boolean {
  const { boxes, hand, groups } = market;
  const areTilesThere = hasTileAt(boxes, inBox.index, inBox.value) && hasTileAt(hand, inHand.index, inHand.value);
  if (!areTilesThere) return false;

  const boxTile = boxes[inBox.index]!;
  const handTile = hand[inHand.index]!;

  // The hand may be too full for a merged tile, which takes up two places more than a plain one.
  const handAfterwards = hand.with(inHand.index, boxTile);
  const hasRoom = handAfterwards.length <= handCapacity(handAfterwards, groups.length);
  if (!hasRoom) return false;

  boxes[inBox.index] = handTile;
  hand.splice(inHand.index, 1);
  insert(hand, boxTile);

  return true;
}

/** Replaces four equal tiles with a merged one. Returns false if the player doesn't have four. */
function merge(market: Market, value: number, mergedPosition?: number): boolean {
  if (!value) return false;

  // Takes as many tiles as possible from the hand, and the rest from the boxes.
  const isMergeable = (tile: MarketTile) => tile.value === value && tile.flag === 0;
  const fromHand = market.hand.filter(isMergeable).slice(0, KONG_SIZE);
  const fromBoxes = market.boxes.filter(isMergeable).slice(0, KONG_SIZE - fromHand.length);
  if (fromHand.length + fromBoxes.length < KONG_SIZE) return false;

  market.hand = market.hand.filter((tile) => !fromHand.includes(tile));
  market.boxes = market.boxes.map((tile) => (fromBoxes.includes(tile) ? NO_TILE : tile));

  const mergedTile = { value, flag: MERGED };
  const position = mergedPosition ?? positionForMerged(market, mergedTile);
  if (position < 0) insert(market.hand, mergedTile);
  else market.boxes[position] = mergedTile;

  return true;
}

/** A merged tile goes to the hand if it fits, otherwise to the first empty box. */
function positionForMerged({ hand, boxes, groups }: Market, mergedTile: MarketTile): number {
  const fitsIntoHand = hand.length < handCapacity([...hand, mergedTile], groups.length);
  return fitsIntoHand ? IN_HAND : boxes.findIndex(({ value }) => value === 0);
}

/** How each move changes the market. Used by both the client and the server. */
export const moveHandlers: Record<number, Act | undefined> = {
  [MOVE_CODE.buy]: (market, { optPai, optIdx: shopIndex, optIdx1: box }, prices) => {
    if (!hasTileAt(market.shop, shopIndex, optPai) || !isEmpty(market, box)) return false;

    const tile = market.shop[shopIndex]!;
    if (!pay(market, buyPrice(tile, prices))) return false;

    market.shop[shopIndex] = NO_TILE;
    market.boxes[box] = tile;
    return true;
  },

  [MOVE_CODE.sellFromBox]: (market, { optPai, optIdx: box }, prices) => {
    if (!hasTileAt(market.boxes, box, optPai)) return false;

    market.crystals += salePrice(market.boxes[box]!, prices);
    market.boxes[box] = NO_TILE;
    return true;
  },

  [MOVE_CODE.take]: (market, { optPai, optIdx: box }) => {
    const { boxes, hand, groups } = market;
    if (!hasTileAt(boxes, box, optPai)) return false;

    const tile = boxes[box]!;
    const hasRoom = hand.length < handCapacity([...hand, tile], groups.length);
    if (!hasRoom) return false;

    boxes[box] = NO_TILE;
    insert(hand, tile);
    return true;
  },

  [MOVE_CODE.store]: (market, { optPai, optIdx: index, optIdx1: box }) => {
    if (!hasTileAt(market.hand, index, optPai) || !isEmpty(market, box)) return false;

    const [storedTile] = market.hand.splice(index, 1);
    market.boxes[box] = storedTile!;
    return true;
  },

  [MOVE_CODE.sell]: (market, { optPai, optIdx: index }, prices) => {
    const { hand, groups } = market;
    if (hasTileAt(hand, index, optPai)) {
      const [soldTile] = hand.splice(index, 1);
      market.crystals += salePrice(soldTile!, prices);
      return true;
    }

    // The tile isn't in the hand, so it must be a kong. It is sold for the price of its four tiles.
    const kongIndex = groups.findIndex(({ value }) => value === optPai);
    if (kongIndex < 0) return false;

    const [soldKong] = groups.splice(kongIndex, 1);
    market.crystals += KONG_SIZE * salePrice(soldKong!, prices);
    return true;
  },

  [MOVE_CODE.lock]: (market) => {
    market.isLocked = true;
    return true;
  },

  [MOVE_CODE.unlock]: (market) => {
    market.isLocked = false;
    return true;
  },

  // Only the server knows the new tiles. They aren't locked, because the player hasn't seen them yet.
  [MOVE_CODE.refresh]: (market, _, prices) => {
    if (!pay(market, prices.resetting)) return false;

    market.isLocked = false;
    return true;
  },

  [MOVE_CODE.extend]: (market, _, prices) => {
    const boxCount = market.boxes.length;
    if (boxCount >= MAX_BOXES || !pay(market, boxPrice(boxCount, prices))) return false;

    market.boxes.push(NO_TILE);
    return true;
  },

  [MOVE_CODE.ready]: (market) => {
    market.isReady = true;
    return true;
  },

  // The player has dragged a tile from a box to the hand, or the other way round. The dragged tile comes first.
  [MOVE_CODE.exchangeBox]: (market, { optPai, optIdx, optPai1, optIdx1 }) =>
    exchange(market, { index: optIdx, value: optPai }, { index: optIdx1, value: optPai1 }),
  [MOVE_CODE.exchangeHand]: (market, { optPai, optIdx, optPai1, optIdx1 }) =>
    exchange(market, { index: optIdx1, value: optPai1 }, { index: optIdx, value: optPai }),

  [MOVE_CODE.merge]: (market, { optPai }, _, mergedPosition) => merge(market, optPai, mergedPosition),
};

/** Returns the values of which the player has at least four tiles that are neither marked nor merged. */
export function mergeableValues({ hand, boxes }: Market): number[] {
  const plainTiles = [...hand, ...boxes].filter(({ value, flag }) => value > 0 && flag === 0);
  const values = plainTiles.map(({ value }) => value);
  const countOf = (value: number) => values.filter((other) => other === value).length;
  return [...new Set(values)].filter((value) => countOf(value) >= KONG_SIZE);
}

/** Moves that are only shown once the server has confirmed them. */
const CODES_SHOWN_LATER: readonly number[] = [
  MOVE_CODE.sellFromBox,
  MOVE_CODE.sell,
  MOVE_CODE.extend,
  MOVE_CODE.exchangeBox,
  MOVE_CODE.exchangeHand,
  MOVE_CODE.merge,
];
/**
 * Moves whose result only becomes visible with the server's response. A refresh is shown at once, but without the new
 * tiles.
 */
const CODES_WITH_LATER_RESULT: readonly number[] = [...CODES_SHOWN_LATER, MOVE_CODE.refresh];

/** Applies a move to the market. Returns false if it isn't possible. An unknown move changes nothing. */
export function applyMove(
  market: Market,
  { optPai = 0, optIdx = 0, optPai1 = 0, optIdx1 = 0, act }: Move,
  prices: Prices,
  mergedPosition?: number,
): boolean {
  const handler = moveHandlers[act];
  if (!handler) return true;
  return handler(market, { act, optPai, optIdx, optPai1, optIdx1 }, prices, mergedPosition);
}

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** The player's market as last sent by the server, and the moves to which the server hasn't responded yet. */
export class Moves {
  private pending: Move[] = [];
  /** The market with all responses so far applied. Only set while further responses are awaited. */
  private confirmed: Market | null = null;

  constructor(
    readonly serverMarket: Market,
    private readonly prices: Prices,
  ) {}

  /** The market as shown on the screen. It already includes most moves that the server hasn't confirmed yet. */
  get shown(): Market {
    const market = copyMarket(this.serverMarket);
    const shownMoves = this.pending.filter(({ act }) => !CODES_SHOWN_LATER.includes(act));
    for (const move of shownMoves) applyMove(market, move, this.prices);
    return market;
  }

  /** Adds a move whose response is then awaited. Returns false if the move isn't possible, so that it isn't sent. */
  tryMove(move: Move): boolean {
    if (!applyMove(this.shown, move, this.prices)) return false;
    this.confirmed ??= copyMarket(this.serverMarket);
    this.pending.push(move);
    return true;
  }

  /**
   * Whether the player repeats a move because its result isn't visible yet. It mustn't be sent again: the player would
   * pay twice, or sell two equal tiles.
   */
  isRepeated(move: Move): boolean {
    return CODES_WITH_LATER_RESULT.includes(move.act) && this.pending.some((other) => isEqual(other, move));
  }

  /**
   * Adds a move that was made before the table was restored. The tiles that it needs may not have arrived yet, so it
   * isn't checked.
   */
  resume(move: Move): void {
    this.pending.push(move);
  }

  /**
   * Applies the server's response to a move. Some servers send the changed tiles and crystals before the response;
   * these already include the move, so they aren't changed again. Returns the market as it follows from the responses
   * alone.
   */
  answer(move: Move, isDone: boolean, mergedPosition?: number): Market {
    const { serverMarket, prices } = this;
    let marketBefore = this.confirmed ?? serverMarket;
    let marketAfter = copyMarket(marketBefore);

    // A refused move changes nothing, so only a successful one is applied.
    const areTilesMissing = isDone && !applyMove(marketAfter, move, prices, mergedPosition);
    if (areTilesMissing) {
      // The move needs tiles that the server has sent since the last response, such as those of a refreshed shop.
      marketBefore = serverMarket;
      marketAfter = copyMarket(serverMarket);
      applyMove(marketAfter, move, prices, mergedPosition);
    }

    // A part that differs from `marketBefore` was sent by the server in the meantime, so it stays as it is.
    for (const part of Object.keys(marketAfter) as (keyof Market)[]) {
      const isOutdated = isEqual(serverMarket[part], marketBefore[part]);
      if (isOutdated) Object.assign(serverMarket, { [part]: marketAfter[part] });
    }

    this.pending = this.pending.filter((other) => other !== move);
    this.confirmed = this.pending.length ? marketAfter : null;

    return marketAfter;
  }
}
