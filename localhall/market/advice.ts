import { suitOf } from '../../src/table/board/Board.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import type { Market, MarketTile } from '../../src/variants/zzq/Market.ts';
import { nearestWin, worthOf } from '../../src/variants/zzq/worth.ts';

/** The suit number of honor tiles. */
const HONOURS = 0;
const SUITS = [1, 2, 3];

function longestSuitOf(tiles: readonly MarketTile[]): number {
  const countOf = (suit: number) => tiles.filter(({ value }) => suitOf(value) === suit).length;
  return SUITS.toSorted((a, b) => countOf(b) - countOf(a))[0]!;
}

/**
 * Suggests what a player's tiles could become: the closest winning hand, and the closest one made of their longest suit
 * and honors.
 */
export function adviceFor({ hand, boxes }: Market): object {
  const allTiles = [...hand, ...boxes.filter(({ value }) => value)];
  const longestSuit = longestSuitOf(allTiles);
  const suitAndHonours = PLAIN_VALUES.filter((value) => [HONOURS, longestSuit].includes(suitOf(value)));
  const closestWin = nearestWin(allTiles);
  const closestWinInSuit = nearestWin(allTiles, suitAndHonours);
  const areEqual = JSON.stringify(closestWin) === JSON.stringify(closestWinInSuit);
  const hands = areEqual ? [closestWin] : [closestWin, closestWinInSuit];

  const describeHand = (tiles: readonly MarketTile[]) => {
    const { name, times } = worthOf(tiles);
    return { tiles: tiles.map(({ value, flag }) => ({ paiVal: value, paiFlag: flag })), name, times };
  };
  // A hand without tiles means that no win was found.
  const [first, second] = hands.filter((tiles) => tiles.length).map(describeHand);

  return {
    handInfos1: first?.tiles,
    huName1: first?.name,
    huBei1: first?.times,
    handInfos2: second?.tiles,
    huName2: second?.name,
    huBei2: second?.times,
    haveTuiJian: Number(!!first),
  };
}
