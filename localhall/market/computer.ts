import { suitOf } from '../../src/table/board/Board.ts';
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

/** What `suitOf` returns for tiles without a suit, such as winds and dragons. */
const HONOURS = 0;
/** Bots refresh the shop as long as they have at least this many crystals. */
const REFRESH_CRYSTALS = 3;

/** Rates a hand. Bots make the moves that lead to the hand with the highest rating. */
type Rating = (hand: readonly MarketTile[]) => number;

/** Rates a hand: any winning hand beats the others, and among winning hands the more valuable one is better. */
const rateHand: Rating = (hand) => {
  const worth = worthOf(hand);
  return worth.canWin ? 100 + totalMultiple(worth) : -countMissing(hand);
};

/**
 * The rating of bots that collect a single suit. They win later, but more. Of two hands that `rateHand` rates the same,
 * they prefer the one with more tiles in its longest suit. Honors count half, because they go with any suit.
 */
const rateForOneSuit: Rating = (hand) => {
  const countOf = (suit: number) => hand.filter(({ value }) => suitOf(value) === suit).length;
  const longestSuit = Math.max(countOf(1), countOf(2), countOf(3));
  return rateHand(hand) + (longestSuit + countOf(HONOURS) / 2) / 15;
};

/** Chooses a bot's next move: merges tiles, fills the hand, buys tiles that improve it, and refreshes the shop. */
export function chooseMarketMove(market: Market, collectsOneSuit = false): Move {
  const { boxes, shop, crystals } = market;
  const rate = collectsOneSuit ? rateForOneSuit : rateHand;

  const mergeableValue = mergeableValues(market).find((value) => isWorthMerging(market, value, rate));
  if (mergeableValue) return { act: MOVE_CODE.merge, optPai: mergeableValue };

  const boxIndex = boxes.findIndex(({ value }) => value > 0);
  if (boxIndex >= 0) return moveFromBox(market, boxIndex, rate);

  const shopIndex = shop.findIndex((tile) => isWorthBuying(market, tile, rate));
  if (shopIndex >= 0) return { act: MOVE_CODE.buy, optPai: shop[shopIndex]!.value, optIdx: shopIndex, optIdx1: 0 };

  return { act: crystals >= REFRESH_CRYSTALS ? MOVE_CODE.refresh : MOVE_CODE.ready };
}

/** Whether the hand is at least as good after four equal tiles from the hand and the boxes have been merged. */
function isWorthMerging(market: Market, value: number, rate: Rating): boolean {
  const marketAfterwards = copyMarket(market);
  const isPossible = applyMove(marketAfterwards, { act: MOVE_CODE.merge, optPai: value }, prices);
  return isPossible && rate(marketAfterwards.hand) >= rate(market.hand);
}

/**
 * Moves the tile in a box (a place next to the hand) to the hand if there is room or if it improves the hand.
 * Otherwise, sells it.
 */
function moveFromBox({ hand, boxes }: Market, boxIndex: number, rate: Rating): Move {
  const tile = boxes[boxIndex]!;
  const boxedTile = { optPai: tile.value, optIdx: boxIndex };
  // A merged tile is a whole set, so it takes up the room of three tiles.
  const neededRoom = tile.flag === MERGED ? 3 : 1;
  const hasRoom = hand.length + neededRoom <= handCapacity(hand);
  if (hasRoom) return { act: MOVE_CODE.take, ...boxedTile };

  const handIndex = replaceableIndex(hand, tile, rate);
  if (handIndex < 0) return { act: MOVE_CODE.sellFromBox, ...boxedTile };

  return { act: MOVE_CODE.exchangeBox, ...boxedTile, optPai1: hand[handIndex]!.value, optIdx1: handIndex };
}

function isWorthBuying(market: Market, tile: MarketTile, rate: Rating): boolean {
  const { hand, boxes, crystals } = market;
  if (tile.value === 0 || crystals < buyPrice(tile, prices)) return false;
  if (hand.length < handCapacity(hand) || replaceableIndex(hand, tile, rate) >= 0) return true;

  // The tile may be the last of four equal ones, which can then be merged.
  const marketWithTile = { ...market, boxes: boxes.with(0, tile) };
  return mergeableValues(marketWithTile).some((value) => isWorthMerging(marketWithTile, value, rate));
}

/** Returns the index of the tile in the hand that should be replaced by this one, or -1 if none should. */
function replaceableIndex(hand: readonly MarketTile[], tile: MarketTile, rate: Rating): number {
  if (tile.flag === MERGED) return -1;
  const ratings = hand.map((_, index) => rate(hand.with(index, tile)));
  const bestRating = Math.max(...ratings);
  return bestRating > rate(hand) ? ratings.indexOf(bestRating) : -1;
}
