import {
  applyMove,
  buyPrice,
  copyMarket,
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
  const { boxes, shop, crystals } = market;

  const mergeableValue = mergeableValues(market).find((value) => isWorthMerging(market, value));
  if (mergeableValue) return { act: MOVE_CODE.merge, optPai: mergeableValue };

  const boxIndex = boxes.findIndex(({ value }) => value > 0);
  if (boxIndex >= 0) return moveFromBox(market, boxIndex);

  const shopIndex = shop.findIndex((tile) => isWorthBuying(market, tile));
  if (shopIndex >= 0) return { act: MOVE_CODE.buy, optPai: shop[shopIndex]!.value, optIdx: shopIndex, optIdx1: 0 };

  return { act: crystals >= REFRESH_CRYSTALS ? MOVE_CODE.refresh : MOVE_CODE.ready };
}

/** Whether the hand is at least as good after four equal tiles from the hand and the boxes have been merged. */
function isWorthMerging(market: Market, value: number): boolean {
  const marketAfterwards = copyMarket(market);
  const isPossible = applyMove(marketAfterwards, { act: MOVE_CODE.merge, optPai: value }, prices);
  return isPossible && rateHand(marketAfterwards.hand) >= rateHand(market.hand);
}

/**
 * Moves the tile in a box (a place next to the hand) to the hand if there is room or if it improves the hand.
 * Otherwise, sells it.
 */
function moveFromBox({ hand, boxes }: Market, boxIndex: number): Move {
  const tile = boxes[boxIndex]!;
  const boxedTile = { optPai: tile.value, optIdx: boxIndex };
  // A merged tile is a whole set, so it takes up the room of three tiles.
  const neededRoom = tile.flag === MERGED ? 3 : 1;
  const hasRoom = hand.length + neededRoom <= handCapacity(hand);
  if (hasRoom) return { act: MOVE_CODE.take, ...boxedTile };

  const handIndex = replaceableIndex(hand, tile);
  if (handIndex < 0) return { act: MOVE_CODE.sellFromBox, ...boxedTile };

  return { act: MOVE_CODE.exchangeBox, ...boxedTile, optPai1: hand[handIndex]!.value, optIdx1: handIndex };
}

function isWorthBuying(market: Market, tile: MarketTile): boolean {
  const { hand, boxes, crystals } = market;
  if (tile.value === 0 || crystals < buyPrice(tile, prices)) return false;
  if (hand.length < handCapacity(hand) || replaceableIndex(hand, tile) >= 0) return true;

  // The tile may be the last of four equal ones, which can then be merged.
  const marketWithTile = { ...market, boxes: boxes.with(0, tile) };
  return mergeableValues(marketWithTile).some((value) => isWorthMerging(marketWithTile, value));
}

/** Returns the index of the tile in the hand that should be replaced by this one, or -1 if none should. */
function replaceableIndex(hand: readonly MarketTile[], tile: MarketTile): number {
  if (tile.flag === MERGED) return -1;
  const ratings = hand.map((_, index) => rateHand(hand.with(index, tile)));
  const bestRating = Math.max(...ratings);
  return bestRating > rateHand(hand) ? ratings.indexOf(bestRating) : -1;
}
