import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { readyOptions } from '../../localhall/mahjong/readyOptions.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { hasDeclared, isGivenUp } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ as Code } from '../../src/table/protocol/codes.ts';
import { ascending, markedValues, ordinaryTiles } from './KnownSeat.ts';
import { difference } from './looks.ts';
import { type TilePicture, tilePictures } from './tilePictures.ts';

type ReadyOption = ReturnType<typeof readyOptions>[number];

/** Compares how the tiles in the player's hand look while they choose a discard: what is dimmed, and what is marked. */
export function differencesInHandTiles(hand: Hand, seat: number): string[] {
  const choices = hand.openChoices.get(seat)!;
  const discards = choices.flatMap(({ code, tiles }) => (code === Code.OPT_CHU_PAI ? tiles : []));
  if (!discards.length) return [];

  const ownTiles = tilePictures().filter(({ isOwn, value }) => isOwn && ordinaryTiles([value]).length > 0);
  const hasGivenUpSuit = hand.board.seats[seat]!.givenUpSuit > 0;
  const isHandFixed = hasDeclared(hand.board.seats[seat]!);
  // A player who can win or declare a ready hand gets no advice about other discards.
  const hasBetterMove = choices.some(({ code }) => code === Code.OPT_HU || code === Code.OPT_BAOTING);
  const getsAdvice = !isHandFixed && !hasBetterMove;

  return [
    ...(hasGivenUpSuit
      ? differencesInGivenUpSuit(ownTiles, hand, seat)
      : differencesInBarred(ownTiles, discards, isHandFixed)),
    ...(getsAdvice ? differencesInAdvice(ownTiles, hand, seat) : []),
  ];
}

/**
 * Tiles that can't be discarded are dimmed or marked. If the player can only discard the tile that they have drawn
 * (`isHandFixed`), this includes equal tiles in their hand.
 */
function differencesInBarred(ownTiles: readonly TilePicture[], discards: readonly number[], isHandFixed: boolean) {
  const isPlayable = ({ value }: TilePicture) => discards.includes(value);
  const looksBarred = ({ isDimmed, marks }: TilePicture) => isDimmed || marks.length > 0;
  const isEqualTileLit = ({ value }: TilePicture) => ownTiles.some((tile) => tile.value === value && !tile.isDimmed);
  const dimmedTiles = ownTiles.filter((tile) => isPlayable(tile) && tile.isDimmed);
  const dimmedByMistake = dimmedTiles.filter((tile) => !isHandFixed || !isEqualTileLit(tile));
  const litByMistake = ownTiles.filter((tile) => !isPlayable(tile) && !looksBarred(tile));

  return [
    ...difference('dimmed tiles that can be discarded', valuesOf(dimmedByMistake), []),
    ...difference('barred tiles that look like others', valuesOf(litByMistake), []),
  ];
}

/** Tiles of the suit that the player has given up are dimmed and marked, although they are discarded first. */
function differencesInGivenUpSuit(ownTiles: readonly TilePicture[], { board }: Hand, seat: number): string[] {
  const tiles = ownTiles.filter(({ value }) => isGivenUp(board.seats[seat]!, { value, flag: 0 }));
  const unclearTiles = tiles.filter(({ isDimmed, marks }) => !isDimmed || !marks.length);
  return difference('tiles of the given-up suit that look like others', valuesOf(unclearTiles), []);
}

/** Discards that leave the hand ready are marked, and the best of them in another way. */
function differencesInAdvice(ownTiles: readonly TilePicture[], hand: Hand, seat: number): string[] {
  const options = readyOptions(hand, seat);
  const bestOptions = bestOf(options, ({ paiArr }) => sum(paiArr.map(({ leavenum }) => leavenum)));
  const tilesFor = (discards: readonly ReadyOption[]) =>
    ownTiles.filter(({ value }) => discards.some(({ chuPai: discard }) => discard === value));

  const unmarked = tilesFor(options).filter(({ marks }) => !marks.length);
  // Special tiles have their own mark instead.
  const unmarkedBest = tilesFor(bestOptions).filter(
    ({ value, marks }) => !marks.includes('most') && !markedValues(hand).includes(value),
  );
  return [
    ...difference('discards without advice', valuesOf(unmarked), []),
    ...difference('discards without the mark for most tiles left', valuesOf(unmarkedBest), []),
  ];
}

/** Returns the options with the highest score, or none if all are equally good. */
function bestOf(options: readonly ReadyOption[], scoreOf: (option: ReadyOption) => number): ReadyOption[] {
  const highestScore = Math.max(...options.map(scoreOf));
  const best = options.filter((option) => scoreOf(option) === highestScore);
  return best.length < options.length ? best : [];
}

const valuesOf = (tiles: readonly TilePicture[]) => ascending([...new Set(tiles.map(({ value }) => value))]);
