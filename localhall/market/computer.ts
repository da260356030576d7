import {
  ACT,
  type Market,
  type MarketTile,
  MERGED,
  type Move,
  merges,
  priceOf,
  roomOf,
} from '../../src/variants/zzq/Market.ts';
import { lacks, total, worthOf } from '../../src/variants/zzq/worth.ts';
import { behaviorCost } from '../tables/behaviorCost.ts';

export const prices = behaviorCost.rows[0]!;

/** Bots refresh the shop as long as they have at least this many crystals. */
const REFRESH_CRYSTALS = 3;

/** Rates a hand: any winning hand beats the others, and among winning hands the more valuable one is better. */
function rate(hand: readonly MarketTile[]): number {
  const worth = worthOf(hand);
  return worth.canWin ? 100 + total(worth) : -lacks(hand);
}

/** Chooses a bot's next move: merges tiles, fills the hand, buys tiles that improve it, and refreshes the shop. */
export function choose(market: Market): Move {
  const { hand, boxes, shop, crystals } = market;
  const currentRating = rate(hand);
  const [merge] = merges(market);
  if (merge && currentRating < 0) return { act: ACT.merge, optPai: merge };
  /** The index in the hand of the tile that this one should replace, or -1. */
  const placeOf = (tile: MarketTile) =>
    tile.flag === MERGED ? -1 : hand.findIndex((_, at) => rate(hand.with(at, tile)) > currentRating);

  const optIdx = boxes.findIndex(({ value }) => value > 0);
  const inBox = boxes[optIdx];
  if (inBox) {
    const optPai = inBox.value;
    if (hand.length < roomOf(hand) - (inBox.flag === MERGED ? 2 : 0)) return { act: ACT.take, optPai, optIdx };
    const at = placeOf(inBox);
    return at < 0
      ? { act: ACT.sellFromBox, optPai, optIdx }
      : { act: ACT.exchangeBox, optPai, optIdx, optPai1: hand[at]!.value, optIdx1: at };
  }
  const isWanted = (tile: MarketTile) =>
    tile.value > 0 && crystals >= priceOf(tile, prices) && (hand.length < roomOf(hand) || placeOf(tile) >= 0);
  const at = shop.findIndex(isWanted);
  if (at >= 0) return { act: ACT.buy, optPai: shop[at]!.value, optIdx: at, optIdx1: 0 };
  return { act: crystals >= REFRESH_CRYSTALS ? ACT.refresh : ACT.ready };
}
