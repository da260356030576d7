import { countsOf, missingTileCount } from '../../src/table/rules/blocks.ts';
import { isWin, type WinRules, withoutTile } from '../../src/table/rules/hand.ts';
import { dragonSuit } from '../../src/table/rules/kinds.ts';

/** 4, 5 and 6 of the characters suit. */
const [FOUR, FIVE, SIX] = [24, 25, 26];

/** The patterns of a win, in the order in which they are announced. `hand` ends with the tile that was drawn. */
export function winNames(hand: readonly number[], rules: WinRules, isAfterKong = false): string[] {
  const { wild = [] } = rules;
  const suit = dragonSuit(hand, wild);
  const names = [
    isAfterKong && '杠开',
    hasWildPair(hand, wild) ? '混吊' : isMiddleWait(hand, rules) && '捉五',
    suit > 0 && wild.some((value) => value >= suit && value < suit + 9) && '本混',
    suit > 0 && '龙',
  ].filter((name) => name !== false);
  if (names.length) return names;
  return hand.some((value) => wild.includes(value)) ? ['平胡'] : ['素胡', '提溜'];
}

/** Whether all sets were complete before the draw, so that a wild tile forms the pair with any drawn tile. */
function hasWildPair(hand: readonly number[], wild: readonly number[]): boolean {
  const before = hand.slice(0, -1);
  const wildTile = before.find((value) => wild.includes(value));
  if (wildTile === undefined) return false;
  const sets = withoutTile(before, wildTile);
  const plain = sets.filter((value) => !wild.includes(value));
  // Only the pair may be missing.
  return missingTileCount(countsOf(plain), sets.length / 3, sets.length - plain.length) <= 1;
}

/** Whether the hand was won with the 5 of characters between 4 and 6. */
function isMiddleWait(hand: readonly number[], rules: WinRules): boolean {
  if (hand.at(-1) !== FIVE || !hand.includes(FOUR) || !hand.includes(SIX)) return false;
  return isWin(
    [FOUR, FIVE, SIX].reduce<readonly number[]>((left, value) => withoutTile(left, value), hand),
    rules,
  );
}
