import {
  buyPrice,
  handCapacity,
  type Market,
  type MarketTile,
  MERGED,
  MOVE_CODE,
  type Move,
  mergeableValues,
} from '../../src/variants/zzq/Market.ts';
import { countMissing, totalMultiple, worthOf } from '../../src/variants/zzq/worth.ts';
import { behaviorCost } from '../tables/behaviorCost.ts';

export const prices = behaviorCost.rows[0]!;

/** Bots refresh the shop as long as they have at least this many crystals. */
const REFRESH_CRYSTALS = 3;

/** Rates a hand: any winning hand beats the others, and among winning hands the more valuable one is better. */
function rateHand(hand: readonly MarketTile[]): number {
  const worth = worthOf(hand);
  return worth.canWin ? 100 + totalMultiple(worth) : -countMissing(hand);
}

/** Chooses a bot's next move: merges tiles, fills the hand, buys tiles that improve it, and refreshes the shop. */
export function chooseMarketMove(market: Market): Move {
  const { hand, boxes, shop, crystals } = market;
  const currentRating = rateHand(hand);
  const [merge] = mergeableValues(market);
  if (merge && currentRating < 0) return { act: MOVE_CODE.merge, optPai: merge };
  /** The index in the hand of the tile that this one should replace, or -1. */
  const replaceableIndex = (tile: MarketTile) =>
    tile.flag === MERGED ? -1 : hand.findIndex((_, index) => rateHand(hand.with(index, tile)) > currentRating);

  const optIdx = boxes.findIndex(({ value }) => value > 0);
  const inBox = boxes[optIdx];
  if (inBox) {
    const optPai = inBox.value;
    if (hand.length < handCapacity(hand) - (inBox.flag === MERGED ? 2 : 0))
      return { act: MOVE_CODE.take, optPai, optIdx };
    const index = replaceableIndex(inBox);
    return index < 0
      ? { act: MOVE_CODE.sellFromBox, optPai, optIdx }
      : { act: MOVE_CODE.exchangeBox, optPai, optIdx, optPai1: hand[index]!.value, optIdx1: index };
  }
  const isWanted = (tile: MarketTile) =>
    tile.value > 0 &&
    crystals >= buyPrice(tile, prices) &&
    (hand.length < handCapacity(hand) || replaceableIndex(tile) >= 0);
  const index = shop.findIndex(isWanted);
  if (index >= 0) return { act: MOVE_CODE.buy, optPai: shop[index]!.value, optIdx: index, optIdx1: 0 };
  return { act: crystals >= REFRESH_CRYSTALS ? MOVE_CODE.refresh : MOVE_CODE.ready };
}
