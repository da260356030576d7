import { handCapacity, type Market, type MarketTile, MOVE_CODE, type Move } from './Market.ts';

/** The position of a tile in the market. */
export interface Spot {
  row: 'shop' | 'box' | 'hand' | 'group';
  at: number;
}
export type Point = readonly [x: number, y: number];

/** Positions relative to the centre of the screen. */
const ROWS = {
  shop: { x: -252, step: 105, y: 180 },
  box: { x: 273, step: -105, y: 8 },
  hand: { x: -438, step: 77, y: -250 },
  // Kongs are in the last places of the hand.
  group: { x: 486, step: -231, y: -250 },
};
export const spotPosition = ({ row, at }: Spot): Point => [ROWS[row].x + ROWS[row].step * at, ROWS[row].y];

const MAX_DISTANCE = 60;
/** A kong is three tiles wide, so it reaches this much further to each side. */
const HALF_KONG = 77;
const SHOP_REACH = { width: 420, height: 100 };
const isOverShop = ([x, y]: Point) =>
  Math.abs(x - 10) <= SHOP_REACH.width && Math.abs(y - ROWS.shop.y) <= SHOP_REACH.height;

/**
 * Returns the nearest place of a row within reach of the point, out of those allowed by `isAllowed`; -1 if there is
 * none.
 */
function nearestPlace(row: Spot['row'], [x, y]: Point, isAllowed: readonly boolean[]): number {
  const distanceTo = (at: number) => {
    const [placeX, placeY] = spotPosition({ row, at });
    return Math.hypot(Math.max(0, Math.abs(x - placeX) - (row === 'group' ? HALF_KONG : 0)), y - placeY);
  };
  const places = [...isAllowed.keys()].filter((at) => isAllowed[at] && distanceTo(at) < MAX_DISTANCE);
  return places.sort((a, b) => distanceTo(a) - distanceTo(b))[0] ?? -1;
}

export const rowOf = ({ shop, boxes, hand, groups }: Market, row: Spot['row']): MarketTile[] =>
  ({ shop, box: boxes, hand, group: groups })[row];
export const ROW_NAMES = ['shop', 'box', 'hand', 'group'] as const;

/** Returns the position of the tile at a point. */
export function spotAt(point: Point, market: Market): Spot | null {
  for (const row of ROW_NAMES) {
    const isTile = rowOf(market, row).map(({ value }) => value > 0);
    const at = nearestPlace(row, point, isTile);
    if (at >= 0) return { row, at };
  }
  return null;
}

const hasRoom = ({ hand, groups }: Market) => hand.length < handCapacity(hand, groups.length);
const emptyBox = ({ boxes }: Market) => boxes.findIndex(({ value }) => !value);

/** Returns the move for a tap on a tile, or a text that explains why it isn't possible. */
export function moveForTap({ row, at }: Spot, market: Market): Move | string | null {
  if (row === 'group') return null;
  const { value: optPai } = rowOf(market, row)[at]!;
  if (row === 'box') return hasRoom(market) ? { act: MOVE_CODE.take, optPai, optIdx: at } : null;
  const optIdx1 = emptyBox(market);
  if (optIdx1 < 0) return row === 'shop' ? '背包已满，不能继续购买棋子了' : null;
  return { act: row === 'shop' ? MOVE_CODE.buy : MOVE_CODE.store, optPai, optIdx: at, optIdx1 };
}

/** Returns the move for dropping a tile at that point; null if it goes back to its place. */
export function moveForDrop({ row, at }: Spot, point: Point, market: Market): Move | null {
  const { boxes, hand } = market;
  const { value: optPai } = rowOf(market, row)[at]!;
  const freeBox = nearestPlace(
    'box',
    point,
    boxes.map(({ value }) => !value),
  );
  if (row === 'shop') return freeBox < 0 ? null : { act: MOVE_CODE.buy, optPai, optIdx: at, optIdx1: freeBox };
  if (isOverShop(point)) {
    return { act: row === 'box' ? MOVE_CODE.sellFromBox : MOVE_CODE.sell, optPai, optIdx: row === 'group' ? 0 : at };
  }
  if (row === 'group') return null;
  if (row === 'box') {
    const exchangeIndex = nearestPlace(
      'hand',
      point,
      hand.map(() => true),
    );
    if (exchangeIndex >= 0)
      return {
        act: MOVE_CODE.exchangeBox,
        optPai,
        optIdx: at,
        optPai1: hand[exchangeIndex]!.value,
        optIdx1: exchangeIndex,
      };
    return hasRoom(market) && Math.abs(point[1] - ROWS.hand.y) <= MAX_DISTANCE
      ? { act: MOVE_CODE.take, optPai, optIdx: at }
      : null;
  }
  const exchangeIndex = nearestPlace(
    'box',
    point,
    boxes.map(({ value }) => value > 0),
  );
  if (exchangeIndex >= 0)
    return {
      act: MOVE_CODE.exchangeHand,
      optPai,
      optIdx: at,
      optPai1: boxes[exchangeIndex]!.value,
      optIdx1: exchangeIndex,
    };
  return freeBox < 0 ? null : { act: MOVE_CODE.store, optPai, optIdx: at, optIdx1: freeBox };
}
