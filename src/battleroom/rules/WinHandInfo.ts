import { countsOf, jokersIn, rankOf, SUITED, suitOf } from './codes.ts';
import { type Group, type Split, splitsOf } from './splits.ts';

/** A set that the player has laid out, next to the tiles in their hand. */
export interface Meld {
  kind: 'run' | 'triplet' | 'kong';
  /** Code of the first tile that isn't a red dragon, or of the red dragon if there is no other tile. */
  code: number;
  /** Whether the set is concealed, which means that none of its tiles came from another player. */
  isConcealed?: boolean;
}

type Source = 'drawn' | 'kong' | 'discard';

/** A winning hand, and how it was won. */
export interface Won {
  /** Codes of the tiles that aren't in melds, including the winning one. */
  hand: readonly number[];
  tile: number;
  melds: readonly Meld[];
  /** Where the winning tile came from: the player's own draw, another player's kong, or a discard. */
  from: Source;
  /** True if the winning tile was the last of the wall, or was discarded when the wall was empty. */
  isLast?: boolean;
  /** True if no other tile like the winning one is left. */
  isOnly?: boolean;
  /** True if the player still has the dealt hand, without any discard or meld so far. */
  isDealt?: boolean;
}

/** A winning hand, with values derived from it for the scoring rules. */
export interface WinHandInfo extends Won {
  /** Number of red dragons outside the melds. */
  jokers: number;
  /** For each code, the number of tiles outside the melds. Red dragons aren't included. */
  counts: readonly number[];
  /** For each code, the number of tiles, including those in the melds. Red dragons aren't included. */
  all: readonly number[];
  /** The suit of the hand if all its tiles, apart from red dragons, have the same one; otherwise 0. */
  pureSuit: number;
  /** The melds in the same format as the sets in `splits`. */
  meldGroups: readonly Group[];
  splits: readonly Split[];
}

export function createWinHandInfo(won: Won): WinHandInfo {
  const { hand, melds } = won;
  const counts = countsOf(hand);
  const all = [...counts];
  for (const meld of melds) addMeldTiles(all, meld);

  const heldCodes = SUITED.filter((code) => all[code]! > 0);
  const suits = new Set(heldCodes.map(suitOf));

  return {
    ...won,
    jokers: jokersIn(hand),
    counts,
    all,
    pureSuit: suits.size === 1 ? [...suits][0]! : 0,
    meldGroups: melds.map(groupOfMeld),
    splits: splitsOf(hand),
  };
}

function addMeldTiles(counts: number[], { kind, code }: Meld): void {
  if (kind === 'run') {
    for (const runCode of [code, code + 1, code + 2]) counts[runCode]!++;
    return;
  }

  counts[code]! += kind === 'kong' ? 4 : 3;
}

/** Converts a meld to a group, in which a kong counts as a triplet. */
const groupOfMeld = ({ kind, code }: Meld): Group => ({
  kind: kind === 'run' ? 'run' : 'triplet',
  suit: suitOf(code),
  low: rankOf(code),
  jokerRank: 0,
});
