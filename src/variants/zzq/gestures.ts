import { ACT, type Market, type Move, roomOf } from './Market.ts';

/** A tile of the market. */
export interface Spot {
  row: 'shop' | 'box' | 'hand';
  at: number;
}
export type Point = readonly [x: number, y: number];

/** From the middle of the screen. */
const ROWS = {
  shop: { x: -252, step: 105, y: 180 },
  box: { x: 273, step: -105, y: 15 },
  hand: { x: -438, step: 77, y: -244 },
};
export const middleOf = ({ row, at }: Spot): Point => [ROWS[row].x + ROWS[row].step * at, ROWS[row].y];

const NEAR = 60;
const SHOP = { width: 420, height: 100 };
const isOverShop = ([x, y]: Point) => Math.abs(x - 10) <= SHOP.width && Math.abs(y - ROWS.shop.y) <= SHOP.height;

/** The nearest place of a row that the point means; -1 for none. */
function nearest(row: Spot['row'], [x, y]: Point, isMeant: readonly boolean[]): number {
  const away = (at: number) => {
    const [left, top] = middleOf({ row, at });
    return Math.hypot(x - left, y - top);
  };
  const places = [...isMeant.keys()].filter((at) => isMeant[at] && away(at) < NEAR);
  return places.sort((a, b) => away(a) - away(b))[0] ?? -1;
}

/** The tile at a point. */
export function spotAt(point: Point, market: Market): Spot | null {
  for (const [row, tiles] of Object.entries({ shop: market.shop, box: market.boxes, hand: market.hand })) {
    const name = row as Spot['row'];
    const at = nearest(
      name,
      point,
      tiles.map(({ value }) => value > 0),
    );
    if (at >= 0) return { row: name, at };
  }
  return null;
}

const hasRoom = ({ hand }: Market) => hand.length < roomOf(hand);
const emptyBox = ({ boxes }: Market) => boxes.findIndex(({ value }) => !value);

/** What a tap on a tile means; a string says why it can't be. */
export function tapped({ row, at }: Spot, market: Market): Move | string | null {
  const { value: optPai } = market[row === 'box' ? 'boxes' : row][at]!;
  if (row === 'box') return hasRoom(market) ? { act: ACT.take, optPai, optIdx: at } : null;
  const optIdx1 = emptyBox(market);
  if (optIdx1 < 0) return row === 'shop' ? '背包已满，不能继续购买棋子了' : null;
  return { act: row === 'shop' ? ACT.buy : ACT.store, optPai, optIdx: at, optIdx1 };
}

/** What it means to let a tile go there; null brings it back. */
export function dropped({ row, at }: Spot, point: Point, market: Market): Move | null {
  const { boxes, hand } = market;
  const { value: optPai } = market[row === 'box' ? 'boxes' : row][at]!;
  const free = nearest(
    'box',
    point,
    boxes.map(({ value }) => !value),
  );
  if (row === 'shop') return free < 0 ? null : { act: ACT.buy, optPai, optIdx: at, optIdx1: free };
  if (isOverShop(point)) return { act: row === 'box' ? ACT.sellFromBox : ACT.sell, optPai, optIdx: at };
  if (row === 'box') {
    const other = nearest(
      'hand',
      point,
      hand.map(() => true),
    );
    if (other >= 0) return { act: ACT.exchangeBox, optPai, optIdx: at, optPai1: hand[other]!.value, optIdx1: other };
    return hasRoom(market) && Math.abs(point[1] - ROWS.hand.y) <= NEAR ? { act: ACT.take, optPai, optIdx: at } : null;
  }
  const other = nearest(
    'box',
    point,
    boxes.map(({ value }) => value > 0),
  );
  if (other >= 0) return { act: ACT.exchangeHand, optPai, optIdx: at, optPai1: boxes[other]!.value, optIdx1: other };
  return free < 0 ? null : { act: ACT.store, optPai, optIdx: at, optIdx1: free };
}
