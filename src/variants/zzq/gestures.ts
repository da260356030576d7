import { handCapacity, type Market, type MarketTile, MOVE_CODE, type Move } from './Market.ts';

/** The position of a tile in the market: its row, and the index in that row. */
export interface Spot {
  row: 'shop' | 'box' | 'hand' | 'group';
  at: number;
}
export type Point = readonly [x: number, y: number];

/** Positions relative to the center of the screen. */
const ROWS = {
  shop: { x: -252, step: 105, y: 180 },
  box: { x: 273, step: -105, y: 8 },
  hand: { x: -438, step: 77, y: -250 },
  // Kongs are at the right end of the hand. Each of them is three tiles wide.
  group: { x: 486, step: -231, y: -250 },
};
export const spotPosition = ({ row, at }: Spot): Point => [ROWS[row].x + ROWS[row].step * at, ROWS[row].y];

/** Maximum distance between a touch and the center of the tile that it selects, in pixels. */
const MAX_DISTANCE = 60;
/** A kong is three tiles wide, so it reaches this much further to each side. */
const KONG_REACH = 77;
const SHOP_REACH = { width: 420, height: 100 };
const isOverShop = ([x, y]: Point) =>
  Math.abs(x - 10) <= SHOP_REACH.width && Math.abs(y - ROWS.shop.y) <= SHOP_REACH.height;

/**
 * Returns the index of the place in a row that is nearest to the point, or -1 if none is close enough. `isAllowed` says
 * for each place of the row whether it can be returned.
 */
function nearestPlace(row: Spot['row'], [x, y]: Point, isAllowed: readonly boolean[]): number {
  // Kongs are wider than single tiles, so touches on their outer tiles are close as well.
  const extraReach = row === 'group' ? KONG_REACH : 0;
  const distanceTo = (at: number) => {
    const [placeX, placeY] = spotPosition({ row, at });
    const horizontalDistance = Math.max(0, Math.abs(x - placeX) - extraReach);
    return Math.hypot(horizontalDistance, y - placeY);
  };

  const allowedPlaces = [...isAllowed.keys()].filter((at) => isAllowed[at]);
  const closePlaces = allowedPlaces.filter((at) => distanceTo(at) < MAX_DISTANCE);
  const [nearest = -1] = closePlaces.sort((a, b) => distanceTo(a) - distanceTo(b));
  return nearest;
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

const hasRoomInHand = ({ hand, groups }: Market) => hand.length < handCapacity(hand, groups.length);

/**
 * Returns the move for a tap on a tile; null if the tap does nothing. If there is no room for the tile, returns a text
 * that says so.
 */
export function moveForTap({ row, at }: Spot, market: Market): Move | string | null {
  const { value: optPai } = rowOf(market, row)[at]!;
  const tappedTile = { optPai, optIdx: at };
  const emptyBox = market.boxes.findIndex(({ value }) => value === 0);
  const areBoxesFull = emptyBox < 0;

  switch (row) {
    case 'shop':
      if (areBoxesFull) return '背包已满，不能继续购买棋子了';
      return { act: MOVE_CODE.buy, ...tappedTile, optIdx1: emptyBox };
    case 'hand':
      if (areBoxesFull) return '背包已满，请把牌拖到要换掉的牌上';
      return { act: MOVE_CODE.store, ...tappedTile, optIdx1: emptyBox };
    case 'box':
      if (!hasRoomInHand(market)) return '手牌已满，请把牌拖到要换掉的手牌上';
      return { act: MOVE_CODE.take, ...tappedTile };
    case 'group':
      return null;
  }
}

/** Returns the move for dropping a tile at this point; null if the tile returns to its place. */
export function moveForDrop({ row, at }: Spot, point: Point, market: Market): Move | null {
  const { value: optPai } = rowOf(market, row)[at]!;
  const draggedTile = { optPai, optIdx: at };
  if (row === 'shop') return moveToEmptyBox(MOVE_CODE.buy, draggedTile, point, market);

  // The player's own tiles are sold by dropping them on the shop.
  if (isOverShop(point)) {
    if (row === 'box') return { act: MOVE_CODE.sellFromBox, ...draggedTile };
    return { act: MOVE_CODE.sell, optPai, optIdx: row === 'group' ? 0 : at };
  }

  if (row === 'box') return moveToHand(draggedTile, point, market);
  if (row === 'hand') return moveFromHand(draggedTile, point, market);

  // Kongs can only be sold.
  return null;
}

type DraggedTile = Pick<Move, 'optPai' | 'optIdx'>;

/** Returns a move that puts the tile into the empty box at this point; null if there is no empty box there. */
function moveToEmptyBox(act: number, draggedTile: DraggedTile, point: Point, { boxes }: Market): Move | null {
  const isEmpty = boxes.map(({ value }) => value === 0);
  const box = nearestPlace('box', point, isEmpty);
  return box < 0 ? null : { act, ...draggedTile, optIdx1: box };
}

/**
 * Returns a move that brings a tile from a box to the hand. At a tile, the two are exchanged; otherwise, the tile is
 * added if there is room.
 */
function moveToHand(draggedTile: DraggedTile, point: Point, market: Market): Move | null {
  const { hand } = market;
  const isTile = hand.map(() => true);
  const index = nearestPlace('hand', point, isTile);
  const isAtTile = index >= 0;
  if (isAtTile) return { act: MOVE_CODE.exchangeBox, ...draggedTile, optPai1: hand[index]!.value, optIdx1: index };

  const isNextToHand = Math.abs(point[1] - ROWS.hand.y) <= MAX_DISTANCE;
  return isNextToHand && hasRoomInHand(market) ? { act: MOVE_CODE.take, ...draggedTile } : null;
}

/**
 * Returns a move that brings a tile from the hand to the box at this point. If the box isn't empty, the two tiles are
 * exchanged.
 */
function moveFromHand(draggedTile: DraggedTile, point: Point, market: Market): Move | null {
  const { boxes } = market;
  const isTile = boxes.map(({ value }) => value > 0);
  const box = nearestPlace('box', point, isTile);
  const isAtTile = box >= 0;
  if (isAtTile) return { act: MOVE_CODE.exchangeHand, ...draggedTile, optPai1: boxes[box]!.value, optIdx1: box };

  return moveToEmptyBox(MOVE_CODE.store, draggedTile, point, market);
}
