import { countsOf, missingTileCount } from '../../src/table/rules/blocks.ts';
import { isWin, type WinRules, withoutTile, withoutTiles } from '../../src/table/rules/hand.ts';
import { dragonSuit } from '../../src/table/rules/kinds.ts';

/** 4, 5 and 6 of the characters suit. */
const [FOUR, FIVE, SIX] = [24, 25, 26];
/** A pair of animals, which are tiles that these games don't have. */
const SEPARATE_PAIR = [56, 56];

/** The patterns of a win, in the order in which they are announced. `hand` ends with the tile that was drawn. */
export function winNames(hand: readonly number[], rules: WinRules, isAfterKong = false): string[] {
  const { wild = [] } = rules;
  const names: string[] = [];

  // A dragon consists of the tiles from 1 to 9 of one suit. `dragonStart` is its 1.
  let dragonStart = dragonSuit(hand, wild);
  const handWithWildPair = asWildPair(hand, wild);
  const dragonWithWildPair = handWithWildPair ? dragonSuit(handWithWildPair, wild) : 0;
  // The wild tile can't both form the pair and complete the dragon, which is worth more.
  const isWildPair = !!handWithWildPair && (dragonWithWildPair > 0 || !dragonStart);
  if (isWildPair) dragonStart = dragonWithWildPair;

  if (isAfterKong) names.push('杠开');
  if (isWildPair) names.push('混吊');
  else if (isMiddleWait(hand, rules)) names.push('捉五');

  if (dragonStart > 0) {
    const isWildInDragon = wild.some((value) => value >= dragonStart && value < dragonStart + 9);
    if (isWildInDragon) names.push('本混');
    names.push('龙');
  }
  if (names.length) return names;

  const hasWildTile = hand.some((value) => wild.includes(value));

  return hasWildTile ? ['平胡'] : ['素胡', '提溜'];
}

/**
 * If all sets were complete before the draw, so that a wild tile forms the pair with any drawn tile, returns the hand
 * with two tiles in place of this pair that can't be part of any set. Otherwise, returns null.
 */
function asWildPair(hand: readonly number[], wild: readonly number[]): number[] | null {
  const handBeforeDraw = hand.slice(0, -1);
  const wildTile = handBeforeDraw.find((value) => wild.includes(value));
  if (wildTile === undefined) return null;

  const otherTiles = withoutTile(handBeforeDraw, wildTile);
  const plainTiles = otherTiles.filter((value) => !wild.includes(value));
  const jokers = otherTiles.length - plainTiles.length;

  // All sets are complete if at most one tile is missing, because a missing pair counts as one tile.
  const areSetsComplete = missingTileCount(countsOf(plainTiles), otherTiles.length / 3, jokers) <= 1;
  return areSetsComplete ? [...otherTiles, ...SEPARATE_PAIR] : null;
}

/** Whether the hand was won with the 5 of characters as the middle tile of 4, 5 and 6. */
function isMiddleWait(hand: readonly number[], rules: WinRules): boolean {
  if (hand.at(-1) !== FIVE || !hand.includes(FOUR) || !hand.includes(SIX)) return false;
  return isWin(withoutTiles(hand, [FOUR, FIVE, SIX]), rules);
}
